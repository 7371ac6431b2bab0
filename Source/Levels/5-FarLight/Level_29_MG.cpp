#include "Levels/5-FarLight/Level_29_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::Degree;
using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_29_MG> Joins{L"Back_29_MG.xml"};

constexpr auto LooseAnchor = L"A_ZasvetOverlaySG", MountedAnchor = L"A_ZasvetFinalSG";

constexpr int Count = SparkWorks::Count;
constexpr float ViewHeight = 850, SnapReach = 10;
constexpr float GlideRate = 2;            // in a second
constexpr float TurnSpeed = 2 * FullTurn; // radians a second
constexpr float Upright = Degree / 2;
constexpr GlowRule Glow{2, 2, 0.5f};

}

CLevel_29_MG::CLevel_29_MG()
    : CLevelPuzzle({{LooseAnchor}, {MountedAnchor}}, {.Id = L"B29_MG",
                                                      .Active = L"active_mg_B29MG",
                                                      .ResetSound = L"B29MG_Reset",
                                                      .WinLists = {L"a_win_minigame_B29_MG"},
                                                      .ViewHeight = ViewHeight}),
      Hand({.Threshold = 2, .Shift = {-30, 0, 30}})
{}

void CLevel_29_MG::Start()
{
    FitToViewHeight(ViewHeight + 20); // with a mouse too: the upper crosses reach beyond a view of 768
    for (int i = 0; i < Count; i++)
    {
        Crystals[i] = {Model(*this, L"S_2Polojenie%d", i + 1), Mesh(*this, L"TM_B29MG1Polojenie%d", i + 1)};
        Brackets[i] = {Model(*this, L"S_Kronshteinu%d", i + 1)};
    }
    Spark = {{Model(*this, L"S_Kristal8_2")}, Model(*this, L"S_Kristal8_2Zasvet")};
    SparkOwnPlace = Spark.GetPositionXZ();
    Reset();
}

void CLevel_29_MG::Reset()
{
    Works = {};
    Settling = {};
    SparkIsFree = false;
    WorksRun = !IsDone(); // the drawing has them solved
    DropAll();
    for (int i = 0; WorksRun && i < Count; i++)
    {
        Crystals[i].Put({SparkWorks::GetHome(i)});
    }
    ShowWorks();
}

// The script runs the win list when all have arrived.
void CLevel_29_MG::Skip()
{
    DropAll();
    for (int i = 0; i < Count; i++)
    {
        Works.Lift(i);
        Crystals[i].Send({{Crystals[i].GetOwnPin()}});
    }
    BringToRest();
    SendSpark(SparkOwnPlace);
}

void CLevel_29_MG::DropAll()
{
    Hand.Reset();
    Taken = None;
    for (CSparkCrystal& crystal : Crystals)
    {
        crystal.OverlayAmount = 0;
    }
}

// ---- The crystal in her hand

void CLevel_29_MG::Step(float dt, const Pointer& pointer)
{
    if (Taken != None)
    {
        UpdateDrag(dt, pointer);
    }
    else if (const int crystal = PressLit(Crystals, pointer, dt, Glow, L"cur_vzat"); crystal != None)
    {
        Take(crystal, pointer);
    }
}

void CLevel_29_MG::Take(int index, const Pointer& pointer)
{
    PlaySound(L"B29MG_Berem_detal");
    DropAll();
    Taken = index;
    TappedFor = 0;
    Crystals[index].OverlayAmount = Glow.Cap;
    RestAngle = Works.IsMounted(index) ? Works.GetRestAngle(index) : 0;
    Works.Lift(index);
    Hand.Take(Crystals[index].GetPose().Place, pointer);
}

void CLevel_29_MG::UpdateDrag(float dt, const Pointer& pointer)
{
    const bool tapped = Hand.Hangs() && pointer.Finger;
    const CarryEvent event = Hand.Step(pointer);
    CSparkCrystal& crystal = Crystals[Taken];
    crystal.Put({Hand.Place(), crystal.GetPose().Angle});
    crystal.TurnTo(RestAngle, TurnSpeed * dt);
    if (tapped)
    {
        crystal.OverlayAmount = PulseGlow(TappedFor += dt, Glow.Cap);
    }
    const bool drops = event == CarryEvent::Drop;
    if (!drops && event != CarryEvent::Cancel)
    {
        return;
    }
    const int held = std::exchange(Taken, None);
    if (!drops || !Mount(held))
    {
        PlaySound(L"B29MG_Otpuskaem_detal");
        SendHome(held, drops && tapped ? Vec3{pointer.At.x, 0, pointer.At.z} : Hand.Place());
    }
}

bool CLevel_29_MG::Mount(int crystal)
{
    for (int bracket = 0; bracket < Count; bracket++)
    {
        const Vec3 pin = Brackets[bracket].GetPositionXZ();
        if (Works.CanMount(crystal, bracket) && kvtmath::Distance2D(Hand.Place(), pin) < SnapReach)
        {
            PlaySound(L"B29MG_Vstavlyaem_detal");
            Crystals[crystal].Put({pin});
            Works.Mount(crystal, bracket, pin);
            return true;
        }
    }
    return false;
}

// A finger that has tapped in vain sees it where it wanted it, and then it goes.
void CLevel_29_MG::SendHome(int index, const Vec3& over)
{
    const auto& [place, angle] = Crystals[index].GetPose();
    std::deque<CSparkCrystal::SPose> way{{SparkWorks::GetHome(index)}};
    if (kvtmath::Distance2D(place, over) > 0 || std::abs(std::remainder(angle, FullTurn)) > Upright)
    {
        way.push_front({over});
    }
    Crystals[index].Send(std::move(way));
}

// ---- The works

void CLevel_29_MG::StepAlways(float dt)
{
    if (WorksRun && Works.Step(dt))
    {
        EndRound();
    }
    if (Settling.Running())
    {
        Settling.Step(dt);
        Works.Settle(EaseCos(Settling.T()));
    }
    if (SparkIsFree)
    {
        SparkWay.Step(dt);
    }
    ShowWorks();
}

// The spark can get round before each crystal has its own bracket, and while she holds one that it has passed.
void CLevel_29_MG::EndRound()
{
    if (const int held = Taken; held != None)
    {
        DropAll();
        SendHome(held, Crystals[held].GetPose().Place);
    }
    BringToRest();
    RunAction(L"a_final_anim_B29MG");
    if (!IsOver() && IsActive())
    {
        Win();
    }
}

void CLevel_29_MG::BringToRest()
{
    WorksRun = false;
    Settling.Start(GlideRate);
}

// It leaves the works, which may still run, for the lamp crystal that the script shows in their middle.
void CLevel_29_MG::Event(Str name)
{
    const auto* lampCrystal = name == L"a_spark_rests_B29MG" ? GetObjectByName(L"S_Crystal") : nullptr;
    if (lampCrystal) // else she has left before the reward was due
    {
        SendSpark(PlaceOf(lampCrystal));
    }
}

void CLevel_29_MG::SendSpark(const Vec3& to)
{
    SparkIsFree = true;
    SparkWay.Start(Spark.GetPositionXZ(), to, GlideRate, Path::Eased);
}

void CLevel_29_MG::ShowWorks()
{
    const SparkWorks shown = Works.GetShown();
    for (int i = 0; i < Count; i++)
    {
        Brackets[i].SetAngleAxisY(shown.GetBracketAngle(i));
        if (shown.IsMounted(i))
        {
            Crystals[i].Put({Crystals[i].GetPose().Place, shown.GetCrystalAngle(i)});
        }
    }
    Spark.SetPosition3D(GetSparkPlace(shown));
}

Vec3 CLevel_29_MG::GetSparkPlace(const SparkWorks& shown) const
{
    if (SparkIsFree)
    {
        return SparkWay.Place();
    }
    if (shown.IsMounted(shown.GetCarrier()))
    {
        return shown.GetSparkPlace();
    }
    const auto& [place, angle] = Crystals[shown.GetCarrier()].GetPose();
    return place + kvtmath::Transform(shown.GetSparkArm(), kvtmath::RotationYMatrix4x4(angle));
}

// ---- Drawing

void CLevel_29_MG::DrawPieces(const Anchor& anchor)
{
    const bool mounted = anchor.Is(MountedAnchor);
    if (!mounted)
    {
        std::ranges::for_each(Brackets, &SPiece::Render);
    }
    for (const bool moves : {false, true}) // over those that lie still
    {
        for (int i = 0; i < Count; i++)
        {
            const CSparkCrystal& crystal = Crystals[i];
            if (Works.IsMounted(i) == mounted && (i == Taken || crystal.IsFlying()) == moves)
            {
                crystal.RenderShadow(4, -6, 0.45f);
                DrawGlowing(crystal.Object, crystal.OverlayAmount);
            }
        }
    }
    if (Works.IsMounted(Works.GetCarrier()) == mounted)
    {
        Spark.Render();
        RenderAll(Spark.Second);
    }
}
