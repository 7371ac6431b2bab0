#pragma once

#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The barrel organ: four punched cards are taken in their order, and each is laid exactly on the pins of its frame.
// Anywhere else it stays where it was let go, if it can be seen there.
class CLevel_28_MG : public CLevelPuzzle
{
public:
    CLevel_28_MG();

private:
    struct SCard : CFlyingPiece // what glows is its outer part
    {
        SPiece InnerShadow, Inner;
        kvtmath::Vec3 Resting; // where it lies when nobody holds it

        void Render() const;
        kvtmath::Vec3 GetMiddle(const kvtmath::Vec3& place) const; // when it lies there: its pivot may be at its edge
        bool IsInView() const;
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return FixedCards == Cards.size(); }
    bool IsActive() const override;
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void BuildCards();
    void Take(const SCard& card, const Pointer& pointer);
    void Refuse(const Pointer& pointer); // whichever card she presses before its turn
    void UpdateCarry(SCard& card, const Pointer& pointer);
    void LetGo(SCard& card, bool tapped);
    bool LiesOnPins(const SCard& card) const; // more or less, in its own frame or another free one

    SCard* GetNextCard() { return FixedCards < Cards.size() ? &Cards[FixedCards] : nullptr; } // only it can be taken
    bool IsLoose(const SCard& card) const { return size_t(&card - Cards.data()) >= FixedCards; }

    std::array<SCard, 4> Cards;
    size_t FixedCards = 0;
    Carry Hand{{.Threshold = 2, .Shift = {-30, 0, 30}}};
    float TappedFor = 0; // seconds since a finger has tapped the card, which blinks until the second tap
    float Countdown = 0; // seconds left for the merit
};
