#include "Levels/2-StillWater/Level_5_MG3.h"

#include "Levels/SceneKit/Scene.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvtmath::Vec3;
using enum ShutterPanels::EAxis;

namespace {

const SceneClass<CLevel_5_MG3> Joins{L"Back_5_MG3.xml"};

constexpr auto Id = L"B5_MG3";
constexpr auto Active = L"active_mg_b5_mg3";
constexpr auto Leaf = L"Back_____1", Wall = L"D_List_01"; // the anchors of the blocks and of the wheels

constexpr float ViewHeight = 820;
constexpr float MarkAngle = 30; // from one picture of a wheel to the next
constexpr int MostClicks = 21;  // of a wheel, within a second
constexpr float HomeRate = 2, SkipHop = 1.5f;
constexpr float SnapRate = 12, JoinGlow = 0.5f, GlowFade = 0.7f; // rates: a second

// Played so many times from the whole picture, these turns give the start: it is always the same. They leave the middle
// row exactly behind the upper one; the last turns let it look out.
constexpr int ScrambleRounds = 6;
constexpr std::pair<ShutterPanels::EAxis, float> ScrambleTurns[] = {
    {Z, 4}, {Z, 4},  {Z, 6}, {X, -3}, {Z, 8},  {Z, 6}, {X, -4}, {Z, 6}, {X, -1}, {X, -2},
    {Z, 8}, {X, -1}, {Z, 1}, {X, -7}, {X, -4}, {Z, 7}, {X, -4}, {Z, 7}, {Z, 1},  {Z, 7},
};
constexpr std::pair<ShutterPanels::EAxis, float> LastTurns[] = {{Z, -60}, {X, 25}};

// Its points go round clockwise from the upper left corner.
ShutterPanels::SBox LoadOutline(Str set)
{
    const auto points = OwnPoints(L"Back_5_MG3.KVTP", set);
    if (!points)
    {
        return {};
    }
    const Vec3 upperLeft = points->GetPoint(0), lowerRight = points->GetPoint(2);
    return {{upperLeft.x, lowerRight.z}, {lowerRight.x, upperLeft.z}};
}

}

// ---- A wheel

bool CLevel_5_MG3::SWheel::Turn(float amount)
{
    const int last = int(Marks.size()) - 1;
    const float period = MarkAngle * float(Marks.size());
    Angle += amount;
    Angle -= period * std::floor(Angle / period);
    const int nearest = std::clamp(int(std::ceil(Angle / MarkAngle - 0.5f)), 0, last);
    return std::exchange(Lit, last - nearest) != last - nearest;
}

void CLevel_5_MG3::SWheel::Render() const
{
    Marks[Lit].RenderShadow(-6, -5, 0.45f);
    Marks[Lit].Render();
}

// ---- The scene

int CLevel_5_MG3::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_5_MG3::Start()
{
    TapCamera(*this, ViewHeight);
    BuildPieces();
    SetCustomRender(Leaf, 1);
    SetCustomRender(Wall, 1);
    IsActive = FindValue(Active) == ZoneActive;
    State = FindValue(Active) == ZoneDone ? EState::Solved : EState::Playing;
    Scramble();
}

void CLevel_5_MG3::BuildPieces()
{
    std::array<ShutterPanels::SBox, ShutterPanels::Count> outlines;
    for (int i = 0; i < std::ssize(Blocks); i++)
    {
        Blocks[i] = {};
        Blocks[i].Playing = {Model(*this, L"S_Block%d", i + 1)};
        Blocks[i].Final = {Model(*this, L"S_BlockFin%d", i + 1)};
        Blocks[i].Ornament = {Model(*this, L"S_BlokSel_0%d", i + 1)};
        outlines[i] = LoadOutline(kvt::Format(L"P_Block%d", i + 1));
    }
    Whole = {LoadOutline(L"P_Granica"), outlines};
    Wheels[X] = BuildWheel(L"S_MGDisk_%.2d", 25, L"T_MGDisk_gor", L"B5MG3_Shag_gorizontalnogo_kolesika_1");
    Wheels[Z] = BuildWheel(L"S_B5MGDisk_%.2d", 22, L"T_MGDisk_vert", L"B5MG3_Shag_vertikalnogo_kolesika_1");
}

CLevel_5_MG3::SWheel CLevel_5_MG3::BuildWheel(const wchar_t* marks, int count, const wchar_t* mesh,
                                              const wchar_t* sound) const
{
    SWheel wheel{.Marks = {}, .HitMesh = Mesh(*this, mesh), .ClickSound = sound};
    for (int number = 1; number <= count; number++)
    {
        wheel.Marks.push_back({Model(*this, marks, number)});
    }
    return wheel;
}

void CLevel_5_MG3::Scramble()
{
    Panels = Whole;
    Held.reset();
    Wheels[X].Angle = Wheels[Z].Angle = 0;
    if (State != EState::Playing)
    {
        return;
    }
    const auto turnAll = [this](const auto& turns) {
        for (const auto& [axis, amount] : turns)
        {
            TurnWheel(axis, amount);
        }
    };
    for (int round = 0; round < ScrambleRounds; round++)
    {
        turnAll(ScrambleTurns);
    }
    turnAll(LastTurns);
}

void CLevel_5_MG3::Reset()
{
    if (State == EState::Playing)
    {
        Play(L"B5MG3_Reset");
        Scramble();
    }
}

// The script runs the win list when the blocks are home.
void CLevel_5_MG3::Skip()
{
    if (State == EState::Playing)
    {
        Play(L"B5MG3_Skip");
        SendHome(EState::Skipping);
    }
}

// What flies goes on without a pointer: that is gone whenever the mouse is over the panel, as it is at a skip.
void CLevel_5_MG3::UpdateLogic(float dt, Cursor cursor)
{
    IsActive = IsActive || FindValue(Active) == ZoneActive;
    const Pointer pointer(*this, cursor);
    if (State == EState::Skipping || State == EState::Closing)
    {
        FlyHome(dt);
    }
    else if (State == EState::Playing)
    {
        Settle(dt);
        if (IsActive && pointer)
        {
            Held ? DragWheel(dt, pointer) : PickWheel(pointer);
        }
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_5_MG3::PickWheel(const Pointer& pointer)
{
    for (const EAxis axis : {Z, X})
    {
        if (!pointer.Over(Wheels[axis].HitMesh))
        {
            continue;
        }
        if (pointer.OfferPress(L"cur_vzat"))
        {
            Held = axis;
            LastPoint = pointer.At;
            Owed = ClickTimer = 0;
            Wheels[axis].Clicks = 0;
        }
        return;
    }
}

void CLevel_5_MG3::DragWheel(float dt, const Pointer& pointer)
{
    pointer.Look(L"cur_vzat");
    ClickTimer += dt;
    const Vec3 way = pointer.At - std::exchange(LastPoint, pointer.At);
    if (pointer.Down || pointer.Released) // else she has let go over the panel
    {
        Owed += Held == X ? way.x : way.z;
        const float whole = std::trunc(Owed); // the panels slide in whole steps
        Owed -= whole;
        if (TurnWheel(*Held, whole))
        {
            Click(Wheels[*Held]);
        }
    }
    if (pointer.DragEnds)
    {
        LetGo();
    }
}

// What has been let go near its place glides there, and glows for a moment.
void CLevel_5_MG3::Settle(float dt)
{
    for (int i = 0; i < std::ssize(Blocks); i++)
    {
        SBlock& block = Blocks[i];
        block.Shift = kvtmath::Lerp(block.Shift, Panels.GetShift(i), std::min(SnapRate * dt, 1.f));
        Approach(block.Glow, 0, GlowFade * dt);
    }
}

// True: the wheel shows another picture.
bool CLevel_5_MG3::TurnWheel(EAxis axis, float amount)
{
    const float gone = Panels.Push(axis, amount);
    for (int i = 0; i < std::ssize(Blocks); i++)
    {
        Blocks[i].Shift = Panels.GetShift(i);
    }
    return Wheels[axis].Turn(gone);
}

void CLevel_5_MG3::Click(SWheel& wheel)
{
    if (ClickTimer > 1)
    {
        ClickTimer = 0;
        wheel.Clicks = 0;
        Play(wheel.ClickSound);
    }
    else if (wheel.Clicks < MostClicks)
    {
        wheel.Clicks++;
        Play(wheel.ClickSound);
    }
}

void CLevel_5_MG3::LetGo()
{
    Held.reset();
    const ShutterPanels before = Panels;
    if (Panels.JoinBlocks())
    {
        Play(L"B5MG3_Soedinilis_nekotorye_chasti_kartinki");
    }
    for (int i = 0; i < std::ssize(Blocks); i++)
    {
        if (Panels.GetSpeed(i) != before.GetSpeed(i))
        {
            Blocks[i].Glow = JoinGlow;
        }
    }
    if (Panels.IsSolved())
    {
        SendHome(EState::Closing);
        RunAction(L"a_fin_anim_b5_mg3");
    }
}

void CLevel_5_MG3::SendHome(EState how)
{
    State = how;
    Complete(Id);
    for (SBlock& block : Blocks)
    {
        block.WayHome.Start(block.Shift, {}, HomeRate, Path::Straight, how == EState::Skipping ? SkipHop : 0);
    }
}

void CLevel_5_MG3::FlyHome(float dt)
{
    for (SBlock& block : Blocks)
    {
        if (block.WayHome.Step(dt))
        {
            State = EState::Solved;
        }
        block.Shift = block.WayHome.Place();
    }
}

void CLevel_5_MG3::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Leaf))
    {
        RenderBlocks();
    }
    else if (kvt::EqualNoCase(entry.NameModel, Wall))
    {
        Wheels[X].Render();
        if (IsActive || State == EState::Solved) // this is the wheel that she has brought
        {
            Wheels[Z].Render();
        }
    }
}

void CLevel_5_MG3::RenderBlocks() const
{
    if (State == EState::Playing || State == EState::Skipping)
    {
        for (const ShutterPanels::Group& group : Panels.GetGroups()) // the faster lie over the slower
        {
            for (const int i : group)
            {
                ShiftAll(Blocks[i].Shift, Blocks[i].Playing.Object);
                Blocks[i].Playing.RenderShadow(-4, -5, 0.5f);
            }
            for (const int i : group)
            {
                DrawGlowing(Blocks[i].Playing.Object, Blocks[i].Glow);
            }
        }
        return;
    }
    for (const auto look : {&SBlock::Final, &SBlock::Ornament})
    {
        for (const SBlock& block : Blocks | std::views::reverse)
        {
            ShiftAll(block.Shift, (block.*look).Object);
            (block.*look).Render();
        }
    }
}
