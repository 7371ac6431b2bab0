#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"

#include <array>

// One of the stamp's small dials. Positions count counter-clockwise from the top, its numbers clockwise.
struct DateDial
{
    int Count = 1;
    int Position = 0;

    static DateDial Showing(int number, int count) { return {count, (count - number) % count}; }

    int GetNumber() const { return (Count - Position) % Count; }
    float GetAngle() const;   // radians, counter-clockwise
    void SnapTo(float angle); // the nearest position
};

// Tuppence's date stamp, which she carries with her. Under its lid one big hand sets six small dials, one at a time,
// until they show the loan on the slip; after that its red knob takes her from one place to another.
class CLevel_100_reg_Geksagon : public CRegionPuzzle
{
public:
    static constexpr int DialCount = 6;

    CLevel_100_reg_Geksagon();

private:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Event(Str name) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;
    bool MayClose() override;

    // ---- Under the lid
    void SetUpDial();
    void TurnStep(float dt, const Pointer& pointer);
    void TurnGears(float by);
    void LetGo();
    void SetBigHand(float angle);
    int GetShownNumber() const;

    // ---- The knob: Level_100_reg_GeksagonKnob.cpp
    void FindKnob();
    void KnobStep(const Pointer& pointer);
    void PressKnob();
    void ChooseKnobState();

    std::array<DateDial, DialCount> Dials;
    int Active = 0;
    float BigAngle = 0;      // radians, counter-clockwise
    float SinceLastTick = 0; // radians that the gears have turned
    TurnByHand Hand;
    bool Won = false;

    SOverlayPiece BigHand;
    std::array<SPiece, 2> BigShadows;
    std::array<SPiecePair, DialCount> SmallHands;
    std::array<SPiecePair, 12> Gears;
    std::array<SPiece, 10> Tens, Units;
    kvtgame::CTriangleObject3D *UrgentKnob = nullptr, *QuietKnob = nullptr;
};
