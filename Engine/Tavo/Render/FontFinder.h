#pragma once

#include <compare>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace kvtgame {

struct SFontFace
{
    std::filesystem::path File; // empty: there is no font at all
    int Index = 0;
    auto operator<=>(const SFontFace&) const = default;
};

// Knows the fonts of the game and of the system: FontFinder.linux.cpp and FontFinder.windows.cpp.
class CFontFinder
{
public:
    CFontFinder();
    ~CFontFinder();

    void SetOwnFonts(const std::vector<std::filesystem::path>& files);

    // The nearest one to this family and style that can write the letters, if there is one that can.
    SFontFace Find(const std::wstring& family, bool bold, bool italic, const std::wstring& letters) const;

private:
    struct SKnown;
    std::unique_ptr<SKnown> Known;
};

}
