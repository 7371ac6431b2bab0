#pragma once

#include <string>

class CBaseEpisod;
class CBaseLevel;

// The hint's sense of direction in a game without a map: it follows the open portals from scene to scene, as their
// scripts lead. Answers the hit mesh of the portal of `start` behind which the nearest scene with something to do lies;
// empty when there is none.
std::wstring FindWayByPortals(const CBaseEpisod& episode, CBaseLevel& start);
