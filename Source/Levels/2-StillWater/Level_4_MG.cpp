#include "Levels/2-StillWater/Level_4_MG.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <ranges>

using kvt::None;
using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_4_MG> Joins{L"Back_4_MG.xml"};

constexpr auto Id = L"B4_MG";
constexpr auto Active = L"active_minigame_b4_mg";
constexpr auto Anchor = L"S_MebelShesterni";

constexpr int Merit = 12, MostClicksForMerit = 20;
constexpr float TurnRate = 1, SkipRate = 2; // in a second
constexpr float SkipHop = 1.5f;
constexpr float NeedleSweep = 2.05f, NeedleRate = 2; // radians: from rest into the green, and in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

int CLevel_4_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetBoard(); }}});
}

void CLevel_4_MG::Start()
{
    TapCamera(*this);
    BuildBoard();
    SetCustomRender(Anchor, 1);
}

// The script runs the win list when the coin has landed.
void CLevel_4_MG::Skip()
{
    if (std::exchange(Over, true))
    {
        return;
    }
    Complete(Id);
    Turning = {};
    for (const SKnob& knob : Knobs)
    {
        knob.SetAngleAxisY(knob.StartAngle);
    }
    if (Coin.FinalModel.Object)
    {
        Flying.Start(Coin.GetPositionXZ(), Coin.FinalModel.GetPositionXZ(), SkipRate, Path::Straight, SkipHop);
    }
}

void CLevel_4_MG::ResetBoard()
{
    if (!Over)
    {
        Play(L"B4MG_Reset");
        BuildBoard();
    }
}

// Sets every field: the same object serves all visits, all players and the replay.
void CLevel_4_MG::BuildBoard()
{
    Works = {};
    ActiveKnob = None;
    Turning = Flying = {};
    Over = false;

    for (int i = 0; i < std::ssize(Knobs); i++)
    {
        Knobs[i] = {{{Model(*this, L"A_Krutilka_%.2d", i + 1)}, Mesh(*this, L"TM_Krutilka_%.2d", i + 1)}};
        Knobs[i].GoHome();
    }
    Coin = {{Model(*this, L"S_B4MonetaSklep")}, {Model(*this, L"S_B4MonetaSklepFinal")}};
    Coin.GoHome();
    Needle = {Model(*this, L"S_Needle")};
    NeedleAngle = 0;
}

// What moves goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_4_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (Flying.Running())
    {
        FlightStep(dt);
    }
    else
    {
        const Pointer pointer(*this, FindValue(Active) == ZoneActive ? cursor : nullptr);
        if (Turning.Running())
        {
            TurnStep(Hurry(dt, pointer));
        }
        if (!Turning.Running() && !Over)
        {
            HandleKnobInput(dt, pointer);
        }
    }
    MoveNeedle(dt);
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_4_MG::HandleKnobInput(float dt, const Pointer& pointer)
{
    const auto canTurn = [this](int knob) { return Works.CanTurn(knob); };
    if (const int knob = PressLit(Knobs, pointer, dt, Glow, L"cur_click", canTurn); knob != None)
    {
        BeginTurn(knob);
    }
}

void CLevel_4_MG::BeginTurn(int knob)
{
    Play(L"B4MG_Vraschaem");
    ActiveKnob = knob;
    Coin.TurnStart = Coin.GetPositionXZ();
    Turning.Start({}, {}, TurnRate);
}

void CLevel_4_MG::TurnStep(float dt)
{
    const bool arrives = Turning.Step(dt);
    const float angle = Turning.T() * HalfTurn;
    SKnob& knob = Knobs[ActiveKnob];
    const Vec3 hub = knob.HitMesh->GetPosition3D(); // it was clicked, so it is there; the model may be missing

    knob.SetAngleAxisY(knob.StartAngle + angle);
    Coin.SetAngleAxisY(float(Works.GetClicks() % 2) * HalfTurn + angle);
    Coin.SetPosition3D(hub + kvtmath::Transform(Coin.TurnStart - hub, kvtmath::RotationYMatrix4x4(angle)));
    if (arrives)
    {
        knob.StartAngle += HalfTurn;
        Works.Turn(ActiveKnob);
        CheckWin();
    }
}

void CLevel_4_MG::FlightStep(float dt)
{
    Flying.Step(dt);
    Coin.SetPosition3D(Flying.Place());
}

void CLevel_4_MG::CheckWin()
{
    if (!Works.IsSolved())
    {
        return;
    }
    Over = true;
    Complete(Id);
    if (Works.GetClicks() <= MostClicksForMerit)
    {
        TempPlayer.AddAchievement(Merit);
    }
    RunAction(L"a_complite_minigame_b4_mg");
    RunAction(L"a_final_minigame_b4_mg");
}

void CLevel_4_MG::MoveNeedle(float dt)
{
    const float way = Over ? 1 : 1 - float(Works.CountTurnsLeft()) / TollWorks::MostTurns;
    Approach(NeedleAngle, way * NeedleSweep, NeedleRate * dt);
    Needle.SetAngleAxisY(-NeedleAngle);
}

void CLevel_4_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        RenderPieces();
    }
}

void CLevel_4_MG::RenderPieces() const
{
    for (const SKnob& knob : Knobs)
    {
        knob.RenderShadow(5, 1, 0.5f);
    }
    if (FindValue(Active) != ZoneActive) // the script shows the solved picture over these shadows
    {
        return;
    }
    if (Turning.Running()) // it travels behind the arms
    {
        Coin.Render();
    }
    for (const SKnob& knob : Knobs | std::views::reverse)
    {
        knob.Render();
    }
    if (!Turning.Running())
    {
        Coin.Render();
    }
}
