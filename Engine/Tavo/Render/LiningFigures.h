#pragma once

#include <span>
#include <vector>

namespace kvtgame {

// The bytes of a font, changed so that its digits stand as tall as its capitals. The old-style ones of many a book face
// read as letters: "1/10" as "I/IO". Empty: it has no others, or needs none.
std::vector<char> MakeFiguresLining(std::span<const char> font);

}
