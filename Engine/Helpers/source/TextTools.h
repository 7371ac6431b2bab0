#pragma once

#include <string>
#include <vector>

namespace kvtgame {
struct SInitInfoKeyText;
}

// What the current language says for the key. An empty one leaves the text as it is.
void FetchText(std::wstring& text, const kvtgame::SInitInfoKeyText& key);

// The pieces between any of the separators, in order, without empty ones. What `words` held before is gone.
void SplitString(const std::wstring& text, const std::wstring& separators, std::vector<std::wstring>& words);

int RoundFloat(float value); // to the nearest whole number, halves towards zero
