#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <array>
#include <gmock/gmock.h>

using testing::Each;
using testing::HasSubstr;

namespace {
using Colour = std::array<int, 3>;

struct DrawFilm : testing::Test
{
    SToolResult Draw(const std::string& film)
    {
        Folder.Write("Film.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 48">)" + film + "</svg>");
        return RunTool(Folder.Get() / "Film.svg", Folder.Get() / "Game");
    }
    bool Exists(const std::string& file) const { return std::filesystem::exists(Folder.Get() / "Game" / file); }

    // The colour at one place of each frame, ten frames a second.
    std::vector<Colour> Look(const std::string& file, int x, int y, int width = 64, int height = 48) const
    {
        CChildProcess ffmpeg({"ffmpeg", "-v", "error", "-i", Folder.Get() / "Game" / file, "-r", "10", "-f", "rawvideo",
                              "-pix_fmt", "rgb24", "-y", Folder.Get() / "frames"});
        EXPECT_TRUE(ffmpeg.Finish()) << ffmpeg.GetMessages();
        const std::string bytes = Folder.Read("frames");
        std::vector<Colour> colours;
        for (size_t at = (y * width + x) * 3; at < bytes.size(); at += width * height * 3)
            colours.push_back({uint8_t(bytes[at]), uint8_t(bytes[at + 1]), uint8_t(bytes[at + 2])});
        return colours;
    }

    CTestFolder Folder{"film"};
};

MATCHER_P(LooksLike, colour, "")
{
    for (int i = 0; i < 3; ++i)
        if (std::abs(arg[i] - colour[i]) > 12)
            return false;
    return true;
}
const Colour Red{255, 0, 0}, Blue{0, 0, 255}, Black{0, 0, 0}, White{255, 255, 255};
}

TEST_F(DrawFilm, ShotsFollowOneAnotherAndTheNextComesInOverTheLast)
{
    const auto result = Draw(R"(<g id="film" data-rate="10" data-small="32 32">
        <rect data-time=".4" data-fade=".4" width="64" height="48" fill="red"/>
        <rect data-time=".6" width="64" height="48" fill="blue"/></g>)");
    ASSERT_TRUE(result.Success) << result.Messages;

    const auto frames = Look("Film.ogv", 32, 24);
    ASSERT_EQ(frames.size(), 10u);
    EXPECT_THAT(frames[0], LooksLike(Red));
    EXPECT_THAT(frames[3], LooksLike(Red));
    EXPECT_THAT(frames[6], LooksLike(Colour{128, 0, 128}));
    EXPECT_THAT(frames[9], LooksLike(Blue));

    EXPECT_EQ(Look("Film_small.ogv", 16, 8, 32, 32).size(), 10u);
    EXPECT_FALSE(Exists("Film_alpha.ogv"));
}

TEST_F(DrawFilm, NothingOfTheLastShotStaysAfterItsFade)
{
    const auto result = Draw(R"(<g id="film" data-rate="10">
        <rect data-time=".5" data-fade=".3" width="64" height="48" fill="red"/>
        <rect data-time="1" width="64" height="48" fill="blue"/></g>)");
    ASSERT_TRUE(result.Success) << result.Messages;
    CChildProcess ffmpeg({"ffmpeg", "-v", "error", "-skip_frame", "nokey", "-i", Folder.Get() / "Game" / "Film.ogv",
                          "-fps_mode", "passthrough", "-f", "framehash", "-y", Folder.Get() / "whole"});
    ASSERT_TRUE(ffmpeg.Finish()) << ffmpeg.GetMessages();
    EXPECT_THAT(Folder.Read("whole"), HasSubstr("\n0,          8,")) << "The first picture after the fade is whole";
}

TEST_F(DrawFilm, ViewMovesAtAnEvenPace)
{
    const auto result = Draw(R"(<g id="film" data-rate="10">
        <g data-time="1" data-from="0 0 64 48" data-to="200 0 64 48"><rect x="132" width="500" height="48" fill="red"/>
        <rect x="-100" width="232" height="48" fill="blue"/></g></g>)");
    ASSERT_TRUE(result.Success) << result.Messages;

    const auto frames = Look("Film.ogv", 32, 24);
    ASSERT_EQ(frames.size(), 10u);
    EXPECT_THAT(frames[4], LooksLike(Blue));
    EXPECT_THAT(frames[6], LooksLike(Red));
}

TEST_F(DrawFilm, ThingsMoveWithinTheShotAndWithinEachOther)
{
    // On the left a door opens and shuts again and again; on the right a box comes down, then a lamp sinks in it.
    const auto result = Draw(R"x(<g id="film" data-rate="10"><g data-time="2">
        <rect width="64" height="48" fill="blue"/>
        <rect width="16" height="48" fill="red" data-stretch="0 0 1, 1 0 1, 1.1 1 1" data-loop="1.5"/>
        <g transform="translate(32 0)" data-shift="0 0 -48, .5 0 0"><rect width="32" height="48" fill="black"/>
            <rect width="32" height="24" fill="white" data-shift="0 0 0, .9 0 0, 1 0 24"/></g></g></g>)x");
    ASSERT_TRUE(result.Success) << result.Messages;

    const auto door = Look("Film.ogv", 8, 24), top = Look("Film.ogv", 48, 10), foot = Look("Film.ogv", 48, 38);
    ASSERT_EQ(door.size(), 20u);
    const struct
    {
        int Frame;
        Colour Door, Top, Foot;
    } moments[] = {{0, Blue, Blue, Blue}, {8, Blue, White, Black}, {13, Red, Black, White}, {17, Blue, Black, White}};
    for (const auto& moment : moments)
    {
        EXPECT_THAT(door[moment.Frame], LooksLike(moment.Door)) << moment.Frame;
        EXPECT_THAT(top[moment.Frame], LooksLike(moment.Top)) << moment.Frame;
        EXPECT_THAT(foot[moment.Frame], LooksLike(moment.Foot)) << moment.Frame;
    }
}

TEST_F(DrawFilm, CopiesFollowOneAnother)
{
    const auto result = Draw(R"(<g id="film" data-rate="10"><g data-time="1"><rect width="64" height="48" fill="blue"/>
        <rect x="-16" width="24" height="48" fill="red" data-shift="0 0 0, .4 72 0" data-copies="2 .4"/></g></g>)");
    ASSERT_TRUE(result.Success) << result.Messages;

    const auto frames = Look("Film.ogv", 36, 24);
    for (const auto& [frame, colour] : {std::pair{0, Blue}, {2, Red}, {4, Blue}, {6, Red}, {8, Blue}})
        EXPECT_THAT(frames[frame], LooksLike(colour)) << frame;
}

TEST_F(DrawFilm, BrightnessOfTheSecondFilmIsTheAlphaOfTheFirst)
{
    const auto result = Draw(R"(<g id="film" data-rate="10" data-alpha="1">
        <rect data-time="1" x="32" width="32" height="48" fill="red" fill-opacity=".5"/></g>)");
    ASSERT_TRUE(result.Success) << result.Messages;

    EXPECT_THAT(Look("Film.ogv", 48, 24), Each(LooksLike(Red)));
    EXPECT_THAT(Look("Film_alpha.ogv", 48, 24), Each(LooksLike(Colour{128, 128, 128})));
    EXPECT_THAT(Look("Film_alpha.ogv", 8, 40), Each(LooksLike(Black)));
}

TEST_F(DrawFilm, PartsOfOtherDrawingsComeWithAllTheyNeedAndKeepTheirOwnNames)
{
    const auto paint = [](const std::string& colour) {
        return "<linearGradient id='paint'><stop stop-color='" + colour + "'/></linearGradient>";
    };
    Folder.Write("Things/Shed.svg",
                 "<svg>" + paint("white") + "<rect id='plank' width='16' height='48' fill='url(#paint)'/></svg>");
    Folder.Write("Yard.svg", "<svg>" + paint("blue") + R"x(<g id="S_Gate"><use href="#post" x="16"/>
        <rect id="post" width="16" height="48" style="fill:url(#paint)"/><use href="Shed.svg#plank" x="32"/></g></svg>)x");
    const auto result = Draw(paint("red") + R"x(<g id="film" data-rate="10"><g data-time=".5">
        <rect id="post" width="64" height="48" fill="url(#paint)"/><use href="Yard.svg#S_Gate"/></g></g>)x");
    ASSERT_TRUE(result.Success) << result.Messages;

    for (const auto& [x, colour] : {std::pair{8, Blue}, {24, Blue}, {40, White}, {56, Red}})
        EXPECT_THAT(Look("Film.ogv", x, 24).at(0), LooksLike(colour)) << x;
}

TEST_F(DrawFilm, FaultsNameFileLineAndElementAndLeaveNoFilm)
{
    const struct
    {
        const char* Film;
        const char* Message;
    } faults[] = {
        {"<g id='models'/>", "Film.svg:1: <svg>"},
        {"<g id='film'/>", "Film.svg:1: film"},
        {"<g id='film'>\n<g/></g>", "Film.svg:2: shot 1: needs a data-time"},
        {"<g id='film'>\n<g id='Sea' data-time='1' data-to='0 0 9'/></g>", "Film.svg:2: Sea: data-to"},
        {"<g id='film' data-size='9 9999'><g data-time='1'/></g>", "Film.svg:1: film: data-size"},
        {"<g id='film'>\n<use data-time='1' href='Gone.svg#a'/></g>", "Film.svg:2: Gone.svg#a: no such drawing"},
        {"<g id='film'>\n<use data-time='1' href='Film.svg#a'/></g>", "Film.svg:2: Film.svg#a: that drawing has no"},
        {"<g id='film'><g data-time='1'>", "Film.svg:"},
        {"<g id='film'><g data-time='1'>\n<g id='Kite' data-turn='0 1 2'/></g></g>", "Film.svg:2: Kite: data-turn"},
        {"<g id='film'><g data-time='1'>\n<g id='Kite' data-turn='1 1, 1 2'/></g></g>", "Film.svg:2: Kite: data-turn"},
        {"<g id='film'><g data-time='1' mask='url(#a)'><g data-turn='0 1'/></g></g>", "cannot have a mask"},
    };
    for (const auto& fault : faults)
    {
        ASSERT_TRUE(Draw("<g id='film' data-rate='5'><g data-time='.2'/></g>").Success);
        const auto result = Draw(fault.Film);
        EXPECT_FALSE(result.Success);
        EXPECT_THAT(result.Messages, HasSubstr(fault.Message));
        EXPECT_FALSE(Exists("Film.ogv"));
    }
}
