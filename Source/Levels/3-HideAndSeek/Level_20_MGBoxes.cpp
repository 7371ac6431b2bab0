#include "Levels/3-HideAndSeek/Level_20_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <span>

using kvtmath::Vec3;

namespace {

struct SLoad // a box, and its place on the cart
{
    float X, Z;
    Cupboard::SSize Size;
    const wchar_t* Voice = nullptr; // of what is in it
};

constexpr auto Whale = L"B20MG_Whale", Harp = L"B20MG_Harp", Clock = L"B20MG_Clock", Glass = L"B20MG_Glass",
               Mouse = L"Squeak";

constexpr SLoad Crates[] = {
    {-300, 14, {2, 1}},         {-390, -140, {5, 2}, Whale}, {-390, 15, {3, 5}, Harp},   {-300, -15, {2, 4}, Clock},
    {-270, 224, {1, 5}},        {-330, 134, {2, 2}},         {-390, 164, {2, 3}},        {-390, 224, {4, 1}},
    {-330, 254, {3, 1}, Mouse}, {-390, 254, {1, 1}},         {-390, 74, {1, 2}, Glass},  {-390, 194, {2, 1}},
    {-390, 284, {3, 1}},        {-360, 253, {1, 1}},         {-330, 194, {2, 2}, Glass}, {-360, 74, {4, 2}, Glass},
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
    std::span<const Cupboard::SShelf> Shelves;
    std::span<const SLoad> Loads;
} Plans[] = {{2, TallCupboard, Crates}, {1, LowCupboard, Parcels}};

constexpr float CartY = 50;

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
    Put(OnCart - middle * (scale - CartScale));
}

void CLevel_20_MG::BuildStage(int number)
{
    const auto& plan = Plans[number];
    SStage& stage = Stages[number] = SStage();
    stage.Room = Cupboard(plan.Shelves);
    for (const SLoad& load : plan.Loads)
    {
        const int box = int(stage.Boxes.size()) + 1;
        kvtgame::CStaticObject3D* shadow = Model(*this, L"S_Shadow_%d_%d", plan.Number, box);
        SBox& made = stage.Boxes.emplace_back(
            SBox{CFlyingPiece(Model(*this, L"S_Box_%d_%d", plan.Number, box),
                              Mesh(*this, L"TM_B20MG_Box_%d_%d", plan.Number, box), {shadow})});
        made.Shadow = shadow;
        made.Size = load.Size;
        made.Voice = load.Voice;
        made.OnCart = made.Rest = {load.X, CartY, load.Z};
        made.SetScaleOnCart(SBox::CartScale);
    }
    for (int row = 0; row < std::ssize(plan.Shelves); row++)
    {
        for (int column = plan.Shelves[row].First; column <= plan.Shelves[row].Last; column++)
        {
            const int cell = int(stage.Grid.size()) + 1;
            stage.Grid.insert(stage.Grid.begin() + column - plan.Shelves[row].First,
                              {{row, column}, Mesh(*this, L"TM_B20MG_Setka%d_%.2d", plan.Number, cell)});
        }
    }
}
