#pragma once

#include "Helpers/source/Motion.h"
#include "Regions/5-FarLight/TokenSlot.h"
#include "Regions/RegionPuzzle.h"

// The whereabouts board: the ferry, the moon and the keeper slide in slots. It is solved when each rests where it
// belongs.
class CRegion_38_2 : public CRegionPuzzle
{
public:
    CRegion_38_2();

protected:
    void Start() override;
    void Skip() override; // the script goes on from there
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SPathToken : SPiece
    {
        kvtgame::CTriangleObject3D* HitMesh;
        TokenSlot Slot;
        int Goal;
        Flight Glide;

        void MoveTo(const kvtmath::Vec3& place) const { PlaceAll(place, Object, HitMesh); }
    };

    void Grab(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    bool UpdateGlides(float dt); // true: something was gliding
    void CheckWin();

    std::vector<SPathToken> Tokens; // without those whose model, mesh or points are missing
    SPathToken* Held = nullptr;
    kvtmath::Vec3 GrabOffset;
    bool Over = false; // won or skipped
};
