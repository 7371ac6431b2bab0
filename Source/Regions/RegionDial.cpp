#include "Regions/RegionDial.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::Degree;

namespace {

constexpr float ScrambleRate = 1, TurnRate = 2; // in a second
constexpr float UprightFrom = 350;

}

void CRegionDial::STurnPart::SetAngle(float angle)
{
    Angle = angle - 360 * std::floor(angle / 360);
    SPiecePair{{Object}, HitMesh}.SetAngleAxisY(Angle * Degree);
}

CRegionDial::CRegionDial(const Rule& rule)
    : CRegionPuzzle({{rule.Anchor}}, {.Active = rule.Value,
                                      .ResetSound = rule.ResetSound,
                                      .SkipSound = rule.SkipSound,
                                      .WinLists = {rule.Win},
                                      .WinsAfterSkip = rule.WinsAfterSkip}),
      Rules(rule)
{}

void CRegionDial::Start()
{
    for (size_t i = 0; i < Parts.size(); i++)
    {
        Parts[i] = {};
        Parts[i].Object = Model(*this, Rules.Parts[i].Model);
        Parts[i].HitMesh = Mesh(*this, Rules.Parts[i].Mesh);
    }
    BeginTurn({Rules.Parts[0].Scrambled, Rules.Parts[1].Scrambled}, ScrambleRate);
}

void CRegionDial::Reset()
{
    for (size_t i = 0; i < Parts.size(); i++)
    {
        Parts[i].SetAngle(Rules.Parts[i].Scrambled);
    }
    Turning = {};
    Hand.Reset();
}

void CRegionDial::Turn(int part, float by)
{
    BeginTurn({part == 0 ? by : 0, part == 1 ? by : 0}, TurnRate);
}

void CRegionDial::TurnHome()
{
    const auto shortWay = [](const STurnPart& part) { return part.Angle > 180 ? 360 - part.Angle : -part.Angle; };
    BeginTurn({shortWay(Parts[0]), shortWay(Parts[1])}, TurnRate);
}

void CRegionDial::BeginTurn(std::array<float, 2> by, float rate)
{
    for (size_t i = 0; i < Parts.size(); i++)
    {
        Parts[i].From = Parts[i].Angle;
        Parts[i].By = by[i];
    }
    Hand.Reset();
    Turning.Start(rate);
}

bool CRegionDial::IsUpright() const
{
    return std::ranges::equal(Parts, Rules.Parts, [](const STurnPart& part, const PartRule& rule) {
        return part.Angle < rule.UprightBelow || part.Angle >= UprightFrom;
    });
}

// They are not seen before the value opens, and wait for that.
bool CRegionDial::Move(float dt)
{
    if (!Turning.Running() || !IsActive())
    {
        return false;
    }
    Turning.Step(dt);
    for (STurnPart& part : Parts)
    {
        part.SetAngle(part.From + part.By * Turning.T());
    }
    return Turning.Running();
}

void CRegionDial::Step(float, const Pointer& pointer)
{
    const int under = pointer.Over(Parts[1].HitMesh) ? 1 : pointer.Over(Parts[0].HitMesh) ? 0 : None;
    const TurnEvent event = Hand.Step(pointer, under, Parts[0].GetPositionXZ());
    if (event == TurnEvent::Taken)
    {
        Grabbed();
    }
    else if (event == TurnEvent::Turned)
    {
        STurnPart& part = Parts[Hand.Piece()];
        part.SetAngle(part.Angle + Hand.Turn() / Degree);
    }
    else if (event == TurnEvent::LetGo)
    {
        Released(Hand.Piece());
    }
}

void CRegionDial::StepAlways(float dt)
{
    LightOnly(Parts, Hand.Piece(), dt, Rules.Glow);
}

void CRegionDial::DrawPieces(const Anchor&)
{
    if (IsActive())
    {
        Parts[1].Render();
        Parts[0].Render();
    }
}
