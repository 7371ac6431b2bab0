#include "Levels/5-FarLight/Level_29_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

using kvt::None;
using kvtmath::Degree;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_29_MG> Joins{L"Back_29_MG.xml"};

constexpr auto Id = L"B29_MG";
constexpr auto Active = L"active_mg_B29MG";
constexpr auto LooseAnchor = L"A_ZasvetOverlaySG", MountedAnchor = L"A_ZasvetFinalSG";

constexpr int Count = SparkWorks::Count;
constexpr float ViewHeight = 850, SnapReach = 10;
constexpr float LiftRate = 4, GlideRate = 2; // in a second
constexpr float Upright = Degree / 2;
constexpr GlowRule Glow{2, 2, 0.5f};

}

CLevel_29_MG::CLevel_29_MG() : Hand({.Threshold = 2, .Shift = {-30, 0, 30}}) {}

int CLevel_29_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }},
                     {L"a_spark_rests_B29MG", [this] { RestSpark(); }}});
}

void CLevel_29_MG::Start()
{
    TapCamera(*this, ViewHeight);
    FitToViewHeight(ViewHeight + 20); // with a mouse too: the upper crosses reach beyond a view of 768
    LoadPieces();
    SetCustomRender(LooseAnchor, 1);
    SetCustomRender(MountedAnchor, 1);
    Works = {};
    Taken = None;
    Won = SparkRests = false;
    State = FindValue(Active) == ZoneDone ? EState::Solved : EState::Idle;
    if (State == EState::Idle) // the drawing has them solved
    {
        ResetPuzzle();
    }
}

// What is won stays won.
void CLevel_29_MG::Reset()
{
    Play(L"B29MG_Reset");
    if (State != EState::Settles && State != EState::Solved)
    {
        State = EState::Idle;
    }
    ResetPuzzle();
}

void CLevel_29_MG::ResetPuzzle()
{
    Works = {};
    Hand.Reset();
    Taken = None;
    for (int i = 0; i < Count; i++)
    {
        Crystals[i].OverlayAmount = 0;
        Crystals[i].Show({SparkWorks::GetHome(i)});
    }
    ShowWorks();
}

// The script runs the win list when all have arrived.
void CLevel_29_MG::Skip()
{
    Complete(Id);
    if (State == EState::Skips || State == EState::Settles || State == EState::Solved)
    {
        return;
    }
    Taken = None;
    for (Crystal& crystal : Crystals)
    {
        crystal.OverlayAmount = 0;
        crystal.Aim({crystal.SolvedPlace});
    }
    State = EState::Skips;
    Progress.Start(Spark.GetPositionXZ(), SparkSolvedPlace, GlideRate, Path::Eased);
}

// It leaves the works, which may still run on, for the lamp crystal that the script shows in their middle.
void CLevel_29_MG::RestSpark()
{
    const auto* crystal = GetObjectByName(L"S_Crystal");
    if (!crystal)
    {
        return; // she has left before the reward was due
    }
    SparkRests = true;
    SparkWay.Start(Spark.GetPositionXZ(), PlaceOf(crystal), GlideRate, Path::Eased);
}

void CLevel_29_MG::Begin(EState state, float rate)
{
    State = state;
    Progress.Start({}, {}, rate);
}

void CLevel_29_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (State == EState::Skips || State == EState::Settles)
    {
        Animate(dt);
    }
    else if (State != EState::Solved)
    {
        const Pointer pointer(*this, Won ? nullptr : cursor);
        if (Works.Step(dt))
        {
            BeginFinal();
        }
        else if (State == EState::Idle)
        {
            UpdateHover(dt, pointer);
        }
        else if (State == EState::Carries)
        {
            UpdateDrag(dt, pointer);
        }
        else
        {
            Animate(dt);
        }
        ShowWorks();
    }
    if (SparkRests)
    {
        SparkWay.Step(dt);
        Spark.SetPosition3D(SparkWay.Place());
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

// ---- The crystal in her hand

void CLevel_29_MG::UpdateHover(float dt, const Pointer& pointer)
{
    if (const int crystal = PressLit(Crystals, pointer, dt, Glow, L"cur_vzat"); crystal != None)
    {
        Take(crystal, pointer);
    }
}

void CLevel_29_MG::Take(int index, const Pointer& pointer)
{
    Play(L"B29MG_Berem_detal");
    for (Crystal& other : Crystals)
    {
        other.OverlayAmount = 0;
    }
    Taken = index;
    Crystal& crystal = Crystals[index];
    crystal.OverlayAmount = Glow.Cap;
    TappedFor = 0;
    Hand.Take(crystal.Now.Place, pointer);
    State = EState::Carries;
    if (Works.IsMounted(index))
    {
        crystal.Aim({crystal.Now.Place, Works.GetRestAngle(index)});
        Works.Lift(index);
        Begin(EState::Lifts, LiftRate);
    }
}

void CLevel_29_MG::UpdateDrag(float dt, const Pointer& pointer)
{
    const bool tapped = Hand.Hangs() && pointer.Finger;
    const CarryEvent event = Hand.Step(pointer);
    Crystal& crystal = Crystals[Taken];
    crystal.Show({Hand.Place(), crystal.Now.Angle});
    if (tapped)
    {
        crystal.OverlayAmount = PulseGlow(TappedFor += dt, Glow.Cap);
    }
    const bool dropped = event == CarryEvent::Drop;
    if (event == CarryEvent::Cancel || (dropped && !MountCrystal()))
    {
        Play(L"B29MG_Otpuskaem_detal");
        (dropped && tapped) ? Stray(pointer.At) : TurnBack();
    }
}

bool CLevel_29_MG::MountCrystal()
{
    Crystal& crystal = Crystals[Taken];
    for (int bracket = 0; bracket < Count; bracket++)
    {
        const Vec3 pin = Brackets[bracket].GetPositionXZ();
        if (Works.CanMount(Taken, bracket) && kvtmath::Distance2D(crystal.Now.Place, pin) < SnapReach)
        {
            Play(L"B29MG_Vstavlyaem_detal");
            crystal.Now.Place = pin;
            Works.Mount(std::exchange(Taken, None), bracket, pin);
            State = EState::Idle;
            if (Works.IsSolved())
            {
                Win();
            }
            return true;
        }
    }
    return false;
}

void CLevel_29_MG::Stray(const Vec3& tap)
{
    Crystals[Taken].Aim({{tap.x, 0, tap.z}, Crystals[Taken].Now.Angle});
    Begin(EState::Strays, GlideRate);
}

void CLevel_29_MG::TurnBack()
{
    Crystal& crystal = Crystals[Taken];
    crystal.Aim({crystal.Now.Place});
    Begin(EState::TurnsBack, GlideRate);
    if (std::abs(crystal.From.Angle) < Upright)
    {
        EndState();
    }
}

// ---- Motion

void CLevel_29_MG::Animate(float dt)
{
    const bool arrives = Progress.Step(dt);
    const float share = EaseCos(Progress.T());
    if (Taken != None)
    {
        Crystals[Taken].Glide(share);
    }
    else
    {
        Works.Settle(share);
        ShowWorks();
    }
    if (State == EState::Skips)
    {
        for (Crystal& crystal : Crystals)
        {
            crystal.Glide(share);
        }
        Spark.SetPosition3D(Progress.Place());
    }
    if (arrives)
    {
        EndState();
    }
}

void CLevel_29_MG::EndState()
{
    switch (State)
    {
    case EState::Lifts:
        State = EState::Carries;
        break;
    case EState::Strays:
        TurnBack();
        break;
    case EState::TurnsBack:
        Crystals[Taken].Aim({SparkWorks::GetHome(Taken)});
        Begin(EState::Returns, GlideRate);
        break;
    case EState::Returns:
        Taken = None;
        State = EState::Idle;
        break;
    default:
        State = EState::Solved;
    }
}

void CLevel_29_MG::Win()
{
    Won = true;
    Complete(Id);
    RunAction(L"a_win_minigame_B29_MG");
}

// The spark can get round while she holds a crystal that it has already passed.
void CLevel_29_MG::BeginFinal()
{
    if (const int held = std::exchange(Taken, None); held != None)
    {
        Crystals[held].Show({SparkWorks::GetHome(held)});
    }
    for (Crystal& crystal : Crystals)
    {
        crystal.OverlayAmount = 0;
    }
    Begin(EState::Settles, GlideRate);
    RunAction(L"a_final_anim_B29MG");
    if (FindValue(Active) == ZoneActive)
    {
        Win();
    }
    Complete(Id);
}

// ---- Drawing

void CLevel_29_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, LooseAnchor))
    {
        for (const SPiece& bracket : Brackets)
        {
            bracket.Render();
        }
        RenderCrystals(false);
    }
    else if (kvt::EqualNoCase(entry.NameModel, MountedAnchor))
    {
        RenderCrystals(true);
    }
}
