/*
 * Runs two puzzles in one frame and hands each call to the one whose turn it is. Start reads the
 * turn from the scene: SparksTurn is set if the spark's part is open, and it then decides who gets
 * Reset, Skip, Move and Step. A win and a skip both end in CompleteLens, which does nothing while
 * it is the panes' turn.
 */
#include "Levels/5-FarLight/Level_42_MG.h"

namespace {

const SceneClass<CLevel_42_MG> Joins{L"Back_42_MG.xml"};

constexpr auto PanesActive = L"active_mg_B42_MG_1", SparkActive = L"active_mg_B42_MG_2";
constexpr auto PanesAnchor = L"S_B42mg", SparkAnchor = L"A_effectCrystal4";

}

CLevel_42_MG::CLevel_42_MG()
    : CLevelPuzzle({{PanesAnchor}, {SparkAnchor, Anchor::Before}},
                   {.WinLists = {L"B42_MG_complete"}, .WinsAfterSkip = true, .SkipName = L"B42_MG_skip"})
{}

void CLevel_42_MG::Start()
{
    SparksTurn = IsOpen(SparkActive);
    // Both are started whichever turn it is, since StepAlways and DrawPieces reach both.
    Panes.Start(*this, IsOpen(PanesActive));
    Spark.Start(*this);
}

// The script has shown the cracks: now the spark's puzzle begins.
void CLevel_42_MG::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"B42_MG_2_may_play"))
    {
        OnActionEvent(L"a_back_start", RunType::Run);
    }
}

bool CLevel_42_MG::IsActive() const
{
    return IsOpen(SparksTurn ? SparkActive : PanesActive);
}

void CLevel_42_MG::Reset()
{
    SparksTurn ? Spark.Reset() : Panes.Reset();
}

void CLevel_42_MG::Skip()
{
    SparksTurn ? Spark.Skip() : Panes.Skip();
    CompleteLens();
}

void CLevel_42_MG::OnWin()
{
    CompleteLens();
}

// The extras offer it with both its puzzles.
void CLevel_42_MG::CompleteLens()
{
    if (SparksTurn)
    {
        Complete(L"B42_MG");
    }
}

bool CLevel_42_MG::Move(float dt)
{
    if (!SparksTurn)
    {
        return Panes.Move(dt);
    }
    const int before = Spark.GetCracks().GetPoint();
    const bool runs = Spark.Move(dt);
    // The point is compared before and after the move, so a remark comes once on reaching a wick
    // and not in each frame that the spark rests there.
    if (Spark.GetCracks().GetPoint() != before)
    {
        CommentOnSpark();
    }
    return runs;
}

// Both wicks end a crack: the spark never just passes them.
void CLevel_42_MG::CommentOnSpark()
{
    const LensCracks& cracks = Spark.GetCracks();
    if (cracks.GetPoint() == LensCracks::MirroredWick)
    {
        Comment(*this, cracks.IsLit() ? L"mirrored" : L"wrong");
    }
    else if (cracks.GetPoint() == LensCracks::Wick && !cracks.IsLit())
    {
        Comment(*this, L"dark");
    }
}

bool CLevel_42_MG::IsSolved() const
{
    return SparksTurn ? Spark.IsSolved() : Panes.IsSolved();
}

void CLevel_42_MG::Step(float, const Pointer& pointer)
{
    SparksTurn ? Spark.Step(pointer) : Panes.Step(pointer);
}

void CLevel_42_MG::StepAlways(float dt)
{
    // Both are stepped in either turn; false tells the panes that their turn is past or the puzzle
    // is over.
    Panes.StepGlow(dt, !SparksTurn && !IsOver());
    Spark.StepLight(dt);
}

void CLevel_42_MG::DrawPieces(const Anchor& anchor)
{
    anchor.Is(PanesAnchor) ? Panes.Render() : Spark.Render();
}
