#pragma once

#include "Levels/5-FarLight/Balance37.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Glide.h"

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
    void LookAtBeam(); // tells the script when equal loads have come to rest
    void PlaceHanging() const;

    Balance37 Balance;
    Glide Angle; // of the beam: radians, counter-clockwise

    std::array<kvtgame::CStaticObject3D*, 2> Beams{}; // the first stands at the pivot of the scales
    // The two pans first. Each but the gull has its pivot at the hook of its pan.
    std::array<kvtgame::CStaticObject3D*, 13> Hanging{};
    std::array<kvtgame::CTriangleObject3D*, 2> PanHitMeshes{};
    kvtgame::CTriangleObject3D* JellyfishMesh = nullptr; // swims with it
};
