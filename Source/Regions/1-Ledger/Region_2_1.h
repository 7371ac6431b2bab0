#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <deque>
#include <span>
#include <vector>

// A tile that glides from waypoint to waypoint, in the order in which it was given them.
struct SLetterTile : SPiece
{
    int Value = 0; // tiles with the same letter have the same value

    void Init(kvtgame::CStaticObject3D* object, int value);
    void AddWaypoint(const kvtmath::Vec3& point);
    bool Update(float dt); // true in the step in which it comes to rest
    bool IsAtRest() const { return Waypoints.empty(); }

private:
    std::deque<kvtmath::Vec3> Waypoints; // the first is where the leg ends
    Flight Leg;
};

// The word lock: a click sends one of six letters from the tray to the end of the word, or out of the word back to the
// tray. They are a printer's letters: a full row prints itself, and what was last comes first. Of the three words that
// can be printed it opens for the one that its label shows, ASLEEP.
class CRegion_2_1 : public CRegionPuzzle
{
public:
    CRegion_2_1();

private:
    static constexpr int TileCount = 6;

    void Start() override;
    void Reset() override;
    void Skip() override;
    void Event(Str name) override;
    bool IsActive() const override { return Playing; }
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor&) override;

    void Glide(float dt);
    bool IsAtRest() const;
    bool IsPrinted() const;
    const wchar_t* AnswerToWord() const;           // a list of the script
    bool Shows(std::span<const int> values) const; // the whole row, as it lies
    bool Prints(std::span<const int> values) const;
    void Send(int tile);
    void Slide(int tile, int fromColumn, int toColumn, int toRow);
    void Jump(int tile, int column, int row);

    std::array<SLetterTile, TileCount> Tiles; // in the order of the tray
    std::vector<int> Word;                    // a tile has its slot from the click on, while it is still on its way
    std::array<SPiece, TileCount> Stamps;     // what each tile prints, on the paper between the rows
    SPiece Paper;
    float Ink = 0;        // 0 to 1: the paper and what stands on it
    bool Playing = false; // the script has let her in
};
