#include "Levels/3-HideAndSeek/Level_20_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <span>

using kvtmath::Vec3;

namespace {

struct SLoad // a box, and its place on the cart
{
    float X, Z;
    Cupboard::SSize Size;
};

constexpr SLoad Crates[] = {
    {-300, 14, {2, 1}},  {-390, -140, {5, 2}}, {-390, 15, {3, 5}},  {-300, -15, {2, 4}},
    {-270, 224, {1, 5}}, {-330, 134, {2, 2}},  {-390, 164, {2, 3}}, {-390, 224, {4, 1}},
    {-330, 254, {3, 1}}, {-390, 254, {1, 1}},  {-390, 74, {1, 2}},  {-390, 194, {2, 1}},
    {-390, 284, {3, 1}}, {-360, 253, {1, 1}},  {-330, 194, {2, 2}}, {-360, 74, {4, 2}},
};
constexpr SLoad Parcels[] = {
    {-390, -50, {2, 4}}, {-270, -110, {1, 2}}, {-330, -110, {2, 2}}, {-270, -170, {1, 1}}, {-390, -170, {4, 1}},
    {-330, -80, {3, 1}}, {-330, -20, {2, 1}},  {-390, 10, {2, 2}},   {-330, -50, {2, 1}},
};
constexpr Cupboard::SShelf TallCupboard[] = {{0, 9}, {0, 9}, {0, 9}, {0, 9}, {0, 9}, {0, 9}, {2, 9}, {4, 9}, {6, 9}};
constexpr Cupboard::SShelf LowCupboard[] = {{0, 9}, {0, 7}, {0, 5}, {0, 3}, {0, 1}};

constexpr struct
{
    int Number; // in the names of its objects
    const wchar_t* Anchor;
    std::span<const Cupboard::SShelf> Shelves;
    std::span<const SLoad> Loads;
} Plans[] = {{2, L"S_Setka2", TallCupboard, Crates}, {1, L"S_Setka1", LowCupboard, Parcels}};

constexpr float TrayY = 50;

}

Vec3 CLevel_20_MG::SBox::GetPosition() const
{
    return HitMesh ? HitMesh->GetPosition3D() : Vec3{};
}

void CLevel_20_MG::SBox::SetPosition(const Vec3& place) const
{
    if (Object && HitMesh)
    {
        PlaceAll(place, Object, HitMesh, Shadow);
    }
}

void CLevel_20_MG::SBox::SetScale(float scale)
{
    Scale = scale;
    ScaleAll(scale, Object, HitMesh, Shadow);
}

void CLevel_20_MG::SBox::SetScaleOnCart(float scale)
{
    constexpr float halfCell = 30; // its place is the middle of its upper left cell
    const Vec3 middle{halfCell * float(Size.Width - 1), 0, -halfCell * float(Size.Height - 1)};
    SetScale(scale);
    SetPosition(Tray - middle * (scale - TrayScale));
}

void CLevel_20_MG::SBox::Render() const
{
    if (HitMesh)
    {
        SOverlayPiece::Render();
    }
}

// The drawing has the boxes in their solved places.
void CLevel_20_MG::BuildBoxesAndGrids()
{
    for (int i = 0; i < std::ssize(Stages); i++)
    {
        const auto& plan = Plans[i];
        SStage& stage = Stages[i] = SStage();
        stage.Anchor = plan.Anchor;
        for (const SLoad& load : plan.Loads)
        {
            SBox& box = stage.Boxes.emplace_back();
            const int number = int(stage.Boxes.size());
            box.Object = Model(*this, L"S_Box_%d_%d", plan.Number, number);
            box.Shadow = Model(*this, L"S_Shadow_%d_%d", plan.Number, number);
            box.HitMesh = Mesh(*this, L"TM_B20MG_Box_%d_%d", plan.Number, number);
            box.Size = load.Size;
            box.Tray = {load.X, TrayY, load.Z};
            box.Solution = box.GetPosition();
        }
        for (int row = 0; row < std::ssize(plan.Shelves); row++)
        {
            for (int column = plan.Shelves[row].First; column <= plan.Shelves[row].Last; column++)
            {
                const int number = int(stage.Grid.size()) + 1;
                stage.Grid.push_back({{row, column}, Mesh(*this, L"TM_B20MG_Setka%d_%.2d", plan.Number, number)});
            }
        }
    }
}

void CLevel_20_MG::ResetBoxes()
{
    Stage = 0;
    Hand.Reset();
    Carried = Hovered = nullptr;
    Detour = Skipping = false;
    for (int i = 0; i < std::ssize(Stages); i++)
    {
        Stages[i].Room = Cupboard(Plans[i].Shelves);
        for (SBox& box : Stages[i].Boxes)
        {
            box.Rest = box.Tray;
            box.Cells.reset();
            box.InTray = true;
            box.Raised = false;
            box.OverlayAmount = 0;
            box.SetPosition(box.Tray);
            box.SetScale(SBox::TrayScale);
        }
    }
}
