#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

// The barrel organ: four punched cards are taken in their order, and each is laid exactly on the pins of its frame.
// A card that misses stays where it was let go.
class CLevel_28_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SKey : SOverlayPiece // a card; what glows is its outer part
    {
        SPiece InnerShadow, Inner;
        kvtmath::Vec3 Slot, Place;
        Flight Way;

        void SetPosition3D(const kvtmath::Vec3& place);
        bool Fly(float dt); // true in the step that arrives
        void Render() const;
    };
    enum class EState
    {
        Idle,
        Dragging,
        Fixing,
        Straying, // to a finger's tap beside the slot, and from there back
        Returning,
        Skipping,
        Done
    };

    void Start();
    void Skip();
    void RequestReset();
    void BuildPieces();
    void ResetKeys();

    void Step(float dt, const Pointer& pointer);
    void UpdateHover(float dt, const Pointer& pointer);
    void UpdateDrag(float dt, const Pointer& pointer);
    void TryFix(bool tapped, const kvtmath::Vec3& tap);
    void SendTo(const kvtmath::Vec3& place, float rate, EState state);
    void UpdateFix(float dt);
    void UpdateReturn(float dt);
    void UpdateSkip(float dt);
    void CheckWin();

    bool IsOver() const { return State == EState::Skipping || State == EState::Done; }
    SKey& GetNextCard() { return Cards[FixedCards]; } // the only one that can be taken

    std::array<SKey, 4> Cards;
    size_t FixedCards = 0;
    Carry Hand{{.Threshold = 2, .Shift = {-30, 0, 30}}};
    EState State = EState::Done;
    bool ResetWanted = false;
    float TappedFor = 0; // seconds
    float Countdown = 0; // seconds left for the merit
};
