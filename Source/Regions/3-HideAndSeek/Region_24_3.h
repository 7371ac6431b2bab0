#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// A knob that shows a value from 0 to 9 and only turns forwards. It has twenty steps: the odd ones are seen on the way
// from one value to the next.
class SCodeKnob
{
public:
    static constexpr int Steps = 20;

    void SetNow(int value);
    bool Advance(); // to the next value, after 9 to 0. False: it is still turning
    void Update(float dt);

    bool Shows(int value) const { return Shown == Target && Target == 2 * value; }
    int GetStep() const { return Shown; }

private:
    int Shown = 0, Target = 0; // steps
    float StepTimer = 0;       // what is left of the running step, from 1 down
};

// A sheet that lies aside, small, until a click brings it to the middle of the view. The next puts it back.
class SPaperSheet
{
public:
    void Init(kvtgame::CStaticObject3D* object); // it lies aside
    void PutAside() { IsWanted = false; }
    void BringAtOnce();
    void Update(float dt, const Pointer* pointer); // null: it only moves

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

    void UpdateLogic(float dt, Cursor cursor) override;

protected:
    void Start() override;
    void Reset() override;
    void Event(Str name) override;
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
    void Touch(const Pointer& pointer);
    void StepSkip(float dt);
    void Turn(SKnob& knob);

    std::array<SKnob, 4> Knobs; // from the left
    SPaperSheet Sheet;
    FreeTries Tries;
    bool Active = false;     // the story has come to it: the code counts
    bool TakesInput = false; // from the script's word until the win
    bool Skipping = false;
    float SkipTimer = 0; // seconds until a skip turns the knobs further
};
