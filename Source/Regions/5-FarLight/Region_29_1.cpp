#include "Regions/5-FarLight/Region_29_1.h"

#include "Tavo/Sound/GameSoundSystem.h"

#include <cmath>
#include <numbers>

using kvtmath::Vec3;

// ---- The rules

namespace {

// The neighbours of each node, eight nodes a row. Of two that lie equally low, the key takes the first.
// clang-format off
const std::vector<int> Links[] = {
    {1}, {0, 2, 29}, {1, 3}, {11, 2, 4}, {3, 5}, {6, 4}, {7, 5}, {20, 6, 8},
    {9, 7}, {8, 10}, {9}, {3, 13}, {13}, {12, 14, 11}, {13, 15}, {14, 16, 39},
    {15}, {18}, {17, 19}, {20, 18}, {7, 19, 21}, {22, 20}, {21, 23}, {22, 24},
    {23, 25}, {24, 26}, {25, 27}, {26}, {29}, {28, 30, 1}, {29, 31}, {30, 32},
    {31, 33, 45}, {32, 34}, {33}, {36}, {35, 37, 65}, {36, 38}, {37, 39}, {38, 40, 15},
    {39, 41}, {42, 40}, {41}, {44}, {43, 45}, {32, 44, 46}, {47, 45}, {46, 48},
    {47, 49, 84}, {50, 48}, {49, 51}, {50, 52}, {51, 53}, {52, 54}, {53}, {56},
    {55, 57}, {56, 58, 75}, {57, 59}, {58, 60}, {59}, {62}, {61, 63}, {62, 64},
    {63, 65, 69}, {64, 66, 36}, {67, 65}, {66}, {69}, {64, 68, 70}, {69, 71}, {70, 72},
    {71, 73}, {72, 74}, {73, 75}, {74, 76, 57}, {75, 77}, {78, 76}, {77, 79}, {78, 80},
    {79}, {82}, {81, 83}, {84, 82}, {48, 83, 85}, {86, 84}, {85, 87}, {88, 86},
    {89, 87}, {88, 90}, {91, 89}, {90, 92}, {93, 91}, {92, 94, 96}, {93}, {},
    {93},
};
// clang-format on

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;
constexpr float LeastTurn = 2.8f, MostTurn = 3.1f; // radians, either way round: the gap is at the mouth

}

Vec3 KeyMaze::GetPlace(int node, float angle) const
{
    return node < std::ssize(Nodes) ? kvtmath::Transform(Nodes[node], kvtmath::RotationYMatrix4x4(angle)) : Vec3{};
}

std::deque<int> KeyMaze::PlanSlide(int node, float angle) const
{
    std::deque<int> way;
    for (;;)
    {
        int lowest = node;
        for (const int neighbour : Links[node])
        {
            if (GetPlace(neighbour, angle).z < GetPlace(lowest, angle).z)
            {
                lowest = neighbour;
            }
        }
        if (lowest == node)
        {
            return way;
        }
        way.push_back(node = lowest);
    }
}

bool KeyMaze::LetsOut(int node, float angle)
{
    const float turn = std::abs(std::remainder(angle, FullTurn));
    return node == Exit && turn >= LeastTurn && turn <= MostTurn;
}

// ---- The close-up

namespace {

const SceneClass<CRegion_29_1> Joins{L"Back_29_Hog_reg_1.xml"};

constexpr auto Active = L"active_minigame_h29_r1_mg"; // 1: can be played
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
    if (Phase == EPhase::Rests || Phase == EPhase::Held || Phase == EPhase::Slides)
    {
        Enter(EPhase::SkipTurns);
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
    Enter(EPhase::Rests);
    Node = KeyMaze::Start;
    TurnTo(0);
}

// However a slide ends, its sound ends with it.
void CRegion_29_1::Enter(EPhase phase)
{
    kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    if (std::exchange(Phase, phase) == EPhase::Slides && sounds)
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
    if (GetOpenState() != Open && Phase == EPhase::Slides)
    {
        Enter(EPhase::Rests);
    }
    CRegionPuzzle::UpdateLogic(dt, cursor);
}

void CRegion_29_1::Step(float dt, const Pointer& pointer)
{
    switch (Phase)
    {
    case EPhase::Rests:
        return UpdateInput(pointer);
    case EPhase::Held:
        return UpdateDrag(pointer);
    case EPhase::SkipTurns:
        return UpdateSkipTurn(dt);
    case EPhase::Slides:
    case EPhase::SkipSlides:
        return UpdateSlide(dt);
    case EPhase::Over:
        return;
    }
}

void CRegion_29_1::UpdateInput(const Pointer& pointer)
{
    if (FindValue(Active) != ZoneActive || !pointer.Over(FieldMesh))
    {
        return;
    }
    pointer.Look(L"cur_vzat");
    if (pointer.Pressed)
    {
        Play(L"B29Hog_Berem_krug");
        Grip.Begin(Field.GetPositionXZ(), pointer.At);
        Enter(EPhase::Held);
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
    Enter(EPhase::Slides);
    NextLeg();
}

void CRegion_29_1::UpdateSkipTurn(float dt)
{
    const bool arrives = Motion.Step(dt);
    TurnTo(SkipAngle * (1 - Motion.T()));
    if (arrives)
    {
        Way.assign(std::begin(SkipWay), std::end(SkipWay));
        Enter(EPhase::SkipSlides);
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
    if (Way.empty() && Phase == EPhase::Slides)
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
    else if (Phase == EPhase::SkipSlides)
    {
        Enter(EPhase::Over);
    }
    else if (KeyMaze::LetsOut(Node, Angle))
    {
        Enter(EPhase::Over);
        Field.SetAngleAxisY(0); // the script lays the solved picture over it
        RunAction(L"a_final_minigame_h29_r1_mg");
    }
    else
    {
        Enter(EPhase::Rests);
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
