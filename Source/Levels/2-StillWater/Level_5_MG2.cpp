#include "Levels/2-StillWater/Level_5_MG2.h"

#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Effects.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Core/Random.h"

#include <algorithm>

using kvtmath::Distance2D;
using kvtmath::Vec3;

// ---- The net

namespace {

constexpr Vec3 NetStart{100, 0, 200}, Hoop{0, 0, 20}; // the hoop: from the net's pivot
constexpr float NetScale = 0.65f, NetSpeed = 700;     // units a second
constexpr float NetFloor = -120;                      // in the lowest view; a higher one has more room
constexpr float LeastWayToTurn = 5;
constexpr float CreepSpeed = 200, RushSpeed = 450; // units a second
constexpr float SlackRate = 2;                     // in a second
constexpr float SlackPallor = 0.5f;

}

void CLevel_5_MG2::SNet::Update(float dt, const Pointer& pointer)
{
    Haste = 0;
    const float floor = NetFloor - BaseAppSettings.InterfaceOffsetY;
    Blocked = (Blocked || (pointer.Pressed && pointer.At.z <= floor)) && pointer.Down;
    InHand = pointer.Down && !Blocked;
    Held = Held || InHand;
    Slack = InHand ? 0 : std::min(Slack + (Held ? SlackRate * dt : 0), 1.f);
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
            model->SetAlpha(1 - SlackPallor * Slack);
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

constexpr auto MothsHide = L"a_moths_hide_B5_MG2";
constexpr int CatchSounds = 3;
constexpr int FewFlying = 3; // to a net that waits these come by themselves
constexpr Vec3 FarAway{2048, 0, 2048};
constexpr int Merit = 19;
constexpr float MeritTime = 30; // seconds

// A net that is swung frightens them from afar, faster than most hands can follow; one that creeps up does not. While
// she catches none, and once the merit is gone, they also get used to being rushed.
constexpr float FearRadius = 250;
constexpr float AlarmRate = 4, CalmingRate = 2; // in a second
constexpr float TamingTime = 30, Patience = 5;  // seconds
constexpr float WholePatience = 90;             // then the light will do for all of them
constexpr float GullWakes = 10;                 // seconds
constexpr Vec3 GullPlace{-300, 0, -140};
constexpr float GullReach = 80;

// After seconds without a catch, while this flock is the first that is left.
constexpr struct
{
    MothSwarm::EFlock Flock;
    float Time;
    const wchar_t* List;
} Remarks[] = {{MothSwarm::OfLight, 6, L"a_no_moth_1_B5_MG2"},
               {MothSwarm::OfLight, 14, L"a_no_moth_2_B5_MG2"},
               {MothSwarm::OfWool, 14, L"a_no_moth_3_B5_MG2"},
               {MothSwarm::OfSong, 14, L"a_no_moth_4_B5_MG2"}};

}

CLevel_5_MG2::CLevel_5_MG2()
    : CLevelPuzzle({{L"S_Golova_fakela"}}, {.Id = L"B5_MG2",
                                            .Active = L"active_mg_B5_MG2", // she has the net
                                            .WinLists = {L"a_win_minigame_B5_MG2"},
                                            .ViewHeight = 0})
{}

void CLevel_5_MG2::Start()
{
    HasNet = FadingIn = SockFull = false;
    Said.clear();
    Net = {{Model(*this, L"A_Sachok1_01"), Model(*this, L"A_Sachok1_02")}, NetStart, NetStart};
    Sock = Mesh(*this, L"T_Sock");
    Gull = Mesh(*this, L"T_Gull");
    SetObjectVisible(L"S_SockFull", false);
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
    Swarm.Gather();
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
    Swarm.LetFly();
    ShowCatch();
    StartClock();
    WakeGull(0);
}

void CLevel_5_MG2::FadeIn()
{
    RunAction(WholeSwarm);
    StartClock();
    FadingIn = true;
}

void CLevel_5_MG2::StartClock()
{
    PlayTime = SinceCatch = Tameness = Alarm = 0;
}

// The script runs the win list.
void CLevel_5_MG2::Skip()
{
    RunAction(NoSwarm);
    Swarm.Clear();
    ShowCatch();
}

bool CLevel_5_MG2::IsSolved() const
{
    return Swarm.CountCaught() == MothSwarm::Count;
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
    if (GullAwake > 0)
    {
        WakeGull(std::max(GullAwake - dt, 0.f));
    }
    if (pointer)
    {
        if (pointer.Over(Sock) && pointer.OfferPress(L"cur_vzat"))
        {
            TurnOutSock();
        }
        if (pointer.Over(Gull) && pointer.OfferPress(L"cur_click"))
        {
            WakeGull(GullWakes);
            RunAction(L"a_gull_wakes_B5_MG2");
        }
        // Those that sit somewhere are not to be chased: that takes thought, and no button is held meanwhile.
        GrowTame(pointer.Down || Swarm.CountLeft(MothSwarm::OfLight) == 0 ? dt : 0);
        Net.Update(dt, pointer);
        Approach(Alarm, Net.Haste, dt * (Net.Haste > Alarm ? AlarmRate : CalmingRate));
        Danger = Net.CatchPoint;
        if (Net.InHand)
        {
            AddCatch(Swarm.CatchAround(Danger));
            CommentOnSeats();
        }
        else if (Net.Slack == 1 && Swarm.FliesAround(Danger))
        {
            CommentOnce(L"a_net_let_go_B5_MG2");
        }
    }
}

void CLevel_5_MG2::GrowTame(float dt)
{
    SinceCatch += dt;
    Approach(Tameness, 1, PlayTime > MeritTime || SinceCatch > Patience ? dt / TamingTime : 0);
    for (const auto& remark : Remarks)
    {
        if (remark.Flock == Swarm.GetFirstLeft() && SinceCatch > remark.Time)
        {
            CommentOnce(remark.List);
        }
    }
    if (SinceCatch > WholePatience)
    {
        Swarm.ForgetSeats();
    }
}

void CLevel_5_MG2::CommentOnce(const wchar_t* list)
{
    if (std::ranges::count(Said, list) == 0)
    {
        Said.push_back(list);
        RunAction(list);
    }
}

// She has tried the net where it is of no use.
void CLevel_5_MG2::CommentOnSeats()
{
    if (Swarm.IsSockFull())
    {
        CommentOnce(MothsHide);
    }
    else if (GullAwake == 0 && Swarm.CountLeft(MothSwarm::OfSong) > 0 && Distance2D(Danger, GullPlace) < GullReach)
    {
        CommentOnce(L"a_net_at_gull_B5_MG2");
    }
}

void CLevel_5_MG2::TurnOutSock()
{
    const int caught = Swarm.CatchInSock();
    AddCatch(caught);
    if (caught == 0 && Swarm.CountLeft(MothSwarm::OfWool) > 0) // the net follows her hand, and sends them in
    {
        Said.push_back(MothsHide);
        RunAction(L"a_sock_liked_B5_MG2");
        return;
    }
    RunAction(caught > 0 ? L"a_sock_full_B5_MG2" : L"a_sock_empty_B5_MG2");
}

void CLevel_5_MG2::WakeGull(float seconds)
{
    if (seconds == 0 || GullAwake == 0)
    {
        SetObjectVisible(L"S_GullEye", seconds > 0);
        SetObjectVisible(L"S_Snore01", seconds == 0);
    }
    GullAwake = seconds;
}

void CLevel_5_MG2::AddCatch(int count)
{
    if (count == 0)
    {
        return;
    }
    SinceCatch = 0;
    ShowCatch();
    const int caught = Swarm.CountCaught();
    for (const auto& [catches, list] : ThinnerSwarms)
    {
        if (caught >= catches && caught - count < catches)
        {
            RunAction(list);
        }
    }
    PlaySound(kvt::Format(L"B5MG2_Slovili_motylka_%d", kvt::PickRandom(CatchSounds) + 1).c_str());
}

// Each one is seen in the jar at once, and ticked off on the slate, where every flock has its row.
void CLevel_5_MG2::ShowCatch()
{
    const int caught = Swarm.CountCaught();
    for (int i = 0; i < MothSwarm::Count; i++)
    {
        const int ofFlock = MothSwarm::FlockSize - Swarm.CountLeft(MothSwarm::EFlock(i / MothSwarm::FlockSize));
        SetObjectVisible(kvt::Format(L"S_JarMoth%d", i + 1), i < caught);
        SetObjectVisible(kvt::Format(L"S_Tally%d", i + 1), i % MothSwarm::FlockSize < ofFlock);
    }
}

void CLevel_5_MG2::StepAlways(float dt)
{
    for (const SLook& look : Looks)
    {
        UpdateAll(dt, look.Wings);
    }
    Approach(Alpha, 1, FadingIn ? dt : 0);
    const bool lures = Net.InHand && Alarm == 0 && Swarm.CountFlying() <= FewFlying;
    Swarm.Update(dt, {Danger, FearRadius * Alarm * (1 - Tameness), lures, GullAwake > 0});
    if (SockFull != Swarm.IsSockFull())
    {
        SockFull = !SockFull;
        SetObjectVisible(L"S_SockFull", SockFull);
    }
}

void CLevel_5_MG2::DrawPieces(const Anchor&)
{
    for (const MothSwarm::SMoth& moth : Swarm.GetMoths())
    {
        if (moth.CanBeSeen())
        {
            DrawButterfly(moth);
        }
    }
    if (IsActive() && !IsOver())
    {
        Net.Render();
    }
}

void CLevel_5_MG2::DrawButterfly(const MothSwarm::SMoth& moth) const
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
