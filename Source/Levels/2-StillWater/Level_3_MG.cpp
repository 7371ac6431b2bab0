#include "Levels/2-StillWater/Level_3_MG.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

using kvtmath::FullTurn;

namespace {

const SceneClass<CLevel_3_MG> Joins{L"Back_3_MG.xml"};

constexpr auto Id = L"B3_MG";

constexpr int Merit = 14, TooManyClicksForMerit = 130;
constexpr float SpinAfterClick = 0.2f;    // seconds
constexpr float ToothRate = 4 * FullTurn; // radians a second x teeth
constexpr std::pair<int, float> Train[] = {{4, 24}, {6, 16}, {2, 12}, {3, 24}, {1, 12}, {5, 16}}; // gear, teeth

}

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

int CLevel_3_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"B3_MG_start", [this] { Playing = true; }},
                     {L"B3_MG_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetBoard(); }}});
}

void CLevel_3_MG::Start()
{
    TapCamera(*this);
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
    ShowAngles();
    State = EState::Free;
    Playing = FindValue(L"B3_MG_is_active") == ZoneActive;
    MoveCount = 0;
}

// The discs turn home by themselves, and that is a win like any other.
void CLevel_3_MG::Skip()
{
    if (State == EState::Skipping || State == EState::Won)
    {
        return;
    }
    Play(L"B3MG_Skip");
    State = EState::Skipping;
    Gears.SpinTimer = SGearTrain::Endless;
    Complete(Id);
}

void CLevel_3_MG::ResetBoard()
{
    if (State == EState::Free)
    {
        State = EState::Resetting;
        MoveCount = 0;
    }
}

void CLevel_3_MG::UpdateLogic(float dt, Cursor cursor)
{
    cursor = FreeCursor(*this, cursor);
    UpdateCircleBoard(dt, Pointer(*this, Playing ? cursor : nullptr));
    if (State != EState::Won && Chart.IsSolved())
    {
        Win();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_3_MG::UpdateCircleBoard(float dt, const Pointer& pointer)
{
    Gears.SpinGears(dt);
    if (State == EState::Resetting && Chart.IsAtStart())
    {
        State = EState::Free;
    }
    const int begun = State == EState::Free        ? HandleInput(pointer)
                      : State == EState::Resetting ? Chart.TurnTowardsStart()
                      : State == EState::Skipping  ? Chart.TurnTowardsHome()
                                                   : 0;
    if (begun > 0) // once: fifty of them together would only be louder
    {
        Play(L"B3MG_Vraschaem_kruzhochek");
    }
    Chart.AdvanceTurns(dt);
    ShowAngles();
}

// Answers how many discs have begun to turn.
int CLevel_3_MG::HandleInput(const Pointer& pointer)
{
    const std::optional<int> circle = StarChart::FindCircleAt(pointer.At);
    if (!circle || !pointer.OfferPress(L"cur_click"))
    {
        return 0;
    }
    Chart.TurnQuarter(*circle);
    MoveCount++;
    Gears.SpinTimer = SpinAfterClick;
    return 1;
}

void CLevel_3_MG::ShowAngles() const
{
    for (int i = 0; i < StarChart::Count; i++)
    {
        Chips[i].SetAngleAxisY(Chart.GetAngle(i));
    }
}

void CLevel_3_MG::Win()
{
    if (State != EState::Skipping && MoveCount < TooManyClicksForMerit)
    {
        TempPlayer.AddAchievement(Merit);
    }
    State = EState::Won;
    Gears.SpinTimer = SGearTrain::Endless; // they wind the hatch open
    Complete(Id);
    RunAction(L"B3_MG_comdlete");
}
