#include "Regions/RegionTurnPieces.h"

#include <algorithm>

namespace {

constexpr float TurnRate = 5; // in a second

}

CRegionTurnPieces::CRegionTurnPieces(const Anchor& anchor, const Rule& rule)
    : CRegionPuzzle({anchor}, {.TriedEarly = true, .ResetSound = rule.ResetSound, .SkipSound = rule.SkipSound}),
      Rules(rule), Pieces(rule.Pieces.size())
{}

void CRegionTurnPieces::Start()
{
    for (int i = 0; i < std::ssize(Pieces); i++)
    {
        Pieces[i].OverlayAmount = 0;
        if (Rules.Pieces[i].Turns)
        {
            Pieces[i].Object = Model(*this, Rules.Models, i + 1);
            Pieces[i].HitMesh = Mesh(*this, Rules.Meshes, i + 1);
        }
    }
    Reset();
    Tries = {};
    Started = false;
}

void CRegionTurnPieces::Reset()
{
    for (size_t i = 0; i < Pieces.size(); i++)
    {
        Pieces[i].Turn = {Rules.Pieces[i].Start, Rules.Steps};
        Pieces[i].StepsToGo = 0;
    }
    EndRotation();
}

void CRegionTurnPieces::Skip()
{
    EndRotation();
    for (size_t i = 0; i < Pieces.size(); i++)
    {
        const std::vector<int>& targets = Rules.Pieces[i].Targets;
        Pieces[i].StepsToGo = targets.empty() ? 0 : targets.front() - Pieces[i].Turn.Step;
    }
    Rotation.Start(TurnRate);
    RunAction(WithKey(L"a_complite_minigame_"));
    RunAction(WithKey(L"a_final_minigame_") + L"_skip");
}

// ---- What the script tells it. None of this touches an object: it may be closed.

void CRegionTurnPieces::Event(Str name)
{
    for (const Part& part : Rules.Parts)
    {
        if (kvt::EqualNoCase(name, part.PutAction))
        {
            Pieces[part.Piece].Shown = true;
        }
    }
}

void CRegionTurnPieces::ShowPieces()
{
    for (STurnPiece& piece : Pieces)
    {
        piece.Shown = true;
    }
    for (const Part& part : Rules.Parts)
    {
        Pieces[part.Piece].Shown = !IsOpen(L"hpush", part.Item);
    }
}

std::vector<int> CRegionTurnPieces::GetSteps() const
{
    std::vector<int> steps;
    for (const STurnPiece& piece : Pieces)
    {
        steps.push_back(piece.Shown && piece.StepsToGo == 0 ? piece.Turn.Step : kvt::None);
    }
    return steps;
}

float CRegionTurnPieces::GetAngle(int piece) const
{
    return Pieces[piece].Turn.Angle(float(Pieces[piece].StepsToGo) * Rotation.T());
}

bool CRegionTurnPieces::IsActive() const
{
    return Started && IsOpen(WithKey(L"active_minigame_"));
}

// ---- Playing

bool CRegionTurnPieces::Move(float dt)
{
    if (!Rotation.Running())
    {
        return false;
    }
    if (!Rotation.Step(dt))
    {
        for (int i = 0; i < std::ssize(Pieces); i++)
        {
            Pieces[i].SetAngleAxisY(GetAngle(i));
        }
        return true;
    }
    EndRotation();
    if (IsOver())
    {
        TellSolved(); // the skip has told it already
    }
    else if (!IsActive())
    {
        RunAction(WithKey(L"a_minigame_not_ready_"));
    }
    return false;
}

// Every piece stands where it was going.
void CRegionTurnPieces::EndRotation()
{
    Rotation = {};
    for (STurnPiece& piece : Pieces)
    {
        piece.Turn.Step = (Rules.Steps + piece.Turn.Step + std::exchange(piece.StepsToGo, 0)) % Rules.Steps;
        piece.SetAngleAxisY(piece.Turn.Angle());
    }
}

bool CRegionTurnPieces::IsSolved() const
{
    return std::ranges::equal(Pieces, Rules.Pieces, [](const STurnPiece& piece, const PieceRule& rule) {
        return rule.Targets.empty() || std::ranges::count(rule.Targets, piece.Turn.Step) > 0;
    });
}

void CRegionTurnPieces::OnWin()
{
    TellSolved();
    RunAction(WithKey(L"a_final_minigame_"));
}

void CRegionTurnPieces::TellSolved()
{
    RunAction(WithKey(L"a_complite_minigame_"));
    if (Rules.SolvedSound)
    {
        PlaySound(Rules.SolvedSound);
    }
}

void CRegionTurnPieces::Step(float dt, const Pointer& pointer)
{
    for (STurnPiece& piece : Pieces)
    {
        const bool hovered = Started && piece.Shown && pointer.Over(piece.HitMesh);
        StepGlow(piece.OverlayAmount, hovered && !pointer.Finger && (IsActive() || Tries.Left > 0), dt, Rules.Glow);
        if (hovered && (pointer.OfferPress(L"cur_click") || pointer.Cancelled))
        {
            return Click(piece, pointer.Pressed ? 1 : -1);
        }
    }
}

void CRegionTurnPieces::Click(STurnPiece& piece, int steps)
{
    if (!Tries.Take(IsActive()))
    {
        RunAction(WithKey(L"a_minigame_not_ready_"));
        return;
    }
    PlaySound(Rules.TurnSound);
    piece.OverlayAmount = 0;
    piece.StepsToGo = steps;
    Rotation.Start(TurnRate);
}

void CRegionTurnPieces::DrawPieces(const Anchor&)
{
    for (const STurnPiece& piece : Pieces)
    {
        if (piece.Shown)
        {
            if (Rules.Shadows)
            {
                piece.RenderShadow(5, -8, 0.57f * GetOpenAlpha());
            }
            piece.Render();
        }
    }
}
