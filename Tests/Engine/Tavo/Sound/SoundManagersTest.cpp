#include "Engine/Tavo/Sound/Wave.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <optional>

namespace {

class SoundManagers : public testing::Test
{
protected:
    SoundManagers()
    {
        Folder.Write("Data/Sounds.xml", R"(<Sounds>
            <Sound Name="Door" File="second.wav"/><Sound Name="Wind" File="second.wav"/>
            <Sound Name="Gull_01" File="second.wav"/><Sound Name="Gull_02" File="second.wav"/></Sounds>)");
        Folder.Write("Data/second.wav", Wave(1, 0.1f));
        Files.emplace(Folder.Get());
        System.LoadSounds(L"Data\\Sounds.xml");
        System.Record(&Played);
    }

    template <class F> void Pass(float seconds, F frame)
    {
        for (int i = 0; i < int(seconds * 20 + 0.5f); ++i)
        {
            System.Update(0.05f);
            frame();
        }
    }

    CTestFolder Folder;
    std::optional<kvtfile::CFileSystem> Files;
    kvtgame::CGameSoundSystem System;
    std::vector<std::wstring> Played;
};

TEST_F(SoundManagers, OwnTheSoundsThatTheyPlay)
{
    kvtgame::CGManagerSound other;
    other.AddSound(L"Door", 1, 0, false);
    {
        kvtgame::CGManagerSound scene;
        scene.AddSound(L"Door", 1, 0, false);
        scene.AddSound(L"Door", 1, 0, false); // plays already
        EXPECT_EQ(Played.size(), 2u);
        scene.PauseSounds();
        EXPECT_EQ(System.GetState(L"Door"), 0); // the other one
        other.StopSounds(0);
        EXPECT_EQ(System.GetState(L"Door"), 1);
        scene.UnPauseSounds();
        EXPECT_EQ(System.GetState(L"Door"), 0);
    }
    EXPECT_EQ(System.GetState(L"Door"), 2);
}

TEST_F(SoundManagers, DelaysWaitForTheirScene)
{
    kvtgame::CGManagerSound scene;
    scene.AddSound(L"Door", 1, 0.5f, false);
    Pass(1, [] {}); // a window lies over the scene
    EXPECT_EQ(System.GetState(L"Door"), 1);
    Pass(0.4f, [&] { scene.UpdateSounds(); });
    EXPECT_EQ(System.GetState(L"Door"), 1);
    Pass(0.2f, [&] { scene.UpdateSounds(); });
    EXPECT_EQ(System.GetState(L"Door"), 0);
}

TEST_F(SoundManagers, AmbienceComesBackAfterACutScene)
{
    kvtgame::CGManagerAmbientSound ambience;
    ambience.AddSound(L"Wind", 1, 0, 0, 0, 0);
    Pass(3, [&] { ambience.UpdateSounds(0.05f); });
    EXPECT_EQ(System.GetState(L"Wind"), 0);
    ambience.StopSounds(1);
    EXPECT_EQ(System.GetState(L"Wind"), 2);
    ambience.StartSounds();
    EXPECT_EQ(System.GetState(L"Wind"), 0);
    ambience.DelSound(L"Wind", 0);
    ambience.StartSounds();
    EXPECT_EQ(System.GetState(L"Wind"), 2);
}

TEST_F(SoundManagers, VariantsPlayAfterPausesWithinTheirLimits)
{
    kvt::SeedRandom(1);
    kvtgame::CGManagerAmbientSound ambience;
    ambience.AddSound(L"Gull", 1, 0, 2, 2, 4);
    Pass(1.9f, [&] { ambience.UpdateSounds(0.05f); });
    EXPECT_TRUE(Played.empty());
    Pass(58.1f, [&] { ambience.UpdateSounds(0.05f); });
    EXPECT_THAT(Played, testing::SizeIs(testing::AllOf(testing::Ge(18u), testing::Le(24u))));
    EXPECT_THAT(Played, testing::Contains(L"Gull_01"));
    EXPECT_THAT(Played, testing::Contains(L"Gull_02"));
}

}
