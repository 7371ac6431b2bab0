#include "Levels/4-StormOnLoan/Level_15_MG2.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Particles/ParticleEffect.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;
using namespace LongCut;

namespace {

const SceneClass<CLevel_15_MG2> Joins{L"Back_15_MG2.xml"};

constexpr auto Id = L"B15_MG2";
constexpr auto Sky = L"Back_____1", Foreground = L"S_EndRender";

constexpr float FirstHelpTime = 8; // seconds

constexpr struct
{
    const wchar_t* Speaker;
    int Face, Number;
} Lines[] = {{L"tolvo", 9, 4}, {L"tolvo", 9, 5}, {L"tolvo", 9, 6},  {L"tevan", 8, 5},
             {L"tevan", 8, 6}, {L"tevan", 8, 7}, {L"irena", 1, 42}, {L"irena", 1, 38}};
kvt::CLots NextLine(int(std::size(Lines)));

}

int CLevel_15_MG2::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { BuildRace(); }},
                     {L"a_reload_minigame", [this] { ResetRace(); }},
                     {L"B15_MG2_skip", [this] { Skip(); }}});
}

void CLevel_15_MG2::BuildRace()
{
    TapCamera(*this);
    SetCustomRender(Sky, 1);
    SetCustomRender(Foreground, 1);

    const auto spray = [this](const wchar_t* name) { return Effect<ParticleEngine::CParticleEffect>(*this, name); };
    Splashes = {{{spray(L"A_Metka_EffectBrizgiL"), 0.4f},
                 {spray(L"A_Metka_EffectBrizgiR"), 0.4f},
                 {spray(L"A_EffectBrizgiL"), 0.3f},
                 {spray(L"A_EffectBrizgiR"), 0.3f}}};
    Channel.Build(*this);
    Oars[0].Build(*this, Left);
    Oars[1].Build(*this, Right);
    Hull = {Model(*this, L"S_LodkaKorpus")};
    StartButton.Build(*this);
    TimerBoard.Build(*this);
    CrashFade.Build(*this);
    Unstepped = 0;
    ReturnToStart();
}

void CLevel_15_MG2::ResetRace()
{
    CrashFade.Start(Race.HasCrashed() ? Channel.GetDebris(Race.GetLastHit()) : SPiece{});
    ReturnToStart();
}

// The script wins. She is still under way while the picture fades.
void CLevel_15_MG2::Skip()
{
    Race.Skip();
    Complete(Id);
}

void CLevel_15_MG2::ReturnToStart()
{
    Race = LongCut::Race(Channel.CountDebrisKinds());
    TimerBoard.Reset();
    for (Veslo& oar : Oars)
    {
        oar.Rest();
    }
    Sway = {};
    HelpTimer = FirstHelpTime;
}

// ---- A frame

void CLevel_15_MG2::UpdateLogic(float dt, Cursor cursor)
{
    if (cursor && g_pGamePanel && g_pGamePanel->IsCursorOverInterface(cursor))
    {
        cursor = nullptr;
    }
    StepRace(dt, cursor);
    if (Race.TakeWin())
    {
        Complete(Id);
        RunAction(L"B15_MG2_complete");
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

int CLevel_15_MG2::UpdateAnimations(float dt, Cursor)
{
    Channel.Flow(dt, 0);
    return 0;
}

void CLevel_15_MG2::StepRace(float dt, Cursor cursor)
{
    for (SSplash& splash : Splashes)
    {
        splash.Update(dt);
    }
    const Pointer pointer(*this, CrashFade.Update(dt) ? nullptr : cursor);
    if (Race.IsStarted())
    {
        TimerBoard.Tick(dt);
        Row(dt, pointer);
        UpdateHelp(dt);
    }
    else if (StartButton.Update(pointer))
    {
        Race.Start();
        Oars[0].Disabled = Oars[1].Disabled = false;
    }
    for (Unstepped += dt; Unstepped >= StepTime; Unstepped -= StepTime)
    {
        FixedStep();
    }
}

void CLevel_15_MG2::Row(float dt, const Pointer& pointer)
{
    for (int i = 0; i < std::ssize(Oars); i++)
    {
        Veslo& oar = Oars[i];
        if (oar.Update(dt, pointer) && !Race.IsChangingLane(oar.Side))
        {
            oar.Disabled = Race.StartLaneChange(oar.Side);
            Oars[1 - i].Disabled = false;
        }
    }
}

void CLevel_15_MG2::UpdateHelp(float dt)
{
    if ((HelpTimer -= dt) > 0)
    {
        return;
    }
    HelpTimer = float(5 + kvt::Rand() % 3);
    const auto& [speaker, face, number] = Lines[NextLine.Draw()];
    Say(*this, face, kvt::Format(L"%s_help_%03i", speaker, number));
}

void CLevel_15_MG2::FixedStep()
{
    const SBoat& boat = Race.GetBoat();
    const Vec3 eyeBefore = boat.Eye;
    Race.Step();
    Channel.Flow(StepTime, Race.GetSpeed());

    constexpr float SwaySpeed = 200; // units a second, at top speed
    const Vec3 move{boat.Eye.x - eyeBefore.x, 0, boat.Eye.z - eyeBefore.z};
    const float reach = SwaySpeed * StepTime * Race.GetSpeed() / Race::TopSpeed;
    Sway += kvtmath::Normalize(move - Sway) * std::min(reach, kvtmath::Distance2D(move, Sway));

    constexpr float Waterline = 39; // the height of a side at rest
    for (const auto& [side, point] : {std::pair{0, boat.Port}, {1, boat.Starboard}})
    {
        const float depth = 2 * (Waterline - point.Position.z) / Waterline;
        Splashes[side].SetIntensity(depth);
        Splashes[side + 2].SetIntensity(depth - 1);
    }

    if (Race.HasCrashed())
    {
        PlaySound(L"B15MG2_Vrezaemsya");
        RunAction(kvt::Format(L"a_hit_B15MG2_%i", Race.GetLastHit() + 1));
        ResetRace();
    }
}

// ---- The picture

void CLevel_15_MG2::RenderEntry(SBackObject& entry)
{
    if (kvt::EqualNoCase(entry.NameModel, Sky))
    {
        RenderChannel(entry);
    }
    else if (kvt::EqualNoCase(entry.NameModel, Foreground))
    {
        RenderBoat();
    }
    else
    {
        CBaseLevel::RenderEntry(entry);
    }
}

// The sky only rolls with the boat; the channel is seen from it.
void CLevel_15_MG2::RenderChannel(SBackObject& sky)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render)
    {
        return;
    }
    const SBoat& boat = Race.GetBoat();
    kvtgame::CCamera camera;
    camera.FovX = render->GetViewWidth();
    camera.FovY = render->GetViewHeight();
    camera.Up = {-std::sin(boat.Roll), 0, std::cos(boat.Roll)};
    render->SetCamera(camera);
    CBaseLevel::RenderEntry(sky);

    constexpr float NearPlaneSize = 0.05f; // of the screen's
    camera.Type = 1;
    camera.FovX *= NearPlaneSize;
    camera.FovY *= NearPlaneSize;
    camera.Near = 16;
    camera.Far = camera.Near + 6 * Stretch;
    camera.Position = boat.Eye;
    render->SetCamera(camera);
    Channel.Render(Race);

    ::ResetCamera();
}

void CLevel_15_MG2::RenderBoat() const
{
    const auto renderSwayed = [this](kvtgame::CBaseGeometryObject* object) {
        if (object)
        {
            object->SetPosition3D(object->GetSavePos() + Sway);
            object->Render();
        }
    };
    for (const SSplash& splash : Splashes)
    {
        renderSwayed(splash.Effect);
    }
    for (const Veslo& oar : Oars)
    {
        oar.Shift(Sway);
        oar.Render();
    }
    renderSwayed(Hull.Object);
    if (!Race.IsStarted())
    {
        StartButton.Render();
    }
    TimerBoard.Render();
    CrashFade.Render();
}
