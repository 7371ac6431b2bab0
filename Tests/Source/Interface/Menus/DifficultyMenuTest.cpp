/*
 * Plays through the windows that set the difficulty by pressing their buttons, then reads the
 * outcome from TempPlayer, g_GameState and the recorded Flurry events. The way leads from the main
 * menu or the pause menu to the choice of presets, and from there to the custom window on top of
 * it. Each of the two windows has its own Apply and its own way back with Esc, so the tests check
 * which layer a click or key reaches. The last test leaves this path and opens the question about
 * the tutorial over a running game.
 */
#include "Benches/MenuBench.h"

#include "App/Source/DevConsole.h"
#include "Benches/RecordingFlurry.h"
#include "Interface/Menus/CustomDifficultyMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Logic/Logic.h"
#include "Players/Difficulty.h"

#include <array>

using testing::ElementsAre;

namespace {

// A box of the custom window, and what it stands for.
constexpr std::pair<const wchar_t*, int SInfoPlayer::*> Aids[] = {
    {L"CheckTutorial", &SInfoPlayer::Tutorial},
    {L"CheckTutorialFeatures", &SInfoPlayer::TutorialFeatures},
    {L"CheckTaskList", &SInfoPlayer::TaskList},
    {L"CheckActiveLocation", &SInfoPlayer::ActiveLocation},
    {L"CheckActiveZones", &SInfoPlayer::ActiveZones},
    {L"CheckHog", &SInfoPlayer::Hog},
    {L"CheckMorf", &SInfoPlayer::Morf},
    {L"CheckMorfCursor", &SInfoPlayer::MorfCursor},
};

// Choose presses a button of the preset window and Custom a widget of the custom one. The window
// concerned must already be open, which OpenCustomFrom sees to from the main menu.
class Difficulty : public CMenuBenchWithAnna
{
protected:
    void Choose(const wchar_t* button) { Press(g_pSelectDifficultyMenu, button); }
    void Custom(const wchar_t* widget, int times = 1) { Press(g_pCustomDifficultyMenu, widget, times); }

    void OpenCustomFrom(const wchar_t* preset)
    {
        // The preset comes first because the custom window starts from its values: Expert gives 60
        // seconds for the hint and 120 for the skip, Casual 15 and 30.
        Press(g_pMainMenu, L"B_play");
        Choose(preset);
        Choose(L"BCustom");
    }

    static std::vector<std::wstring> GetMarked()
    {
        // Returns every visible mark and not just the first, so that two marks at once, or none,
        // fail the comparison as well. "Casual" is looked up as the child "ButtonEffectCasual".
        std::vector<std::wstring> marked;
        for (const std::wstring name : {L"Casual", L"Medium", L"Expert", L"Custom"})
        {
            if (g_pSelectDifficultyMenu->GetChild(L"ButtonEffect" + name)->GetVisible())
            {
                marked.push_back(name);
            }
        }
        return marked;
    }

    void TryAllPresets()
    {
        // Medium has to stay last, because the callers go on from it: one expects hinttime 30 and
        // skiptime 60 in the report, another steps down from 30 to 15.
        const struct
        {
            std::wstring Name;
            int Mode, Aids, HintTime, SkipTime;
        } presets[] = {{L"Expert", 2, 0, 60, 120}, {L"Casual", 0, 1, 15, 30}, {L"Medium", 1, 1, 30, 60}};
        for (const auto& preset : presets)
        {
            SCOPED_TRACE(preset.Mode);
            // Cleared first, so that the ones expected below can only come from the preset just
            // pressed.
            TempPlayer.Hint = TempPlayer.Skip = 0;
            Choose((L"B" + preset.Name).c_str());
            EXPECT_THAT(GetMarked(), ElementsAre(preset.Name));
            EXPECT_EQ(TempPlayer.DifficultyMode, preset.Mode);
            EXPECT_THAT((std::array{TempPlayer.Hint, TempPlayer.Skip, TempPlayer.HintTime, TempPlayer.SkipTime}),
                        ElementsAre(1, 1, preset.HintTime, preset.SkipTime));
            for (const auto& [box, flag] : Aids)
            {
                // Casual and Medium switch on all eight aids, Expert none of them. Hint and Skip
                // are not among these, as they stay on even for Expert.
                EXPECT_EQ(TempPlayer.*flag, preset.Aids) << box;
            }
        }
    }

    CRecordingFlurry Flurry;
};

// ---- The choice

TEST_F(Difficulty, ANewPlayerFindsCasualMarkedAndHerChoiceStartsTheGame)
{
    Press(g_pMainMenu, L"B_play");
    ASSERT_EQ(g_GameState, GameState::Difficulty);
    // The mode is already set when the window opens, before any preset is pressed.
    EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Casual);
    EXPECT_THAT(GetMarked(), ElementsAre(L"Casual"));

    TryAllPresets();
    Choose(L"BApply");
    EXPECT_EQ(g_GameState, GameState::InGame);
    EXPECT_EQ(Flurry.Events.at(0),
              "Difficulty tutor|1|task|1|map|1|morph|1|sparkle|1|hint|1|hinttime|30|hog|1|skip|1|skiptime|60");
    // The applied choice must outlast the running game, so it is read again after a restart.
    Restart();
    EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Medium);
}

TEST_F(Difficulty, FromThePauseMenuItIsChangedWithoutLeavingTheGame)
{
    PlayAndPause();
    Press(g_pEscMenu, L"BDifficulty");
    ASSERT_EQ(g_GameState, GameState::Difficulty);
    TryAllPresets();
    Choose(L"BCustom");
    Custom(L"BHintLeft");
    // The first Apply only closes the custom window, the second confirms the whole choice. One
    // step left from Medium's 30 seconds gives the 15 expected below.
    Custom(L"BApply");
    Choose(L"BApply");
    EXPECT_EQ(g_GameState, GameState::PauseMenu);
    EXPECT_EQ(TempPlayer.HintTime, 15);
    Escape();
    EXPECT_EQ(g_GameState, GameState::InGame);
}

TEST_F(Difficulty, EscLeavesEverythingAsItWas)
{
    Press(g_pMainMenu, L"B_play");
    Choose(L"BExpert");
    // Expert was pressed but never applied, so Esc takes the mode back to Unset and not to a
    // preset.
    Escape();
    EXPECT_EQ(g_GameState, GameState::MainMenu) << "No game has begun";
    EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Unset) << "She is asked again";

    PlayAndPause();
    Press(g_pEscMenu, L"BDifficulty");
    Choose(L"BMedium");
    Choose(L"BCustom");
    Custom(L"CheckHint");
    // Esc undoes one layer at a time. This one drops the unticked hint and returns to Medium with
    // 30 seconds; the next one drops Medium too and returns to Casual with 15, which the game was
    // being played with.
    Escape();
    ASSERT_FALSE(g_pCustomDifficultyMenu->GetVisible());
    ASSERT_EQ(g_GameState, GameState::Difficulty);
    EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Medium);
    EXPECT_THAT(GetMarked(), ElementsAre(L"Medium"));
    EXPECT_THAT((std::array{TempPlayer.Hint, TempPlayer.HintTime}), ElementsAre(1, 30));
    Escape();
    EXPECT_EQ(g_GameState, GameState::PauseMenu);
    EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Casual);
    EXPECT_EQ(TempPlayer.HintTime, 15);
}

// ---- Piece by piece

TEST_F(Difficulty, EachBoxSetsItsOwnHelpAndMakesTheGameEasierThanAnExperts)
{
    Press(g_pMainMenu, L"B_play");
    for (const auto& [ticked, tickedFlag] : Aids)
    {
        SCOPED_TRACE(testing::PrintToString(ticked));
        // Pressing Expert again clears all eight flags, so nothing ticked in the previous pass is
        // left over.
        Choose(L"BExpert");
        Choose(L"BCustom");
        Custom(ticked);
        Custom(L"BApply");
        EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Custom);
        const bool tutorial = tickedFlag == &SInfoPlayer::Tutorial;
        for (const auto& [box, flag] : Aids)
        {
            // Ticking the tutorial sets the feature tips too, but ticking the feature tips leaves
            // the tutorial off.
            const bool included = tutorial && flag == &SInfoPlayer::TutorialFeatures;
            EXPECT_EQ(TempPlayer.*flag, flag == tickedFlag || included) << box;
        }
    }
}

TEST_F(Difficulty, NoMoreHelpThanAnExpertsCountsAsAnExpert)
{
    // The clicks add up, and each row gives the mode after its click. From Expert's 60 seconds, a
    // longer wait is no extra help, while 45 seconds is, and so the mode turns to Custom. With the
    // hint off its time no longer counts, until the shorter skip makes the mode Custom again.
    const std::pair<const wchar_t*, int> clicks[] = {
        {L"BHintRight", DifficultyMode::CustomExpert}, // 90 seconds
        {L"BHintLeft", DifficultyMode::CustomExpert},  // 60
        {L"BHintLeft", DifficultyMode::Custom},        // 45
        {L"CheckHint", DifficultyMode::CustomExpert},  // none, whatever the time
        {L"BSkipLeft", DifficultyMode::Custom},        // 90
        {L"CheckSkip", DifficultyMode::CustomExpert},
    };
    OpenCustomFrom(L"BExpert");
    for (const auto& [widget, mode] : clicks)
    {
        Custom(widget);
        // The mode follows each click at once, before Apply, unlike the times.
        EXPECT_EQ(TempPlayer.DifficultyMode, mode) << widget;
    }
    Custom(L"BApply");
    EXPECT_THAT((std::array{TempPlayer.Hint, TempPlayer.Skip}), ElementsAre(0, 0));

    // CustomExpert has no mark of its own; the window shows it as Custom.
    g_pSelectDifficultyMenu->Open(false);
    EXPECT_THAT(GetMarked(), ElementsAre(L"Custom"));
}

TEST_F(Difficulty, TheTimesStopAtTheirEndsAndRestWithoutTheirBox)
{
    const auto shown = [] {
        return GetText(g_pCustomDifficultyMenu, L"HintSet") + L" " + GetText(g_pCustomDifficultyMenu, L"SkipSet");
    };
    OpenCustomFrom(L"BCasual");
    // Two steps down from Casual's 15 and 30 bring both times to 5. Six steps up then end at 90
    // and 150.
    Custom(L"BHintLeft", 2);
    Custom(L"BSkipLeft", 2);
    EXPECT_EQ(shown(), L"5 5");
    Custom(L"BHintRight", 6);
    Custom(L"BSkipRight", 6);
    Custom(L"CheckSkip");
    // With its box unticked the skip time does not move, so 150 stays although the button is
    // pressed.
    Custom(L"BSkipLeft");
    EXPECT_EQ(shown(), L"90 150");
    EXPECT_EQ(TempPlayer.HintTime, 15); // not before Apply
    Custom(L"BApply");
    EXPECT_THAT((std::array{TempPlayer.HintTime, TempPlayer.SkipTime}), ElementsAre(90, 150));

    TempPlayer.HintTime = 17; // of no table
    Choose(L"BCustom");
    // A time that is in no table is not taken over: the window keeps showing the last values it
    // had.
    EXPECT_EQ(shown(), L"90 150");
}

TEST_F(Difficulty, TheCustomWindowTakesAllClicks)
{
    OpenCustomFrom(L"BCasual");
    // This button belongs to the window underneath. If the click got through, the mode would
    // become Expert and the check for Custom below would fail.
    Choose(L"BExpert");
    Custom(L"CheckTutorialFeatures"); // part of the tutorial
    EXPECT_TRUE(IsTicked(*g_pCustomDifficultyMenu, L"CheckTutorialFeatures"));
    EXPECT_EQ(TempPlayer.DifficultyMode, DifficultyMode::Custom);

    Custom(L"BApply"); // the choice has its own button just below it
    EXPECT_FALSE(g_pCustomDifficultyMenu->GetVisible());
    // One click must not serve both Apply buttons, or the choice would be closed along with the
    // custom window.
    EXPECT_EQ(g_GameState, GameState::Difficulty);
}

// ---- The tutorial

TEST_F(Difficulty, EachAnswerAboutTheTutorialSetsBothKindsOfTips)
{
    // The report follows the feature tips and not the tutorial: the first answer leaves the
    // tutorial at 0 and is still reported as Yes.
    const struct
    {
        const wchar_t* Button; // null: the game plays itself
        int Tutorial, Features;
        std::string Report;
    } answers[] = {{L"BOnlyFeatures", 0, 1, "Select|Yes"},
                   {L"BExpert", 0, 0, "Select|No"},
                   {L"BCasual", 1, 1, "Select|Yes"},
                   {nullptr, 0, 0, "Select|No"}};
    PlayAndPause();
    Escape();
    for (const auto& answer : answers)
    {
        // The story is paused before the window opens, and the answer has to release it again. The
        // Esc at the end tests that by reaching the pause menu.
        g_pLogic->PauseForWindow();
        g_pSelectHintMenu->Open();
        Settle();
        // True only for the row without a button. There the window must answer itself while time
        // passes, and the mode is switched off again before the next row.
        g_AutoPlayMode = !answer.Button;
        answer.Button ? Press(g_pSelectHintMenu, answer.Button) : Settle();
        g_AutoPlayMode = 0;
        EXPECT_FALSE(g_pSelectHintMenu->GetVisible());
        EXPECT_EQ(TempPlayer.Tutorial, answer.Tutorial);
        EXPECT_EQ(TempPlayer.TutorialFeatures, answer.Features);
        EXPECT_EQ(Flurry.Events.back(), "Tutor " + answer.Report);
    }
    Escape();
    EXPECT_EQ(g_GameState, GameState::PauseMenu); // the story has gone on
}

}
