#include "Levels/5-FarLight/Level_29_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <cmath>
#include <numbers>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_29_MG> Joins{L"Back_29_MG.xml"};

constexpr auto Id = L"B29_MG";
constexpr auto Active = L"active_mg_B29MG"; // 1: can be played, 3: is solved
constexpr auto LooseAnchor = L"A_ZasvetOverlaySG", MountedAnchor = L"A_ZasvetFinalSG";

constexpr int Count = SparkWorks::Count, None = SparkWorks::None;
constexpr float ViewHeight = 850, SnapReach = 10;
constexpr float LiftRate = 4, GlideRate = 2; // in a second
constexpr float FullTurn = 2 * std::numbers::pi_v<float>, Upright = FullTurn / 720;
constexpr GlowRule Glow{2, 2, 0.5f};

}

void CLevel_29_MG::Crystal::Show(const SPose& pose)
{
    Now = pose;
    SetPosition3D(pose.Place);
    SetAngleAxisY(pose.Angle);
}

void CLevel_29_MG::Crystal::Aim(const SPose& pose)
{
    From = {Now.Place, pose.Angle + std::remainder(Now.Angle - pose.Angle, FullTurn)};
    To = pose;
}

void CLevel_29_MG::Crystal::Glide(float share)
{
    Show({kvtmath::Lerp(From.Place, To.Place, share), std::lerp(From.Angle, To.Angle, share)});
}

CLevel_29_MG::CLevel_29_MG() : Hand({.Threshold = 2, .Shift = {-30, 0, 30}}) {}

int CLevel_29_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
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
    Won = false;
    Phase = FindValue(Active) == ZoneDone ? EPhase::Solved : EPhase::Idle;
    if (Phase == EPhase::Idle) // the drawing has them solved
    {
        ResetPuzzle();
    }
}

void CLevel_29_MG::LoadPieces()
{
    for (int i = 0; i < Count; i++)
    {
        Crystal& crystal = Crystals[i] = {};
        crystal.Object = Model(*this, L"S_2Polojenie%d", i + 1);
        crystal.Second = crystal.HitMesh = Mesh(*this, L"TM_B29MG1Polojenie%d", i + 1);
        crystal.SolvedPlace = crystal.GetSecondPositionXZ();
        Brackets[i] = {Model(*this, L"S_Kronshteinu%d", i + 1)};
    }
    Spark = {{Model(*this, L"S_Kristal8_2")}, Model(*this, L"S_Kristal8_2Zasvet")};
    SparkSolvedPlace = Spark.GetPositionXZ();
}

// What is won stays won.
void CLevel_29_MG::Reset()
{
    Play(L"B29MG_Reset");
    if (Phase != EPhase::Settles && Phase != EPhase::Solved)
    {
        Phase = EPhase::Idle;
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
        Crystals[i].Glow = 0;
        Crystals[i].Show({SparkWorks::GetHome(i)});
    }
    ShowWorks();
}

// The script runs the win list when all have arrived.
void CLevel_29_MG::Skip()
{
    Complete(Id);
    if (Phase == EPhase::Skips || Phase == EPhase::Settles || Phase == EPhase::Solved)
    {
        return;
    }
    Taken = None;
    for (Crystal& crystal : Crystals)
    {
        crystal.Glow = 0;
        crystal.Aim({crystal.SolvedPlace});
    }
    Phase = EPhase::Skips;
    Progress.Start(Spark.GetPositionXZ(), SparkSolvedPlace, GlideRate, Path::Eased);
}

void CLevel_29_MG::Begin(EPhase phase, float rate)
{
    Phase = phase;
    Progress.Start({}, {}, rate);
}

void CLevel_29_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (Phase == EPhase::Skips || Phase == EPhase::Settles)
    {
        Animate(dt);
    }
    else if (Phase != EPhase::Solved)
    {
        const Pointer pointer(*this, Won ? nullptr : cursor);
        if (Works.Step(dt))
        {
            BeginFinal();
        }
        else if (Phase == EPhase::Idle)
        {
            UpdateHover(dt, pointer);
        }
        else if (Phase == EPhase::Carries)
        {
            UpdateDrag(dt, pointer);
        }
        else
        {
            Animate(dt);
        }
        ShowWorks();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

// ---- The crystal in her hand

void CLevel_29_MG::UpdateHover(float dt, const Pointer& pointer)
{
    for (int i = 0; i < Count; i++)
    {
        const bool hovered = pointer.Over(Crystals[i].HitMesh);
        StepGlow(Crystals[i].Glow, hovered, dt, Glow, pointer.Finger);
        if (!hovered)
        {
            continue;
        }
        pointer.Look(L"cur_vzat");
        if (pointer.Pressed)
        {
            return Take(i, pointer);
        }
    }
}

void CLevel_29_MG::Take(int index, const Pointer& pointer)
{
    Play(L"B29MG_Berem_detal");
    for (Crystal& other : Crystals)
    {
        other.Glow = 0;
    }
    Taken = index;
    Crystal& crystal = Crystals[index];
    crystal.Glow = Glow.Cap;
    TappedFor = 0;
    Hand.Take(crystal.Now.Place, pointer);
    Phase = EPhase::Carries;
    if (Works.IsMounted(index))
    {
        crystal.Aim({crystal.Now.Place, Works.GetRestAngle(index)});
        Works.Lift(index);
        Begin(EPhase::Lifts, LiftRate);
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
        crystal.Glow = PulseGlow(TappedFor += dt, Glow.Cap);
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
            Phase = EPhase::Idle;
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
    Begin(EPhase::Strays, GlideRate);
}

void CLevel_29_MG::TurnBack()
{
    Crystal& crystal = Crystals[Taken];
    crystal.Aim({crystal.Now.Place});
    Begin(EPhase::TurnsBack, GlideRate);
    if (std::abs(crystal.From.Angle) < Upright)
    {
        EndPhase();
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
    if (Phase == EPhase::Skips)
    {
        for (Crystal& crystal : Crystals)
        {
            crystal.Glide(share);
        }
        Spark.SetPosition3D(Progress.Place());
    }
    if (arrives)
    {
        EndPhase();
    }
}

void CLevel_29_MG::EndPhase()
{
    switch (Phase)
    {
    case EPhase::Lifts:
        Phase = EPhase::Carries;
        break;
    case EPhase::Strays:
        TurnBack();
        break;
    case EPhase::TurnsBack:
        Crystals[Taken].Aim({SparkWorks::GetHome(Taken)});
        Begin(EPhase::Returns, GlideRate);
        break;
    case EPhase::Returns:
        Taken = None;
        Phase = EPhase::Idle;
        break;
    default:
        Phase = EPhase::Solved;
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
        crystal.Glow = 0;
    }
    Begin(EPhase::Settles, GlideRate);
    RunAction(L"a_final_anim_B29MG");
    if (FindValue(Active) == ZoneActive)
    {
        Win();
    }
    Complete(Id);
}

void CLevel_29_MG::ShowWorks()
{
    for (int i = 0; i < Count; i++)
    {
        Brackets[i].SetAngleAxisY(Works.GetBracketAngle(i));
        if (Works.IsMounted(i))
        {
            Crystals[i].Show({Crystals[i].Now.Place, Works.GetCrystalAngle(i)});
        }
    }
    const SPose& carrier = Crystals[Works.GetCarrier()].Now;
    const Vec3 arm = kvtmath::Transform(Works.GetSparkArm(), kvtmath::RotationYMatrix4x4(carrier.Angle));
    Spark.SetPosition3D(Works.IsMounted(Works.GetCarrier()) ? Works.GetSparkPlace() : carrier.Place + arm);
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

void CLevel_29_MG::RenderCrystals(bool mounted) const
{
    const auto render = [&](int index) {
        if (Works.IsMounted(index) == mounted)
        {
            Crystals[index].RenderShadow(4, -6, 0.45f);
            DrawGlowing(Crystals[index].Object, Crystals[index].Glow);
        }
    };
    for (int i = 0; i < Count; i++)
    {
        if (i != Taken)
        {
            render(i);
        }
    }
    if (Taken != None)
    {
        render(Taken);
    }
    if (Works.IsMounted(Works.GetCarrier()) == mounted)
    {
        Spark.Render();
        if (Spark.Second)
        {
            Spark.Second->Render();
        }
    }
}
