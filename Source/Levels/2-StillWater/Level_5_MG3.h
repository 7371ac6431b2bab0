#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/ShutterPanels.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <optional>
#include <vector>

// The chandler's shutter: two wheels slide the nine panels of a picture, each row at a speed of its own. It is solved
// when all have been let go beside their neighbours, and stick together.
class CLevel_5_MG3 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    using EAxis = ShutterPanels::EAxis;

    enum class EState
    {
        Playing,
        Skipping, // the blocks hop home
        Closing,  // won: the whole picture glides to the middle
        Solved
    };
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

    void Start();
    void BuildPieces();
    SWheel BuildWheel(const wchar_t* marks, int count, const wchar_t* mesh, const wchar_t* sound) const;
    void Scramble();
    void Reset();
    void Skip();

    void PickWheel(const Pointer& pointer);
    void DragWheel(float dt, const Pointer& pointer);
    bool TurnWheel(EAxis axis, float amount);
    void Click(SWheel& wheel);
    void Settle(float dt);
    void LetGo();
    void SendHome(EState how);
    void FlyHome(float dt);

    void RenderBlocks() const;

    ShutterPanels Whole, Panels; // as the drawing has them, and now
    std::array<SBlock, ShutterPanels::Count> Blocks;
    std::array<SWheel, 2> Wheels; // by axis
    EState State = EState::Playing;
    bool IsActive = false;

    std::optional<EAxis> Held;
    kvtmath::Vec3 LastPoint;
    float Owed = 0;       // of the drag, less than a step
    float ClickTimer = 0; // seconds
};
