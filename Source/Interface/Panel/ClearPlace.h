#pragma once

#include "Tavo/Math/Math.h"

#include <vector>

class CBaseBack;

// Words that come up over a scene leave free what the player looks at: remarks, slips, somebody who speaks up from a
// corner. Whoever shows them names the steps by which they may leave their usual place, and chooses once: they stand
// still until they go.
namespace ClearPlace {

struct SThing // in the view
{
    kvtmath::AABBox3 Area;
    float Weight = 1; // how bad it is to hide all of it
};

// The pointer, and the thing below it, which she has just clicked.
std::vector<SThing> FindPointed(const CBaseBack& scene);
// Also whatever there is to find, to use or to move, and the other words on show.
std::vector<SThing> FindAll(const CBaseBack& scene);
std::vector<SThing> FindAll(); // in the scene that is played; none: nothing

// Of these steps from its usual place the one that hides least; a short one is better than a long one, and none is
// best.
kvtmath::Vec3 ChooseStep(const kvtmath::AABBox3& box, const std::vector<kvtmath::Vec3>& steps,
                         const std::vector<SThing>& things);

}
