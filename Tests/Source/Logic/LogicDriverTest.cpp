/*
 * Plays small step tables through CLogic with no scene, film or episode loaded, and checks what
 * the player record, the next game state and the log hold afterwards. A test writes its table with
 * LoadSteps, fills the current slot, lets Play start the steps and update them frame by frame,
 * then compares. The fixture works on the globals g_pLogic, g_GameState, g_NextGameState and
 * TempPlayer, so it sets them up before a test and puts them back after it.
 */
#include "Engine/Tavo/TestEngine.h"
#include "GameState.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

// The story as the shell runs it, with steps that need no scene.
struct LogicDriver : testing::Test
{
    CTestEngine Engine{L"story"};
    CLogic Logic;

    LogicDriver()
    {
        g_pLogic = &Logic;
        g_GameState = g_NextGameState = GameState::InGame;
        TempPlayer = {};
    }
    // The body runs before the members are destroyed, so g_pLogic is cleared while Logic still
    // exists and cannot be left pointing at a dead object.
    ~LogicDriver() override
    {
        TempPlayer = {};
        g_GameState = g_NextGameState = GameState::MainMenu;
        g_pLogic = nullptr;
    }

    SProgressInfo& Slot() { return TempPlayer.GetCurrentProgress(); }

    // A failed ASSERT leaves this helper but not the test that called it; gtest also requires such
    // a helper to return void.
    void LoadSteps(const std::string& steps)
    {
        Engine.Write(L"Data\\Logic\\Steps.xml", "<Steps>" + steps + "</Steps>");
        ASSERT_TRUE(Logic.LoadSteps(L"Data\\Logic\\Steps.xml", true));
    }
    // Starts from whatever step name the current slot holds, so the slot and ProgressIndex must be
    // set before the call.
    void Play(float seconds)
    {
        ASSERT_TRUE(Logic.StartSteps());
        Engine.Run(seconds, [&] { Logic.Update(CTestEngine::FrameTime, Engine.Cursor()); });
    }
};

}

TEST_F(LogicDriver, AnEpisodeThatCannotBePlayedLeavesThePlayerWithAllSheHad)
{
    LoadSteps(R"(<Level NameStep="S1" NameState="InitEpisod" Value="0"/>
                 <Level NameStep="S2" NameState="CalculateEpisod" Value="0"/>)");
    for (const wchar_t* step : {L"S1", L"S2"})
    {
        // The round before has left MainMenu here; without the reset the check after Play would
        // pass even if nothing had happened.
        g_NextGameState = GameState::InGame;
        Slot() = {};
        Slot().StepName = step;
        Slot().EpisodName = L"0";
        Slot().Predmets = {{L"Key"}};
        Slot().LogicSave.CurrentBack = L"Back_1.xml";
        Slot().BackSaves.resize(1);

        Play(3);
        EXPECT_EQ(g_NextGameState, GameState::MainMenu);
        EXPECT_FALSE(Logic.IsStarted());
        EXPECT_EQ(Slot().StepName, step);
        EXPECT_EQ(Slot().EpisodName, L"0");
        EXPECT_EQ(Slot().LogicSave.CurrentBack, L"Back_1.xml");
        EXPECT_EQ(Slot().Predmets.size(), 1u);
        EXPECT_EQ(Slot().BackSaves.size(), 1u);
        EXPECT_TRUE(TempPlayer.Achievements.empty());
        EXPECT_EQ(TempPlayer.MainStoryEnded, 0);
        EXPECT_EQ(Engine.Log().CountProblems(), 1);
        Engine.Log().Clear();
    }
}

TEST_F(LogicDriver, AMissingFilmIsPassedOver)
{
    // No cut scenes were loaded, so both steps fail, which gives two problems. The story still
    // reaches its end, but neither film is noted as watched.
    LoadSteps(R"(<Rolik NameStep="S1" Value="R01"/><Rolik NameStep="S2" Value="R02"/>)");
    Play(1.5f);
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
    EXPECT_TRUE(TempPlayer.WatchedRoliki.empty());
    EXPECT_EQ(Engine.Log().CountProblems(), 2);
    Engine.Log().Clear();
}

TEST_F(LogicDriver, AStepThatStartsNothingIsLoggedOnceAndPassed)
{
    // Three seconds span many frames, so a count of two shows that each step reports itself once
    // and not on each update.
    LoadSteps(R"(<Map NameStep="S1"/><Level NameStep="S2" NameState="Other"/>)");
    Play(3);
    EXPECT_EQ(g_NextGameState, GameState::MainMenu);
    EXPECT_EQ(Engine.Log().CountProblems(), 2);
    Engine.Log().Clear();
}

// The first part that ends without help prepares a merit, the second one earns it.
TEST_F(LogicDriver, MeritsNeedBothPartsWithoutHelp)
{
    // S1 names no part and so belongs to the main story. With one step in each part, passing that
    // step ends the part.
    LoadSteps(R"(<Map NameStep="S1"/><Map NameStep="S2" GamePart="1"/>)");
    TempPlayer.HintUsedMain = 1;
    TempPlayer.ExpertRun = 1;
    TempPlayer.DifficultyMode = 2;
    Slot().StepName = L"S1";
    Slot().Predmets = {{L"Key"}};
    Play(2);
    EXPECT_EQ(TempPlayer.Achievements, (std::vector<int>{15, 10}));
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
    EXPECT_EQ(TempPlayer.BonusChapterOpen, 1);
    EXPECT_EQ(TempPlayer.AskDifficulty, 1);
    EXPECT_TRUE(Slot().Predmets.empty());
    EXPECT_TRUE(Slot().StepName.empty());

    // This slot has no step name yet, so play begins at S2, the first step of the bonus chapter.
    // The list of merits goes on growing behind 15 and 10.
    TempPlayer.ProgressIndex = 1;
    Play(2);
    EXPECT_EQ(TempPlayer.Achievements, (std::vector<int>{15, 10, 16, 5, 3, 11}));
    EXPECT_EQ(TempPlayer.BonusChapterEnded, 1);
    Engine.Log().Clear();
}

TEST_F(LogicDriver, AnUnknownSavedStepBeginsThePartOfItsSlot)
{
    LoadSteps(R"(<Level NameStep="S1" NameState="InitEpisod" Value="0"/>
                 <Level NameStep="S2" NameState="InitEpisod" Value="1" GamePart="1"/>)");
    constexpr int bonusChapter = 1, itsReplay = 4;
    // A name in the wrong case, an empty one and one absent from the table all lead to S2. A start
    // at the top of the table would give S1 instead.
    for (const auto& [slot, saved] : {std::pair{bonusChapter, L"s2"}, {bonusChapter, L""}, {itsReplay, L"Gone"}})
    {
        TempPlayer.ProgressIndex = slot;
        Slot().StepName = saved;
        Play(1.5f);
        EXPECT_EQ(Slot().StepName, L"S2");
    }
    Engine.Log().Clear();
}
