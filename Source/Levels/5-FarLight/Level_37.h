#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Glide.h"
#include "Levels/SceneKit/Puzzle.h"

#include <array>

// The foot of the Far Light. The loads of its great scales are changed in the close-ups of the pans; the class counts
// and saves them, and tilts the beam towards the heavier one.
class CLevel_37 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    void Start();
    void Arrive();
    void Hear(Str name);
    void LoadBalance();
    void ChooseTilt(int before);
    void UpdateTilt(float dt);
    void LookAtBeam(); // tells the script when it rests level
    void PlaceHanging() const;

    Balance37 Balance;
    Glide Angle; // of the beam: radians, counter-clockwise

    std::array<kvtgame::CStaticObject3D*, 2> Beams{};    // the first stands at the pivot of the scales
    std::array<kvtgame::CStaticObject3D*, 12> Hanging{}; // the two pans first; each has its pivot at its pan's hook
    std::array<kvtgame::CTriangleObject3D*, 2> PanHitMeshes{};
};
