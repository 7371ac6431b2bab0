/*
 * Creates, loads and owns the game's windows and passes calls for all of them on. Each row of a
 * table makes a wrapper that holds one window and publishes its address in a global pointer,
 * through which other code reaches it. Load goes through the rows in order and keeps the windows
 * that loaded; Release destroys them from the last to the first. The overloads of LoadForm and
 * ReInitForm hide the few window types that are loaded or set up differently. A null global means
 * that its window is not there.
 */
#include "GameWindows.h"

#include "App/Source/BaseLoadProgress.h"
#include "Helpers/source/PathTools.h"
#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/Menus/CustomDifficultyMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/SaveOptionsMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/Menus/UserDeleteMenu.h"
#include "Interface/Menus/UserDestroyMenu.h"
#include "Interface/Menus/UserExistMenu.h"
#include "Interface/Menus/UserMenu.h"
#include "Interface/Menus/UserNameMenu.h"
#include "Interface/Menus/UserNameMenuMnogo.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/CreditsMenu.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/HintMenu.h"
#include "Interface/Windows/MagicMachineMove.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/MoreGames.h"
#include "Interface/Windows/TaskMove.h"
#include "Interface/Windows/Tasks.h"
#include "Tavo/Core/Log.h"

#include <type_traits>

namespace {

// The general case. The overloads below are chosen at compile time, since CWindowOf passes its
// window with its exact type.
int32_t LoadForm(kvtgame::CGUIForm& window, Str file, unsigned flags)
{
    return window.Load(file, flags);
}

// The main menu gets its textures right away, while the other windows are loaded here with
// geometry only. The result is that of the first load, so only this decides whether the row has
// failed.
int32_t LoadForm(CMainMenu& window, Str file, unsigned flags)
{
    const int32_t result = window.Load(file, flags);
    window.Load(KVT_LM_TEXTURES);
    window.UpdateGreeting();
    return result;
}

// This window has its own way of reading the file and takes no flags.
int32_t LoadForm(CHintMenu& window, Str file, unsigned)
{
    return window.LoadFromXml(file);
}

int32_t ReInitForm(kvtgame::CGUIForm& window)
{
    return window.ReInit();
}

// Answers 0, which counts as success, so CGameWindows::ReInit logs no error for a hint menu.
int32_t ReInitForm(CHintMenu& window)
{
    window.ReInit();
    return 0;
}

// Holds one window by value and ties its life to a global pointer. Every row needs a pointer of
// its own: with a shared one the later window would take the place of the earlier, and the end of
// either would clear it.
template <auto* Pointer> class CWindowOf : public SGameWindow
{
public:
    // Members are built before this body runs, so the address published here is that of a finished
    // window.
    CWindowOf() { *Pointer = &Window; }
    // The body runs before the member is destroyed, so the pointer is already null while the
    // window is being taken down.
    ~CWindowOf() override { *Pointer = nullptr; }

    int32_t Load(Str file, unsigned flags) override { return LoadForm(Window, file, flags); }
    int32_t ReInit() override { return ReInitForm(Window); }
    void ReInitLayout() override { Window.ReInitLayout(); }
    void ReLoadTexts() override { Window.ReLoadTexts(); }

private:
    // Pointer is the address of a global pointer, so its type has two levels: for g_pMap the first
    // removal leaves the type of the pointer and the second the window class itself.
    std::remove_pointer_t<std::remove_pointer_t<decltype(Pointer)>> Window;
};

// Gives each row a plain function to store, which lets the whole table be a constant while no
// window exists yet.
template <auto* Pointer> std::unique_ptr<SGameWindow> Make()
{
    return std::make_unique<CWindowOf<Pointer>>();
}

// What Load needs to make and load one window. File may be the same in several rows: the four hint
// menus read one file but are four separate windows.
struct SWindowType
{
    std::unique_ptr<SGameWindow> (*Make)();
    const wchar_t* File;
    const wchar_t* Line;  // logged when it fails
    bool MayFail = false; // the game goes on without it
};

// In this order. A window joins the game by its row here.
constexpr SWindowType WindowTypes[] = {
    {Make<&g_pMainMenu>, L"Data\\Interface\\MainMenu.xml", L"Load main menu."},
    {Make<&g_pGamePanel>, L"Data\\Interface\\GamePanel.xml", L"Load game panel."},
    {Make<&g_pDialogInterface>, L"Data\\Interface\\DialogInterface.xml", L"Load DialogInterface"},
    {Make<&g_pHintMenu1>, L"Data\\Interface\\HintMenu.xml", L"Load hint menu"},
    {Make<&g_pHintMenu2>, L"Data\\Interface\\HintMenu.xml", L"Load hint menu"},
    {Make<&g_pHintMenu3>, L"Data\\Interface\\HintMenu.xml", L"Load hint menu"},
    {Make<&g_pHintMenu4>, L"Data\\Interface\\HintMenu.xml", L"Load hint menu"},
    {Make<&g_pHelpMessageWindow>, L"Data\\Interface\\HelpMessageWindow.xml", L"Load HelpMessageWindow menu.", true},
    {Make<&g_pGuideWnd>, L"DataCE\\Interface\\GuideWnd.xml", L"Load GuideWnd", true},
    {Make<&g_pGPSubMenuVH>, L"Data\\Interface\\GPSubMenuVH.xml", L"Load GPSubMenuVH", true},
    {Make<&g_pDnevnik>, L"Data\\Interface\\Dnevnik.xml", L"Load Dnevnik", true},
    {Make<&g_pBookVH>, L"Data\\Interface\\BookVHLevelMM.xml", L"Load BookVH", true},
    {Make<&g_pTasks>, L"Data\\Interface\\TaskMenu.xml", L"Load Task menu", true},
    {Make<&g_pTaskMove>, L"Data\\Interface\\TaskMoveMenu.xml", L"Load TaskMove", true},
    {Make<&g_pAchievement>, L"DataCE\\Interface\\AchievementMenu.xml", L"Load Achievement menu", true},
    {Make<&g_pAchievementMove>, L"DataCE\\Interface\\AchievementMoveMenu.xml", L"Load AchievementMove", true},
    {Make<&g_pBookVHMove>, L"Data\\Interface\\BookVHMoveMenu.xml", L"Load BookVHMove"},
    {Make<&g_pCollectionMove>, L"DataCE\\Interface\\CollectionMoveMenu.xml", L"Load CollectionMove"},
    {Make<&g_pGhostObjectMove>, L"DataCE\\Interface\\GhostObjectMoveMenu.xml", L"Load GhostObjectMove"},
    {Make<&g_pMagicMachineMove>, L"DataCE\\Interface\\MagicMachineMoveMenu.xml", L"Load MagicMachineMove"},
    {Make<&g_pBonusGameWindow>, L"DataCE\\Interface\\BonusGameWindow.xml", L"Load BonusGameWindow", true},
    {Make<&g_pMap>, L"Data\\Interface\\Map.xml", L"Load Map menu", true},
    {Make<&g_pPlayMenu>, L"DataCE\\Interface\\PlayMenu.xml", L"Load PlayMenu"},
    {Make<&g_pExtrasMenuExt>, L"DataCE\\Interface\\ExtrasMenuExt.xml", L"Load ExtrasExt menu"},
    {Make<&g_pEscMenu>, L"DataCE\\Interface\\EscMenu.xml", L"Load esc menu."},
    {Make<&g_pExitMenu>, L"Data\\Interface\\ExitMenu.xml", L"Load exit menu."},
    {Make<&g_pWinMenu>, L"Data\\Interface\\WinMenu.xml", L"Load WinMenu"},
    {Make<&g_pGameMsgWnd2>, L"Data\\Interface\\GameMessageWindow.xml", L"Load GameMsgWndGamePlay"},
    {Make<&g_pGameMsgWnd>, L"Data\\Interface\\GameMessageWindow.xml", L"Load GameMessageWindow"},
    {Make<&g_pRolikInterfaceMenu>, L"Data\\Interface\\RolikInterfaceMenu.xml", L"Load RolikInterfaceMenu"},
    {Make<&g_pNoSoundMenu>, L"Data\\Interface\\NoSound.xml", L"Load NoSoundMenu"},
    {Make<&g_pBeyondMenu>, L"Data\\Interface\\BeyondMenu.xml", L"Load BeyondMenu"},
    {Make<&g_pCongratulationsMenu>, L"DataCE\\Interface\\CongratulationsMenu.xml", L"Load CongratulationsMenu"},
    {Make<&g_pCreditsMenu>, L"Data\\Interface\\CreditsMenu.xml", L"Load CreditsMenu"},
    {Make<&g_pMoreGames>, L"Data\\Interface\\MoreGames.xml", L"Load MoreGames", true},
    {Make<&g_pUserMenu>, L"Data\\Interface\\UserMenu.xml", L"Load UserMenu"},
    {Make<&g_pUserDeleteMenu>, L"Data\\Interface\\UserDeleteMenu.xml", L"Load UserDeleteMenu"},
    {Make<&g_pUserDestroyMenu>, L"Data\\Interface\\UserDestroyMenu.xml", L"Load UserDestroyMenu"},
    {Make<&g_pUserNameMenu>, L"Data\\Interface\\UserNameMenu.xml", L"Load UserNameMenu"},
    {Make<&g_pUserExistMenu>, L"Data\\Interface\\UserExistMenu.xml", L"Load UserExistMenu"},
    {Make<&g_pUserNameMenuMnogo>, L"Data\\Interface\\UserNameMenuMnogo.xml", L"Load UserNameMenuMnogo"},
    {Make<&g_pOptionsMenu>, L"Data\\Interface\\OptionsMenu.xml", L"Load OptionsMenu"},
    {Make<&g_pSaveOptionsMenu>, L"Data\\Interface\\SaveOptionsMenu.xml", L"Load SaveOptionsMenu"},
    {Make<&g_pCustomDifficultyMenu>, L"Data\\Interface\\CustomDifficultyMenu.xml", L"Load CustomDifficultyMenu"},
    {Make<&g_pSelectDifficultyMenu>, L"Data\\Interface\\SelectDifficultyMenu.xml", L"Load SelectDifficultyMenu"},
    {Make<&g_pSelectHintMenu>, L"Data\\Interface\\SelectHintMenu.xml", L"Load SelectHintMenu"},
    {Make<&g_pBadWindowModeMenu>, L"Data\\Interface\\BadWindowMode.xml", L"Load BadWindowModeMenu", true},
};

}

// False at the first row that cannot be passed over. Windows loaded up to then stay in the list
// until Release.
bool CGameWindows::Load()
{
    for (const SWindowType& type : WindowTypes)
    {
        // The global pointer is set from here on, even before the window has loaded.
        std::unique_ptr<SGameWindow> window = type.Make();
        // Used in the error line of ReInit. Rows with the same file get the same name there.
        window->Name = SplitPath(type.File).Name;
        const bool loaded = window->Load(type.File, KVT_LM_GEOMETRY) >= 0;
        if (loaded)
        {
            // Only the ownership moves. The window stays at its address, so the global pointer
            // remains valid even when the vector grows.
            Windows.push_back(std::move(window));
        }
        else if (type.MayFail)
        {
            // Nobody keeps this window: it is destroyed at the end of this round, which sets its
            // global back to null. Users of an optional window must therefore expect null.
            kvtcore::LogWarning(type.Line);
        }
        // Called for every row, also for an optional one that has failed, which counts as passed.
        // So a row can end the loading only through a required window or through FinishLoadStep
        // itself.
        if (!FinishLoadStep(loaded || type.MayFail, type.Line))
        {
            return false;
        }
    }
    return true;
}

// Takes the windows down one by one from the back, because the order in which a vector destroys
// its elements is not fixed. A window that goes can still reach those loaded before it, but none
// loaded after it. Calling this on an empty list does nothing.
void CGameWindows::Release()
{
    while (!Windows.empty())
    {
        Windows.pop_back();
    }
}

void CGameWindows::ReInit()
{
    for (const auto& window : Windows)
    {
        // One window that fails is logged and does not keep the others from being set up again.
        if (window->ReInit() < 0)
        {
            kvtcore::LogError(L"%s ReInit.", window->Name);
        }
    }
}

// Gives no result, so unlike ReInit there is nothing to log.
void CGameWindows::ReInitLayout()
{
    for (const auto& window : Windows)
    {
        window->ReInitLayout();
    }
}

// CGame calls this after Logic has read its own texts, because the panel takes names from there.
void CGameWindows::ReLoadTexts()
{
    for (const auto& window : Windows)
    {
        window->ReLoadTexts();
    }
}
