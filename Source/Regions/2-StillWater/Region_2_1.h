#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <deque>
#include <vector>

// A tile that glides from waypoint to waypoint, in the order in which it was given them.
struct SLetterTile : SPiece
{
    int Value = 0; // tiles with the same letter have the same value

    void Init(kvtgame::CStaticObject3D* object, int value);
    void AddWaypoint(const kvtmath::Vec3& point);
    void ClearPath();
    bool Update(float dt); // true in the step in which it comes to rest

    bool IsAtRest() const { return Waypoints.empty(); }
    bool HitTest(const Pointer& pointer) const { return IsAtRest() && pointer.Inside(Object); }

private:
    void StartLeg(const kvtmath::Vec3& from, const kvtmath::Vec3& to);

    std::deque<kvtmath::Vec3> Waypoints; // the first is where the leg ends
    Flight Leg;
};

// The word lock: a click sends one of six letters from the tray to the end of the word, or out of the word back to the
// tray. It is solved when the word is BOOKED.
class CRegion_2_1 : public CRegionPuzzle
{
public:
    static constexpr int TileCount = 6;

    CRegion_2_1() : CRegionPuzzle({}) {} // the scene draws the tiles

protected:
    void Start() override;
    void Reset() override;
    void Event(Str name) override;
    void Step(float dt, const Pointer& pointer) override;

private:
    enum class EState
    {
        Waiting, // for the script to let the player in
        Playing,
        Over // won or skipped
    };

    void UpdateTiles(float dt, const Pointer& pointer);
    void Send(int tile);
    void Slide(int tile, int fromColumn, int toColumn, int toRow);
    bool CheckWord() const;
    void ResetTiles(bool aloud);
    void ShowSolution();
    void Jump(int tile, int column, int row, bool aloud);

    std::array<SLetterTile, TileCount> Tiles; // in the order of the tray
    std::vector<int> Word;                    // a tile has its slot from the click on, while it is still on its way
    EState State = EState::Waiting;
};
