#include "Engine/Tavo/TestEngine.h"

#include "Support/TestFolder.h"
#include "Tavo/Animation/ModelAnimationManager.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/ScriptFunctions.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Render/Window.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <cstdio>

#include <SDL_image.h>

namespace {

void SavePicture(const std::filesystem::path& file, int width, int height, std::vector<uint32_t> argb)
{
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(argb.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_ARGB8888);
    IMG_SavePNG(surface, file.string().c_str());
    SDL_FreeSurface(surface);
}

void Call(const CTestEngine::Frame& frame)
{
    if (frame)
    {
        frame();
    }
}

}

uint32_t STestPicture::At(float x, float z) const
{
    const int column = int(float(Width) / 2 + x * Scale);
    const int row = int(float(Height) / 2 - z * Scale);
    const bool inside = column >= 0 && column < Width && row >= 0 && row < Height;
    return inside ? Pixels[size_t(row) * size_t(Width) + size_t(column)] : 0;
}

void STestPicture::Save(const std::filesystem::path& file) const
{
    SavePicture(file, Width, Height, Pixels);
}

// In the order in which the program makes them.
struct CTestEngine::SServices
{
    explicit SServices(const std::wstring& name, const std::filesystem::path& game = {})
        : Folder(kvt::ToUtf8(name)), Game(game.empty() ? Folder.Get() : game)
    {
        kvt::SeedRandom(1);
        ReadFolder();
    }

    // The file system looks at the data folders only once.
    void ReadFolder()
    {
        Files = std::make_unique<kvtfile::CFileSystem>(Game);
        Files->SetLanguage(Language);
        Files->SetUserFolder(Folder.Get() / "User");
    }

    CTestFolder Folder;
    std::filesystem::path Game; // with the data folders
    std::wstring Language = L"en";
    kvtcore::CLogCapture Log;
    std::unique_ptr<kvtfile::CFileSystem> Files;
    kvtgame::CTextManager Texts;
    kvtgame::CScriptFunctions Commands;
    kvtcore::CInputMouseWinPC Mouse;
    kvtcore::CInputKeyboardWinPC Keyboard;
    kvtcore::CDeviceBackLightWinPC BackLight;
    kvtcore::CDevicePerformance Performance;
    std::unique_ptr<kvtcore::CWindow> Window;
    kvtcore::CRenderSystem Render;
    kvtgame::CGameSoundSystem Sound;
    kvtgame::CModelAnimationManager Animations;
    kvtgame::CMouseCursor Cursor;
};

std::vector<kvtcore::SDraw> GetDraws(const std::function<void()>& render)
{
    std::vector<kvtcore::SDraw> draws;
    CGlobalRenderSystemGetInstance2()->Record(&draws);
    render();
    CGlobalRenderSystemGetInstance2()->Record(nullptr);
    return draws;
}

std::vector<std::wstring> GetDrawn(const std::function<void()>& render)
{
    std::vector<std::wstring> names;
    std::ranges::transform(GetDraws(render), std::back_inserter(names), &kvtcore::SDraw::Model);
    return names;
}

void PrintProblems(const kvtcore::CLogCapture& log)
{
    for (const kvtcore::CLogCapture::SEntry& entry : log.GetEntries())
    {
        if (entry.Kind != kvtcore::ELogKind::Info)
        {
            std::fprintf(stderr, "logged: %s (%d)\n", kvt::ToUtf8(entry.Text).c_str(), entry.Count);
        }
    }
}

CTestEngine::CTestEngine(const std::wstring& name) : Services(std::make_unique<SServices>(name))
{
    std::filesystem::create_directories(Services->Files->GetUserFolder());
    Services->Render.Init(nullptr);
}

CTestEngine::CTestEngine(const std::wstring& name, WithWindow window) : Services(std::make_unique<SServices>(name))
{
    std::filesystem::create_directories(Services->Files->GetUserFolder());
    Services->Window = std::make_unique<kvtcore::CWindow>();
    Services->Window->Open(name, {.Width = window.Width, .Height = window.Height});
    Services->Render.Init(Services->Window.get());
}

CTestEngine::CTestEngine(const std::wstring& name, const std::filesystem::path& game)
    : Services(std::make_unique<SServices>(name, game))
{
    std::filesystem::create_directories(Services->Files->GetUserFolder());
    Services->Render.Init(nullptr);
}

CTestEngine::~CTestEngine()
{
    PrintProblems(Services->Log);
}

void CTestEngine::Write(const std::wstring& path, std::string_view content)
{
    std::wstring file = path.find_first_of(L"\\/") == path.npos ? L"Data/" + path : path;
    std::ranges::replace(file, L'\\', L'/');
    Services->Folder.Write(kvt::ToUtf8(file), content);
    Services->ReadFolder();
}

void CTestEngine::WritePicture(const std::wstring& path, int width, int height, uint32_t argb)
{
    WritePicture(path, width, height, std::vector<uint32_t>(size_t(width) * size_t(height), argb));
}

void CTestEngine::WritePicture(const std::wstring& path, int width, int height, std::vector<uint32_t> argb)
{
    Write(path, {});
    SavePicture(Services->Files->Find(path), width, height, std::move(argb));
}

void CTestEngine::SetLanguage(const std::wstring& code)
{
    Services->Language = code;
    Services->Files->SetLanguage(code);
    Services->Texts.Load(code);
}

const std::filesystem::path& CTestEngine::GetFolder() const
{
    return Services->Folder.Get();
}

void CTestEngine::Step(float dt)
{
    Services->Mouse.NextFrame();
    Services->Keyboard.NextFrame();
    Services->Cursor.NextFrame(dt);
    Services->Sound.Update(dt);
}

void CTestEngine::Run(float seconds, const Frame& frame)
{
    for (float time = 0; time < seconds; time += FrameTime)
    {
        Step();
        Call(frame);
    }
}

void CTestEngine::Move(const kvtmath::Vec3& point, const Frame& frame)
{
    Services->Mouse.FeedMove(point.x, point.z, true);
    Step();
    Call(frame);
}

void CTestEngine::Press(const Frame& frame, int button)
{
    Services->Mouse.Feed(button, true);
    Step();
    Call(frame);
}

void CTestEngine::Release(const Frame& frame, int button)
{
    Services->Mouse.Feed(button, false);
    Step();
    Call(frame);
}

void CTestEngine::Click(const kvtmath::Vec3& point, const Frame& frame)
{
    Move(point, frame);
    Press(frame);
    Release(frame);
}

void CTestEngine::Key(int code, const Frame& frame)
{
    for (const bool down : {true, false})
    {
        Services->Keyboard.Feed(code, down);
        Step();
        Call(frame);
    }
}

void CTestEngine::Type(const std::wstring& text, const Frame& frame)
{
    Services->Keyboard.FeedText(text);
    Step();
    Call(frame);
}

STestPicture CTestEngine::Draw(const Frame& render)
{
    STestPicture picture;
    Services->Render.BeginFrame();
    render();
    picture.Pixels = Services->Render.ReadScreen();
    Services->Render.EndFrame();
    if (Services->Window)
    {
        Services->Window->GetPixelSize(picture.Width, picture.Height);
    }
    picture.Scale = Services->Render.GetPixelScale();
    return picture;
}

kvtgame::CMouseCursor* CTestEngine::Cursor() const
{
    return &Services->Cursor;
}

kvtcore::CLogCapture& CTestEngine::Log() const
{
    return Services->Log;
}
