#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Tavo/Core/Find.h"

#include <array>

// The floor of the baker's oven: twenty-four three-cornered tiles, of which a click lifts one, turns it by a third and
// sets it down again. It is solved when all lie as they were painted.
class CLevel_41_MG : public CBaseLevel
{
public:
    static constexpr int TileCount = 24;

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct STile : SOverlayPiece
    {
        SPiece Shadow;
        kvtmath::Vec3 ShadowHome;
        StepTurn Rotation{.Steps = 3};

        void Pose(float angle, float lift = 0) const; // lift: 0 on the floor, 1 at its highest
    };

    void Start();
    void Skip();
    void Reset();
    void BuildPieces();
    void StartArrangement();
    void SetFadeIn(float alpha);

    void UpdatePlay(float dt, Cursor cursor);
    void UpdateHover(float dt, const Pointer& pointer);
    void UpdateTurn(float dt);
    void UpdateSkip(float dt);
    void CheckWin();

    void RenderPieces() const;

    std::array<STile, TileCount> Tiles;
    int Current = kvt::None; // under the pointer, or being turned
    Flight Turning, Skipping;
    float FadeIn = 0;         // alpha of the six tiles that Ibby brings; play begins at 1
    float Countdown = 0;      // seconds left for the merit
    bool ResetWanted = false; // it waits until the tile is down
    bool Over = false;        // won or skipped: no input until the next start
};
