#pragma once

#include "Logic/LogicDefine.h"

// What the player windows do to the players. List, TempPlayer, the name that the next start begins with and the main
// menu's greeting always change together.

bool ChoosePlayer(Str name); // false: there is none of this name, and nothing has changed
void CreatePlayer(Str name); // becomes the current one, with the options in use; the name must be free
void DeletePlayer(Str name); // when it was the current one, there is none afterwards
