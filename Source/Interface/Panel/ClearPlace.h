#pragma once

#include "Cursor.h"
#include "Tavo/Math/Math.h"

#include <vector>

// Words that come up over a scene leave free what the player looks at: remarks, slips, somebody who speaks up from a
// corner. Whoever shows them names the steps by which they may leave their usual place, and chooses once: they stand
// still until they go.
namespace ClearPlace {

struct SThing // in the view
{
    kvtmath::AABBox3 Area;
    float Weight = 1; // how bad it is to hide all of it
};

// Each frame of the story, with the scene's cursor: notes what she clicks.
void Update(float dt, Cursor cursor);
// Seconds, for what has waited so long already. What was set off before the click is no answer to it: until that has
// come, there has been no click for it.
float GetTimeSinceClick(float waited);
// What new words speak of: the item whose window is open, else what she has clicked in the scene in front; outside of
// close-ups and puzzles only if that was just now. False: neither.
bool HasSubject();

// In the scene in front, if there is one: the pointer and the subject.
std::vector<SThing> FindPointed();
enum class EClicks // on the words
{
    GoThrough, // to what lies below, as with a remark
    Stay       // so nothing that can be clicked may lie there
};
// Also whatever there is to find, to use or to move, all buttons, and the other words on show.
std::vector<SThing> FindAll(EClicks clicks);

// Of these steps from its usual place the one that hides least; a short one is better than a long one, and none is
// best. Words about a subject had better cover some scenery than stand far from it.
kvtmath::Vec3 ChooseStep(const kvtmath::AABBox3& box, const std::vector<kvtmath::Vec3>& steps,
                         const std::vector<SThing>& things, const kvtmath::AABBox3* subject = nullptr);
// The way to the subject: just above it, or else below or beside it; in a close-up and over a puzzle to the nearer edge
// of the view.
kvtmath::Vec3 ChooseStepToSubject(const kvtmath::AABBox3& box);
// The shortest way into the view, with this distance from its edges.
kvtmath::Vec3 GetStepIntoView(const kvtmath::AABBox3& box, float margin = 0);

}
