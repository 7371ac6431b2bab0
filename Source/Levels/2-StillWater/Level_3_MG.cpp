#include "Levels/2-StillWater/Level_3_MG.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Math/Angles.h"

using kvtmath::FullTurn;

namespace {

const SceneClass<CLevel_3_MG> Joins{L"Back_3_MG.xml"};

constexpr auto Turned = L"B3MG_Vraschaem_kruzhochek";
constexpr int Merit = 14, TooManyClicksForMerit = 130;
constexpr float SpinAfterClick = 0.2f;    // seconds
constexpr float ToothRate = 4 * FullTurn; // radians a second x teeth
constexpr std::pair<int, float> Train[] = {{4, 24}, {6, 16}, {2, 12}, {3, 24}, {1, 12}, {5, 16}}; // gear, teeth

}

CLevel_3_MG::CLevel_3_MG()
    : CLevelPuzzle({}, {.Id = L"B3_MG",
                        .Active = L"B3_MG_is_active",
                        .SkipSound = L"B3MG_Skip",
                        .WinLists = {L"B3_MG_comdlete"},
                        .WinsAfterSkip = true,
                        .SkipName = L"B3_MG_skip"})
{}

void CLevel_3_MG::SGearTrain::AddGear(kvtgame::CStaticObject3D* model, float ratio)
{
    if (model)
    {
        Wheels.emplace_back(model, ratio);
    }
}

void CLevel_3_MG::SGearTrain::SpinGears(float dt)
{
    if (SpinTimer == 0)
    {
        return;
    }
    if (SpinTimer != Endless)
    {
        Approach(SpinTimer, 0, dt);
    }
    float turn = ToothRate * dt;
    for (const auto& [model, ratio] : Wheels)
    {
        model->RotateAxisY(turn / ratio);
        turn = -turn;
    }
}

void CLevel_3_MG::Start()
{
    Gears = {};
    for (const auto& [gear, teeth] : Train)
    {
        Gears.AddGear(Model(*this, L"S_Shesterenka%d", gear), teeth);
    }
    for (int i = 0; i < StarChart::Count; i++)
    {
        Chips[i] = {Model(*this, L"S_Fishka%d", i + 1)};
        Model(*this, L"S_FishkaTen%d", i + 1); // off the whole pixels, like its disc
    }
    Chart = {};
    AllTurn = Opened = false;
    MoveCount = 0;
    StepAlways(0);
}

void CLevel_3_MG::Reset()
{
    AllTurn = true;
    MoveCount = 0;
}

void CLevel_3_MG::Skip()
{
    AllTurn = true;
    Gears.SpinTimer = SGearTrain::Endless;
}

void CLevel_3_MG::Event(Str name)
{
    RunEvent(name, RunType::Run, {{L"B3_MG_start", [this] { Opened = true; }}});
}

bool CLevel_3_MG::Move(float dt)
{
    if (!AllTurn)
    {
        return false;
    }
    if (IsOver() ? Chart.TurnTowardsHome() : Chart.TurnTowardsStart())
    {
        PlaySound(Turned); // once: fifty of them together would only be louder
    }
    Chart.AdvanceTurns(dt);
    AllTurn = IsOver() ? !Chart.IsSolved() : !Chart.IsAtStart();
    return AllTurn;
}

// She need not wait for a disc: the next one can be turned meanwhile.
void CLevel_3_MG::Step(float dt, const Pointer& pointer)
{
    Chart.AdvanceTurns(dt);
    const std::optional<int> circle = pointer ? StarChart::FindCircleAt(pointer.At) : std::nullopt;
    if (circle && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(Turned);
        Chart.TurnQuarter(*circle);
        MoveCount++;
        Gears.SpinTimer = SpinAfterClick;
    }
}

void CLevel_3_MG::StepAlways(float dt)
{
    Gears.SpinGears(dt);
    for (int i = 0; i < StarChart::Count; i++)
    {
        Chips[i].SetAngleAxisY(Chart.GetAngle(i));
    }
}

void CLevel_3_MG::OnWin()
{
    Gears.SpinTimer = SGearTrain::Endless; // they wind the hatch open
    if (MoveCount < TooManyClicksForMerit)
    {
        TempPlayer.AddAchievement(Merit);
    }
}
