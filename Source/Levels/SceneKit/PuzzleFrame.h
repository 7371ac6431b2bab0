#pragma once

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Regions/BaseRegion.h"

#include <vector>

// An object of the scene, at whose place in the drawing order the class draws its pieces.
struct PuzzleAnchor
{
    const wchar_t* Name;
    enum
    {
        After,
        Before,
        Alone // the object itself is not drawn
    } Pieces = After;

    bool Is(Str name) const;
};

// What the frame does for a puzzle by itself. A puzzle names what it needs.
struct PuzzleRule
{
    const wchar_t* Id = nullptr;     // "B4_MG": the extras offer it once it is won or skipped
    const wchar_t* Active = nullptr; // "find" value: she plays while it is open. Null: always
    bool TriedEarly = false;         // she may touch it before that too, but cannot win: see FreeTries
    const wchar_t *ResetSound = nullptr, *SkipSound = nullptr;
    bool ResetWaits = false;                   // until nothing moves; a win that comes of it stands
    std::vector<const wchar_t*> WinLists = {}; // of the script, in their order
    bool WinsAfterSkip = false;          // they also run when a skip has come to rest; false: the script sees to it
    const wchar_t* SkipName = L"a_skip"; // how the class hears of a skip
    float ViewHeight = 740;              // of a full scene, see TapCamera
};

// The frame of all puzzles, and of whatever else answers to the pointer: CLevelPuzzle fills the screen, CRegionPuzzle
// is a close-up. A class says in the hooks below what its pieces do; whose turn it is, and when all is over, is the
// frame's affair. In each frame it asks
//
//   Move        what moves goes on. While it answers true, no press is read
//   IsSolved    all rests: has she won?
//   Step        else it is her turn
//   StepAlways  whatever comes of these
//
// What keeps nobody waiting is moved in StepAlways. Once the puzzle is won or skipped there is no pointer any more, and
// no second win, skip or reset. Move goes on then.
template <class Scene> class PuzzleFrame : public Scene
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

    bool IsMoving() const { return Moves; } // no press is read

protected:
    using Anchor = PuzzleAnchor;

    explicit PuzzleFrame(std::vector<Anchor> anchors, PuzzleRule rule = {})
        : Anchors(std::move(anchors)), Rule(std::move(rule))
    {}

    // ---- The hooks. While a close-up opens or closes, only Start, DrawPieces and Event are called.
    virtual void Start() = 0;                          // at every visit. Sets every field: its objects may be new
    virtual void Reset() { Start(); }                  // she begins anew
    virtual void Skip() {}                             // lets all pieces go where they belong
    virtual bool Move(float /*dt*/) { return false; }  // true: something still moves, and she waits for it
    virtual bool IsSolved() const { return false; }    // or the class calls Win by itself
    virtual void OnWin() {}                            // she has solved it: merits. Not after a skip
    virtual void Step(float /*dt*/, const Pointer&) {} // the pointer may be empty: then nothing is touched or held
    virtual void StepAlways(float /*dt*/) {}           // glows, needles, flames
    virtual void DrawPieces(const Anchor&) {}          // once for each anchor
    virtual void Event(Str /*name*/) {}                // every other name; also while it is shut and has no objects
    virtual bool IsActive() const;                     // the story has come to it: she can play and win

    // ---- For their use
    void Win();
    bool IsOver() const { return State != EState::Played; } // won or skipped
    bool IsDone() const;                                    // at an earlier visit, says the value: show it solved

private:
    enum class EState
    {
        Played,
        Skipped,
        Won
    };

    void Begin();
    void BeginSkip();
    void BeginReset();
    void StepPuzzle(float dt, const Pointer& pointer);
    bool IsWinDue() const;

    std::vector<Anchor> Anchors;
    PuzzleRule Rule;
    EState State = EState::Played;
    bool Moves = false;
    bool ResetDue = false;
};

extern template class PuzzleFrame<CBaseLevel>;
extern template class PuzzleFrame<CBaseRegion>;

using CLevelPuzzle = PuzzleFrame<CBaseLevel>;
using CRegionPuzzle = PuzzleFrame<CBaseRegion>;
