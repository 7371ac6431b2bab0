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

}

void CLevel_5_MG2::SNet::Update(float dt, const Pointer& pointer)
{
    const float floor = NetFloor - BaseAppSettings.InterfaceOffsetY;
    Blocked = (Blocked || (pointer.Pressed && pointer.At.z <= floor)) && pointer.Down;
    if (Blocked || !pointer.Down)
    {
        return;
    }
    const Vec3 target{pointer.At.x, 0, std::max(pointer.At.z, floor)};
    const float length = Distance2D(Position, target), step = NetSpeed * dt;
    if (length > LeastWayToTurn)
    {
        Facing = target.x <= Position.x ? 1 : -1;
    }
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
constexpr float CatchRadius = 55;
constexpr Vec3 FarAway{2048, 0, 2048};
constexpr int Merit = 19;
constexpr float MeritTime = 30; // seconds

// At first they dart away faster than most hands can follow. While she catches none, and once the merit is gone, they
// get used to the net, so that a slow hand fills the jar too.
constexpr float FearRadius = 250;
constexpr float TamingTime = 30, Patience = 5; // seconds

}

CLevel_5_MG2::CLevel_5_MG2()
    : CLevelPuzzle({{L"S_Golova_fakela"}}, {.Id = L"B5_MG2",
                                            .Active = L"active_mg_B5_MG2", // she has the net
                                            .WinLists = {L"a_win_minigame_B5_MG2"},
                                            .ViewHeight = 0})
{}

void CLevel_5_MG2::Start()
{
    HasNet = FadingIn = false;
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
    const bool lit = IsOpen(TorchLit);
    Alpha = lit ? 1.f : 0.f;
    Gather();
    StartClock();
    if (lit)
    {
        RunAction(WholeSwarm);
    }
}

void CLevel_5_MG2::Gather()
{
    Moths.clear();
    for (int i = 0; i < MothCount; i++)
    {
        Moths.push_back({MothFlight(MothFlight::PickHome()), std::lerp(0.4f, 0.6f, kvt::RandomUnit())});
    }
    ShowCatch();
}

void CLevel_5_MG2::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"del_push_B5Sachok"))
    {
        HasNet = true;
        SetAllAlive(true);
        StartClock();
    }
    else if (kvt::EqualNoCase(name, L"a_StartFly_B5MG2"))
    {
        RunAction(WholeSwarm);
        FadingIn = true;
        StartClock();
    }
}

void CLevel_5_MG2::Reset()
{
    RunAction(WholeSwarm);
    SetAllAlive(true);
    StartClock();
}

// The script runs the win list.
void CLevel_5_MG2::Skip()
{
    RunAction(NoSwarm);
    SetAllAlive(false);
}

// They are where they were.
void CLevel_5_MG2::SetAllAlive(bool alive)
{
    for (SMoth& moth : Moths)
    {
        moth.Alive = alive;
    }
    ShowCatch();
}

void CLevel_5_MG2::StartClock()
{
    PlayTime = SinceCatch = Tameness = 0;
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
        Net.Update(dt, pointer);
        Danger = Net.CatchPoint;
        CatchAround(Danger);
    }
    if (pointer.Down)
    {
        SinceCatch += dt;
        Approach(Tameness, 1, PlayTime > MeritTime || SinceCatch > Patience ? dt / TamingTime : 0);
    }
}

void CLevel_5_MG2::CatchAround(const Vec3& point)
{
    for (SMoth& moth : Moths)
    {
        if (!moth.Alive || Distance2D(moth.GetPosition(), point) >= CatchRadius)
        {
            continue;
        }
        moth.Alive = false;
        SinceCatch = 0;
        ShowCatch();
        if (const auto* swarm = kvt::Find(ThinnerSwarms, CountCaught(), &std::pair<int, const wchar_t*>::first))
        {
            RunAction(swarm->second);
        }
        PlaySound(kvt::Format(L"B5MG2_Slovili_motylka_%d", kvt::PickRandom(CatchSounds) + 1).c_str());
    }
}

int CLevel_5_MG2::CountCaught() const
{
    return int(std::ranges::count(Moths, false, &SMoth::Alive));
}

// Each one is seen in the jar at once, and ticked off on the slate.
void CLevel_5_MG2::ShowCatch()
{
    const int caught = CountCaught();
    for (int n = 1; n <= MothCount; n++)
    {
        SetObjectVisible(kvt::Format(L"S_JarMoth%d", n), n <= caught);
        SetObjectVisible(kvt::Format(L"S_Tally%d", n), n <= caught);
    }
}

void CLevel_5_MG2::StepAlways(float dt)
{
    for (const SLook& look : Looks)
    {
        UpdateAll(dt, look.Wings);
    }
    Approach(Alpha, 1, FadingIn ? dt : 0);
    for (SMoth& moth : Moths)
    {
        if (moth.Alive)
        {
            moth.Update(dt, Danger, FearRadius * (1 - Tameness));
        }
    }
}

void CLevel_5_MG2::DrawPieces(const Anchor&)
{
    for (const SMoth& moth : Moths)
    {
        if (moth.Alive)
        {
            DrawMoth(moth);
        }
    }
    if (IsActive() && !IsOver())
    {
        Net.Render();
    }
}

void CLevel_5_MG2::DrawMoth(const SMoth& moth) const
{
    const SLook& look = Looks[moth.GetDirection()];
    for (kvtgame::CBaseGeometryObject* part : std::array<kvtgame::CBaseGeometryObject*, 2>{look.Body, look.Wings})
    {
        if (part)
        {
            part->SetAlpha(Alpha);
            part->SetScale({moth.Scale, 1, moth.Scale});
            part->SetPosition3D(moth.GetPosition());
            part->Render();
        }
    }
}
