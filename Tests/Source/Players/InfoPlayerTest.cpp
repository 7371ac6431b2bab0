#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(InfoPlayer, ItemsAreCountedInTheSlotBeingPlayed)
{
    SInfoPlayer player;
    player.AddPredmet(L"Key", 0, 0);
    player.AddPredmet(L"Gear", 1, 3);
    player.AddPredmet(L"Gear", 1, 0);
    EXPECT_THAT(player.Progress[0].Predmets, ElementsAre(SPredmetInfo{L"Key", 1, 1}, SPredmetInfo{L"Gear", 2, 3}));

    player.AddPredmet(L"Gear", 1, 4);
    EXPECT_TRUE(player.RemovePredmet(L"Gear", 2));
    EXPECT_EQ(player.GetPredmetCount(L"Gear"), 1);
    EXPECT_EQ(player.GetPredmetTotal(L"Gear"), 4);
    EXPECT_TRUE(player.RemovePredmet(L"Gear", 5));
    EXPECT_FALSE(player.RemovePredmet(L"Gear", 1));
    EXPECT_EQ(player.GetPredmetCount(L"Gear") + player.GetPredmetTotal(L"Gear"), 0);

    EXPECT_TRUE(player.HasPredmet(L"Key"));
    player.ProgressIndex = 1;
    EXPECT_FALSE(player.HasPredmet(L"Key"));
}

TEST(InfoPlayer, FullCollectionEarnsItsAchievementOnce)
{
    const std::map<int, int> achievementOfCounter = {{0, 2}, {1, 4}, {2, 6}, {3, 7}, {4, 8}, {5, 9}};
    for (const auto& [counter, achievement] : achievementOfCounter)
    {
        SInfoPlayer player;
        player.AddCollectible(counter, 2, 1);
        EXPECT_FALSE(player.IsCollectibleComplete(counter));
        EXPECT_THAT(player.Achievements, IsEmpty());
        player.AddCollectible(counter, 2, 1);
        player.AddCollectible(counter, 2, 0);
        EXPECT_TRUE(player.IsCollectibleComplete(counter));
        EXPECT_THAT(player.Achievements, ElementsAre(achievement));
    }
}

TEST(InfoPlayer, MachinePartsAreCountedByTheSlotAndTheirNoticeEarnsNothing)
{
    SInfoPlayer player;
    player.AddCollectible(9, 1, 1);
    player.AddCollectible(10, 2, 2);
    player.AddCollectible(11, 1, 1);
    player.AddCollectible(-1, 1, 1);
    EXPECT_THAT(player.Achievements, IsEmpty());
    EXPECT_EQ(player.GetCollectibleCount(11), -1);
    EXPECT_FALSE(player.IsCollectibleComplete(11));

    player.Progress[0].BonusParts = {L"p001", L"p002"};
    player.AddCollectible(10, 2, 1);
    EXPECT_EQ(player.GetCollectibleCount(10), 2);
    EXPECT_THAT(player.Achievements, ElementsAre(1));
}

TEST(InfoPlayer, MapLocationsAreAddedOnceAndSetOnlyWhenListed)
{
    SInfoPlayer player;
    player.AddMapLocationState(L"Back_1", 1);
    player.AddMapLocationState(L"Back_1", 2);
    player.AddMapLocationState(L"Back_2", 1);
    player.AddMapLocationState(L"Back_3", 1);
    player.SetMapLocationState(L"Back_2", 3);
    player.SetMapLocationState(L"Back_4", 3);
    player.RemoveMapLocationState(L"Back_3");
    EXPECT_THAT(player.Progress[0].MapLocationStates,
                ElementsAre(SMapLocationState{L"Back_1", 1}, SMapLocationState{L"Back_2", 3}));
}

TEST(InfoPlayer, SceneValuesAreKeptApartAndAMissingOneChangesNothing)
{
    SInfoPlayer player;
    player.SetBackInt(L"Back_1.xml", L"S_Wheel", L"", 3);
    player.SetBackInt(L"Back_1.xml", L"S_Wheel", L"", 4);
    player.SetBackInt(L"Back_1.xml", L"S_Wheel", L"TC_Wheel", 5);
    player.SetBackFloat(L"Back_2.xml", L"S_Wheel", L"", 0.5f);

    int number = 0;
    float fraction = 0;
    EXPECT_TRUE(player.GetBackInt(L"Back_1.xml", L"S_Wheel", L"", number));
    EXPECT_TRUE(player.GetBackFloat(L"Back_2.xml", L"S_Wheel", L"", fraction));
    EXPECT_FALSE(player.GetBackInt(L"Back_2.xml", L"S_Wheel", L"", number));
    EXPECT_FALSE(player.GetBackFloat(L"Back_1.xml", L"S_Wheel", L"", fraction));
    EXPECT_FALSE(player.GetBackInt(L"Back_3.xml", L"S_Wheel", L"", number));
    EXPECT_EQ(number, 4);
    EXPECT_EQ(fraction, 0.5f);
}

TEST(InfoPlayer, EndOfAPartKeepsCollectionsAndAResetKeepsOptions)
{
    SInfoPlayer player{.Name = L"Anna", .ProgressIndex = 1, .MusicVolume = 0.25f};
    player.Progress[0].StepName = L"Main";
    const SInfoPlayer before = player;
    player.AddPredmet(L"Key", 1, 1);
    player.AddCollectible(0, 1, 1);
    player.WatchedRoliki = {L"R01"};

    player.ResetCurrentProgress();
    EXPECT_FALSE(player.HasPredmet(L"Key"));
    EXPECT_TRUE(player.IsRolikWatched(L"R01"));

    player.AddPredmet(L"Key", 1, 1);
    player.ResetProgress();
    EXPECT_TRUE(player == before);
}

TEST(InfoPlayer, OptionsTravelWithoutTheGame)
{
    const SInfoPlayer options{{}, {}, 0, 0.1f, 0.2f, 0.3f, 0.4f, 1, 0, 800, 600};
    SInfoPlayer playing = options;
    playing.Name = L"Anna";
    playing.DifficultyMode = 2;
    playing.AddPredmet(L"Key", 1, 1);

    SInfoPlayer fresh;
    fresh.CopyOptions(playing);
    EXPECT_TRUE(fresh == options);
}
