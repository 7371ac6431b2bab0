#pragma once

#include "Levels/5-FarLight/Balance37.h"
#include "Levels/SceneKit/Glide.h"
#include "Levels/SceneKit/PuzzleFrame.h"

// A pan of the great scales from close by. It has no puzzle: its script takes things out and puts stones in, and the
// pan rises and sinks with all that lies in it. The scene outside hears the same names, and it alone saves the loads.
class CRegionPan : public CRegionPuzzle
{
protected:
    struct Parts
    {
        const wchar_t* Gate; // logic value; loads change only while it is 1
        int Side;            // its level is so many times the tilt of the beam: 1 for the white pan, -1 for the black
        std::span<const wchar_t*const> Models, Meshes;
    };

    explicit CRegionPan(const Parts& parts) : CRegionPuzzle({}), Own(parts) {}

    void Start() override;
    void Event(Str name) override;
    void Step(float dt, const Pointer&) override;

private:
    void BuildPan();
    void PlacePan() const;
    float GetLevel() const { return float(Own.Side * Balance.Tilt); }

    Parts Own;
    std::vector<kvtgame::CBaseGeometryObject*> PanObjects;
    Balance37 Balance;
    Glide Level; // -1 low, 0 middle, 1 high
};
