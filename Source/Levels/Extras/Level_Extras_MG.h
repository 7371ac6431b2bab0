#pragma once

#include "Helpers/source/Motion.h"
#include "Interface/Windows/ParcelTray.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Core/Find.h"

#include <array>

namespace ParticleEngine {
class CParticleEffect;
}

// The Returning Engine: parcels are dragged lengthways in its tray, until the overdue one can leave by the hatch. The
// extras screen says which of the twenty stages is played; a float in a glass shows how many are done.
class CLevel_Extras_MG : public CLevelPuzzle
{
public:
    CLevel_Extras_MG();

private:
    // All stones of a type share it: it is put at a stone's place before each use.
    struct SLook : SOverlayPiece
    {
        ParticleEngine::CParticleEffect* Dust = nullptr; // only the overdue parcels shed it
        kvtmath::Vec3 DustOffset;
    };
    struct SStageIndicator : SPiece
    {
        float BaseZ = 0;
        int Steps = 0;
        float Progress = 0; // the part of the last step that is still to rise

        void Update(float dt);
        void StepUp();
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;

    void FindLooks();
    void Grab(const Pointer& pointer);
    void DragStone(const kvtmath::Vec3& at);
    bool LeaveByHatch();
    void Settle();
    void CountStage();

    kvtmath::Vec3 GetHome(int stone) const { return ParcelTray::GetCellPlace(Tray.GetStones()[stone].Cell); }
    const SLook* PlaceLook(int stone) const; // null: it has none

    ParcelTray Tray;
    std::array<SLook, ParcelTray::Types> Looks;
    SStageIndicator Indicator;

    int Selected = kvt::None; // the only stone that may be off its cells
    enum
    {
        Rests, // on its cells, or it glides there
        Held,
        Leaves
    } Selection = Rests;
    kvtmath::Vec3 Position, GrabOffset;
    Flight Glide;
};
