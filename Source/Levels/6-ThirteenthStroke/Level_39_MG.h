#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/6-ThirteenthStroke/AxlePlate.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

// The works of the town clock: twenty wheels lie beside their plate, and each is carried to a pin where it has left
// its sign in the dust. It is solved when no pin is bare.
class CLevel_39_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SAxle
    {
        SOverlayPiece Loose; // at its start
        SPiece Fitted;       // carried, or in a place
        bool Taken = false;
    };

    void Start();
    void Skip();
    void Reset();
    void LoadAxles();
    void EndCarry();

    void UpdateIdle(float dt, const Pointer& pointer);
    void Take(int axle, const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    bool PutIn();
    void UpdateReturn(float dt);
    void CheckAxlesWin();

    void RenderAxles() const;
    void RenderAxle(int axle) const;

    AxlePlate Plate;
    std::array<SAxle, AxlePlate::Count> Axles;
    std::array<kvtgame::CTriangleObject3D*, AxlePlate::Count> Places{};
    std::array<SPiece, 2> Knobs;
    Carry Hand{
        {.Threshold = 50, .DropPhase = Mouse::Pressed, .Cancel = CarryRule::Clicked, .Grip = false, .Shift = {}}};
    int CarriedAxle = kvt::None; // also while it flies back
    Flight Returning;
    bool Skipped = false;
};
