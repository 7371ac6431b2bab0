#include "Interface/Menus/SaveOptionsMenu.h"

#include "App/Source/BaseAppSettings.h"
#include "GameState.h"
#include "Helpers/source/TextTools.h"
#include "Interface/WindowKit/FormControls.h"
#include "Players/PlayerOptions.h"
#include "Players/PlayerSaver.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"

namespace {

constexpr float Patience = 15; // seconds, from the end of the opening
constexpr auto SameLine = L" ", NewLine = L"\n ";

const std::wstring& GetText(const wchar_t* key)
{
    return CGlobalTextManagerGetInstance()->GetText(L"k_save_options_menu", key);
}

}

CSaveOptionsMenu::CSaveOptionsMenu() : CMenuWindow(EKind::Screen, MenuWay::FromCorner)
{
    Commands.Add(L"SaveOptionsBCYes", [this] { Keep(); });
    Commands.Add(L"SaveOptionsBCNo", [this] { GoBack(); });
}

void CSaveOptionsMenu::Open()
{
    SecondsLeft = Patience;
    ShowQuestion(SameLine);
    Show();
}

void CSaveOptionsMenu::ReLoadTexts()
{
    CMenuWindow::ReLoadTexts();
    ShowQuestion(NewLine);
}

int CSaveOptionsMenu::UpdateShown(float dt, Cursor cursor)
{
    SecondsLeft -= dt;
    if (SecondsLeft <= 0)
    {
        GoBack();
    }
    ShowQuestion(NewLine);
    return CMenuWindow::UpdateShown(dt, cursor);
}

void CSaveOptionsMenu::ShowQuestion(const wchar_t* separator)
{
    SetLabel(*this, L"Text",
             kvt::Format(L"%s%s%d %s", GetText(L"t_text1"), separator, RoundFloat(SecondsLeft), GetText(L"t_text2")));
}

void CSaveOptionsMenu::Keep()
{
    CloseToState(g_ReturnGameState);
    BaseAppSettings.Video = BaseAppSettings.VideoPending;
    KeepPlayerDisplay();
    SavePlayerInfo();
    SaveVideoSettings();
}

void CSaveOptionsMenu::GoBack()
{
    CloseToState(GameState::OldMode);
}
