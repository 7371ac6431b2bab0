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
constexpr int SkipWay[] = {11, 3, 2, 1, 29, 30, 31, 32, 45, 46, 47, 48, 84, 85, 86, 87, 88, 89, 90, 91, 92, 93, 96};

}

CRegion_29_1::CRegion_29_1() : CRegionPuzzle({{L"Back_29_Hog_reg_1_02"}}) {}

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
    ResetPuzzle();
}

// The script runs the win list when the key has arrived.
void CRegion_29_1::Skip()
{
    if (State == EState::Rests || State == EState::Held || State == EState::Slides)
    {
        Enter(EState::SkipTurns);
        SkipAngle = std::remainder(Angle, FullTurn);
        Motion.Start({}, {}, SkipTurnRate);
    }
}

void CRegion_29_1::Reset()
{
    Play(L"B29Hog_Reset");
    ResetPuzzle();
}

void CRegion_29_1::ResetPuzzle()
{
    Enter(EState::Rests);
    Node = KeyMaze::Start;
    TurnTo(0);
}

// However a slide ends, its sound ends with it.
void CRegion_29_1::Enter(EState state)
{
    kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    if (std::exchange(State, state) == EState::Slides && sounds)
    {
        sounds->Stop(Rattle);
    }
}

void CRegion_29_1::TurnTo(float angle)
{
    Angle = angle;
    Field.SetAngleAxisY(angle);
    Key.SetAngleAxisY(angle);
    Key.SetPosition3D(Maze.GetPlace(Node, angle));
}

void CRegion_29_1::UpdateLogic(float dt, Cursor cursor)
{
    if (GetOpenState() != Open && State == EState::Slides)
    {
        Enter(EState::Rests);
    }
    CRegionPuzzle::UpdateLogic(dt, cursor);
}

void CRegion_29_1::Step(float dt, const Pointer& pointer)
{
    switch (State)
    {
    case EState::Rests:
        return UpdateInput(pointer);
    case EState::Held:
        return UpdateDrag(pointer);
    case EState::SkipTurns:
        return UpdateSkipTurn(dt);
    case EState::Slides:
    case EState::SkipSlides:
        return UpdateSlide(dt);
    case EState::Over:
        return;
    }
}

void CRegion_29_1::UpdateInput(const Pointer& pointer)
{
    if (FindValue(Active) != ZoneActive || !pointer.Over(FieldMesh))
    {
        return;
    }
    if (pointer.OfferPress(L"cur_vzat"))
    {
        Play(L"B29Hog_Berem_krug");
        Grip.Begin(Field.GetPositionXZ(), pointer.At);
        Enter(EState::Held);
    }
}

void CRegion_29_1::UpdateDrag(const Pointer& pointer)
{
    if (!pointer)
    {
        return;
    }
    if (!pointer.DragEnds)
    {
        return TurnTo(Angle + Grip.Delta(Field.GetPositionXZ(), pointer.At));
    }
    Play(L"B29Hog_Otpuskaem_krug");
    Play(Rattle);
    Way = Maze.PlanSlide(Node, Angle);
    Enter(EState::Slides);
    NextLeg();
}

void CRegion_29_1::UpdateSkipTurn(float dt)
{
    const bool arrives = Motion.Step(dt);
    TurnTo(SkipAngle * (1 - Motion.T()));
    if (arrives)
    {
        Way.assign(std::begin(SkipWay), std::end(SkipWay));
        Enter(EState::SkipSlides);
        NextLeg();
    }
}

void CRegion_29_1::UpdateSlide(float dt)
{
    const bool arrives = Motion.Step(dt);
    Key.SetPosition3D(Motion.Place());
    if (!arrives)
    {
        return;
    }
    if (Way.empty() && State == EState::Slides)
    {
        Play(L"B29Hog_Klyuchik_ostanovilsya");
    }
    NextLeg();
}

void CRegion_29_1::NextLeg()
{
    if (!Way.empty())
    {
        Motion.Start(Maze.GetPlace(Node, Angle), Maze.GetPlace(Way.front(), Angle), LegRate);
        Node = Way.front();
        Way.pop_front();
    }
    else if (State == EState::SkipSlides)
    {
        Enter(EState::Over);
    }
    else if (KeyMaze::LetsOut(Node, Angle))
    {
        Enter(EState::Over);
        Field.SetAngleAxisY(0); // the script lays the solved picture over it
        RunAction(L"a_final_minigame_h29_r1_mg");
    }
    else
    {
        Enter(EState::Rests);
    }
}

void CRegion_29_1::DrawPieces(const Anchor&)
{
    Field.Render();
    if (FindValue(Active) == ZoneActive)
    {
        Key.Render();
    }
}
