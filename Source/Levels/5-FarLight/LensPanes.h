#pragma once

#include "Levels/SceneKit/Pieces.h"

#include <array>

// The disc of the great lens. Ribbons of glass run on from pane to pane, but the eight panes lie in each other's
// places. She swaps two at a time; one that has come home stays there, and shines green.
class LensPanes
{
public:
    void Start(const CBaseBack& scene, bool mixed);
    void Reset();
    void Skip();
    bool Move(float dt); // true: some still turn
    bool IsSolved() const;
    void Step(const Pointer& pointer);
    void StepGlow(float dt, bool played);
    void Render() const;

private:
    static constexpr int Count = 8;

    // It is drawn in its own slot, and turns about the middle of the disc.
    struct SPane : SPiece
    {
        int OwnSlot = 0, Slot = 0; // counter-clockwise. While it turns, the second is where it is going
        float Turned = 0;          // slots from its own, counter-clockwise
        float Glow = 0;
        bool Green = false; // it is home, and the yellow of being chosen has gone

        bool IsHome() const { return Slot == OwnSlot; }
        bool Turn(float dt); // true: it is not there yet
        void Render() const;
    };

    void SendToStart();
    void Choose(SPane& pane);
    void DropChoice();
    bool IsChosen(const SPane& pane) const { return &pane == First || &pane == Second; }

    std::array<SPane, Count> Panes;
    std::array<kvtgame::CTriangleObject3D*, Count> SlotMeshes{};
    SPane *First = nullptr, *Second = nullptr; // chosen; with the second they change places
};
