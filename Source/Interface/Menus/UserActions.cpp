#include "Interface/Menus/UserActions.h"

#include "App/Source/SettingsFile.h"
#include "Interface/Menus/MainMenu.h"
#include "Players/PlayerOptions.h"
#include "Players/PlayerSaver.h"

namespace {

// Nothing of the game before stays, in any slot: only the options.
void BeginEmptyRecord(Str name)
{
    SInfoPlayer fresh{.Name = name};
    fresh.PanelLocked = 1; // a newcomer must see where her first item goes
    fresh.CopyOptions(TempPlayer);
    TempPlayer = std::move(fresh);
}

void RememberAndGreet()
{
    SettingsFile().SetString(L"Game", L"PlayerName", TempPlayer.Name);
    g_pMainMenu->UpdateGreeting();
}

}

bool ChoosePlayer(Str name)
{
    SavePlayerInfo(); // what the one before has changed in the menus
    if (BaseP->FindPlayer(name, TempPlayer) < 0)
    {
        return false;
    }
    RememberAndGreet();
    return true;
}

void CreatePlayer(Str name)
{
    SavePlayerInfo(); // the one before
    BeginEmptyRecord(name);
    KeepPlayerDisplay();
    KeepPlayerVolumes();
    SavePlayerInfo();
    RememberAndGreet();
}

void DeletePlayer(Str name)
{
    BaseP->DeletePlayer(name);
    if (kvt::EqualNoCase(name, TempPlayer.Name))
    {
        BeginEmptyRecord(L"");
        g_pMainMenu->UpdateGreeting();
    }
}
