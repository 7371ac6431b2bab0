#pragma once

#include "Logic/LogicDefine.h"

namespace kvtgame {
class CGManagerAmbientSound;
class CGManagerSound;
}

// Sounds that scripts start. Scenes and the episode read such records alike, and play them on managers of their own.

void AddSoundOf(const SBackAction& action, kvtgame::CGManagerSound& manager);
void AddAmbientOf(const SBackAction& action, kvtgame::CGManagerAmbientSound& manager);

bool PlaySteps(); // to the next scene; false: the game has no such sound
