#pragma once

#include "Levels/6-ThirteenthStroke/AxlePlate.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The works of the town clock: twenty wheels lie beside their plate, and each is carried to a pin that it fits. It
// turns there as soon as others drive it. It is solved when no pin is bare.
class CLevel_39_MG : public CLevelPuzzle
{
public:
    CLevel_39_MG();

private:
    struct SAxle : CFlyingPiece // as it is carried or stands on a pin; its home is there
    {
        SOverlayPiece Loose; // beside the plate
        bool Taken = false;  // from there

        void Render() const;
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    bool IsActive() const override;

    void Reach(float dt, const Pointer& pointer);
    void Take(int axle, const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    int FindPin(const kvtmath::Vec3& place) const;
    bool PutIn(int axle);
    void CheckWin();
    bool IsInTheAir(int axle) const { return Axles[axle].IsFlying() || (axle == Carried && Hand.Holds()); }

    AxlePlate Plate;
    std::array<SAxle, AxlePlate::Count> Axles;
    std::array<kvtgame::CTriangleObject3D*, AxlePlate::Count> Places{};
    std::array<SPiece, AxlePlate::FixedCount> Fixed;
    std::array<SPiece, 2> Knobs; // the rings on two of the pins
    float Driven = 0;            // radians
    Carry Hand{{.Threshold = 50, .Cancel = CarryRule::Clicked, .Grip = false, .Shift = {}}};
    int Carried = 0; // while the hand holds one
};
