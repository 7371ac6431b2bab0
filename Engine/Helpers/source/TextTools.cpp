#include "Helpers/source/TextTools.h"

#include "Tavo/Core/TextManager.h"

#include <cmath>

void FetchText(std::wstring& text, const kvtgame::SInitInfoKeyText& key)
{
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    if (texts && !key.NameText.empty())
    {
        text = texts->GetText(key);
    }
}

void SplitString(const std::wstring& text, const std::wstring& separators, std::vector<std::wstring>& words)
{
    std::vector<std::wstring> found; // `text` may be one of the old words
    size_t begin = text.find_first_not_of(separators);
    while (begin != std::wstring::npos)
    {
        const size_t end = text.find_first_of(separators, begin);
        found.push_back(text.substr(begin, end - begin));
        begin = text.find_first_not_of(separators, end);
    }
    words = std::move(found);
}

int RoundFloat(float value)
{
    return int(value < 0 ? std::floor(double(value) + 0.5) : std::ceil(double(value) - 0.5));
}
