#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/Extras/ParcelTray.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"

namespace ParticleEngine {
class CParticleEffect;
}

// The Returning Engine: parcels are dragged lengthways in its tray, until the overdue one can leave by the hatch. The
// extras screen says which of the twenty stages is played; a float in a glass shows how many are done.
class CLevel_Extras_MG : public CBaseLevel
{
public:
    static kvtmath::Vec3 GetCellPlace(int cell); // where a stone on it has its pivot

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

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
    enum class EState
    {
        Idle,
        Dragging,
        Settling, // the stone that was let go glides onto its cells
        Leaving,
        Complete, // the next frame tells the story so
        Over
    };

    void Start();
    void Skip();
    void Reload();
    void LoadLevel();

    void Grab(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void DragStone(const kvtmath::Vec3& at);
    bool CheckExit();
    void GlideTo(const kvtmath::Vec3& place, float speed);
    void UpdateGlide(float dt);
    void CompleteStage();

    kvtmath::Vec3 GetHome(int stone) const { return GetCellPlace(Tray.GetStones()[stone].Cell); }
    const SLook* PlaceLook(int stone) const; // null: it has none

    ParcelTray Tray;
    std::array<SLook, ParcelTray::Types> Looks;
    SStageIndicator Indicator;
    EState State = EState::Over;
    bool Skipped = false;

    int Selected = kvt::None; // the only stone that may be off its cells
    kvtmath::Vec3 Position, GrabOffset;
    Flight Glide;
};
