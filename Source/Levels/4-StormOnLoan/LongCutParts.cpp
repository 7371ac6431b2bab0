#include "Levels/4-StormOnLoan/LongCutParts.h"

#include "Helpers/source/Motion.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <ranges>

using kvtmath::Vec3;

namespace LongCut {

// ---- The channel

namespace {

constexpr int StretchesInView = 6;

void RenderStretches(const SPiece& piece, float farthestY)
{
    for (int i = 0; i < StretchesInView; i++)
    {
        ShiftAll({0, farthestY + float(i) * Stretch, 0}, piece.Object);
        piece.Render();
    }
}

// Flotsam comes out of the haze as a light grows: with the square of its distance.
float GetDebrisAlpha(float y)
{
    const float distance = y - 50;
    return std::min(1.f, 5e7f / std::max(4 * std::numbers::pi_v<float> * distance * distance, 1.f));
}

}

void CChannelView::Build(const CBaseBack& scene)
{
    Waters = {{{{Model(scene, L"S_VodaDno")}, 0.43f}, {{Model(scene, L"S_VodaVerrh")}, 0.44f}}};
    Walls = {{{Model(scene, L"S_Stena_01")}, {Model(scene, L"S_PlesenR")}, {Model(scene, L"S_PlesenL")}}};
    Shades = {{{Model(scene, L"S_Stena_Zatenjayka_01")}, {Model(scene, L"S_VodaZatenjayka")}}};
    for (const SPiece& shade : Shades)
    {
        if (shade.Object)
        {
            shade.Object->SetScale({1, StretchesInView, 1});
        }
    }
    Debris.clear();
    for (int kind = 1; kind <= DebrisKinds; kind++)
    {
        if (kvtgame::CStaticObject3D* model = Model(scene, L"S_Musor_%02i", kind))
        {
            model->SetScale({1.5f, 1, 1.5f});
            Debris.push_back({model});
        }
    }
}

void CChannelView::Flow(float dt, float speed)
{
    for (SWater& water : Waters)
    {
        water.Offset = std::fmod(water.Offset + (water.Current - speed) * Stretch * dt, Stretch);
    }
}

void CChannelView::Render(const Race& race) const
{
    for (const SWater& water : Waters)
    {
        RenderStretches(water, -4 * Stretch - water.Offset);
    }
    for (const SPiece& wall : Walls)
    {
        RenderStretches(wall, race.GetRiver().GetWallScroll() - 5 * Stretch);
    }
    for (const SPiece& shade : Shades)
    {
        shade.Render();
    }
    for (const SObstacle& obstacle : race.GetRiver().GetDebris() | std::views::reverse)
    {
        const SPiece& piece = Debris[size_t(obstacle.Kind)];
        piece.SetPosition3D(obstacle.Position);
        piece.SetAlpha(GetDebrisAlpha(obstacle.Position.y));
        piece.Render();
    }
}

// ---- The oars

void Veslo::Build(const CBaseBack& scene, ESide side)
{
    const wchar_t* name = side == Left ? L"Left" : L"Right";
    Side = side;
    Lever = {Model(scene, L"S_Button%s", name)};
    Highlight = {Model(scene, L"S_Button%s_sel", name)};
    Oar = {Model(scene, L"S_Veslo%s_Y80", name)};
    Base = {Model(scene, L"S_Veslo%s_meb", name)};
}

void Veslo::Rest()
{
    Swing = 0;
    Disabled = true;
    Lit = false;
}

bool Veslo::Update(float dt, const Pointer& pointer)
{
    constexpr float SwingRate = 3; // in a second
    Approach(Swing, 0, SwingRate * dt);
    const bool hovered = pointer && !Disabled && pointer.View.x * float(Side) > 0;
    Lit = hovered && !pointer.Down && !pointer.Finger;
    if (!hovered || !pointer.Pressed)
    {
        return false;
    }
    PlaySound(Side == Left ? L"B15MG2_Dergaem_levyi_rychag" : L"B15MG2_Dergaem_pravyi_rychag");
    Swing = 1;
    return true;
}

void Veslo::Shift(const Vec3& way) const
{
    constexpr float Tilt = 0.35f; // radians, in the middle of a swing
    ShiftAll(way, Base.Object, Lever.Object, Highlight.Object, Oar.Object);
    for (const SPiece& piece : {Lever, Highlight, Oar})
    {
        piece.SetAngleAxisY(-float(Side) * Tilt * 2 * std::min(Swing, 1 - Swing));
    }
}

void Veslo::Render() const
{
    Base.Render();
    Oar.Render();
    if (Lit)
    {
        Highlight.Render(); // a halo behind him
    }
    DrawGlowing(Lever.Object, Lit && !Highlight.Object ? 0.5f : 0);
    if (Disabled && Lever.Object)
    {
        constexpr Vec3 Dusk{0.24f, 0.24f, 0.42f};
        Lever.Object->RenderShadow(0, 0, 0.6f, Dusk);
    }
}

// ---- The start button

void SStartButton::Build(const CBaseBack& scene)
{
    Default = {Model(scene, L"S_StartButton_def")};
    Selected = {Model(scene, L"S_StartButton_sel")};
    HitMesh = Mesh(scene, L"T_MG_Start");
    Pressed = Hovered = false;
    Label = scene.GetSceneForm();
}

bool SStartButton::Update(const Pointer& pointer)
{
    Hovered = pointer.Over(HitMesh);
    if (Hovered)
    {
        pointer.Look(L"cur_click");
    }
    const bool starts = Hovered && Pressed && pointer.Released;
    Pressed = pointer.Pressed ? Hovered : Pressed && pointer.Down;
    return starts;
}

void SStartButton::Render() const
{
    const float size = Pressed && Hovered ? 0.95f : 1;
    ScaleAll(size, Default.Object);
    Default.Render();
    if (Hovered && !Pressed)
    {
        Selected.Render();
    }
    if (Label && Default.Object)
    {
        Label->SetWorldMatrix3D(Default.Object->GetTempMatrix3D());
        Label->Render();
    }
}

// ---- The time

void STimerBoard::Build(const CBaseBack& scene)
{
    Board = {Model(scene, L"S_TabloTime")};
    Bar = {Model(scene, L"S_Progress")};
    for (int i = 0; i < std::ssize(Digits); i++)
    {
        Digits[i] = {Model(scene, L"S_TimaNomer_%02i", i)};
    }
}

void STimerBoard::Tick(float dt)
{
    Approach(TimeLeft, 0, dt);
}

void STimerBoard::Render() const
{
    const Vec3 slide{0, 0, g_pGamePanel ? g_pGamePanel->GetSlideOffset() : 0};
    if (Bar.Object)
    {
        const float share = TimeLeft / Race::Duration;
        ShiftAll(slide, Bar.Object);
        Bar.Object->SetScaleX(share);
        Bar.Object->RenderColor(std::min(1.f, 2 * (1 - share)), std::min(1.f, 2 * share), 0, 1); // green to red
    }
    ShiftAll(slide, Board.Object);
    Board.Render();

    constexpr float DigitsZ = -268;
    const int seconds = int(std::ceil(TimeLeft));
    const std::pair<float, int> shown[] = {
        {138, seconds / 600}, {158, seconds / 60 % 10}, {188, seconds % 60 / 10}, {208, seconds % 10}};
    for (const auto& [x, digit] : shown)
    {
        Digits[digit].SetPosition3D(Vec3{x, 0, DigitsZ} + slide);
        Digits[digit].Render();
    }
}

// ---- Spray and crash

namespace {
constexpr int LetParticlesEnd = 3;
}

void SSplash::SetIntensity(float intensity)
{
    Intensity = std::clamp(intensity, 0.f, 1.f);
    if (Intensity == 0 && Effect)
    {
        Emitting = false;
        Timer = 0;
        Effect->Stop(LetParticlesEnd);
    }
}

void SSplash::Update(float dt)
{
    if (!Effect)
    {
        return;
    }
    Effect->Update(dt, nullptr);
    if (Intensity == 0 || (Timer -= dt) > 0)
    {
        return;
    }
    Emitting = !Emitting;
    Emitting ? Effect->Start(false) : Effect->Stop(LetParticlesEnd);
    Timer = Period * (Emitting ? Intensity : 1 - Intensity);
}

void SCrashFade::Build(const CBaseBack& scene)
{
    Dark = {Model(scene, L"S_Dark")};
    White = {Model(scene, L"S_White")};
    Timer = 0;
}

void SCrashFade::Start(const SPiece& hit)
{
    Hit = hit;
    Timer = 1.5f;
}

bool SCrashFade::Update(float dt)
{
    Approach(Timer, 0, dt);
    return Timer > 0;
}

void SCrashFade::Render() const
{
    if (Timer > 0.5f)
    {
        Dark.Render();
        Hit.SetPosition3D({});
        Hit.SetAlpha(1);
        Hit.Render();
    }
    if (Timer > 0 && Timer <= 1)
    {
        White.SetAlpha(2 * std::min(Timer, 1 - Timer));
        White.Render();
    }
}

}
