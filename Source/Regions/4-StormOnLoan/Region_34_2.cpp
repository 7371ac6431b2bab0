#include "Regions/4-StormOnLoan/Region_34_2.h"

#include "Levels/SceneKit/Pieces.h"

#include <algorithm>
#include <ranges>

namespace {

const SceneClass<CRegion_34_2> Joins{L"Back_34_Hog_reg_2.xml"};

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
    Wheels = {};
}

void CRegion_34_2::TurnHome()
{
    Hand.Reset();
    Homing.Start(MotionsASecond);
}

void CRegion_34_2::ShowAngles(float part) const
{
    for (int i = 0; i < CatchWheels::Count; i++)
    {
        Discs[i].SetAngleAxisY(Wheels.GetAngle(i) * part);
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

void CRegion_34_2::Step(float, const Pointer& pointer)
{
    const int under = PickNearest(Discs, pointer);
    const TurnEvent event = Hand.Step(pointer, under == 0 ? under : kvt::None, PlaceOf(Discs[0].HitMesh));
    if (event == TurnEvent::Taken)
    {
        PlaySound(L"B34Hog_Disk_berem");
    }
    else if (event == TurnEvent::Turned)
    {
        Wheels.Turn(Hand.Turn());
        ShowAngles(1);
    }
    else if (event == TurnEvent::LetGo)
    {
        PlaySound(L"B34Hog_Disk_otpuskaem");
        if (Wheels.AgreeWithEachOther() && !Wheels.AreHome())
        {
            Comment(*this, L"askew");
        }
    }
    else if (under != kvt::None && pointer.Pressed)
    {
        Comment(*this, L"stuck");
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
        // Each catch lies over the groove in which it runs.
        std::ranges::for_each(Discs | std::views::reverse, &SOverlayPiece::Render);
    }
}
