#include "Tavo/Sound/GameSoundSystem.h"
#include "Engine/Tavo/Sound/Wave.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Sound/MediaReader.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

constexpr float Value = 0.1f; // of every sample

class Sounds : public testing::Test
{
protected:
    Sounds()
    {
        Folder.Write("Data/Sounds/Sounds.xml", R"(<Sounds>
            <Sound Name="Second" File="second.wav"/>
            <Sound Name="Half" File="second.wav" Volume="0.5" Channel="1"/>
            <Sound Name="Mono" File="mono.wav"/>
            <Sound Name="Long" File="long.wav"/>
            <Sound Name="NoFile"/>
            <Sound Name="Damaged" File="damaged.ogg"/>
            <Sound Name="Empty" File="empty.wav"/>
            <Sound Name="OneHertz" File="hertz.wav"/>
        </Sounds>)");
        Folder.Write("Data/Sounds/second.wav", Wave(1, Value));
        Folder.Write("Data/Sounds/mono.wav", Wave(1, Value, 1, 22050));
        Folder.Write("Data/Sounds/long.wav", Wave(12, Value));
        Folder.Write("Data/Sounds/damaged.ogg", "OggS and then nothing that makes sense");
        Folder.Write("Data/Sounds/empty.wav", Wave(0, 0));
        Folder.Write("Data/Sounds/hertz.wav", Wave(99, Value, 2, 1));
        Files.emplace(Folder.Get());
        EXPECT_EQ(System.LoadSounds(L"Data\\Sounds\\Sounds.xml"), 0);
    }

    void Pass(float seconds)
    {
        for (; seconds > 0.0001f; seconds -= 0.05f)
        {
            System.Update(std::min(seconds, 0.05f));
        }
    }

    // What is heard a moment later, as a part of one full sound.
    float Loudness()
    {
        System.Mix(0.05f); // volumes change by a ramp
        const std::vector<int16_t> heard = System.Mix(0.01f);
        EXPECT_NEAR(heard[0], heard[1], 1); // the same on both sides; the mixer adds a trace of noise
        return float(heard.back()) / (Value * 32767);
    }

    static constexpr float HalfFaded = 0.25f; // what is left half way through a fade
    CTestFolder Folder;
    std::optional<kvtfile::CFileSystem> Files;
    kvtgame::CGameSoundSystem System;
    kvtcore::CLogCapture Log;
};

TEST_F(Sounds, LastAsLongAsTheirFilesWithoutADevice)
{
    EXPECT_FALSE(System.IsDevice());
    EXPECT_EQ(System.GetState(L"Second"), 2);
    System.Play(L"Second");
    EXPECT_EQ(System.GetState(L"Second"), 0);
    Pass(0.5f);
    EXPECT_NEAR(System.GetTime(L"Second"), 0.5f, 0.01f);

    System.Pause(L"Second");
    Pass(2);
    EXPECT_EQ(System.GetState(L"Second"), 1);
    EXPECT_NEAR(System.GetTime(L"Second"), 0.5f, 0.01f);

    System.UnPause(L"Second");
    Pass(0.4f);
    EXPECT_EQ(System.GetState(L"Second"), 0);
    Pass(0.2f);
    EXPECT_EQ(System.GetState(L"Second"), 2);
    EXPECT_EQ(System.GetTime(L"Second"), -1);
}

TEST_F(Sounds, ThatCannotPlaySaySoAndAreLoggedOnce)
{
    for (int i = 0; i < 3; ++i)
    {
        for (const wchar_t* name : {L"Unknown", L"", L"NoFile", L"Damaged"})
        {
            System.Play(name);
            Pass(0.1f);
            EXPECT_EQ(System.GetState(name), 4) << i;
        }
    }
    EXPECT_EQ(Log.GetEntries().size(), 4u);
    EXPECT_TRUE(System.IsSound(L"NoFile"));
    EXPECT_FALSE(System.IsSound(L"Unknown"));

    for (const wchar_t* name : {L"Empty", L"OneHertz"}) // over at once, loop or not
    {
        System.PlayLoop(name);
        Pass(0.1f);
        EXPECT_EQ(System.GetState(name), 2) << name;
    }
}

TEST_F(Sounds, FromACutFileEndEarlyAndAreLogged)
{
    for (const std::string file : {"Data/noise.ogg", "Data/noise.flac"})
    {
        const std::string make = "sox -n -r 44100 -c 2 " + (Folder.Get() / file).string() + " synth 3 noise gain -6";
        ASSERT_EQ(std::system(make.c_str()), 0);
        Files.emplace(Folder.Get()); // finds the new one
        const std::string whole = Folder.Read(file);
        for (const bool cut : {false, true})
        {
            Folder.Write(file, cut ? whole.substr(0, whole.size() / 2) : whole);
            kvtgame::CMediaReader reader;
            std::vector<int16_t> samples(size_t(2.5 * 2 * kvtgame::CMediaReader::Rate));
            ASSERT_TRUE(reader.OpenSound(kvt::FromUtf8(file)));
            Log.Clear();
            EXPECT_EQ(reader.ReadSamples(samples) < samples.size(), cut) << file;
            EXPECT_EQ(Log.CountProblems(), cut) << file;
        }
    }
}

TEST_F(Sounds, LoopUntilTheyAreStoppedAndFadingOnesCountAsSilent)
{
    ASSERT_EQ(System.InitForTest(), 0);
    System.PlayLoop(L"Second");
    System.PlayLoop(L"Second"); // loops already
    EXPECT_NEAR(Loudness(), 1, 0.01f);
    const std::vector<int16_t> heard = System.Mix(3.3f);
    EXPECT_GT(*std::ranges::min_element(heard), Value * 32767 * 0.99f); // no gap where it begins anew

    System.Stop(L"Second", 2);
    EXPECT_EQ(System.GetState(L"Second"), 2);
    Pass(1);
    EXPECT_NEAR(Loudness(), HalfFaded, 0.01f);
    System.PlayLoop(L"Second"); // a new one comes in over it
    EXPECT_NEAR(Loudness(), 1 + HalfFaded, 0.01f);
    Pass(1);
    EXPECT_NEAR(Loudness(), 1, 0.01f);
    System.Stop(L"Second");
    EXPECT_NEAR(Loudness(), 0, 0.001f);
}

TEST_F(Sounds, ThatRestGoOnFromTheSamePlaceUntilTheyAreStopped)
{
    ASSERT_EQ(System.InitForTest(), 0);
    const auto play = [this] {
        System.PlayLoop(L"Second", 1);
        Pass(0.5f);
        EXPECT_NEAR(Loudness(), HalfFaded, 0.01f);
        Pass(0.5f);
        return System.GetTime(L"Second");
    };
    float time = play();
    for (int round = 0; round < 2; ++round)
    {
        System.Rest(L"Second", 1);
        EXPECT_EQ(System.GetState(L"Second"), 2);
        Pass(0.5f);
        EXPECT_NEAR(Loudness(), HalfFaded, 0.01f);
        Pass(0.5f);
        System.Mix(3);
        EXPECT_TRUE(System.GetHeard().empty());
        const float later = play();
        EXPECT_NEAR(later, time + 0.12f, 0.02f); // two measurements
        time = later;
    }
    System.Rest(L"Second", 1);
    System.Stop(L"Second");
    EXPECT_NEAR(play(), 0.06f, 0.02f);
}

TEST_F(Sounds, AreAsLoudAsListChannelAndCallerSay)
{
    ASSERT_EQ(System.InitForTest(), 0);
    System.PlayLoop(L"Half");
    EXPECT_NEAR(Loudness(), 0.5f, 0.01f);
    System.SetVolume(L"Half", 0.5f);
    EXPECT_NEAR(Loudness(), 0.25f, 0.01f);
    System.SetChannelVolume(1, 0.5f);
    System.SetChannelVolume(0, 0);
    EXPECT_NEAR(Loudness(), 0.125f, 0.01f);
    System.Stop(L"Half");

    System.SetChannelVolume(0, 1);
    System.Play(L"Mono"); // neither placed in space nor quieter
    EXPECT_NEAR(Loudness(), 1, 0.01f);
}

TEST_F(Sounds, SoundAtMostEightTimesAtOnce)
{
    ASSERT_EQ(System.InitForTest(), 0);
    System.SetVolume(L"Second", 0.1f);
    for (int i = 0; i < 12; ++i)
    {
        System.Play(L"Second");
        System.Play(L"Second"); // at the same moment: heard as one
        System.Mix(0.03f);
    }
    EXPECT_NEAR(Loudness(), 0.8f, 0.01f);
}

TEST_F(Sounds, LongOnesAreHeardWholeAlsoInSlowFrames)
{
    ASSERT_EQ(System.InitForTest(), 0);
    System.Play(L"Long");
    System.Mix(0.01f); // comes in by a short ramp
    const std::vector<int16_t> heard = System.Mix(13);
    const auto silent = std::ranges::find_if(heard, [](int16_t sample) { return sample < 3000; });
    EXPECT_NEAR(float(silent - heard.begin()) / (2 * 44100), 11.99f, 0.02f);
    EXPECT_EQ(System.GetState(L"Long"), 2);
}

TEST_F(Sounds, StandStillWhileTheWindowHasNoFocus)
{
    ASSERT_EQ(System.InitForTest(), 0);
    System.Play(L"Second");
    System.Mix(0.5f);
    System.SetActive(false);
    EXPECT_NEAR(Loudness(), 0, 0.001f);
    System.Mix(2);
    System.SetActive(true);
    EXPECT_NEAR(Loudness(), 1, 0.01f);
    EXPECT_NEAR(System.GetTime(L"Second"), 0.56f, 0.02f);
}

TEST_F(Sounds, GoOnWithAnotherDevice)
{
    System.PlayLoop(L"Half");
    System.Play(L"Second");
    System.Play(L"Long");
    System.Pause(L"Long");
    Pass(0.5f);
    ASSERT_EQ(System.InitForTest(), 0);
    EXPECT_NEAR(System.GetTime(L"Second"), 0.5f, 0.01f);
    EXPECT_NEAR(Loudness(), 1.5f, 0.01f);
    EXPECT_EQ(System.GetState(L"Long"), 1);
    System.Mix(0.5f);
    EXPECT_EQ(System.GetState(L"Second"), 2);
    EXPECT_EQ(System.GetState(L"Half"), 0);
}

}
