/*
 * Keeps a table of what can hold up the story, each row with a test for being on show and an
 * answer to it. FindWindow and AnswerWindow both choose through FindRow, which takes the first row
 * on show in table order, so the name that is told and the window that is answered agree as long
 * as the game has not moved on in between. The rows ask the game's global windows and its logic
 * afresh each time. AnswerTips works outside the table.
 */
#include "Benches/StoryWindows.h"

#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/HintMenu.h"
#include "Interface/Windows/TaskMove.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"

#include <algorithm>

namespace {

// False while there is no episode. Rows that go on to use the episode or the panel ask this first
// and rely on && to stop there.
bool IsEpisodeIn(int state)
{
    return g_pLogic->GetEpisod() && g_pLogic->GetEpisod()->GetState() == state;
}

// It may end by itself before its button has come.
void ClickIfShown(CGameBench& game, const kvtgame::CGUIForm* window, const wchar_t* button)
{
    if (window->GetChild(button)->GetVisible())
    {
        game.Click(window, button);
    }
}

// They take the clicks on what lies below them, and leave by themselves.
bool IsAnySlipShown()
{
    const kvtgame::CGUIForm* slips[] = {g_pAchievementMove, g_pBookVHMove, g_pCollectionMove, g_pGhostObjectMove};
    const bool isTaskShown = IsShown(g_pTaskMove) && TempPlayer.TaskList; // it stops where it is when she wants no more
    return IsEpisodeIn(CBaseEpisod::Playing) && (isTaskShown || std::ranges::any_of(slips, IsShown));
}

// The functions are plain pointers, to which lambdas without captures convert, so the table can be
// constexpr. An empty Answer means that the waiting in AnswerWindow is all that is done.
struct SWindow
{
    const wchar_t* Name;
    bool (*IsShown)();
    void (*Answer)(CGameBench& game);
    // For EPace::Patient FindRow passes over such a row, so a film alone gives her no window at
    // all.
    bool EndsByItself = false; // a patient player waits for that
};

// The foremost first.
constexpr SWindow Windows[] = {
    {L"Message", [] { return IsShown(g_pGameMsgWnd2); },
     [](CGameBench& game) { game.Click(g_pGameMsgWnd2, L"GameMsgWnd_BtOk"); }},
    {L"TutorialChoice", [] { return IsShown(g_pSelectHintMenu); },
     [](CGameBench& game) { game.Click(g_pSelectHintMenu, L"BExpert"); }},
    {L"FirstFind", [] { return IsShown(g_pBeyondMenu); }, [](CGameBench& game) { game.Click(g_pBeyondMenu, L"BOk"); }},
    {L"Praise", [] { return IsShown(g_pCongratulationsMenu); },
     [](CGameBench& game) { game.Click(g_pCongratulationsMenu, L"BOk"); }},
    {L"Received", [] { return IsEpisodeIn(CBaseEpisod::Playing) && g_pLogic->GetEpisod()->IsItemMenuOpen(); },
     [](CGameBench& game) {
         game.Click({0, 0, -142});
     }}, // "Take"
    {L"Film", [] { return IsEpisodeIn(CBaseEpisod::RolikPlays) || (g_pLogic->IsStarted() && !g_pLogic->GetEpisod()); },
     [](CGameBench& game) { ClickIfShown(game, g_pRolikInterfaceMenu, L"BSkip"); }, true},
    {L"Talk", [] { return IsEpisodeIn(CBaseEpisod::Playing) && g_pGamePanel->GetMode() == CGamePanel::Dialog; },
     [](CGameBench& game) { ClickIfShown(game, g_pDialogInterface, L"BSkip"); }, true},
    {L"HelpMessage", [] { return IsEpisodeIn(CBaseEpisod::Playing) && IsShown(g_pHelpMessageWindow); },
     [](CGameBench& game) { game.Click(g_pHelpMessageWindow, L"BClose_01"); }},
    {L"Slip", IsAnySlipShown, [](CGameBench&) {}},
};

// Where a message lies over a talk, the message is found, as its row comes first. The result
// points into the table, which lasts as long as the program, so rows can be compared by address.
const SWindow* FindRow(EPace pace)
{
    const auto window = std::ranges::find_if(
        Windows, [pace](const SWindow& one) { return (pace == EPace::Hurried || !one.EndsByItself) && one.IsShown(); });
    return window == std::end(Windows) ? nullptr : window;
}

}

const wchar_t* FindWindow(EPace pace)
{
    return FindRow(pace) ? FindRow(pace)->Name : nullptr;
}

void AnswerWindow(CGameBench& game, EPace pace)
{
    constexpr float comesIn = 1, goesAway = 1; // seconds
    const SWindow* window = FindRow(pace);
    // Gone means that another row, or none, is now the foremost. A second message straight after
    // the first counts as the same window still there.
    const auto isGone = [&] { return FindRow(pace) != window; };
    // This gives the window a second to come in before it is clicked. If it goes by itself
    // meanwhile, nothing is clicked.
    if (window && !game.WaitFor(isGone, comesIn))
    {
        window->Answer(game);
        game.WaitFor(isGone, goesAway);
    }
}

void AnswerTips(CGameBench& game)
{
    constexpr float toButton = 41; // from the lower edge
    for (const CHintMenu* tip : {g_pHintMenu1, g_pHintMenu2, g_pHintMenu3})
    {
        if (tip->IsShown())
        {
            // The click goes to the middle of the width: a box from x 100 to 300 with its lower
            // edge at z -50 is clicked at (200, 0, -9).
            const kvtmath::AABBox3 box = tip->GetAABBox();
            game.Click({(box.min.x + box.max.x) / 2, 0, box.min.z + toButton});
        }
    }
}
