#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The chandler's crane: the player drags a magnet over a scrap heap, and whatever lies under it for a moment jumps up
// and sticks. The door knocker lies low and far from where the magnet hangs, under other things; the nails come up with
// it. It is won when a click takes it off the magnet.
class CLevel_5_MG : public CLevelPuzzle
{
public:
    CLevel_5_MG();

private:
    struct SItem : SPiece
    {
        enum class EState
        {
            Resting,
            Rising,
            Stuck,
            Falling
        };

        void StartFlight(const kvtmath::Vec3& target, EState flying);
        void ReturnHome();
        bool Update(float dt, bool pulled); // true: it has been pulled long enough to jump
        void Swell(float phase);            // 0 to 1
        void Render() const;

        EState State = EState::Resting;
        float DwellLeft = 0; // seconds; 0: it was not pulled in the last frame
        Flight Way;
        float Glow = 0;
    };

    struct SMagnet : SPiece
    {
        struct SAttachment
        {
            SItem* Item;
            kvtmath::Vec3 Offset;
        };

        void SetPosition(const kvtmath::Vec3& place);
        void Attach(SItem& item);
        bool IsInCatchArea(const kvtmath::Vec3& point) const;
        void Render() const;

        std::vector<SAttachment> Attachments; // in the order of their coming
        const SItem* Knocker = nullptr;
        SPiece Nails; // they come up with it
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;
    bool IsActive() const override { return Started || CLevelPuzzle::IsActive(); }

    void DragMagnet(const Pointer& pointer);
    void OfferKnocker(const Pointer& pointer);
    void LetFall();
    void Catch();
    void Glitter();

    SItem& Knocker() { return Items.front(); }

    SMagnet Magnet;
    std::array<SItem, 23> Items; // the knocker, then the junk, as it lies from below
    kvtmath::Vec3 GrabOffset;
    bool Dragging = false, MagnetShown = false;
    bool Started = false; // by the script, before the value says so
    bool Caught = false;  // the knocker hangs there
    Timer Swelling;       // of the knocker, then
    Flight Glide;         // of the magnet: to the middle, or up again at a reset
};
