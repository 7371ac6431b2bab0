#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The rules of the pantry's lock. Four keys stay down, and the fifth lets them all spring up. For somebody who has not
// seen the code the third does, so that she cannot hit on it. Keys count from 1.
class KeypadLock
{
public:
    static constexpr int KeyCount = 9;
    static constexpr std::array Code{1, 5, 6, 7};

    bool Press(int key, bool codeKnown); // one that is up. False: it was one too many
    void EnterCode();                    // known or not

    bool IsDown(int key) const { return Entry.Has(key); }
    bool IsFull() const { return Entry.Count() == int(Code.size()); }
    bool IsOpen() const { return Entry.SameOrder(Code); }
    bool HasItsKeys() const { return Entry.SameSet(Code); } // in whatever order

private:
    CodeEntry Entry;
};

// The pantry door: nine keys, and a pin for the clerk's slip. It opens to the four keys that the mouse on the slip has
// stepped on, in their order; also to somebody who has read the slip and not pinned it up.
class CRegion_24_4 : public CRegionPuzzle
{
public:
    CRegion_24_4();

protected:
    void Start() override;
    void Reset() override { Lock = {}; }
    void Skip() override { Lock.EnterCode(); }
    bool IsSolved() const override { return Lock.IsOpen(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SKeypadButton
    {
        SPiece Up, Down, Lit; // only the keys of the code can be lit
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
    };

    void Press(int key);

    KeypadLock Lock;
    std::array<SKeypadButton, KeypadLock::KeyCount> Buttons;
};
