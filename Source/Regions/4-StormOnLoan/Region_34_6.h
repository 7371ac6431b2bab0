#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// Hettie's small scale. It takes no input: the script opens a marker when a weight is put on or taken off, and the
// scale swings past its new rest and settles. Nothing of it is saved; the script tells it anew at every opening.
class CRegion_34_6 : public CRegionPuzzle
{
public:
    CRegion_34_6();

protected:
    void Start() override;
    bool Move(float dt) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SPose // measured from the drawing, in which it is level
    {
        kvtmath::Vec3 Left, Right; // of the pans, with all that is on them
        float Degrees = 0;         // of the beam, counter-clockwise
    };
    struct SScalePiece : SPiece
    {
        kvtmath::Vec3 Home;
    };
    enum class EState
    {
        Resting,
        Swinging,
        Settling
    };

    void BuildScale();
    void ResetScale();
    void PutSilver();
    void PutGold();
    void TakeGold();
    void PutHalf();
    void Swing(const kvtmath::Vec3& left, const kvtmath::Vec3& right, float leftBack, float rightBack);
    void Show(const SPose& pose) const;

    SPiece Beam;
    std::array<SScalePiece, 8> Pieces;
    bool SilverOn = false, GoldOn = false, HalfOn = false;
    bool SilverCameLast = false;

    EState State = EState::Resting;
    SPose From, Past, Rest; // where the running motion began, the turning point of the swing, and its end
    Timer Motion;
};
