#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/ShutterPanels.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <optional>
#include <vector>

// The chandler's shutter: a pull at one of two wheels slides the nine panels of a picture, each row at a speed of its
// own. It is solved when all have been let go beside their neighbours, and stick together.
class CLevel_5_MG3 : public CLevelPuzzle
{
public:
    CLevel_5_MG3();

private:
    using EAxis = ShutterPanels::EAxis;

    struct SBlock
    {
        SPiece Playing, Final, Ornament; // the last two show it in the solved picture
        kvtmath::Vec3 Shift;             // from its place in that picture
        float Glow = 0;                  // it has just joined its neighbour
        Flight WayHome;
    };
    struct SWheel
    {
        bool Turn(float amount); // true: another picture shows it now
        void Render() const;

        std::vector<SPiece> Marks; // its pictures, one for each angle
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        const wchar_t* ClickSound = nullptr;
        float Angle = 0; // in units of a push
        int Lit = 0;
        int Clicks = 0; // since the click timer began
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return !Held && Panels.IsSolved(); }
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    SWheel BuildWheel(const wchar_t* marks, int count, const wchar_t* mesh, const wchar_t* sound) const;
    void SendHome(float hop);

    void ShowPanels();
    void PickWheel(const Pointer& pointer);
    void DragWheel(float dt, const Pointer& pointer);
    bool TurnWheel(EAxis axis, float amount);
    void Click(SWheel& wheel);
    void JoinPanels();

    void DrawPanels() const;
    void DrawWholePicture() const;

    ShutterPanels Panels;
    std::array<SBlock, ShutterPanels::Count> Blocks;
    std::array<SWheel, 2> Wheels; // by axis
    bool IsWhole = false;         // it shows the solved picture

    std::optional<EAxis> Held;
    float Followed = 0;   // how far along its axis the panels have followed her hand
    float ClickTimer = 0; // seconds
};
