#include "Regions/6-ThirteenthStroke/Level_102_reg_Hour.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::Degree;

namespace {

const SceneClass<CLevel_102_reg_Hour> Joins{L"Back_102_reg_Hour.xml"};

// The glass as it is drawn, from its middle
constexpr float HalfWidth = 74, ToFoot = 117, ToCork = 129;

constexpr float OnItsSide = kvtmath::QuarterTurn;
constexpr float NearlyUpright = 35 * Degree, NearlyOnItsCork = 145 * Degree;
constexpr float OnlyClicked = 3 * Degree; // whoever turns it by less
constexpr float SettlingRate = 1.4f;      // in a second
constexpr GlowRule Glow{2, 2, 0.35f};

float HeightOfMiddle(float angle) // above the table
{
    const float up = std::cos(angle);
    return HalfWidth * std::abs(std::sin(angle)) + (up > 0 ? ToFoot * up : -ToCork * up);
}

}

CLevel_102_reg_Hour::CLevel_102_reg_Hour()
    : CRegionPuzzle({{L"S_GlassBack"}}, {.Active = L"active_B102Hour", .WinLists = {L"a_runs_B102Hour"}})
{}

void CLevel_102_reg_Hour::Start()
{
    Back = {Model(*this, L"S_GlassBack")};
    Upright = {Model(*this, L"S_SandUpright")};
    Lying = {{{Model(*this, L"S_SandLeft")}, {Model(*this, L"S_SandRight")}}};
    Front = {{Model(*this, L"S_GlassFront")}, Mesh(*this, L"T_Glass")};
    Back.GoHome();
    Standing = Back.GetPositionXZ();
    Hand.Reset();
    Settling = {};
    SetAngle(IsDone() ? 0 : OnItsSide);
}

void CLevel_102_reg_Hour::SetAngle(float angle)
{
    Angle = std::remainder(angle, kvtmath::FullTurn);
    const kvtmath::Vec3 place = Standing + kvtmath::Vec3{0, 0, HeightOfMiddle(Angle) - ToFoot};
    for (const SPiecePair& piece : {SPiecePair{Back}, SPiecePair{Upright}, SPiecePair{Lying[0]}, SPiecePair{Lying[1]},
                                    SPiecePair{Front, Front.HitMesh}})
    {
        piece.SetPosition3D(place);
        piece.SetAngleAxisY(Angle);
    }
}

void CLevel_102_reg_Hour::SettleAt(float angle)
{
    From = Angle;
    To = angle;
    Settling.Start(SettlingRate);
}

bool CLevel_102_reg_Hour::Move(float dt)
{
    if (Settling.Running())
    {
        Settling.Step(dt);
        SetAngle(From + (To - From) * EaseCos(Settling.T()));
        if (!Settling.Running())
        {
            PlaySound(L"B102_Plate");
        }
    }
    return Settling.Running();
}

bool CLevel_102_reg_Hour::IsSolved() const
{
    return !Hand.Holds() && std::abs(Angle) < OnlyClicked;
}

// It turns round the place where it lay: so it follows her hand from any grip.
void CLevel_102_reg_Hour::Step(float, const Pointer& pointer)
{
    const kvtmath::Vec3 centre = Standing + kvtmath::Vec3{0, 0, HalfWidth - ToFoot};
    switch (Hand.Step(pointer, pointer.Over(Front.HitMesh) ? 0 : None, centre))
    {
    case TurnEvent::Taken:
        Turned = 0;
        PlaySound(L"MG_Berem");
        break;
    case TurnEvent::Turned:
        Turned += std::abs(Hand.Turn());
        SetAngle(Angle + Hand.Turn());
        break;
    case TurnEvent::LetGo:
        LetGo();
        break;
    case TurnEvent::None:
        break;
    }
}

void CLevel_102_reg_Hour::LetGo()
{
    const float off = std::abs(Angle);
    if (Turned < OnlyClicked || off < NearlyUpright)
    {
        SettleAt(0);
        return;
    }
    SettleAt(std::copysign(OnItsSide, Angle));
    RunAction(off > NearlyOnItsCork ? L"a_on_its_cork_B102Hour" : L"a_lies_down_B102Hour");
}

void CLevel_102_reg_Hour::StepAlways(float dt)
{
    StepGlow(Front.OverlayAmount, !IsOver() && Hand.Piece() != None, dt, Glow);
}

void CLevel_102_reg_Hour::DrawPieces(const Anchor&)
{
    const float onEnd = std::clamp(2 * std::abs(std::cos(Angle)) - 0.4f, 0.f, 1.f);
    const SPiece& side = Lying[Angle < 0];
    side.SetAlpha((1 - onEnd) * GetOpenAlpha());
    side.Render();
    Upright.SetAlpha(onEnd * GetOpenAlpha());
    Upright.Render();
    Front.Render();
}
