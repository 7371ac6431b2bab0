#pragma once

#include "Levels/4-StormOnLoan/TreeClimb.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

class CLampa;
class CMaxAnim2;

// The picture of the tree: trunk, branches and, at the top, the sleepwort with the sickle that cuts it. It sinks as the
// view follows the climber.
class COldHundred
{
public:
    COldHundred() = default;
    explicit COldHundred(const CBaseBack& scene);

    void Update(float dt, bool beginsCut);
    void Place(float height, const std::array<float, TreeClimb::ZoneCount>& fallen) const; // 1: a branch is gone
    void Render(int cut) const; // active: the sickle is at work, done: the sleepwort is gone

    const SOverlayPiece& GetZone(int zone) const { return Zones[zone]; }

private:
    std::vector<CMaxAnim2*> GetPlayers() const; // leaves, flowers and sickle

    std::array<SOverlayPiece, TreeClimb::ZoneCount> Zones;
    std::array<SPiece, std::size(TreeClimb::RottenZones)> RottenBranches;
    std::vector<SPiece> Scenery;
    std::vector<CMaxAnim2*> Leaves, Flowers;
    CMaxAnim2* Sickle = nullptr;
    CLampa* Flames = nullptr; // of the candles at its foot
};
