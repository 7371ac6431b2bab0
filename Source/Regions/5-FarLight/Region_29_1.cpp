#include "Regions/5-FarLight/Region_29_1.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <cmath>

using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_29_1> Joins{L"Back_29_Hog_reg_1.xml"};

constexpr auto Active = L"active_minigame_h29_r1_mg";
constexpr auto Rattle = L"B29Hog_Dvizhenie_klyuchika";

constexpr float LegRate = 8, SkipTurnRate = 1; // in a second; long legs take no longer than short ones
constexpr float SkipSeconds = 2.8f;            // for the way out, however long it is

}

CRegion_29_1::CRegion_29_1()
    : CRegionPuzzle({{L"Back_29_Hog_reg_1_02"}},
                    {.Active = Active, .ResetSound = L"B29Hog_Reset", .WinLists = {L"a_final_minigame_h29_r1_mg"}})
{}

void CRegion_29_1::Start()
{
    Field = {Model(*this, L"S_PoleIgry")};
    Key = {Model(*this, L"S_H29Kljuch")};
    FieldMesh = Mesh(*this, L"T_PoleIgry");

    std::vector<Vec3> nodes;
    if (const auto points = OwnPoints(L"Back_29_Hog_reg_1.KVTP", L"P_SplinePut"))
    {
        for (int i = 0; i < points->GetCountPoint(); i++)
        {
            nodes.push_back(points->GetPoint(i, false));
        }
    }
    Maze = KeyMaze(std::move(nodes));
    Held = false;
    Leg = {};
    SkipTurn = {};
    StopRattle();
    Node = KeyMaze::Start;
    TurnTo(0);
}

// The script runs the win list when the key has arrived.
void CRegion_29_1::Skip()
{
    Held = false;
    Leg = {};
    StopRattle();
    SkipAngle = std::remainder(Angle, FullTurn);
    SkipTurn.Start(SkipTurnRate);
}

void CRegion_29_1::TurnTo(float angle)
{
    Angle = angle;
    Field.SetAngleAxisY(angle);
    Key.SetAngleAxisY(angle);
    Key.SetPosition3D(Maze.GetPlace(Node, angle));
}

// ---- Her hand

void CRegion_29_1::Step(float, const Pointer& pointer)
{
    Held ? UpdateDrag(pointer) : Grab(pointer);
}

void CRegion_29_1::Grab(const Pointer& pointer)
{
    if (pointer.Over(FieldMesh) && pointer.OfferPress(L"cur_vzat"))
    {
        PlaySound(L"B29Hog_Berem_krug");
        Grip.Begin(Field.GetPositionXZ(), pointer.At);
        Held = true;
    }
}

void CRegion_29_1::UpdateDrag(const Pointer& pointer)
{
    if (!pointer)
    {
        return; // a wide turn may cross the panel
    }
    if (!pointer.DragEnds)
    {
        return TurnTo(Angle + Grip.Delta(Field.GetPositionXZ(), pointer.At));
    }
    Held = false;
    PlaySound(L"B29Hog_Otpuskaem_krug");
    PlaySound(Rattle);
    Rattles = true;
    Slide(Maze.PlanSlide(Node, Angle));
}

// ---- The key

bool CRegion_29_1::Move(float dt)
{
    return StepSkipTurn(dt) || StepSlide(dt);
}

bool CRegion_29_1::StepSkipTurn(float dt)
{
    if (!SkipTurn.Running())
    {
        return false;
    }
    const bool arrives = SkipTurn.Step(dt);
    TurnTo(SkipAngle * (1 - SkipTurn.T()));
    if (arrives)
    {
        Slide(KeyMaze::FindWayOut(Node));
    }
    return true;
}

void CRegion_29_1::Slide(std::deque<int> way)
{
    Way = std::move(way);
    Rate = IsOver() ? float(Way.size()) / SkipSeconds : LegRate;
    BeginLeg();
}

void CRegion_29_1::BeginLeg()
{
    if (Way.empty())
    {
        return StopRattle();
    }
    From = std::exchange(Node, Way.front());
    Leg.Start(Rate);
    Way.pop_front();
}

bool CRegion_29_1::StepSlide(float dt)
{
    if (!Leg.Running())
    {
        return false;
    }
    const bool arrives = Leg.Step(dt);
    Key.SetPosition3D(Maze.GetPlaceBetween(From, Node, Leg.T(), Angle));
    if (arrives)
    {
        if (Way.empty() && !IsOver())
        {
            PlaySound(L"B29Hog_Klyuchik_ostanovilsya");
        }
        BeginLeg();
    }
    return Leg.Running();
}

// However a slide ends, its sound ends with it.
void CRegion_29_1::StopRattle()
{
    kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    if (std::exchange(Rattles, false) && sounds)
    {
        sounds->Stop(Rattle);
    }
}

void CRegion_29_1::UpdateLogic(float dt, Cursor cursor)
{
    if (GetOpenState() != Open)
    {
        StopRattle();
    }
    CRegionPuzzle::UpdateLogic(dt, cursor);
}

void CRegion_29_1::DrawPieces(const Anchor&)
{
    Field.Render();
    if (IsOpen(Active))
    {
        Key.Render();
    }
}
