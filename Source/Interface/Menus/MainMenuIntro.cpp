// The way to the main menu: the title screen, the intro film, and the logo that stays when the film has gone.

#include "Interface/Menus/MainMenu.h"

#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/MainMenuMusic.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvtmath::HalfTurn;

namespace {

constexpr const wchar_t* IntroSound = L"IntroSound";
constexpr float IntroFade = 0.75f; // seconds: the film's last, in which the menu shows through
constexpr float SkipSoundFade = 1; // seconds
constexpr int SmallFilmUpTo = 2;   // level of the machine's performance
constexpr float PulseRate = 3;     // radians a second
constexpr float PulseGrowth = 0.07f;
constexpr float GlintRate = 0.8f; // passes a second; the waits below count at this rate too
constexpr float FirstGlintWait = 1.5f, GlintWait = 5, GlintWaitMore = 1.2f;

// With a NameText it is a label as in forms, with a Path a particle effect, else a model.
std::unique_ptr<kvtgame::CBaseGeometryObject> LoadPiece(const TiXmlElement* element, const std::wstring& model)
{
    if (kvt::FindUpper(element, "NameText"))
    {
        auto label = std::make_unique<kvtgame::CGUILabel>();
        label->Load(element, KVT_LM_GEOMETRY);
        return label;
    }
    if (kvt::FindUpper(element, "Path"))
    {
        auto effect = std::make_unique<ParticleEngine::CParticleEffect>();
        return effect->Load(element, MainMenuModels, KVT_LM_GEOMETRY) >= 0 ? std::move(effect) : nullptr;
    }
    auto picture = std::make_unique<kvtgame::CStaticObject3D>();
    return picture->LoadModel(MainMenuModels, model, KVT_LM_GEOMETRY) ? std::move(picture) : nullptr;
}

}

// ---- Loading

void CMainMenu::LoadTitle(const TiXmlElement* form)
{
    const TiXmlElement* component = kvt::FirstChildElementUpper(form, "Component");
    for (const TiXmlElement* element : kvt::ElementsUpper(component, "LoaderComponent"))
    {
        const TiXmlElement* still = kvt::FirstChildElementUpper(element, "Static");
        const TiXmlElement* pulsing = kvt::FirstChildElementUpper(element, "TextScale");
        std::wstring model;
        kvt::Read(still, "Name", model);
        kvt::Read(still, "NameCE", model);
        kvt::Read(pulsing, "Name", model);
        if (auto piece = still || pulsing ? LoadPiece(pulsing ? pulsing : still, model) : nullptr)
        {
            LoaderComponents.push_back({std::move(piece), pulsing != nullptr});
        }
    }
}

void CMainMenu::LoadLogo(unsigned flags)
{
    Frame.LoadModel(MainMenuModels, L"S_Karkas", flags);
    Logo.LoadModel(MainMenuModels, L"S_LogoCE", flags);
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || render->LoadTextureFile(L"MM_Start_Screenline.tga", StartLine, flags) < 0)
    {
        kvtcore::LogError(L"Start_Screen_line.tga");
        return; // the logo does without its glint
    }
    LogoGlint.LoadModel(MainMenuModels, L"S_LogoBlikCE", flags);
    LogoGlint.GetMesh().SetRenderSettings(
        render->FindRenderSettings(L"MT_TEXTURE_ALPHA_SECONDTEX_MULTALPHA_SR_SMOOTH"));
}

// The film waits on its first picture, which is the ground of the title screen.
void CMainMenu::LoadIntro()
{
    const kvtcore::CDevicePerformance* machine = CGlobalDevicePerformanceGetInstance();
    const std::wstring size = machine && machine->GetPerformance() <= SmallFilmUpTo ? L"_small" : L"";
    const auto [width, height] = BaseAppSettings.InterfaceMaxSize;
    IntroVideo.CreateClip(int(width), int(height), L"Main_Menu" + size, L"IntroVideo" + size + L".ogv");
    IntroVideo.SetAlpha(1);
    IntroVideo.Play();
    PlayMainMenuSea();
    PhaseTime = 0;
    GlintTimer = FirstGlintWait;
}

// ---- Phase by phase

int CMainMenu::UpdateBackground(float dt, kvtgame::CMouseCursor* cursor)
{
    if (IsShown(g_pNoSoundMenu))
    {
        g_pNoSoundMenu->Update(dt, cursor);
        return 1;
    }
    PhaseTime += dt;
    switch (Phase)
    {
    case Title:
        UpdateTitle(dt);
        break;
    case IntroStarts:
        StartIntro();
        break;
    case IntroPlays:
    case IntroFades:
        UpdateIntro(dt);
        break;
    case Returning:
        Phase = Shown;
        Scenery.PlayVideos();
        break;
    case Shown:
        UpdateGlint(dt);
        return 0;
    }
    return 1;
}

void CMainMenu::UpdateTitle(float dt)
{
    for (const SLoaderComponent& piece : LoaderComponents)
    {
        piece.Object->Update(dt, nullptr);
    }
    const kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    if (MousePressed() || (keyboard && keyboard->IsAnyKey()))
    {
        Phase = IntroStarts;
        LoaderComponents.clear();
    }
}

void CMainMenu::StartIntro()
{
    Phase = IntroPlays;
    PhaseTime = 0;
    if (IntroVideo.IsStopped()) // there is no film
    {
        SkipIntro();
        return;
    }
    PlaySound(IntroSound);
}

void CMainMenu::UpdateIntro(float dt)
{
    if (PhaseTime < IntroEnd && MousePressed())
    {
        SkipIntro();
    }
    if (PhaseTime > IntroEnd)
    {
        IntroVideo.Release();
        Phase = Returning;
        return;
    }
    IntroVideo.Update(dt, nullptr);
    if (Phase == IntroFades)
    {
        UpdateScenery(dt, nullptr);
    }
    else if (PhaseTime > IntroEnd - IntroFade)
    {
        Phase = IntroFades;
        RunSceneryAhead();
    }
}

void CMainMenu::SkipIntro()
{
    PhaseTime = IntroEnd + 1; // past the flash of the logo too
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Stop(IntroSound, SkipSoundFade);
    }
    PressWaits = Phase == IntroFades;
    kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    if (mouse && !PressWaits)
    {
        mouse->Reset(Mouse::Left); // this click is not for a button that nobody has seen
    }
    Scenery.DeleteMarked();
    RunSceneryAhead();
}

// The button that she pressed through the end of the film may have come up again by now.
void CMainMenu::RepeatPress()
{
    if (kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2())
    {
        const bool isDown = mouse->IsButton(Mouse::Left, Mouse::Down);
        mouse->Reset(Mouse::Left);
        mouse->Feed(Mouse::Left, true);
        if (!isDown)
        {
            mouse->Feed(Mouse::Left, false);
        }
    }
}

void CMainMenu::UpdateGlint(float dt)
{
    GlintTimer -= GlintRate * dt;
    if (GlintTimer < 0)
    {
        GlintTimer = GlintWait + GlintWaitMore * kvt::RandomUnit();
    }
}

// ---- Drawing

void CMainMenu::RenderIntro()
{
    if (Phase > IntroFades)
    {
        return;
    }
    IntroVideo.SetAlpha(Phase == IntroFades ? std::clamp((IntroEnd - PhaseTime) / IntroFade, 0.f, 1.f) : 1);
    IntroVideo.Render();
    for (const SLoaderComponent& piece : LoaderComponents)
    {
        piece.Render(PhaseTime);
    }
}

// A pulsing piece comes in during the first second, and rests between its beats.
void CMainMenu::SLoaderComponent::Render(float time) const
{
    if (Pulse)
    {
        const float scale = 1 + PulseGrowth * std::max(0.f, 2 * std::sin(PulseRate * time) - 1);
        Object->SetScale({scale, 1, scale});
        Object->SetAlpha(std::min(time, 1.f));
    }
    Object->Render();
}

// It comes in during the film's last second and flashes in the second after it.
void CMainMenu::RenderLogo()
{
    const float sinceIntro = PhaseTime - IntroEnd;
    Logo.SetAlpha(std::clamp(sinceIntro + 1, 0.f, 1.f));
    Logo.Render();
    if (sinceIntro > 0 && sinceIntro < 1)
    {
        Logo.RenderAsOverlay(std::sin(sinceIntro * HalfTurn));
    }
    if (GlintTimer < 1 && !StartLine.IsEmpty())
    {
        RenderGlint();
    }
}

// A white copy of the logo, seen only through the band, which is twice as wide as the logo and slides over it.
void CMainMenu::RenderGlint()
{
    constexpr int stage = 1;
    kvtmath::Mat4 slide;
    slide.m[0] = 0.5f;
    slide.m[8] = GlintTimer;

    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    render->SetTexture(stage, StartLine);
    render->SetTextureMatrix(stage, slide);
    LogoGlint.Render();
    render->ClearTextureMatrix(stage);
    render->SetTexture(stage, {});
}
