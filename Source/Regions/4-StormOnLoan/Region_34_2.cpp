#include "Regions/4-StormOnLoan/Region_34_2.h"

#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::Degree;
using kvtmath::FullTurn;

namespace {

const SceneClass<CRegion_34_2> Joins{L"Back_34_Hog_reg_2.xml"};

constexpr float StartAngles[] = {50 * Degree, 130 * Degree, -120 * Degree};
constexpr float Tolerance = 5 * Degree;
constexpr float MotionsASecond = 2;
constexpr GlowRule Glow{2, 2, 0.5f};

}

CRegion_34_2::CRegion_34_2()
    : CRegionPuzzle({{L"S_MebelDisk"}}, {.Active = L"active_mg_H34_reg2",
                                         .ResetSound = L"B34Hog_Disk_reset",
                                         .SkipSound = L"B34Hog_Disk_skip",
                                         .WinLists = {L"a_fin_mg_H34_reg2"}})
{}

void CRegion_34_2::Start()
{
    for (size_t i = 0; i < Discs.size(); i++)
    {
        Discs[i] = {};
        Discs[i].Object = Model(*this, L"S_Krug%d", i + 1);
        Discs[i].HitMesh = Mesh(*this, L"T_Krug%d", i + 1);
    }
    Locked = !IsActive();
    Springing = Homing = {};
    Scramble();
    ShowAngles(Locked ? 0 : 1);
}

void CRegion_34_2::Reset()
{
    Scramble();
    ShowAngles(1);
}

void CRegion_34_2::Scramble()
{
    Hand.Reset();
    for (size_t i = 0; i < Discs.size(); i++)
    {
        Discs[i].Angle = StartAngles[i];
    }
}

void CRegion_34_2::TurnHome()
{
    Hand.Reset();
    Homing.Start(MotionsASecond);
}

void CRegion_34_2::ShowAngles(float part) const
{
    for (const SDisc& disc : Discs)
    {
        disc.SetAngleAxisY(disc.Angle * part);
    }
}

bool CRegion_34_2::Move(float dt)
{
    if (Locked && IsActive())
    {
        Locked = false;
        Springing.Start(MotionsASecond);
    }
    if (Springing.Running())
    {
        Springing.Step(dt);
        ShowAngles(Springing.T());
    }
    if (Homing.Running())
    {
        Homing.Step(dt);
        ShowAngles(1 - EaseCos(Homing.T()));
    }
    return Springing.Running() || Homing.Running();
}

bool CRegion_34_2::IsSolved() const
{
    return !Hand.Holds() &&
           std::ranges::all_of(Discs, [](const SDisc& disc) { return std::abs(disc.Angle) < Tolerance; });
}

bool CRegion_34_2::IsWhole() const
{
    return std::ranges::all_of(Discs, [this](const SDisc& disc) {
        return std::abs(std::remainder(disc.Angle - Discs[0].Angle, FullTurn)) < Tolerance;
    });
}

void CRegion_34_2::Step(float, const Pointer& pointer)
{
    const TurnEvent event = Hand.Step(pointer, PickNearest(Discs, pointer), PlaceOf(Discs[0].HitMesh));
    if (event == TurnEvent::Taken)
    {
        PlaySound(L"B34Hog_Disk_berem");
    }
    else if (event == TurnEvent::Turned)
    {
        float& angle = Discs[Hand.Piece()].Angle;
        angle = std::remainder(angle + Hand.Turn(), FullTurn);
        ShowAngles(1);
    }
    else if (event == TurnEvent::LetGo)
    {
        PlaySound(L"B34Hog_Disk_otpuskaem");
        if (IsWhole() && !IsSolved())
        {
            Comment(*this, L"askew");
        }
    }
}

void CRegion_34_2::StepAlways(float dt)
{
    LightOnly(Discs, Hand.Piece(), dt, Glow);
}

void CRegion_34_2::DrawPieces(const Anchor&)
{
    if (IsActive())
    {
        std::ranges::for_each(Discs, &SDisc::Render);
    }
}
