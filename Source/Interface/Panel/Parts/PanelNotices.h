#pragma once

#include "Interface/Panel/Parts/PanelTools.h"

class CPredmetMenu;

// The notices that slide in over a scene (tasks, collections, fidgets, pages of the book, parts of the Engine) have no
// driver of their own: the game panel looks after them all at once, through these, whatever its mode. They wait behind
// map and diary, and a slip that has not begun also until the player has looked at a new item. Each may be missing.
namespace PanelNotices {

void Reset(); // a new scene starts
void Update(float dt, Cursor cursor, const CPredmetMenu& newItem);
bool IsCursorOver(Cursor cursor);
std::vector<kvtmath::AABBox3> GetAreas(); // of those on show, in the view
void Render();

}
