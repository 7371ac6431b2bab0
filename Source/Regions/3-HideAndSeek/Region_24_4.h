#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The rules of the pantry's lock. Keys stay down; the one that is too many lets them all spring up. That is the fifth,
// or the third for somebody who has not seen the code, so that she cannot hit on it. Keys count from 1.
class KeypadLock
{
public:
    static constexpr int KeyCount = 9;
    static constexpr std::array Code{1, 5, 6, 7};

    explicit KeypadLock(bool codeKnown = false) : CodeKnown(codeKnown) {}

    bool Press(int key); // false: it is down already
    void EnterCode();    // known or not

    bool IsDown(int key) const { return Entry.Has(key); }
    bool IsOpen() const { return Entry.SameOrder(Code); }

private:
    CodeEntry Entry;
    bool CodeKnown;
};

// The pantry door: nine keys, and a pin for the clerk's slip. It opens to the four keys that the mouse on the slip has
// stepped on, in their order.
class CRegion_24_4 : public CRegionPuzzle
{
public:
    CRegion_24_4();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SKeypadButton
    {
        SPiece Up, Down, Lit; // only the keys of the code can be lit
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
    };

    void BuildButtons();
    void ClearEntry();
    void Press(int key);

    KeypadLock Lock;
    std::array<SKeypadButton, KeypadLock::KeyCount> Buttons;
};
