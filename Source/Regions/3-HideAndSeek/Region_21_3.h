#pragma once

#include "Helpers/source/Motion.h"
#include "Regions/RegionPuzzle.h"

#include <array>

// The rules of the cellar: kegs lie on its floor as rectangles. Each slides along its own length, and never into
// another or out of its lane. Kegs count from 0; the first one is the tar.
class KegFloor
{
public:
    static constexpr int Count = 7, Tar = 0;

    struct SRange
    {
        float Low = 0, High = 0;

        bool Overlaps(const SRange& other) const { return Low < other.High && other.Low < High; }
    };
    struct SOutline
    {
        SRange X, Z;
        bool AlongX = true;
        SRange Lane; // what it may use of its axis
    };

    explicit KegFloor(const std::array<SOutline, Count>& kegs) : Kegs(kegs) {}
    KegFloor() = default;

    kvtmath::Vec3 Slide(int keg, const kvtmath::Vec3& pull); // answers how far it has come
    bool IsWayOutClear() const;                              // nothing lies to the right of the tar

private:
    bool CanStep(const SOutline& keg, float step) const;

    std::array<SOutline, Count> Kegs;
};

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
    int Dragged = -1;
    kvtmath::Vec3 LastAt; // the pointer in the frame before
    Flight Exit;
    float TimeLeft = 0; // seconds until the kegs are the script's affair
};
