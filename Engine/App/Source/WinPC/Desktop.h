#pragma once

// What the desktop of each system wants of a program: Desktop.linux.cpp and Desktop.windows.cpp.

void AskForDisplay();         // before SDL looks for one
void EndInOrderWithSession(); // when the window is open: what ends it from outside also saves the game
bool PrepareMessageBox();     // false: nobody would see it
