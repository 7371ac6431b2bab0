#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/3-HideAndSeek/Cupboard.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

// The customs cart: its crates are carried into a cupboard, and then its parcels into a second one. Each cupboard is
// done when no gap is left in it.
class CLevel_20_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SBox : SOverlayPiece
    {
        static constexpr float TrayScale = 0.5f;

        kvtgame::CStaticObject3D* Shadow = nullptr; // goes along, but the scene draws it
        Cupboard::SSize Size{};
        kvtmath::Vec3 Tray, Solution;
        kvtmath::Vec3 Rest;    // where it goes back to
        Cupboard::Cells Cells; // what it takes there
        bool InTray = true, Raised = false;
        float Scale = 1; // TrayScale on the cart
        Flight Flying;

        kvtmath::Vec3 GetPosition() const;
        void SetPosition(const kvtmath::Vec3& place) const;
        void SetScale(float scale);
        void SetScaleOnCart(float scale); // about its middle, so that the pointer stays where it points
        void Render() const;
    };
    struct SCell
    {
        Cupboard::SPlace Place;
        kvtgame::CTriangleObject3D* HitMesh;
    };
    struct SStage
    {
        const wchar_t* Anchor = L"";
        Cupboard Room;
        std::vector<SCell> Grid;
        std::vector<SBox> Boxes;
    };

    void Start();
    void Skip();
    void Reset();
    void BuildBoxesAndGrids();
    void ResetBoxes();

    void Step(float dt, const Pointer& pointer);
    void HandlePick(const Pointer& pointer);
    void Take(SBox& box, const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    void Drop(const Pointer& pointer);
    const SCell* FindCellNear(const kvtmath::Vec3& place) const;
    const SCell* FindCellUnder(const Pointer& pointer) const;
    bool TryPlaceBox(const SCell* cell);
    void FlyToRest();
    void UpdateBoxMove(float dt);
    void UpdateGlow(float dt);
    void UpdateSkip(float dt);
    void Win();

    void RenderCupboard(SBackObject& entry, int stage);
    void RenderCart() const;

    std::array<SStage, 2> Stages;
    int Stage = 0;
    Carry Hand{{.Threshold = 5, .Latched = false, .Cancel = CarryRule::Clicked, .Shift = {-40, 0, 40}}};
    SBox* Carried = nullptr; // also while it flies to its place
    SBox* Hovered = nullptr;
    bool Detour = false; // the carried box flies to a finger's tap that was refused, and then back
    bool Skipping = false, Won = false;
};
