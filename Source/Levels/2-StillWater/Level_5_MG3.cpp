#include "Levels/2-StillWater/Level_5_MG3.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvtmath::Vec3;
using enum ShutterPanels::EAxis;

namespace {

const SceneClass<CLevel_5_MG3> Joins{L"Back_5_MG3.xml"};

constexpr auto Leaf = L"Back_____1", Wall = L"D_List_01"; // the anchors of the blocks and of the wheels

constexpr float MarkAngle = 30; // from one picture of a wheel to the next
constexpr int MostClicks = 21;  // of a wheel, within a second
constexpr float HomeRate = 2, SkipHop = 1.5f;
constexpr float JoinGlow = 0.5f, GlowFade = 0.7f; // the fade: in a second

// From the whole picture to the start: all of them, several times over.
constexpr std::pair<ShutterPanels::EAxis, float> StartTurns[] = {
    {Z, 4}, {Z, 4},  {Z, 6}, {X, -3}, {Z, 8},  {Z, 6}, {X, -4}, {Z, 6}, {X, -1}, {X, -2},
    {Z, 8}, {X, -1}, {Z, 1}, {X, -7}, {X, -4}, {Z, 7}, {X, -4}, {Z, 7}, {Z, 1},  {Z, 7}};
constexpr int StartRounds = 6;

float Along(ShutterPanels::EAxis axis, const Vec3& place)
{
    return axis == X ? place.x : place.z;
}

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
    const float wholeTurn = MarkAngle * float(Marks.size());
    Angle += amount;
    Angle -= wholeTurn * std::floor(Angle / wholeTurn);
    const int nearest = std::clamp(int(std::ceil(Angle / MarkAngle - 0.5f)), 0, last);
    return std::exchange(Lit, last - nearest) != last - nearest;
}

void CLevel_5_MG3::SWheel::Render() const
{
    Marks[Lit].RenderShadow(-6, -5, 0.45f);
    Marks[Lit].Render();
}

// ---- The scene

CLevel_5_MG3::CLevel_5_MG3()
    : CLevelPuzzle({{Leaf}, {Wall}}, {.Id = L"B5_MG3",
                                      .Active = L"active_mg_b5_mg3",
                                      .ResetSound = L"B5MG3_Reset",
                                      .SkipSound = L"B5MG3_Skip",
                                      .WinLists = {L"a_fin_anim_b5_mg3"},
                                      .ViewHeight = 820})
{}

void CLevel_5_MG3::Start()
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
    Panels = {LoadOutline(L"P_Granica"), outlines};
    Wheels[X] = BuildWheel(L"S_MGDisk_%.2d", 25, L"T_MGDisk_gor", L"B5MG3_Shag_gorizontalnogo_kolesika_1");
    Wheels[Z] = BuildWheel(L"S_B5MGDisk_%.2d", 22, L"T_MGDisk_vert", L"B5MG3_Shag_vertikalnogo_kolesika_1");
    Held.reset();
    IsWhole = IsDone();
    for (int round = 0; round < StartRounds && !IsWhole; round++)
    {
        for (const auto& [axis, amount] : StartTurns)
        {
            TurnWheel(axis, amount);
        }
    }
    ShowPanels();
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

// The blocks hop home, and then show the solved picture. The script runs the win list.
void CLevel_5_MG3::Skip()
{
    SendHome(SkipHop);
}

// The whole picture glides to the middle.
void CLevel_5_MG3::OnWin()
{
    IsWhole = true;
    SendHome(0);
}

void CLevel_5_MG3::SendHome(float hop)
{
    for (SBlock& block : Blocks)
    {
        block.WayHome.Start(block.Shift, {}, HomeRate, Path::Straight, hop);
    }
}

bool CLevel_5_MG3::Move(float dt)
{
    for (SBlock& block : Blocks)
    {
        if (block.WayHome.Running())
        {
            IsWhole |= block.WayHome.Step(dt);
            block.Shift = block.WayHome.Place();
        }
    }
    return Blocks.front().WayHome.Running();
}

void CLevel_5_MG3::Step(float dt, const Pointer& pointer)
{
    if (!IsOver())
    {
        Held ? DragWheel(dt, pointer) : PickWheel(pointer);
        ShowPanels();
    }
}

void CLevel_5_MG3::StepAlways(float dt)
{
    for (SBlock& block : Blocks)
    {
        Approach(block.Glow, 0, GlowFade * dt);
    }
}

void CLevel_5_MG3::ShowPanels()
{
    for (int i = 0; i < std::ssize(Blocks); i++)
    {
        Blocks[i].Shift = Panels.GetShift(i);
    }
}

void CLevel_5_MG3::PickWheel(const Pointer& pointer)
{
    for (const EAxis axis : {Z, X})
    {
        if (pointer.Over(Wheels[axis].HitMesh) && pointer.OfferPress(L"cur_vzat"))
        {
            Held = axis;
            Followed = Along(axis, pointer.At);
            ClickTimer = 0;
            Wheels[axis].Clicks = 0;
        }
    }
}

void CLevel_5_MG3::DragWheel(float dt, const Pointer& pointer)
{
    pointer.Look(L"cur_vzat");
    ClickTimer += dt;
    if (pointer.Down || pointer.Released) // else a window has come between
    {
        const float pull = std::trunc(Along(*Held, pointer.At) - Followed); // the panels slide in whole steps
        Followed += pull;
        if (TurnWheel(*Held, pull))
        {
            Click(Wheels[*Held]);
        }
    }
    if (pointer.DragEnds)
    {
        Held.reset();
        JoinPanels();
    }
}

// True: the wheel shows another picture.
bool CLevel_5_MG3::TurnWheel(EAxis axis, float amount)
{
    return Wheels[axis].Turn(Panels.Push(axis, amount));
}

void CLevel_5_MG3::Click(SWheel& wheel)
{
    if (ClickTimer > 1)
    {
        ClickTimer = 0;
        wheel.Clicks = 0;
        PlaySound(wheel.ClickSound);
    }
    else if (wheel.Clicks < MostClicks)
    {
        wheel.Clicks++;
        PlaySound(wheel.ClickSound);
    }
}

void CLevel_5_MG3::JoinPanels()
{
    const ShutterPanels before = Panels;
    if (Panels.JoinBlocks())
    {
        PlaySound(L"B5MG3_Soedinilis_nekotorye_chasti_kartinki");
    }
    for (int i = 0; i < std::ssize(Blocks); i++)
    {
        if (Panels.GetSpeed(i) != before.GetSpeed(i))
        {
            Blocks[i].Glow = JoinGlow;
        }
    }
}

void CLevel_5_MG3::DrawPieces(const Anchor& anchor)
{
    if (anchor.Is(Leaf))
    {
        IsWhole ? DrawWholePicture() : DrawPanels();
        return;
    }
    Wheels[X].Render();
    if (IsActive() || IsDone()) // this is the wheel that she has brought
    {
        Wheels[Z].Render();
    }
}

void CLevel_5_MG3::DrawPanels() const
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
}

void CLevel_5_MG3::DrawWholePicture() const
{
    for (const auto look : {&SBlock::Final, &SBlock::Ornament})
    {
        for (const SBlock& block : Blocks | std::views::reverse)
        {
            ShiftAll(block.Shift, (block.*look).Object);
            (block.*look).Render();
        }
    }
}
