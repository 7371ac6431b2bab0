#include "App/Source/BaseGameApp.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/BaseLoadProgress.h"
#include "App/Source/DevConsole.h"
#include "App/Source/SettingsFile.h"
#include "App/Source/WinPC/SystemCursor.h"
#include "Tavo/Animation/ModelAnimationManager.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/FolderLock.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/ScriptFunctions.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Objects/BaseObject.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Render/WarmUp.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>

#include <SDL.h>

namespace {

CBaseGameApp* App = nullptr;

bool LogStep(const wchar_t* name, bool done)
{
    done ? kvtcore::LogInfo(L"%s [OK].", name) : kvtcore::LogError(L"%s.", name);
    return done;
}

template <class T> void ReleaseService(std::unique_ptr<T>& service, const wchar_t* name)
{
    if (service)
    {
        service.reset();
        kvtcore::LogInfo(L"%s Release OK.", name);
    }
}

// Made by SDL when missing. Empty: there is no place to write to.
std::filesystem::path GetSaveFolder(const std::wstring& name)
{
    char* path = SDL_GetPrefPath("Quillmoss Games", kvt::ToUtf8(name).c_str());
    const std::filesystem::path folder = kvt::ToPath(path ? path : "");
    SDL_free(path);
    return folder;
}

}

// In the order of the start.
struct CBaseGameApp::SServices
{
    std::unique_ptr<kvtfile::CFileSystem> Files;
    std::unique_ptr<kvtfile::CFolderLock> SavesLock;
    std::unique_ptr<CAppConfig> Config;
    std::unique_ptr<kvtgame::CTextManager> Texts;
    std::unique_ptr<kvtgame::CScriptFunctions> Scripts;
    std::unique_ptr<kvtcore::CInputMouseWinPC> Mouse;
    std::unique_ptr<kvtcore::CInputKeyboardWinPC> Keyboard;
    std::unique_ptr<kvtcore::CDeviceBackLightWinPC> BackLight;
    std::unique_ptr<kvtcore::CDevicePerformance> Performance;
    std::unique_ptr<kvtcore::CRenderSystem> Render;
    std::unique_ptr<kvtgame::CGameSoundSystem> Sound;
    std::unique_ptr<kvtgame::CModelAnimationManager> Animations;
    std::unique_ptr<kvtgame::CFabrikObject<kvtgame::CBaseObject>> Factory;
    std::unique_ptr<kvtgame::CMouseCursor> Cursor, SystemCursor;
    std::unique_ptr<CDevConsole> Console;
    kvtgame::CCamera Camera;
};

CBaseGameApp::CBaseGameApp(std::filesystem::path folder) : Folder(std::move(folder))
{
    App = this;
}

CBaseGameApp::~CBaseGameApp()
{
    App = nullptr;
}

bool CBaseGameApp::Init()
{
    Services = std::make_unique<SServices>();
    if (!InitFiles() || !InitInputAndPicture())
    {
        return false;
    }
    InitSoundAndTools();
    kvtcore::WarmUpDrawing(StepLoading);
    Game = MakeGame();
    Game->Init();
    return true;
}

bool CBaseGameApp::InitFiles()
{
    Services->Files = std::make_unique<kvtfile::CFileSystem>(Folder);
    Services->Config = std::make_unique<CAppConfig>();
    const CAppConfig& config = *Services->Config;
    if (!LogStep(L"Init configuration", Services->Config->Load() >= 0))
    {
        StartProblem = L"DataUnpack/config.xml is missing, or it has no SaveDir.";
        return false;
    }
    const std::filesystem::path saves = GetSaveFolder(config.GetSaveDir());
    if (!LogStep(L"Init save folder", !saves.empty()))
    {
        StartProblem = L"There is no folder for saved games: " + kvt::FromUtf8(SDL_GetError());
        return false;
    }
    // Before anything in the folder changes. A game that has just been closed may still be saving.
    Services->SavesLock = std::make_unique<kvtfile::CFolderLock>(saves);
    if (!LogStep(L"Lock save folder", Services->SavesLock->Take(std::chrono::seconds(3))))
    {
        StartProblem = L"It is running already.";
        return false;
    }
    Services->Files->SetUserFolder(saves);
    kvtcore::OpenLogs(saves);

    const std::vector<std::wstring>& languages = config.GetLanguages();
    const std::wstring language = SettingsFile().GetString(L"Language", L"TempLanguage");
    g_CurrentLanguage = std::ranges::count(languages, language) ? language : languages.front();
    Services->Files->SetLanguage(g_CurrentLanguage);
    Services->Texts = std::make_unique<kvtgame::CTextManager>();
    LogStep(L"Init text manager", Services->Texts->Load(g_CurrentLanguage) >= 0);
    Services->Scripts = std::make_unique<kvtgame::CScriptFunctions>();
    return true;
}

bool CBaseGameApp::InitInputAndPicture()
{
    Services->Mouse = std::make_unique<kvtcore::CInputMouseWinPC>();
    Services->Keyboard = std::make_unique<kvtcore::CInputKeyboardWinPC>();
    Services->BackLight = std::make_unique<kvtcore::CDeviceBackLightWinPC>();
    kvtcore::CWindow* window = OpenWindow();
    if (!LogStep(L"Init window", window))
    {
        return false;
    }
    Services->Performance = std::make_unique<kvtcore::CDevicePerformance>(window->GetRenderer());
    Services->Render = std::make_unique<kvtcore::CRenderSystem>();
    if (!LogStep(L"Init render system", Services->Render->Init(window) >= 0))
    {
        return false;
    }
    LogStep(L"Init render settings", Services->Render->LoadSettings(L"Data/XML/BaseSettings_WinPC.xml") >= 0);
    BaseAppSettings.Camera = &Services->Camera;
    UpdateLayout();
    return true;
}

// The game goes on without any of these.
void CBaseGameApp::InitSoundAndTools()
{
    Services->Sound = std::make_unique<kvtgame::CGameSoundSystem>();
    LogStep(L"Init sound system", Services->Sound->Init() >= 0);
    Services->Animations = std::make_unique<kvtgame::CModelAnimationManager>();
    Services->Factory = std::make_unique<kvtgame::CFabrikObject<kvtgame::CBaseObject>>();
    BaseAppSettings.ObjectFactory = Services->Factory.get();

    Services->Cursor = std::make_unique<kvtgame::CMouseCursor>();
    Services->SystemCursor = std::make_unique<CSystemCursor>();
    constexpr const wchar_t* Cursors = L"Data\\Cursors\\Cursors.xml";
    HasCursor = LogStep(L"Init cursor", Services->Cursor->Load(Cursors) >= 0);
    Services->SystemCursor->Load(Cursors); // its name boxes
    SelectCursor(!HasCursor);

    if (Services->Config->IsCheatOn())
    {
        Services->Console = std::make_unique<CDevConsole>();
        if (!LogStep(L"Init fps", Services->Console->Load(L"Data/Xml/fps.xml") >= 0))
        {
            Services->Console.reset();
        }
    }
    LoadProgress = std::make_unique<CBaseLoadProgress>();
}

bool CBaseGameApp::Start()
{
    const bool started = Game->Start();
    return (started || PumpEvents()) && LogStep(L"Start game", started); // no failure if she has closed the window
}

bool CBaseGameApp::RunFrame(float dt)
{
    Services->Mouse->NextFrame();
    Services->Keyboard->NextFrame();
    Services->Cursor->NextFrame(dt);
    Services->SystemCursor->NextFrame(dt);
    SelectCursor(!HasCursor || Game->IsSystemCursor());
    Services->Sound->Update(dt);
    if (Services->Console)
    {
        Services->Console->Update(dt, BaseAppSettings.MouseCursor);
    }
    if (!Game->Update(dt, BaseAppSettings.MouseCursor))
    {
        return false;
    }
    ShowPicture();
    return true;
}

void CBaseGameApp::ShowPicture()
{
    Services->Render->BeginFrame();
    Render();
    Services->Render->EndFrame();
}

void CBaseGameApp::Render()
{
    Game->Render();
    if (Services->Console)
    {
        Services->Console->Render();
    }
    if (Active)
    {
        BaseAppSettings.MouseCursor->Render();
    }
}

void CBaseGameApp::Release()
{
    if (!Services)
    {
        return;
    }
    ReleaseService(Game, L"Game");
    ReleaseService(Services->Config, L"Configuration");
    ReleaseService(LoadProgress, L"Load progress");
    ReleaseService(Services->Console, L"Console");
    Services->Cursor.reset();
    Services->SystemCursor.reset();
    ReleaseService(Services->Factory, L"Factory");
    ReleaseService(Services->Scripts, L"Scripts");
    ReleaseService(Services->Sound, L"Sound system");
    ReleaseService(Services->Render, L"Render system");
    CloseWindow();
    kvtcore::LogInfo(L"Window Release OK.");
    Services.reset();
    BaseAppSettings = {};
    kvtcore::CloseLogs();
}

void CBaseGameApp::SetActive(bool active)
{
    Active = active;
    Services->Sound->SetActive(active);
    if (active)
    {
        Services->SavesLock->Take(); // she may have tidied her folders meanwhile
        Game->UnPause();
    }
    else
    {
        Game->Pause();
        ShowSystemCursor(true); // other windows' pointers are the system's, too
    }
}

void CBaseGameApp::UpdateLayout()
{
    Services->Render->UpdateView();
    ResetCamera();
    SBaseAppSettings& settings = BaseAppSettings;
    settings.ScreenWidth = Services->Render->GetViewWidth();
    settings.ScreenHeight = Services->Render->GetViewHeight();
    settings.InterfaceOffsetX = (settings.ScreenWidth - 1024) / 2;
    settings.InterfaceOffsetY = (settings.ScreenHeight - 768) / 2;
    if (Game)
    {
        Game->ReInitChangeFov();
    }
}

void CBaseGameApp::SelectCursor(bool system)
{
    if (!system)
    {
        ShowSystemCursor(false);
    }
    BaseAppSettings.MouseCursor = (system ? Services->SystemCursor : Services->Cursor).get();
}

bool CBaseGameApp::IsDebugKeyDown(int phase) const
{
    const kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    return keyboard && keyboard->IsKey(Key::F1, phase);
}

bool CBaseGameApp::ShowCheatList(bool show)
{
    return Services->Console ? Services->Console->ShowCheatList(show) : show;
}

CBaseGameApp* GetGameApp()
{
    return App;
}
