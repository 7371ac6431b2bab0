// The buttons of the main menu: where they lead, which of them are there, and how they float.

#include "Interface/Menus/MainMenu.h"

#include "App/Source/AppConfig.h"
#include "GameState.h"
#include "Helpers/source/Flurry.h"
#include "Helpers/source/OpenLink.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/MoreGames.h"
#include "Players/Difficulty.h"
#include "Players/InfoPlayer.h"

namespace {

// The row at the foot of the picture. The form has those that may be missing at its ends.
constexpr const wchar_t* Boards[] = {L"B_moregames", L"B_extras", L"B_options", L"B_quit", L"B_play"};

std::wstring GetGuideLink()
{
    return GetAppConfig() ? GetAppConfig()->GetGuide() : L"";
}

std::wstring GetCatalogueLink()
{
    return GetAppConfig() ? GetAppConfig()->GetCatalogue() : L"";
}

}

void CMainMenu::AddCommands()
{
    using namespace GameState;
    Commands.Add(L"MainBCPlay", [this] { Play(); });
    Commands.Add(L"MainBCChange", [this] { LeaveFor(TempPlayer.Name.empty() ? NewNameChange : Players); });
    Commands.Add(L"MainBCOptions", [this] { LeaveFor(Options); });
    Commands.Add(L"MainBCCredits", [this] { LeaveFor(Credits); });
    Commands.Add(L"MainBCExtras", [this] { OpenExtras(); });
    Commands.Add(L"MainBCMoreGames", [this] { OpenMoreGames(); });
    Commands.Add(L"MainBCGuide", [] { OpenWebLink(GetGuideLink()); });
    Commands.Add(L"MainBCExit", [this] { AskToQuit(); });
    Commands.Add(L"MainBFacebook", [] {});
}

// First a name, then a difficulty; who has both chooses what to play.
void CMainMenu::Play()
{
    if (TempPlayer.Name.empty())
    {
        LeaveFor(GameState::NewNamePlay);
    }
    else if (TempPlayer.DifficultyMode == DifficultyMode::Unset)
    {
        TempPlayer.ProgressIndex = ProgressSlot::MainStory;
        LeaveFor(GameState::Difficulty);
    }
    else
    {
        ClearState();
        g_pPlayMenu->Open(CPlayMenu::Main);
    }
}

void CMainMenu::LeaveFor(int state)
{
    ClearState();
    g_ReturnGameState = GameState::MainMenu;
    g_NextGameState = state;
}

void CMainMenu::OpenExtras()
{
    ClearState();
    g_pExtrasMenuExt->SetOpenAnimated(1);
    g_pExtrasMenuExt->Open();
}

void CMainMenu::OpenMoreGames()
{
    GetFlurry()->LogEvent("MoreGames", "");
    if (g_pMoreGames)
    {
        ClearState();
        g_pMoreGames->Open();
    }
    else
    {
        OpenWebLink(GetCatalogueLink());
    }
}

void CMainMenu::AskToQuit()
{
    ClearState();
    g_pExitMenu->Open();
}

// A button whose window or link this edition lacks is not there.
void CMainMenu::HideDeadEnds()
{
    const std::pair<const wchar_t*, bool> buttons[] = {{L"B_moregames", g_pMoreGames || IsWebLink(GetCatalogueLink())},
                                                       {L"B_guide", IsWebLink(GetGuideLink())}};
    for (const auto& [name, leadsOn] : buttons)
    {
        SetShown(*this, name, leadsOn);
        SetEnabled(*this, name, leadsOn);
    }
}

void CMainMenu::CentreBoards()
{
    std::vector<kvtgame::CGUIBaseObject*> shown;
    float sum = 0;
    for (const wchar_t* name : Boards)
    {
        if (kvtgame::CGUIBaseObject* board = GetChild(name); IsShown(board))
        {
            shown.push_back(board);
            sum += board->GetSavePosX();
        }
    }
    for (kvtgame::CGUIBaseObject* board : shown)
    {
        BoardsShift = -sum / float(shown.size());
        board->SetPositionX3D(board->GetSavePosX() + BoardsShift);
    }
}

// The paths are drawn for the row with more games in it; in other editions the boards hang still.
void CMainMenu::UpdateButtons(float dt)
{
    if (!g_pMoreGames)
    {
        return;
    }
    for (const std::wstring name : Boards)
    {
        if (kvtgame::CGUIBaseObject* board = GetChild(name))
        {
            const float time = name == L"B_play" ? 2 * dt : dt; // it draws the eye
            board->SetRender2D(false);
            board->SetPosition3D(Scenery.GetButtonPosition(name, time, board->GetSavePos()));
            board->AddPositionX3D(BoardsShift);
        }
    }
}
