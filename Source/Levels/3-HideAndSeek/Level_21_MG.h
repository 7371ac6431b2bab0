#pragma once

#include "Levels/3-HideAndSeek/Washing.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Core/Find.h"

#include <array>

// The drying rail: a garment that is dropped on another of its kind changes places with it. It is solved when each
// column belongs to one person.
class CLevel_21_MG : public CLevelPuzzle
{
public:
    CLevel_21_MG();

private:
    struct SGarment : CFlyingPiece
    {
        SPiece Highlight;
        SPiece Second, SecondHighlight; // as the lantern lights it. Of a hat: what lies behind it while it is in hand
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsActive() const override { return !IsDone(); } // she may begin before the story asks for it
    bool IsSolved() const override { return !Hand.Holds() && Rail.IsSorted(); }
    void OnWin() override { ShowFathers(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void BuildGarments();
    void StartSolved();
    void ShowFathers();
    void ShowInGarden() const;

    void Reach(const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    void Drop(const Pointer& pointer, bool tapped);
    int FindTarget(const Pointer& pointer) const;

    kvtmath::Vec3 HomeOf(int garment) const;
    void SendHome(int garment);

    bool IsAloft(int garment) const { return garment == Selected || Garments[garment].IsFlying(); }
    bool IsLit(int garment) const;
    void DrawHanging(bool tops) const;
    void DrawPlain(int garment) const;
    void DrawTouched(int garment) const;

    Washing Rail;
    std::array<SGarment, Washing::Count> Garments;
    Carry Hand;
    int Selected = kvt::None;  // under the pointer or in hand
    bool FathersShown = false; // his things are the script's to draw
};
