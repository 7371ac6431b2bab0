#pragma once

#include <string>

// Tells why there is no game, on the error stream and in a box of the desktop: whoever starts it by a double click sees
// no terminal. Comes back when the player has closed the box.
void ShowStartProblem(const std::wstring& title, const std::wstring& problem);
