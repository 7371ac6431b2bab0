#include "Levels/2-StillWater/Level_4_MG.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <ranges>
#include <utility>

using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_4_MG> Joins{L"Back_4_MG.xml"};

constexpr int Merit = 12, MostClicksForMerit = 20;
constexpr float TurnRate = 1, SkipRate = 2; // in a second
constexpr float SlipRate = 1.5f;
constexpr float SkipHop = 1.5f;
constexpr float TumbleRate = 4 * HalfTurn;           // radians in a second: done before it lands
constexpr float MarkAngle = 0.1076f, NeedleRate = 2; // radians: between two marks of the dial, and in a second
constexpr float LastMark = 24;
constexpr GlowRule Glow{4, 4, 0.4f};

// The glass tube, as drawn: from the lower pipes it leads round the left side of the case, from the upper one straight
// over to the funnel.
constexpr float TubeLeft = -404, TubeTop = 196, TubeBottom = -200;
constexpr float TubeSpeed = 1500; // units a second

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
    Tube.clear();
    PennyAngle = 0;
    Needle = {Model(*this, L"S_Needle")};
    NeedleAngle = 0;
    SaidManyTurns = false;
}

// The script runs the win lists when the coin has landed.
void CLevel_4_MG::Skip()
{
    Turning = {};
    Tube.clear();
    for (const SKnob& knob : Knobs)
    {
        knob.SetAngleAxisY(knob.StartAngle);
    }
    Coin.FlyTo(PlaceOf(GetStaticObject(L"S_B4MonetaSklepFinal")), SkipRate, SkipHop);
    PennyLands = HalfTurn; // as who plays brings it
}

void CLevel_4_MG::SendDownTheTube()
{
    const Vec3 from = Coin.GetPlace(), home = Coin.GetHome();
    const float height = from.z < 0 ? TubeBottom : TubeTop;
    Tube = {{from.x, 0, height}, {home.x, 0, TubeTop}, home};
    if (from.z < 0)
    {
        Tube.insert(Tube.begin() + 1, {{TubeLeft, 0, TubeBottom}, {TubeLeft, 0, TubeTop}});
    }
    PennyLands = 0;
    GoOnInTheTube();
}

void CLevel_4_MG::GoOnInTheTube()
{
    if (!Tube.empty())
    {
        const Vec3 bend = Tube.front();
        Tube.erase(Tube.begin());
        Coin.FlyTo(bend, TubeSpeed / std::max(1.f, kvtmath::Distance2D(bend, Coin.GetPlace())));
    }
}

bool CLevel_4_MG::Move(float dt)
{
    if (Turning.Running())
    {
        TurnKnob(dt);
    }
    if (Coin.IsFlying())
    {
        Approach(PennyAngle, PennyLands, TumbleRate * dt);
        Coin.SetAngleAxisY(PennyAngle);
        if (Coin.Step(dt))
        {
            GoOnInTheTube();
        }
    }
    return Turning.Running() || Coin.IsFlying();
}

void CLevel_4_MG::TurnKnob(float dt)
{
    const bool ends = Turning.Step(dt);
    const float angle = Turning.T() * HalfTurn;
    SKnob& knob = Knobs[ActiveKnob];
    const Vec3 hub = knob.HitMesh->GetPosition3D(); // it was clicked, so it is there; the model may be missing

    knob.SetAngleAxisY(knob.StartAngle + angle);
    PennyAngle = (Works.IsUpsideDown() ? HalfTurn : 0) + angle;
    Coin.SetAngleAxisY(PennyAngle);
    Coin.Put(hub + kvtmath::Transform(TurnStart - hub, kvtmath::RotationYMatrix4x4(angle)));
    if (ends)
    {
        knob.StartAngle += HalfTurn;
        EndTurn();
    }
}

void CLevel_4_MG::EndTurn()
{
    Works.Turn(ActiveKnob);
    PennyAngle = Works.IsUpsideDown() ? HalfTurn : 0;
    Coin.SetAngleAxisY(PennyAngle);
    switch (Works.FallBack())
    {
    case TollWorks::EFall::DownAPipe:
        SendDownTheTube();
        RunAction(L"a_penny_fell_b4_mg");
        break;
    case TollWorks::EFall::OffTheMoon:
        PennyLands = 0;
        Coin.FlyTo(TurnStart, SlipRate, SkipHop);
        RunAction(L"a_penny_slipped_b4_mg");
        break;
    case TollWorks::EFall::None:
        if (Works.GetClicks() > MostClicksForMerit && !std::exchange(SaidManyTurns, true))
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
    const bool behind = Turning.Running() || !Tube.empty(); // the arms
    if (behind)
    {
        Coin.Render();
    }
    for (const SKnob& knob : Knobs | std::views::reverse)
    {
        knob.Render();
    }
    if (!behind)
    {
        Coin.Render();
    }
}
