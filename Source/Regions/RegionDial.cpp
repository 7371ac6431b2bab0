#include "Regions/RegionDial.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::Degree;

namespace {

constexpr float ScrambleRate = 1, SettleRate = 2; // in a second
constexpr float UprightFrom = 350;

}

void CRegionDial::STurnPart::SetAngle(float angle)
{
    Angle = angle - 360 * std::floor(angle / 360);
    SPiecePair{{Object}, HitMesh}.SetAngleAxisY(Angle * Degree);
}

CRegionDial::CRegionDial(const Rule& rule) : CRegionPuzzle({{rule.Anchor}}), Rules(rule) {}

void CRegionDial::Start()
{
    for (size_t i = 0; i < Parts.size(); i++)
    {
        Parts[i] = {};
        Parts[i].Object = Model(*this, Rules.Parts[i].Model);
        Parts[i].HitMesh = Mesh(*this, Rules.Parts[i].Mesh);
    }
    BeginTurn(EState::Scrambling, {Rules.Parts[0].Scrambled, Rules.Parts[1].Scrambled}, ScrambleRate);
}

void CRegionDial::Reset()
{
    for (size_t i = 0; i < Parts.size(); i++)
    {
        Parts[i].SetAngle(Rules.Parts[i].Scrambled);
        Parts[i].OverlayAmount = 0;
    }
    State = EState::Idle;
}

void CRegionDial::Skip()
{
    if (State != EState::TurningHome && State != EState::Solved)
    {
        TurnHome();
    }
}

void CRegionDial::Snap(int part, float by)
{
    BeginTurn(EState::Snapping, {part == 0 ? by : 0, part == 1 ? by : 0}, SettleRate);
}

void CRegionDial::TurnHome()
{
    const auto shortWay = [](const STurnPart& part) { return part.Angle > 180 ? 360 - part.Angle : -part.Angle; };
    BeginTurn(EState::TurningHome, {shortWay(Parts[0]), shortWay(Parts[1])}, SettleRate);
}

bool CRegionDial::IsUpright() const
{
    return std::ranges::equal(Parts, Rules.Parts, [](const STurnPart& part, const PartRule& rule) {
        return part.Angle < rule.UprightBelow || part.Angle >= UprightFrom;
    });
}

void CRegionDial::BeginTurn(EState state, std::array<float, 2> by, float rate)
{
    for (size_t i = 0; i < Parts.size(); i++)
    {
        Parts[i].From = Parts[i].Angle;
        Parts[i].By = by[i];
    }
    State = state;
    Turn.Start({}, {}, rate);
}

void CRegionDial::Step(float dt, const Pointer& pointer)
{
    if (FindValue(Rules.Value) != ZoneActive)
    {
        return;
    }
    int lit = None;
    if (State == EState::Idle)
    {
        lit = UpdateHover(pointer);
    }
    else if (State == EState::Dragging)
    {
        lit = Held;
        UpdateDrag(pointer);
    }
    else if (State != EState::Solved)
    {
        UpdateTurn(dt);
    }
    LightOnly(Parts, lit, dt, Rules.Glow);
}

void CRegionDial::UpdateTurn(float dt)
{
    const bool ends = Turn.Step(dt);
    for (STurnPart& part : Parts)
    {
        part.SetAngle(part.From + part.By * Turn.T());
    }
    if (!ends)
    {
        return;
    }
    const EState was = std::exchange(State, EState::Idle);
    if (was == EState::Snapping)
    {
        Snapped();
    }
    else if (was == EState::TurningHome)
    {
        SetSolved();
        CameHome();
    }
}

int CRegionDial::UpdateHover(const Pointer& pointer)
{
    const int part = pointer.Over(Parts[1].HitMesh) ? 1 : pointer.Over(Parts[0].HitMesh) ? 0 : None;
    if (part != None && pointer.OfferPress(L"cur_vzat"))
    {
        State = EState::Dragging;
        Held = part;
        Drag.Begin(Parts[part].GetPositionXZ(), pointer.At);
        Grabbed();
    }
    return part;
}

void CRegionDial::UpdateDrag(const Pointer& pointer)
{
    if (!pointer)
    {
        return;
    }
    if (pointer.DragEnds)
    {
        State = EState::Idle;
        Released(Held);
        return;
    }
    pointer.Look(L"cur_vzat");
    STurnPart& part = Parts[Held];
    part.SetAngle(part.Angle + Drag.Delta(part.GetPositionXZ(), pointer.At) / Degree);
}

void CRegionDial::DrawPieces(const Anchor&)
{
    if (FindValue(Rules.Value) == ZoneActive)
    {
        Parts[1].Render();
        Parts[0].Render();
    }
}
