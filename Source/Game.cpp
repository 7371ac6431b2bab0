/*
 * Carries the game from setup to shutdown and does the part of each frame that every screen
 * shares. Init prepares object types, players and the saver; Start then loads sounds, tables,
 * windows and story, and puts the title on. After that Update does the common work, hands the rest
 * to UpdateScreen and steps the saver while a story is started. Logic is null until Start creates
 * it, so methods that may run earlier check for it. Windows are reached through global pointers,
 * and those of optional windows may be null.
 */
#include "Game.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/BaseLoadProgress.h"
#include "App/Source/DevConsole.h"
#include "App/Source/SettingsFile.h"
#include "GameState.h"
#include "Helpers/source/TextTools.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Objects/source/ObjectTypes.h"
#include "Players/InfoPlayer.h"
#include "Players/PlayerOptions.h"
#include "Players/PlayerSaver.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Sound/GameSoundSystem.h"

namespace {

// One loader of CLogic with its path, so that LoadTable can treat all tables alike.
struct STable
{
    bool (CLogic::*Load)(Str path, bool replace);
    const wchar_t* Path;          // below "Data", then below "DataCE"
    const wchar_t *Line, *LineCE; // logged when it fails
};

constexpr STable Tables[] = {
    {&CLogic::LoadSteps, L"Logic\\Steps.xml", L"load steps!!!", L"load steps CE!!!"},
    {&CLogic::LoadLevels, L"Level", L"load levels !!!", L"load levels CE !!!"},
    {&CLogic::LoadRegions, L"Regions", L"load regions !!!", L"load regions CE!!!"},
    {&CLogic::LoadRoliki, L"Roliki\\Roliki.xml", L"load roliki !!!", L"load roliki CE!!!"},
    {&CLogic::LoadPredmets, L"Logic\\predmets.xml", L"load predmets !!!", L"load predmets CE !!!"},
    {&CLogic::LoadHogPredmets, L"Logic\\hog_predmets.xml", L"load hog_predmets !!!", L"load hog_predmets CE !!!"},
};
// Kept out of Tables because LoadStory runs it last, when the windows are there.
constexpr STable Story = {&CLogic::LoadLogic, L"Logic\\logic.xml", L"load logic!!!", L"load logic CE!!!"};

// Runs one loader over both folders: Steps is read from Data\Logic\Steps.xml with replace true,
// then from DataCE\Logic\Steps.xml with replace false. If the first pass fails, the second is not
// tried.
bool LoadTable(CLogic& logic, const STable& table)
{
    return FinishLoadStep((logic.*table.Load)(std::wstring(L"Data\\") + table.Path, true), table.Line) &&
           FinishLoadStep((logic.*table.Load)(std::wstring(L"DataCE\\") + table.Path, false), table.LineCE);
}

// The one who played last, else the first of the list. Without any player the game begins with the settings file's
// options, which the first new player takes over.
void LoadCurrentPlayer()
{
    const SettingsFile settings;
    TempPlayer = {};
    std::vector<std::wstring> names;
    BaseP->GetPlayerNames(names);
    // FindPlayer answers a negative number for no match, so 0 is a hit. The test for an empty list
    // must come before front().
    if (BaseP->FindPlayer(settings.GetString(L"Game", L"PlayerName"), TempPlayer) >= 0 ||
        (!names.empty() && BaseP->FindPlayer(names.front(), TempPlayer) >= 0))
    {
        return;
    }
    LoadOptionsWithoutPlayer();
}

void ListenToPlayer()
{
    // The callbacks read the window pointers when they are called, not now: the windows come only
    // with Start, and an optional one may have failed to load.
    g_PlayerListeners.OnAchievement = [](int id) {
        if (g_pAchievementMove)
        {
            g_pAchievementMove->Enqueue(id);
        }
    };
    g_PlayerListeners.OnMapLocations = [] {
        if (g_pMap)
        {
            g_pMap->LoadLocationStates();
        }
    };
}

// The shell's own words; scenes, map and panel read theirs by themselves.
void RunDeveloperCommand()
{
    std::vector<std::wstring> words;
    // The number of words is part of the match: "auto 2" sets g_AutoPlayMode to 2, while "auto"
    // alone does nothing here.
    SplitString(g_CheatCommand, L" ", words);
    if (words.size() == 1 && kvt::EqualNoCase(words[0], L"map") && g_pMap)
    {
        g_pMap->ToggleOpenAll();
    }
    else if (words.size() == 2 && kvt::EqualNoCase(words[0], L"auto"))
    {
        g_AutoPlayMode = kvt::ToInt(words[1]);
    }
}

}

CGame::CGame()
{
    g_pGame = this;
    // Equal current and next states mean that no change is wanted.
    g_GameState = g_NextGameState = g_WindowExitState = g_ReturnGameState = GameState::MainMenu;
}

CGame::~CGame()
{
    // Progress is saved while Logic and the players still exist. The globals are cleared before
    // Logic goes, and the windows go before the players.
    if (Logic && Logic->IsStarted())
    {
        Logic->SaveProgress();
    }
    SavePlayerInfo();
    g_pSaver = nullptr;
    g_pLogic = nullptr;
    Logic.reset();
    Windows.Release();
    BaseP.reset();
    g_pGame = nullptr;
}

void CGame::Init()
{
    RegisterObjectTypes(*BaseAppSettings.ObjectFactory);
    BaseP = std::make_unique<CBasePlayers>(CGlobalFileSystemGetInstance2()->GetUserFolder());
    BaseP->Load();
    Saver = std::make_unique<CPlayerSaver>(*BaseP, [this] {
        // The saver is made before Logic, so it may call this while there is none.
        if (Logic)
        {
            Logic->NoteOpenEnds();
        }
    });
    g_pSaver = Saver.get();
    ListenToPlayer();
    LoadCurrentPlayer();
    UsePlayerVolumes();
}

bool CGame::Start()
{
    for (const wchar_t* sounds : {L"Data\\Sounds\\Sounds.xml", L"DataCE\\Sounds\\Sounds.xml"})
    {
        CGlobalGameSoundSystemGetInstance()->LoadSounds(sounds);
    }
    Logic = std::make_unique<CLogic>();
    g_pLogic = Logic.get();
    if (!LoadStory())
    {
        return false;
    }
    ReInitChangeFov(); // the view was laid out before there were any windows
    // The constructor left the state at MainMenu, so Title counts as a change and is entered here,
    // before the first frame.
    g_NextGameState = GameState::Title;
    ChangeState();
    return true;
}

// The order is fixed: tables, panel dialogs, windows, then the story logic. The first step that
// fails ends it, and Start answers false.
bool CGame::LoadStory()
{
    for (const STable& table : Tables)
    {
        if (!LoadTable(*Logic, table))
        {
            return false;
        }
    }
    return FinishLoadStep(Logic->LoadGamePanelDialogs(), L"load dialogs personag!!!") && Windows.Load() &&
           LoadTable(*Logic, Story);
}

int CGame::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (g_GameState == GameState::Quit)
    {
        kvtcore::LogInfo(L"G_EXIT_GAME");
        return 0;
    }
    // Counts in the menus too, but only while a player is chosen.
    if (!TempPlayer.Name.empty())
    {
        TempPlayer.TotalTime += dt;
    }
    RunDeveloperCommand();
    ClickAutoPlayTarget();
    FollowTouch();
    if (IsShown(g_pAchievementMove)) // lies over every screen, so a click on it is no click on them
    {
        g_pAchievementMove->Update(dt, cursor);
    }
    UpdateScreen(dt, cursor);
    if (Logic->IsStarted()) // the menus say themselves when a change holds
    {
        Saver->Update(dt);
    }
    return 1;
}

// Mouse and finger need another layout of what is around the scene.
void CGame::FollowTouch()
{
    const bool touch = CGlobalMouseGetInstance2()->IsTouch();
    // Only a change between mouse and finger needs a new layout; all other frames end here.
    if (touch == WasTouch)
    {
        return;
    }
    WasTouch = touch;
    for (kvtgame::CBaseObject* window : std::initializer_list<kvtgame::CBaseObject*>{g_pGamePanel, g_pMap, g_pDnevnik})
    {
        if (window)
        {
            window->PreUpdate();
        }
    }
    if (CBaseEpisod* episod = Logic->GetEpisod())
    {
        episod->PreUpdate();
    }
}

void CGame::ReInit()
{
    Windows.ReInit();
    // Can be called before Start, when there is no Logic yet.
    if (Logic)
    {
        Logic->ReInit();
    }
}

void CGame::ReInitChangeFov()
{
    Windows.ReInitLayout();
    if (Logic)
    {
        Logic->ReInitChangeFov();
    }
}

void CGame::ReLoadTexts()
{
    if (Logic) // first: the panel takes the names of items and hidden objects from its tables
    {
        Logic->ReLoadTexts();
    }
    Windows.ReLoadTexts();
}

void CGame::Pause()
{
    // Without a started story there is no progress to ask a save for.
    if (Logic && Logic->IsStarted())
    {
        Saver->SaveSoon();
    }
}

void CGame::UnPause()
{
    if (g_GameState == GameState::Options)
    {
        g_pOptionsMenu->UnPause();
    }
}

bool CGame::IsSystemCursor() const
{
    return TempPlayer.CursorWindows != 0;
}
