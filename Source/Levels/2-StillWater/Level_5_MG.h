#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

namespace ParticleEngine {
class CParticleEffect;
}

// The chandler's crane: the player drags a magnet over a scrap heap, and whatever lies under it for a moment jumps up
// and sticks. It is won when the door knocker sticks; a click then takes it off.
class CLevel_5_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SItem : SPiece
    {
        enum class EState
        {
            Resting,
            Rising,
            Falling,
            Stuck,
            Landed // at home again, but the magnet still draws it
        };

        void StartFlight(const kvtmath::Vec3& target, EState flying);
        void ReturnHome();
        bool Update(float dt, bool pulled); // true: it has been pulled long enough to jump
        void Pulse(float phase);            // 0 to 1
        void Render() const;

        EState State = EState::Resting;
        float DwellLeft = 0; // seconds; 0: it was not pulled in the last frame
        Flight Way;
        float PulseAlpha = 0;
    };

    struct SMagnet : SPiece
    {
        struct SAttachment
        {
            SItem* Item;
            kvtmath::Vec3 Offset;
        };

        void SetPosition(const kvtmath::Vec3& place);
        void Update(float dt);
        void Attach(SItem& item);
        bool TakeOff(const SItem& item); // with all that came after it; false: it is not here
        bool Holds(const SItem& item) const;
        bool IsInCatchArea(const kvtmath::Vec3& point) const;
        void Render() const;

        Flight Glide;
        std::vector<SAttachment> Attachments; // in the order of their coming
        const SItem* Knocker = nullptr;
    };

    void Start();
    void BuildPieces();
    void Reset();
    void Skip();

    void UpdateMagnet(float dt, const Pointer& pointer);
    void DragMagnet(const Pointer& pointer);
    void ShowCatch(float dt);
    void OfferKnocker(const Pointer& pointer);
    void Win();

    SItem& Knocker() { return Items.front(); }

    SMagnet Magnet;
    std::array<SItem, 23> Items; // the knocker, then the junk
    ParticleEngine::CParticleEffect* FinalEffect = nullptr;
    kvtmath::Vec3 GrabOffset;
    float WinTimer = 0; // seconds since the knocker stuck
    bool Dragging = false, InputOn = false, MagnetShown = false;
    bool Won = false, WinDue = false;
};
