#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Core/Find.h"

#include <array>

// The shade of the Far Light, a mirror of shell in six ribs. Four lie about and are carried to their outlines, one has
// stayed in its place, and the first is an item that fades in when it is brought.
class CRegion_42_6 : public CRegionPuzzle
{
public:
    CRegion_42_6();

    int RenderOverlay() override;

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Event(Str name) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static constexpr int PieceCount = 6;

    struct SShellPiece : SOverlayPiece
    {
        enum
        {
            Loose,
            Joined, // in its place, and dull until all are
            Missing,
            Locked
        } State = Loose;
        kvtmath::Vec3 Home, Place;
        Flight Way;

        void Put(const kvtmath::Vec3& place); // the model keeps its layer
    };

    void BuildPieces();
    void ScatterPieces();
    void UpdateLayers();
    void UpdateHoverAndPick(float dt, const Pointer& pointer);
    void Take(int piece, const Pointer& pointer);
    void UpdateCarry(float dt, const Pointer& pointer);
    void UpdateReturnFlight(float dt);
    void UpdateSkipFlight(float dt);
    void UpdateFadeIn(float dt);
    void LetGo();
    void LockPieces();
    bool IsAssembled() const;
    void DrawPiece(const SShellPiece& piece, float lift) const;

    std::array<SShellPiece, PieceCount> Pieces;
    std::array<int, PieceCount> DrawOrder{}; // the last lies on top
    kvtgame::CStaticObject3D* MaskModel = nullptr;
    Carry Hand;
    int CarriedPiece = kvt::None; // also while it flies back
    float Lift = 0;               // of the carried piece, 0 to 1
    Flight FadeIn;
    bool Active = false, Skipping = false, Masked = false;
};
