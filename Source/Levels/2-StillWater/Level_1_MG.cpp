#include "Levels/2-StillWater/Level_1_MG.h"

#include <ranges>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_1_MG> Joins{L"Back_1_MG.xml"};

constexpr auto StairShown = L"fake_active_minigame_B1_MG"; // active: the boards on the stair are drawn, also later
constexpr auto HeldAnchor = L"A_PuhLetaet_03";

constexpr std::array StartOrder{6, 7, 8, 9, 10, 11, 5, 4, 3, 2, 1, 0};
constexpr float Reach = 95;                           // of a step, for a board that is dropped
constexpr float Lean = 0.08f;                         // radians
constexpr float ReturnRate = 4;                       // in a second
constexpr float RaisedGrowth = 0.05f, SettleRate = 8; // in a second
constexpr Vec3 RaisedShadow{-12, 0, -16};
constexpr float PatTime = 1; // seconds
constexpr float SecondsPerLog = .3f;
constexpr GlowRule Glow{4, 4, 0.4f};
constexpr float JoinGlow = 0.6f, JoinGlowFade = 0.7f; // the latter in a second

}

CLevel_1_MG::CLevel_1_MG()
    : CLevelPuzzle({{L"Back_____"}, {HeldAnchor}},
                   {.Id = L"B1_MG", .Active = L"active_minigame_B1_MG", .WinLists = {L"a_win_minigame_B1_MG"}})
{}

void CLevel_1_MG::Start()
{
    Treads = {};
    DrawingOrder.assign(StartOrder.begin(), StartOrder.end());
    Hand.Reset();
    HeldBoard = LaidBoard = None;
    Returning = {};
    Finishing = {};

    for (int n = 1; n <= std::ssize(Steps); n++)
    {
        Steps[n - 1] = Mesh(*this, L"T_Stupen_%.2d", n);
    }
    for (int n = 1; n <= std::ssize(Boards); n++)
    {
        SBoard& board = Boards[n - 1];
        board.Loose = {{Model(*this, L"S_Doska%d", n)}, Mesh(*this, L"T_Doska%d", n)};
        board.Shadow = {Model(*this, L"S_DoskaTen%d", n)};
        for (int k = 1; k <= std::ssize(Steps); k++)
        {
            board.OnStep[k - 1] = {{Model(*this, L"S_Doska%d_%.2d", n, k)}, Mesh(*this, L"T_Doska%d_%.2d", n, k)};
        }
    }
    for (int n = 1; n <= std::ssize(Logs); n++)
    {
        Logs[n - 1] = {{Model(*this, L"S_PolenoFin_%.2d", n)}};
    }
}

void CLevel_1_MG::Reset()
{
    if (!Treads.IsEmpty())
    {
        PlaySound(L"B1MG_Reset");
    }
    Start();
}

// The loose boards go; the script shows the mended stair and runs the win list.
void CLevel_1_MG::Skip()
{
    Hand.Reset();
    Returning = {};
    HeldBoard = None;
}

void CLevel_1_MG::Step(float dt, const Pointer& pointer)
{
    Hand.Holds() ? UpdateDrag(pointer) : UpdateHover(pointer, dt);
}

// ---- Lifting

void CLevel_1_MG::UpdateHover(const Pointer& pointer, float dt)
{
    const int loose = FindLooseBoard(pointer);
    for (int i = 0; i < std::ssize(Boards); i++)
    {
        StepGlow(Boards[i].Loose.OverlayAmount, i == loose, dt, Glow, pointer.Finger);
    }

    const int board = loose != None ? loose : FindFixedBoard(pointer);
    if (board != None && pointer.OfferPress(L"cur_click"))
    {
        Lift(board, pointer);
    }
}

int CLevel_1_MG::FindLooseBoard(const Pointer& pointer) const
{
    for (const int board : DrawingOrder | std::views::reverse)
    {
        if (Treads.FindStep(board) == None && pointer.Over(Boards[board].Loose.HitMesh))
        {
            return board;
        }
    }
    return None;
}

int CLevel_1_MG::FindFixedBoard(const Pointer& pointer) const
{
    for (int board = 0; board < std::ssize(Boards); board++)
    {
        const int step = Treads.FindStep(board);
        if (step != None && pointer.Over(Boards[board].OnStep[step].HitMesh))
        {
            return board;
        }
    }
    return None;
}

void CLevel_1_MG::Lift(int board, const Pointer& pointer)
{
    PlaySound(L"B1MG_Berem_dosku");
    HeldBoard = board;
    PattedStep = board == LaidBoard && JustLaid.Running() ? Treads.FindStep(board) : None;
    Hand.Take(pointer.At, pointer);
    Boards[board].SetHeldPosition(Hand.Place());
    Treads.Lift(board);
    LeanBoards();
    std::erase(DrawingOrder, board);
    DrawingOrder.push_back(board);
}

// ---- Carrying and dropping

void CLevel_1_MG::UpdateDrag(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    Boards[HeldBoard].SetHeldPosition(Hand.Place());
    if (event == CarryEvent::Clicked && PattedStep != None)
    {
        Hand.Reset();
        return Fix(PattedStep);
    }
    if (Hand.Holds())
    {
        return;
    }
    const int step = event == CarryEvent::Drop ? FindFreeStep(Hand.Place()) : None;
    step != None ? Fix(step) : SendBack();
}

// Only the nearest step is tried: a free one behind it does not take the board.
int CLevel_1_MG::FindFreeStep(const Vec3& place) const
{
    int nearest = None;
    float least = Reach;
    for (int step = 0; step < std::ssize(Steps); step++)
    {
        const auto* mesh = Steps[step];
        const float distance = mesh ? kvtmath::Distance2D(mesh->GetPosition3D(), place) : Reach;
        if (distance < least)
        {
            nearest = step;
            least = distance;
        }
    }
    return nearest != None && Treads.GetOccupant(nearest) == None ? nearest : None;
}

void CLevel_1_MG::Fix(int step)
{
    const int board = std::exchange(HeldBoard, None);
    PlaySound(L"B1MG_Doska_fiksiruetsya");
    Boards[board].OnStep[0].GoHome();
    Treads.Fix(board, step);
    LaidBoard = board;
    JustLaid.Start(1 / PatTime);
    LeanBoards();
    if (Treads.IsJoined(step / 2))
    {
        GreetOtherHalf(step / 2);
    }
    if (Treads.IsFull() && !Treads.IsSolved() && step != PattedStep)
    {
        Comment(*this, L"wrong");
    }
}

// The two halves of a log settle together, and glow for a moment.
void CLevel_1_MG::GreetOtherHalf(int pair)
{
    PlaySound(L"B1MG_Dve_doski_soedinyayutsya");
    for (const int step : {2 * pair, 2 * pair + 1})
    {
        SBoard& board = Boards[Treads.GetOccupant(step)];
        board.Raised = 1;
        board.OnStep[step].OverlayAmount = JoinGlow;
    }
}

void CLevel_1_MG::LeanBoards() const
{
    for (int step = 0; step < std::ssize(Steps); step++)
    {
        if (const int board = Treads.GetOccupant(step); board != None)
        {
            Boards[board].OnStep[step].SetAngleAxisY(Treads.Leans(step) ? Lean : 0);
        }
    }
}

void CLevel_1_MG::SendBack()
{
    PlaySound(L"B1MG_Dosku_kladem_obratno");
    const auto* home = Boards[HeldBoard].Loose.HitMesh; // it was lifted from there, so that is not missing
    Returning.Start(Hand.Place(), home->GetPosition3D(), ReturnRate);
}

// The board that flies back, and after the win the nails: a tread every 0.3 s.
bool CLevel_1_MG::Move(float dt)
{
    if (Returning.Running())
    {
        const bool arrives = Returning.Step(dt);
        Boards[HeldBoard].SetHeldPosition(Returning.Place());
        if (arrives)
        {
            HeldBoard = None;
            DrawingOrder.assign(StartOrder.begin(), StartOrder.end());
        }
    }
    Finishing.Step(dt);
    for (int pair = 0; pair < int(Finishing.T() * StairTreads::PairCount); pair++)
    {
        LogOf(pair).Shown = true;
    }
    return Returning.Running();
}

void CLevel_1_MG::StepAlways(float dt)
{
    JustLaid.Step(dt);
    for (int board = 0; board < std::ssize(Boards); board++)
    {
        Approach(Boards[board].Raised, board == HeldBoard ? 1 : 0, SettleRate * dt);
        for (SOverlayPiece& wood : Boards[board].OnStep)
        {
            Approach(wood.OverlayAmount, 0, JoinGlowFade * dt);
        }
    }
}

void CLevel_1_MG::OnWin()
{
    for (int pair = 0; pair < StairTreads::PairCount; pair++)
    {
        const auto* left = Boards[Treads.GetOccupant(2 * pair)].OnStep[2 * pair].Object;
        if (auto* log = LogOf(pair).Object; log && left)
        {
            log->SetPositionX3D(left->GetAABBox(kvtgame::ESpace::Parent).max.x); // its pivot is the joint
        }
    }
    Finishing.Start(1 / (SecondsPerLog * StairTreads::PairCount));
}

// ---- The picture

void CLevel_1_MG::DrawPieces(const Anchor& anchor)
{
    if (!anchor.Is(HeldAnchor))
    {
        for (const int board : DrawingOrder)
        {
            RenderLoose(board);
        }
        RenderStair();
    }
    else if (HeldBoard != None)
    {
        RenderLoose(HeldBoard);
    }
}

void CLevel_1_MG::RenderLoose(int board) const
{
    if (!IsOver() && IsActive() && Treads.FindStep(board) == None)
    {
        board == HeldBoard ? Boards[board].RenderWood(0) : Boards[board].RenderLoose();
    }
}

void CLevel_1_MG::SBoard::RenderLoose() const
{
    Shadow.Render();
    Loose.Render();
}

void CLevel_1_MG::SBoard::RenderWood(int step) const
{
    const SOverlayPiece& wood = OnStep[step];
    ScaleAll(1 + RaisedGrowth * Raised, wood.Object); // only for the drawing: logs are joined by these boxes
    if (Raised > 0)
    {
        wood.RenderShadow(RaisedShadow.x * Raised, RaisedShadow.z * Raised, 0.5f);
    }
    wood.Render();
    ScaleAll(1, wood.Object);
}

void CLevel_1_MG::RenderStair() const
{
    if (!IsOpen(StairShown))
    {
        return;
    }
    for (int step = 0; step < std::ssize(Steps); step++)
    {
        if (const int board = Treads.GetOccupant(step); board != None)
        {
            Boards[board].RenderWood(step);
        }
        if (step % 2 == 1)
        {
            LogOf(step / 2).RenderIfShown();
        }
    }
}
