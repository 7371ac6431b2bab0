#pragma once

#include "Logic/LogicDefine.h"

// The loads of the great scales at the foot of the Far Light. The scene and the close-ups of the two pans each have
// one: all of them hear the names of scripts that put something in or take it out, and only the scene saves.
struct Balance37
{
    int White = 0, Black = 0; // loads of the pans
    int Tilt = 0;             // -1: the white pan is low, 0: level, 1: the black pan is low

    void Load(); // what was never saved stays as it is
    void Save() const;
    bool Apply(Str event); // false: the name changes no load
    void Settle();         // Tilt follows the loads
};
