#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/3-HideAndSeek/KegFloor.h"
#include "Tavo/Core/Find.h"

#include <array>

// The cellar under Customs Lane: seven kegs, seen from above, are dragged to and fro. It is solved when the black one
// has a clear way to the ramp; it goes there by itself.
class CRegion_21_3 : public CRegionPuzzle
{
public:
    CRegion_21_3();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SKeg : SOverlayPiece
    {
        SPiece Shadow;

        std::array<kvtgame::CBaseGeometryObject*, 3> GetObjects() const { return {Object, Shadow.Object, HitMesh}; }
        void MoveBy(const kvtmath::Vec3& way) const;
        void GoHome() const;
    };
    enum class EState
    {
        Playing,
        Leaving, // the tar is on its way to the ramp, or has just come there
        Finished
    };

    void UpdateHover(float dt, const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void SendTarOut(float hop, float stay);
    void UpdateExit(float dt);

    KegFloor Floor, FloorAtStart;
    std::array<SKeg, KegFloor::Count> Kegs;
    EState State = EState::Finished;
    int Dragged = kvt::None;
    kvtmath::Vec3 LastAt; // the pointer in the frame before
    Flight Exit;
    float TimeLeft = 0; // seconds until the kegs are the script's affair
};
