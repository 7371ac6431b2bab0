#include "Levels/2-StillWater/Level_4_MG.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <ranges>

using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_4_MG> Joins{L"Back_4_MG.xml"};

constexpr int Merit = 12, MostClicksForMerit = 20;
constexpr float TurnRate = 1, SkipRate = 2; // in a second
constexpr float SkipHop = 1.5f;
constexpr float MarkAngle = 0.1076f, NeedleRate = 2; // radians: between two marks of the dial, and in a second
constexpr float LastMark = 24;
constexpr GlowRule Glow{4, 4, 0.4f};

}

CLevel_4_MG::CLevel_4_MG()
    : CLevelPuzzle({{L"S_MebelShesterni"}}, {.Id = L"B4_MG",
                                             .Active = L"active_minigame_b4_mg",
                                             .ResetSound = L"B4MG_Reset",
                                             .WinLists = {L"a_complite_minigame_b4_mg", L"a_final_minigame_b4_mg"}})
{}

void CLevel_4_MG::Start()
{
    Works = {};
    Turning = {};
    for (int i = 0; i < std::ssize(Knobs); i++)
    {
        Knobs[i] = {{{Model(*this, L"A_Krutilka_%.2d", i + 1)}, Mesh(*this, L"TM_Krutilka_%.2d", i + 1)}};
        Knobs[i].GoHome();
    }
    Coin = CFlyingPiece(Model(*this, L"S_B4MonetaSklep"));
    Needle = {Model(*this, L"S_Needle")};
    NeedleAngle = 0;
}

// The script runs the win lists when the coin has landed.
void CLevel_4_MG::Skip()
{
    Turning = {};
    for (const SKnob& knob : Knobs)
    {
        knob.SetAngleAxisY(knob.StartAngle);
    }
    Coin.FlyTo(PlaceOf(GetStaticObject(L"S_B4MonetaSklepFinal")), SkipRate, SkipHop);
}

bool CLevel_4_MG::Move(float dt)
{
    if (Turning.Running())
    {
        TurnKnob(dt);
    }
    Coin.Step(dt);
    return Turning.Running() || Coin.IsFlying();
}

void CLevel_4_MG::TurnKnob(float dt)
{
    const bool ends = Turning.Step(dt);
    const float angle = Turning.T() * HalfTurn;
    SKnob& knob = Knobs[ActiveKnob];
    const Vec3 hub = knob.HitMesh->GetPosition3D(); // it was clicked, so it is there; the model may be missing

    knob.SetAngleAxisY(knob.StartAngle + angle);
    Coin.SetAngleAxisY(float(Works.GetClicks() % 2) * HalfTurn + angle);
    Coin.Put(hub + kvtmath::Transform(TurnStart - hub, kvtmath::RotationYMatrix4x4(angle)));
    if (ends)
    {
        knob.StartAngle += HalfTurn;
        Works.Turn(ActiveKnob);
        if (Works.GetClicks() == MostClicksForMerit + 1)
        {
            RunAction(L"a_many_turns_b4_mg");
        }
    }
}

void CLevel_4_MG::OnWin()
{
    if (Works.GetClicks() <= MostClicksForMerit)
    {
        TempPlayer.AddAchievement(Merit);
    }
}

void CLevel_4_MG::Step(float dt, const Pointer& pointer)
{
    const auto canTurn = [this](int knob) { return Works.CanTurn(knob); };
    if (const int knob = PressLit(Knobs, pointer, dt, Glow, L"cur_click", canTurn); knob != kvt::None)
    {
        PlaySound(L"B4MG_Vraschaem");
        ActiveKnob = knob;
        TurnStart = Coin.GetPlace();
        Turning.Start(TurnRate);
    }
}

void CLevel_4_MG::StepAlways(float dt)
{
    const float turns = float(Works.GetClicks()) + (Turning.Running() ? Turning.T() : 0);
    Approach(NeedleAngle, std::min(turns, LastMark) * MarkAngle, NeedleRate * dt);
    Needle.SetAngleAxisY(-NeedleAngle);
}

void CLevel_4_MG::DrawPieces(const Anchor&)
{
    for (const SKnob& knob : Knobs)
    {
        knob.RenderShadow(5, 1, 0.5f);
    }
    if (!IsActive()) // the script shows the solved picture over these shadows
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
