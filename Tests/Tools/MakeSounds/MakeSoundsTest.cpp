/*
 * Runs the sound maker on small lists in a folder of its own and looks at the files that come out.
 * Make writes the list as Sounds.xml and starts the tool with it and the folder Game, and Samples,
 * Time and Exists then look into Game. Within one test the folder stays, so a second Make meets
 * what the first one left; the tests on stale files and on faults rest on that order.
 */
#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <numeric>
#include <span>

using testing::AllOf;
using testing::HasSubstr;

namespace {
// The lists name files of the form "s16": samples of 16 bits and nothing else, so that a test can read them.
struct MakeSounds : testing::Test
{
    SToolResult Make(const std::string& sounds)
    {
        Folder.Write("Sounds.xml", "<Sounds>\n" + sounds + "\n</Sounds>");
        return RunTool(Folder.Get() / "Sounds.xml", Folder.Get() / "Game");
    }
    std::vector<int16_t> Samples(const std::string& file) const
    {
        const std::string bytes = Folder.Read("Game/" + file);
        // Two bytes make one sample. Layered sounds and notes come with left and right in turn, so
        // .1 s at 44100 a second gives 2 * 4410 samples; a plain recipe gives one channel.
        std::vector<int16_t> samples(bytes.size() / 2);
        std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
        return samples;
    }
    auto Time(const std::string& file) const { return std::filesystem::last_write_time(Folder.Get() / "Game" / file); }
    bool Exists(const std::string& file) const { return std::filesystem::exists(Folder.Get() / "Game" / file); }

    CTestFolder Folder{"sounds"};
};
}

TEST_F(MakeSounds, LayersSoundTogetherOnBothSidesAtTheirOwnLevels)
{
    // A gain of -12.04 dB is a factor of 10^(-12.04/20) = 0.25, so each layer peaks near 8192.
    // Both sines run in step and add up to about 16384; a mix that evened out the layers would
    // miss this.
    const auto result = Make(R"(<Sound Name="Both" File="Both.s16">
        <Layer Make="synth .1 sine 1000 gain -12.04"/><Layer Make="synth .1 sine 1000 gain -12.04"/></Sound>)");
    ASSERT_TRUE(result.Success) << result.Messages;

    const auto samples = Samples("Both.s16");
    ASSERT_EQ(samples.size(), 2 * 4410u);
    int left = 0, right = 0;
    for (size_t i = 0; i < samples.size(); i += 2)
    {
        left = std::max<int>(left, samples[i]);
        right = std::max<int>(right, samples[i + 1]);
    }
    EXPECT_NEAR(left, 16384, 100);
    EXPECT_NEAR(right, 16384, 100);
}

TEST_F(MakeSounds, EffectsOfTheSoundWorkOnAllItsLayers)
{
    // The pad adds .1 s of silence behind the mix: 4410 + 4410 = 8820 pairs.
    const auto result = Make(R"(<Sound Name="Long" File="Long.s16" Make="pad 0 .1">
        <Layer Make="synth .1 sine 1000 gain -12"/></Sound>)");
    ASSERT_TRUE(result.Success) << result.Messages;
    EXPECT_EQ(Samples("Long.s16").size(), 2 * 8820u);
}

TEST_F(MakeSounds, FilesAreOggUnlessTheListSaysOtherwise)
{
    // The tag and its attributes are in small letters here, which must work as well. Without File,
    // the name gives Click.ogg, and an Ogg stream begins with the four letters OggS.
    ASSERT_TRUE(Make(R"(<sound name="Click" make="synth .1 sine 300"/>)").Success);
    EXPECT_EQ(Folder.Read("Game/Click.ogg").substr(0, 4), "OggS");
    EXPECT_EQ(Folder.Read("Game/Sounds.xml"), Folder.Read("Sounds.xml"));
}

TEST_F(MakeSounds, OnlyChangedRecipesAreMadeAgainAndNothingStaleStays)
{
    // Noise is the hard case: its samples would differ on each making if chance had a say.
    const std::string kept = R"(<Sound Name="Kept" File="Kept.s16" Make="synth .1 pinknoise" Volume="1"/>)";
    ASSERT_TRUE(Make(kept + R"(<Sound Name="Changed" File="Changed.s16" Make="synth .1 sine 300"/>
                               <Sound Name="Gone" Make="synth .1 sine 300"/>)")
                    .Success);
    // The tool has not made this file, and the next list names it without a recipe. It must
    // outlive the clearing that takes Gone.ogg away.
    Folder.Write("Game/Ready.ogg", "copied here by the build");
    // Taken before the second run: an equal time afterwards shows that the file was not written
    // again.
    const auto keptTime = Time("Kept.s16");
    const auto noise = Samples("Kept.s16");

    ASSERT_TRUE(Make(kept + R"(<Sound Name="Changed" File="Changed.s16" Make="synth .2 sine 300"/>
                               <Sound Name="Ready"/>)")
                    .Success);
    EXPECT_EQ(Time("Kept.s16"), keptTime);
    // One channel of .2 s at 44100 a second is 8820 samples; the old recipe would have left 4410.
    EXPECT_EQ(Samples("Changed.s16").size(), 8820u);
    EXPECT_FALSE(Exists("Gone.ogg"));
    EXPECT_TRUE(Exists("Ready.ogg"));

    // The recipe is still the same, but its file is gone, so it has to be made again, and with the
    // same noise.
    std::filesystem::remove(Folder.Get() / "Game/Kept.s16");
    ASSERT_TRUE(Make(kept).Success);
    EXPECT_EQ(Samples("Kept.s16"), noise) << "chance decides nothing";
}

TEST_F(MakeSounds, ReadyFileThatTakesTheNameOfAMadeOneStays)
{
    ASSERT_TRUE(Make(R"(<Sound Name="Bell" Make="synth .1 sine 300"/>)").Success);
    // The first run made Bell.ogg, and the second list has no recipe for it any more. By its name
    // alone it would look stale, so its contents are compared.
    Folder.Write("Bell.ogg", "recorded");
    Folder.Write("Game/Bell.ogg", "recorded");
    ASSERT_TRUE(Make(R"(<Sound Name="Bell"/>)").Success);
    EXPECT_EQ(Folder.Read("Game/Bell.ogg"), "recorded");
}

TEST_F(MakeSounds, NotesBecomeLoopsWithoutASeamThatAreAllEquallyLoud)
{
    // One harp note in the last quarter second: nearly all of it rings after the end of the round.
    const auto loop = [&](const std::string& dynamics) {
        // At 120 quarters a minute an eighth lasts .25 s. Seven of them are rest, the note begins
        // at 1.75 s, and the bar ends at 2 s, which makes the 88200 pairs expected below.
        Folder.Write("Tune.abc", "X:1\nM:4/4\nL:1/8\nQ:1/4=120\nK:C\n%%MIDI program 46\nz7 " + dynamics + "C|\n");
        const auto result = Make(R"(<Sound Name="Tune" File="Tune.s16" Notes="Tune.abc" Loop="2"/>)");
        EXPECT_TRUE(result.Success) << result.Messages;
        return Samples("Tune.s16");
    };
    const auto level = [](std::span<const int16_t> part) {
        // The root of the mean square. The start value 0.0 makes the sum a double; an int would
        // overflow after a few loud samples.
        return std::sqrt(std::inner_product(part.begin(), part.end(), part.begin(), 0.0) / part.size());
    };
    const auto soft = loop("!pp!"), loud = loop("!ff!");
    ASSERT_EQ(soft.size(), 2 * 88200u);
    EXPECT_NE(soft, loud) << "changed notes are played anew";
    // The samples differ between pp and ff, yet the levels must agree to within 5.
    EXPECT_NEAR(level(soft), level(loud), 5);
    // The bar begins with rests, so the start would be silent unless the ringing of the note were
    // laid over it from the end.
    EXPECT_GT(level(std::span(loud).first(2000)), level(std::span(loud).last(2000)) / 2);
    // The first and the last left sample, which meet when the loop goes round: a jump between them
    // would be heard as a click.
    EXPECT_NEAR(loud[0], loud[loud.size() - 2], level(std::span(loud).last(2000)) / 2);
}

TEST_F(MakeSounds, FaultsNameListLineAndSoundAndLeaveTheOldFiles)
{
    const std::string good = R"(<Sound Name="Good" Make="synth .1 sine 300"/>)";
    ASSERT_TRUE(Make(good).Success);
    Folder.Write("ShortBar.abc", "X:1\nM:4/4\nL:1/4\nK:C\nCDEF|CDE|CDEF|\n");
    const std::string oldList = Folder.Read("Game/Sounds.xml");

    const struct
    {
        const char* Sound;
        const char* Reason;
    } faults[] = {
        {R"(<Sound Name="Bad" Make="synth .1 zine 300"/>)", "synth"},
        {R"(<Sound Name="Bad" Make="synth .1 sine 300 ; touch Game/Shell"/>)", "sox"},
        {R"(<Sound Name="Bad" Make="synth sine 300"/>)", "length"},
        {R"(<Sound Name="Bad"><Layer/></Sound>)", "recipe"},
        {R"(<Sound Name="Bad" File="../Bad.ogg" Make="synth .1 sine 300"/>)", "folder"},
        {R"(<Sound Name="Bad" Notes="Missing.abc"/>)", "Missing.abc"},
        {R"(<Sound Name="Bad" Notes="ShortBar.abc"/>)", "ShortBar.abc: Warning in line-char 5"},
        {R"(<Sound Name="Bad" Notes="ShortBar.abc" Loop="-1"/>)", "Loop"},
        {R"(<Sound Name="Bad" Notes="ShortBar.abc" Loop="6"/>)", ".flac"},
        {R"(<Sound Name="Bad"/><Sound Name="Bad"/>)", "twice"},
        {R"(<Sound Name="Bad" File="Good.ogg" Make="synth .1 sine 300"/>)", "Good.ogg"},
    };
    for (const auto& fault : faults)
    {
        const auto result = Make(good + "\n" + fault.Sound);
        EXPECT_FALSE(result.Success) << fault.Sound;
        EXPECT_THAT(result.Messages, AllOf(HasSubstr("Sounds.xml:3: sound \"Bad\""), HasSubstr(fault.Reason)));
        EXPECT_TRUE(Exists("Good.ogg"));
        EXPECT_EQ(Folder.Read("Game/Sounds.xml"), oldList);
        // Belongs to the recipe with touch: what follows its semicolon must not run as a command.
        EXPECT_FALSE(Exists("Shell"));
    }

    // The tag breaks off before there is a name, so only the list can be named.
    const auto broken = Make("<Sound Name=");
    EXPECT_FALSE(broken.Success);
    EXPECT_THAT(broken.Messages, HasSubstr("Sounds.xml:"));
}
