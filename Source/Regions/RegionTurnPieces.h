#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <string>

// The body of close-ups whose pieces turn by a step when they are clicked, with the right button back, and are solved
// when each stands in one of its targets. Some pieces are items, and missing until they are put in. Pieces count from
// 0, in names from 1.
class CRegionTurnPieces : public CRegionPuzzle
{
protected:
    struct PieceRule
    {
        int Start = 0;            // in steps, counter-clockwise from how it is drawn
        std::vector<int> Targets; // none: it does not count. A skip turns it to the first
        bool Turns = true;        // false: it is a part of the background
    };
    struct Part // a piece that is an item
    {
        const wchar_t* Item;
        const wchar_t* PutAction; // the script runs it when the item is put in
        int Piece;
    };
    struct Rule
    {
        const wchar_t* Key; // ends the names of its lists and of its value: "Back_6_Hog_reg_4"
        const wchar_t *Models, *Meshes;
        int Steps; // of a whole turn
        GlowRule Glow;
        const wchar_t *TurnSound, *SkipSound, *ResetSound;
        const wchar_t* SolvedSound; // may be null
        bool Shadows = false;
        std::vector<PieceRule> Pieces;
        std::vector<Part> Parts;
    };

    CRegionTurnPieces(const Anchor& anchor, const Rule& rule); // the rule is not copied

    void Start() override; // no piece takes a click yet. Which of them show is left as it is: at first none
    void Reset() override;
    void Skip() override;
    void Event(Str name) override;
    bool IsActive() const override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void ShowPieces(); // all but those whose "hpush" zone still waits
    void HidePiece(int piece) { Pieces[piece].Shown = false; }
    void TakeClicks(bool on) { Started = on; }
    std::vector<int> GetSteps() const; // how each lies; None: it is missing, or turning
    bool IsShown(int piece) const { return Pieces[piece].Shown; }
    float GetAngle(int piece) const; // in the running turn too
    bool IsTurning() const { return Rotation.Running(); }

private:
    struct STurnPiece : SOverlayPiece
    {
        StepTurn Turn;
        int StepsToGo = 0; // of the running turn; the right button and a skip also turn back
        bool Shown = false;
    };

    std::wstring WithKey(const wchar_t* name) const { return name + std::wstring(Rules.Key); }
    void Click(STurnPiece& piece, int steps);
    void EndRotation();
    void TellSolved();

    const Rule& Rules;
    std::vector<STurnPiece> Pieces;
    Timer Rotation;
    FreeTries Tries;
    bool Started = false;
};
