#pragma once

#include "Levels/4-StormOnLoan/BalancePieces.h"
#include "Levels/4-StormOnLoan/PowderBalance.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Tavo/Core/Find.h"

#include <span>

// Hettie's balance: five cups are to be filled with five powders, and there are only two weights. Cups and weights are
// put on the pans; when a cup's pan lacks just what the cup holds, its jar can be poured. Full cups are saved.
class CLevel_19_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void RenderEntry(SBackObject& entry) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    // Pieces are the loads of the rules, and after them the jar of each cup.
    static constexpr int FirstJar = PowderBalance::Loads, PieceCount = FirstJar + PowderBalance::Cups;

    void Start();
    void BuildPieces();
    void Reset();
    void Skip();
    void SendAllHome();

    void UpdateGame(float dt, const Pointer& pointer);
    void MovePieces(float dt);
    void Reach(const Pointer& pointer);
    void Take(int piece, const Pointer& pointer);
    void UpdateHeld(const Pointer& pointer);
    void Drop(int piece, const Pointer& pointer);
    void PutOnPan(int load, int pan);
    kvtmath::Vec3 GetSeat(int load, std::span<const int> before) const;
    void SendToCup(int jar);
    void PourSentJar();
    void StartPour(int cup);
    void EndPour();
    void LetGo();

    int GetFreeJar() const;
    int FindTouchedLoad(int pan, const Pointer& pointer) const;
    bool IsOnPan(int piece) const;
    bool IsAnythingMoving() const;
    void RenderPieces() const;
    void RenderHalo() const;
    void RenderPiece(int piece) const;

    PowderBalance Rules;
    CBalanceBeam Scale;
    std::array<CBalancePiece, PieceCount> Pieces;
    SPiece Halo;                // behind the jar that can be poured, and behind its cup while she holds the jar
    std::vector<int> DrawOrder; // the last that was taken lies on top
    std::array<size_t, PowderBalance::Loads> Columns{}; // of the loads on the pans
    Carry Hand{LiftedPiece(true)};
    int Held = kvt::None, PourCup = kvt::None;
    int SentJar = kvt::None;  // it was clicked, and flies to its cup
    bool Highlighted = false; // a finger has tapped the held piece: it waits in its place
    bool InWork = false, Paused = false;
    bool Finished = false; // the win comes when all has come to rest
};
