#pragma once

#include "Levels/4-StormOnLoan/BalancePieces.h"
#include "Levels/4-StormOnLoan/PowderBalance.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"

// Hettie's balance: five cups are to be filled with five powders, and there are only two weights. Cups and weights are
// put on the pans; when a cup's pan lacks just what the cup holds, its jar can be poured. Full cups are saved.
class CLevel_19_MG : public CLevelPuzzle
{
public:
    CLevel_19_MG();

private:
    // Pieces are the loads of the rules, and after them the jar of each cup.
    static constexpr int FirstJar = PowderBalance::Loads, PieceCount = FirstJar + PowderBalance::Cups;

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Rules.AreAllFilled(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;
    bool IsActive() const override { return InWork && !IsDone(); }

    void BuildPieces();
    void SendAllHome();

    void Reach(const Pointer& pointer);
    int FindTouched(const Pointer& pointer) const;
    bool IsOverCorkedJar(const Pointer& pointer) const;
    void UpdateHeld(const Pointer& pointer);
    void Drop(int piece);
    void PutOnPan(int load, int pan);
    kvtmath::Vec3 GetSeat(int load, int pan) const;
    void SendToCup(int jar);
    void StartPour(int cup);
    void EndPour();
    void LetGo();

    int GetFreeJar() const;
    bool IsOnPan(int piece) const; // and has landed there
    bool HaveLoadsLanded() const;
    void RenderHalo() const;
    void RenderPiece(int piece) const;

    PowderBalance Rules;
    CBalanceBeam Scale;
    int Lean = 0; // of the beam; what still flies to a pan does not weigh
    std::array<CBalancePiece, PieceCount> Pieces;
    SPiece Halo;                // behind the jar that can be poured, and behind its cup while she holds the jar
    std::vector<int> DrawOrder; // the last that was taken lies on top
    std::array<size_t, PowderBalance::Loads> Columns{}; // of the loads on the pans
    Carry Hand{LiftedPiece(true)};
    int Held = kvt::None;
    int SentJar = kvt::None, PourCup = kvt::None; // first the jar flies to its cup, then it pours
    bool Highlighted = false;                     // a finger has tapped the held piece: it waits in its place
    bool InWork = false, Paused = false;
};
