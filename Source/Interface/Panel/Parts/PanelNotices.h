#pragma once

#include "Interface/Panel/Parts/PanelTools.h"

// The notices that slide in over a scene (tasks, collections, fidgets, pages of the book, parts of the Engine) have no
// driver of their own: the game panel looks after them all at once, through these. Each of them may be missing.
namespace PanelNotices {

void Reset(); // a new scene starts
void UpdateTask(float dt, Cursor cursor);
void Update(float dt, Cursor cursor);        // the others
void UpdateFlights(float dt, Cursor cursor); // pages of the book, and what goes on while the scene fades out
bool IsCursorOver(Cursor cursor);
void Render();

}
