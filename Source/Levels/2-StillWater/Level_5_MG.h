#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/ScrapHeap.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The chandler's crane: the player drags a magnet over a scrap heap. What lies free below it for a moment jumps up and
// sticks, until the magnet has enough; the crank lets all of that fall where it hangs. So she clears a way down to the
// door knocker, and must put aside what lies on it. It is won when a click takes the knocker off the magnet.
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

        enum class EPull
        {
            None,
            InVain, // it stirs, but something holds it back
            Free
        };

        void StartFlight(const kvtmath::Vec3& target, EState flying);
        void FallTo(const kvtmath::Vec3& place);
        bool Update(float dt, EPull pull); // true: it has been pulled long enough to jump
        void Swell(float phase);           // 0 to 1
        void Render() const;

        EState State = EState::Resting;
        kvtmath::Vec3 Rest;  // where it lies in the heap, or will lie
        float DwellLeft = 0; // seconds; 0: it was not pulled in the last frame
        float Stirring = 0;  // seconds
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

        static constexpr int Strength = 4; // things that it carries

        void SetPosition(const kvtmath::Vec3& place);
        void Attach(SItem& item);
        bool TakeOff(const SItem& item); // with all that came after it; false: it is not here
        bool Holds(const SItem& item) const;
        bool IsFull() const;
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
    void ReachIntoHeap(const Pointer& pointer);
    void OfferKnocker(const Pointer& pointer);
    void PileUp();
    void LetGo();
    SItem::EPull GetPull(int number) const;
    void Lift(int number);
    void StirNails(float dt);
    void StepBalance(float dt);
    void StepCrank(float dt); // one turn
    void WindUp(const kvtmath::Vec3& place);
    void Catch();
    void Glitter();

    SItem& Knocker() { return Items.front(); }

    SMagnet Magnet;
    SPiece Needle;  // of the spring balance above it
    float Load = 0; // things, as the needle shows them
    SPiece Crank;
    kvtgame::CTriangleObject3D* CrankMesh = nullptr;
    Timer Cranking;
    std::array<SItem, 23> Items; // the knocker, then the junk, as it lies from below
    SItem NailBed;               // below all of them: some of its nails look out
    ScrapHeap Heap;
    kvtmath::Vec3 GrabOffset;
    bool Dragging = false, MagnetShown = false;
    float BareFor = 0;    // seconds since the last thing came off the knocker
    float FullFor = 0;    // seconds in which a full magnet has pulled at more
    bool Started = false; // by the script, before the value says so
    bool Caught = false;  // the knocker hangs there
    Timer Swelling;       // of the knocker, then
    Flight Glide;         // of the magnet: to the middle, or up again at a reset
};
