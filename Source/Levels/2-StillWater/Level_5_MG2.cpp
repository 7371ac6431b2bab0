#include "Levels/2-StillWater/Level_5_MG2.h"

#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Effects.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Core/Random.h"

#include <algorithm>
#include <cmath>

using kvtmath::Distance2D;
using kvtmath::Vec3;

// ---- The net

namespace {

constexpr Vec3 NetStart{100, 0, 200}, Hoop{0, 0, 20}; // the hoop: from the net's pivot
constexpr float NetScale = 0.65f, NetSpeed = 700;     // units a second
constexpr float NetFloor = -120;                      // in the lowest view; a higher one has more room
constexpr float LeastWayToTurn = 5;
constexpr float CreepSpeed = 200, RushSpeed = 450; // units a second

}

void CLevel_5_MG2::SNet::Update(float dt, const Pointer& pointer)
{
    Haste = 0;
    const float floor = NetFloor - BaseAppSettings.InterfaceOffsetY;
    Blocked = (Blocked || (pointer.Pressed && pointer.At.z <= floor)) && pointer.Down;
    InHand = pointer.Down && !Blocked;
    if (!InHand || dt <= 0)
    {
        return;
    }
    const Vec3 target{pointer.At.x, 0, std::max(pointer.At.z, floor)};
    const float length = Distance2D(Position, target), step = NetSpeed * dt;
    if (length > LeastWayToTurn)
    {
        Facing = target.x <= Position.x ? 1 : -1;
    }
    Haste = std::clamp((std::min(length, step) / dt - CreepSpeed) / (RushSpeed - CreepSpeed), 0.f, 1.f);
    Position = step < length ? kvtmath::Lerp(Position, target, step / length) : target;
    CatchPoint = Position + Hoop;
}

void CLevel_5_MG2::SNet::Render() const
{
    for (kvtgame::CStaticObject3D* model : Models)
    {
        if (model)
        {
            model->SetPosition3D(Position);
            model->SetScale({NetScale * Facing, 1, NetScale});
            model->Render();
        }
    }
}

// ---- The scene

namespace {

const SceneClass<CLevel_5_MG2> Joins{L"Back_5_MG2.xml"};

constexpr auto TorchLit = L"B5MG2_fakel"; // active: the moths can be seen from the start

// The script hears how many are left to flutter.
constexpr auto WholeSwarm = L"a_sound_butterfly_1_B5_MG", NoSwarm = L"a_sound_stop_butterfly_B5_MG";
constexpr std::pair<int, const wchar_t*> ThinnerSwarms[] = {{7, L"a_sound_butterfly_2_B5_MG"}, // after so many catches
                                                            {11, L"a_sound_butterfly_3_B5_MG"}};

constexpr int MothCount = 15, CatchSounds = 3;
constexpr int FewLeft = 4; // these move in with the torch: nobody has to fetch the last one out of a corner
constexpr Vec3 Flame{0, 0, 60};
constexpr float FlameYard = 130; // how far from it they settle, on each side
constexpr float CatchRadius = 55;
constexpr Vec3 FarAway{2048, 0, 2048};
constexpr int Merit = 19;
constexpr float MeritTime = 30; // seconds

// A net that is swung frightens them from afar, faster than most hands can follow; one that creeps up does not. While
// she catches none, and once the merit is gone, they also get used to being rushed.
constexpr float FearRadius = 250;
constexpr float AlarmRate = 4, CalmingRate = 2;                                       // in a second
constexpr float TamingTime = 30, Patience = 5;                                        // seconds
constexpr std::pair<float, const wchar_t*> Remarks[] = {{6.f, L"a_no_moth_1_B5_MG2"}, // after seconds without a catch
                                                        {14.f, L"a_no_moth_2_B5_MG2"}};

}

CLevel_5_MG2::CLevel_5_MG2()
    : CLevelPuzzle({{L"S_Golova_fakela"}}, {.Id = L"B5_MG2",
                                            .Active = L"active_mg_B5_MG2", // she has the net
                                            .WinLists = {L"a_win_minigame_B5_MG2"},
                                            .ViewHeight = 0})
{}

void CLevel_5_MG2::Start()
{
    HasNet = false;
    RemarksMade = 0;
    Net = {{Model(*this, L"A_Sachok1_01"), Model(*this, L"A_Sachok1_02")}, NetStart, NetStart};
    Danger = FarAway;
    for (int i = 0; i < std::ssize(Looks); i++)
    {
        Looks[i] = {Model(*this, L"S_Juk_%d", i + 1), Effect<CSimpleFrameAnim>(*this, L"O_Krilo%.2d_1", i + 1)};
        if (Looks[i].Wings)
        {
            Looks[i].Wings->PlayLoop();
        }
    }
    const bool lit = FindValue(TorchLit) == ZoneActive;
    Butterflies.clear();
    for (int i = 0; i < MothCount; i++)
    {
        const MothFlight flight(MothFlight::PickHome());
        Butterflies.push_back({flight, std::lerp(0.4f, 0.6f, kvt::RandomUnit()), lit ? 1.f : 0.f});
    }
    LetFly();
    if (lit)
    {
        RunAction(WholeSwarm);
    }
}

void CLevel_5_MG2::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"del_push_B5Sachok"))
    {
        HasNet = true;
        LetFly();
    }
    else if (kvt::EqualNoCase(name, L"a_StartFly_B5MG2"))
    {
        FadeIn();
    }
}

void CLevel_5_MG2::Reset()
{
    RunAction(WholeSwarm);
    LetFly();
}

void CLevel_5_MG2::LetFly()
{
    SetCaught(0);
    StartClock();
    for (SButterfly& moth : Butterflies)
    {
        moth.Alive = true;
    }
}

void CLevel_5_MG2::FadeIn()
{
    RunAction(WholeSwarm);
    StartClock();
    for (SButterfly& moth : Butterflies)
    {
        moth.FadingIn = true;
    }
}

void CLevel_5_MG2::StartClock()
{
    PlayTime = SinceCatch = Tameness = Alarm = 0;
}

// The script runs the win list.
void CLevel_5_MG2::Skip()
{
    RunAction(NoSwarm);
    for (SButterfly& moth : Butterflies)
    {
        moth.Alive = false;
    }
}

bool CLevel_5_MG2::IsSolved() const
{
    return Caught == MothCount;
}

void CLevel_5_MG2::OnWin()
{
    if (PlayTime < MeritTime)
    {
        TempPlayer.AddAchievement(Merit);
    }
    RunAction(NoSwarm);
}

void CLevel_5_MG2::Step(float dt, const Pointer& pointer)
{
    Danger = FarAway;
    if (IsOver() || !IsActive())
    {
        return;
    }
    PlayTime += dt;
    if (pointer)
    {
        GrowTame(pointer.Down ? dt : 0);
        Net.Update(dt, pointer);
        Approach(Alarm, Net.Haste, dt * (Net.Haste > Alarm ? AlarmRate : CalmingRate));
        Danger = Net.CatchPoint;
        if (Net.InHand)
        {
            CatchAround(Danger);
            LureTheLast();
        }
    }
}

void CLevel_5_MG2::GrowTame(float dt)
{
    SinceCatch += dt;
    Approach(Tameness, 1, PlayTime > MeritTime || SinceCatch > Patience ? dt / TamingTime : 0);
    if (RemarksMade < std::ssize(Remarks) && SinceCatch > Remarks[RemarksMade].first)
    {
        RunAction(Remarks[RemarksMade++].second);
    }
}

void CLevel_5_MG2::CatchAround(const Vec3& point)
{
    for (SButterfly& moth : Butterflies)
    {
        if (!moth.Alive || Distance2D(moth.GetPosition(), point) >= CatchRadius)
        {
            continue;
        }
        moth.Alive = false;
        SinceCatch = 0;
        SetCaught(Caught + 1);
        for (const auto& [catches, list] : ThinnerSwarms)
        {
            if (Caught == catches)
            {
                RunAction(list);
            }
        }
        if (Caught == MothCount - FewLeft)
        {
            GatherAtTheTorch();
        }
        Play(kvt::Format(L"B5MG2_Slovili_motylka_%d", kvt::PickRandom(CatchSounds) + 1).c_str());
    }
}

void CLevel_5_MG2::GatherAtTheTorch()
{
    for (SButterfly& moth : Butterflies)
    {
        moth.MoveHome(Flame +
                      Vec3{std::lerp(-FlameYard, FlameYard, kvt::RandomUnit()), 0, FlameYard * kvt::RandomUnit()});
    }
}

// A net that waits, or only creeps, makes them curious: whoever has patience need not go after them.
void CLevel_5_MG2::LureTheLast()
{
    if (Caught >= MothCount - FewLeft && Alarm == 0)
    {
        for (SButterfly& moth : Butterflies)
        {
            moth.MoveHome(Net.CatchPoint);
        }
    }
}

// Each one is seen in the jar at once: among fifteen nobody notices that one is gone.
void CLevel_5_MG2::SetCaught(int count)
{
    Caught = count;
    for (int n = 1; n <= MothCount; n++)
    {
        SetObjectVisible(kvt::Format(L"S_JarMoth%d", n), n <= Caught);
    }
}

void CLevel_5_MG2::StepAlways(float dt)
{
    for (const SLook& look : Looks)
    {
        UpdateAll(dt, look.Wings);
    }
    for (SButterfly& moth : Butterflies)
    {
        if (moth.Alive)
        {
            Approach(moth.Alpha, 1, moth.FadingIn ? dt : 0);
            moth.Update(dt, Danger, FearRadius * Alarm * (1 - Tameness));
        }
    }
}

void CLevel_5_MG2::DrawPieces(const Anchor&)
{
    for (const SButterfly& moth : Butterflies)
    {
        DrawButterfly(moth);
    }
    if (IsActive() && !IsOver())
    {
        Net.Render();
    }
}

void CLevel_5_MG2::DrawButterfly(const SButterfly& moth) const
{
    const SLook& look = Looks[moth.GetDirection()];
    for (kvtgame::CBaseGeometryObject* part : std::array<kvtgame::CBaseGeometryObject*, 2>{look.Body, look.Wings})
    {
        if (part && moth.Alive)
        {
            part->SetAlpha(moth.Alpha);
            part->SetScale({moth.Scale, 1, moth.Scale});
            part->SetPosition3D(moth.GetPosition());
            part->Render();
        }
    }
}
