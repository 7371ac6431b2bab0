#include "Levels/4-StormOnLoan/OldHundred.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/Lampa.h"
#include "Objects/source/MaxAnim2.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <span>

using kvtmath::Degree;
using kvtmath::Vec3;

namespace {

constexpr const wchar_t* SceneryKinds[] = {L"S_Fond", L"S_Level", L"A_Grass", L"A_Br"};

constexpr const wchar_t* RottenNames[] = {L"A_BranchLevel02Break01", L"A_BranchLevel02Break02",
                                          L"A_BranchLevel03Break01"};
constexpr float BranchFall = 1000, BranchTurn = -60 * Degree;
constexpr int LeafNumbers[] = {6, 10}, FlowerNumbers[] = {18, 14, 11, 8, 6};

constexpr int PlayAndStay = 2;

// Whatever of the tree the scene's file names, from back to front.
std::vector<SPiece> FindScenery(const CBaseBack& scene)
{
    std::vector<SPiece> scenery;
    for (int i = 0; i < int(scene.GetEntryCount()); i++)
    {
        const SBackObject& entry = *scene.GetEntry(i);
        const auto begins = [&](const wchar_t* kind) { return entry.NameModel.starts_with(kind); };
        if (dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get()) && std::ranges::any_of(SceneryKinds, begins) &&
            !std::ranges::count(RottenNames, entry.NameModel))
        {
            scenery.push_back({Model(scene, entry.NameModel.c_str())});
        }
    }
    return scenery;
}

std::vector<CMaxAnim2*> FindPlayers(const CBaseBack& scene, const wchar_t* pattern, std::span<const int> numbers)
{
    std::vector<CMaxAnim2*> players;
    for (const int number : numbers)
    {
        players.push_back(Effect<CMaxAnim2>(scene, pattern, number));
    }
    std::erase(players, nullptr);
    return players;
}

}

COldHundred::COldHundred(const CBaseBack& scene)
    : Scenery(FindScenery(scene)), Leaves(FindPlayers(scene, L"A_BranchLevel04_06leaf%.2i", LeafNumbers)),
      Flowers(FindPlayers(scene, L"A_BranchLevel04_Flower%.2i", FlowerNumbers)),
      Sickle(Effect<CMaxAnim2>(scene, L"A_Serp")), Flames(Effect<CLampa>(scene, L"A_Flames"))
{
    for (int i = 0; i < std::ssize(Zones); i++)
    {
        Zones[i] = {{Model(scene, L"A_ActiveZone%.2i", i + 1)}, Mesh(scene, L"T_B33mgActiveZone%.2i", i + 1)};
        Zones[i].GoHome();
    }
    std::ranges::transform(RottenNames, RottenBranches.begin(),
                           [&](const wchar_t* name) { return SPiece{Model(scene, name)}; });
}

std::vector<CMaxAnim2*> COldHundred::GetPlayers() const
{
    std::vector<CMaxAnim2*> players = Leaves;
    players.insert(players.end(), Flowers.begin(), Flowers.end());
    if (Sickle)
    {
        players.push_back(Sickle);
    }
    return players;
}

void COldHundred::Update(float dt, bool beginsCut)
{
    for (CMaxAnim2* player : GetPlayers())
    {
        if (beginsCut)
        {
            player->PlayMode(PlayAndStay);
        }
        player->Update(dt, nullptr);
    }
    UpdateAll(dt, Flames);
}

void COldHundred::Place(float height, const std::array<float, TreeClimb::ZoneCount>& fallen) const
{
    const Vec3 down{0, 0, -height};
    for (const SPiece& piece : Scenery)
    {
        ShiftAll(down, piece.Object);
    }
    for (CMaxAnim2* player : GetPlayers())
    {
        ShiftAll(down, player);
    }
    ShiftAll(down, Flames);
    for (int i = 0; i < std::ssize(Zones); i++)
    {
        ShiftAll(down, Zones[i].Object, Zones[i].HitMesh);
        Zones[i].SetAlpha(1 - fallen[i]);
    }
    for (int i = 0; i < std::ssize(RottenBranches); i++)
    {
        const float part = fallen[TreeClimb::RottenZones[i]];
        ShiftAll(down - Vec3{0, 0, BranchFall * part}, RottenBranches[i].Object);
        RottenBranches[i].SetAngleAxisY(BranchTurn * part);
        RottenBranches[i].SetAlpha(part < 1);
    }
}

void COldHundred::Render(int cut) const
{
    std::ranges::for_each(Scenery, &SPiece::Render);
    RenderAll(Flames);
    for (CMaxAnim2* player : GetPlayers())
    {
        if (player == Sickle ? cut == ZoneActive : cut != ZoneDone || std::ranges::count(Leaves, player))
        {
            player->Render();
        }
    }
    std::ranges::for_each(Zones, &SOverlayPiece::Render);
    std::ranges::for_each(RottenBranches, &SPiece::Render); // they cover their zones
}
