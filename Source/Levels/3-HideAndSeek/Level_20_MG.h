#pragma once

#include "Levels/3-HideAndSeek/Cupboard.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The customs cart: its crates are carried into a cupboard, and then its parcels into a second one. Each cupboard is
// done when no gap is left in it.
class CLevel_20_MG : public CLevelPuzzle
{
public:
    CLevel_20_MG();

private:
    struct SBox : CFlyingPiece // its home is where the drawing has it: in the cupboard
    {
        static constexpr float CartScale = 0.5f;

        kvtgame::CStaticObject3D* Shadow = nullptr; // goes along, but the scene draws it
        Cupboard::SSize Size{};
        kvtmath::Vec3 OnCart;
        kvtmath::Vec3 Rest;    // where it lies or flies to
        Cupboard::Cells Cells; // what it takes there: none on the cart
        float Scale = 1;
        const wchar_t* Voice = nullptr; // a sound, if what is in it minds being lifted

        void SetScale(float scale);
        void SetScaleOnCart(float scale); // about its middle, so that the pointer stays where it points
    };
    struct SCell
    {
        Cupboard::SPlace Place;
        kvtgame::CTriangleObject3D* HitMesh;
    };
    struct SStage
    {
        SPiece Lines; // of its cells
        Cupboard Room;
        std::vector<SCell> Grid; // from the highest row down: of two cells that are equally near, the last is meant
        std::vector<SBox> Boxes;
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    bool IsActive() const override;

    void BuildStage(int number);

    void Reach(const Pointer& pointer);
    void Take(const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    void Drop(const Pointer& pointer);
    const SCell* FindCellNear(const kvtmath::Vec3& place) const;
    const SCell* FindCellUnder(const Pointer& pointer) const;
    bool FindRoom(SBox& box, const SCell* cell) const;

    bool IsInTheAir(const SBox& box) const { return &box == Current || (box.IsFlying() && !IsOver()); }
    void DrawCupboard(int stage) const;
    void DrawCart() const;

    std::array<SStage, 2> Stages;
    int Stage = 0;
    SBox* Current = nullptr; // hovered or carried
    Carry Hand{{.Threshold = 5, .Latched = false, .Cancel = CarryRule::Clicked, .Shift = {-40, 0, 40}}};
};
