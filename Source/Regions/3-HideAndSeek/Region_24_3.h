#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// A knob that shows a value from 0 to 9. It has twenty steps: the odd ones are seen on the way from one value to the
// next.
class SCodeKnob
{
public:
    static constexpr int Steps = 20;

    void SetNow(int value);
    void Turn(int way, float pause = 0); // 1: to the next value, after 9 to 0; -1: back. Not while it turns
    void Move(float dt);

    bool IsTurning() const { return StepsLeft > 0; }
    bool Shows(int value) const { return Shown == 2 * value && !IsTurning(); }
    int GetStep() const { return Shown; }

private:
    int Shown = 0, Way = 1;
    int StepsLeft = 0; // of the running turn
    float Wait = 0;    // seconds until the next of them
};

// A sheet that lies aside, small, until a click brings it to the middle of the view. The next puts it back.
class SPaperSheet
{
public:
    void Init(kvtgame::CStaticObject3D* object); // it lies aside
    void PutAside() { IsWanted = false; }
    void BringAtOnce();
    bool Move(float dt);                // true: it is on its way
    bool Touch(const Pointer& pointer); // true: the pointer is over it

    bool IsAside() const { return Progress == 0; }

private:
    void Place() const;

    kvtgame::CStaticObject3D* Object = nullptr;
    bool IsWanted = false; // in the middle
    float Progress = 0;    // 0 aside, 1 in the middle
};

// The spice chest: four knobs with dots, and Cook's recipe, which has pictures for words. It is solved when each knob
// shows how many of its spice go into the pot.
class CRegion_24_3 : public CRegionPuzzle
{
public:
    CRegion_24_3();

protected:
    void Start() override;
    void Reset() override;
    void Skip() override { Sheet.PutAside(); }
    void Event(Str name) override;
    bool IsActive() const override { return Called || CRegionPuzzle::IsActive(); }
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SKnob : SCodeKnob
    {
        int Code = 0; // the value that it must show
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        std::array<SPiece, Steps> Symbols;
    };

    void SetKnobs(int value);
    void Turn(SKnob& knob, int way, float pause = 0);
    bool RunsOn(int under, float dt, const Pointer& pointer);

    std::array<SKnob, 4> Knobs;                   // from the left
    kvtgame::CTriangleObject3D* Drawer = nullptr; // she may try it; it opens by itself
    int Held = 0;                                 // the knob that she has pressed, or None
    float UntilNext = 0;                          // seconds until it turns on by itself
    SPaperSheet Sheet;
    FreeTries Tries;
    bool Called = false;     // by the script, before the value opens
    bool TakesInput = false; // from the script's word on
};
