#include "Regions/4-StormOnLoan/Region_34_2.h"

#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::Degree;

namespace {

const SceneClass<CRegion_34_2> Joins{L"Back_34_Hog_reg_2.xml"};

constexpr auto Active = L"active_mg_H34_reg2";

constexpr float StartAngles[] = {50 * Degree, 130 * Degree, -120 * Degree};
constexpr float Tolerance = 5 * Degree;
constexpr float MotionsASecond = 2;
constexpr GlowRule Glow{2, 2, 0.5f};

}

CRegion_34_2::CRegion_34_2() : CRegionPuzzle({{L"S_MebelDisk"}}) {}

void CRegion_34_2::Start()
{
    for (size_t i = 0; i < Discs.size(); i++)
    {
        Discs[i] = {};
        Discs[i].Object = Model(*this, L"S_Krug%d", i + 1);
        Discs[i].HitMesh = Mesh(*this, L"T_Krug%d", i + 1);
    }
    SetStartAngles();
    const int value = FindValue(Active);
    State = value == ZoneDone ? EState::Solved : value == ZoneActive ? EState::Playing : EState::Locked;
    ShowAngles(State == EState::Playing ? 1 : 0);
}

void CRegion_34_2::SetStartAngles()
{
    Dragged = nullptr;
    for (size_t i = 0; i < Discs.size(); i++)
    {
        Discs[i].Angle = StartAngles[i];
    }
}

// The script wins by itself after a skip.
void CRegion_34_2::Skip()
{
    Play(L"B34Hog_Disk_skip");
    if (State < EState::Settling)
    {
        Begin(EState::Settling);
    }
}

void CRegion_34_2::Reset()
{
    if (State == EState::Playing)
    {
        Play(L"B34Hog_Disk_reset");
        SetStartAngles();
        ShowAngles(1);
    }
}

void CRegion_34_2::Begin(EState motion)
{
    State = motion;
    Motion.Start({}, {}, MotionsASecond);
}

void CRegion_34_2::ShowAngles(float part) const
{
    for (const SDisc& disc : Discs)
    {
        disc.SetAngleAxisY(disc.Angle * part);
    }
}

void CRegion_34_2::Step(float dt, const Pointer& pointer)
{
    if (State == EState::Locked && FindValue(Active) == ZoneActive)
    {
        Begin(EState::Opening);
    }
    if (State == EState::Opening)
    {
        UpdateOpening(dt);
    }
    else if (State == EState::Settling)
    {
        UpdateSettle(dt);
    }
    else if (State == EState::Playing && pointer)
    {
        Dragged ? UpdateDrag(pointer) : UpdateHover(dt, pointer);
    }
}

void CRegion_34_2::UpdateOpening(float dt)
{
    if (Motion.Step(dt))
    {
        State = EState::Playing;
    }
    ShowAngles(Motion.T());
}

void CRegion_34_2::UpdateHover(float dt, const Pointer& pointer)
{
    const int under = LightNearest(Discs, pointer, dt, Glow);
    if (under != None && pointer.OfferPress(L"cur_vzat"))
    {
        Play(L"B34Hog_Disk_berem");
        Dragged = &Discs[size_t(under)];
        Drag.Begin(Dragged->HitMesh->GetPosition3D(), pointer.At);
    }
}

void CRegion_34_2::UpdateDrag(const Pointer& pointer)
{
    const float turn = Drag.Delta(Dragged->HitMesh->GetPosition3D(), pointer.At);
    Dragged->Angle = std::remainder(Dragged->Angle + turn, 360 * Degree);
    ShowAngles(1);
    if (!pointer.DragEnds)
    {
        return;
    }
    Play(L"B34Hog_Disk_otpuskaem");
    Dragged = nullptr;
    if (std::ranges::all_of(Discs, [](const SDisc& disc) { return std::abs(disc.Angle) < Tolerance; }))
    {
        Begin(EState::Settling);
        RunAction(L"a_fin_mg_H34_reg2");
    }
}

void CRegion_34_2::UpdateSettle(float dt)
{
    if (Motion.Step(dt))
    {
        State = EState::Solved;
    }
    ShowAngles(1 - EaseCos(Motion.T()));
    for (SDisc& disc : Discs)
    {
        StepGlow(disc.OverlayAmount, false, dt, Glow);
    }
}

void CRegion_34_2::DrawPieces(const Anchor&)
{
    if (FindValue(Active) == ZoneActive)
    {
        std::ranges::for_each(Discs, &SDisc::Render);
    }
}
