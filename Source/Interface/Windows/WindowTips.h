#pragma once

#include "Cursor.h"
#include "Interface/Windows/HintMenu.h"

// The tips that lie over map and diary. They use the box of the scenes, which rest meanwhile.
namespace WindowTips {

void Show(Str key, const CHintMenu::SPlace& place);
// True: a tip has the mouse in this frame, and the window takes no input. A click anywhere but on the tick dismisses
// it, and beside the tip is also one for the window, as is Escape. A tip that is dismissed with its tick set is the
// last of the tutorial.
bool Update(float dt, Cursor cursor);
void Render();

}
