#pragma once

#include "Tavo/Render/FontFinder.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include <SDL_ttf.h>

namespace kvtgame {

// One name of the language's font list. Forms speak only of these names.
struct SFontEntry
{
    std::wstring Name;
    std::wstring Family = L"serif";
    float Size = 24; // units
    uint32_t Color = 0xFFFFFFFF;
    bool Bold = false, Italic = false;
};

// The fonts of the current language: "Fonts.xml" names families. Their files come with the game, in "Data\Fonts", or
// are the system's. Where a family is missing, or has not all the letters of a text, the nearest one serves.
class CFonts
{
public:
    static float LimitSize(float pixels); // sizes come from files

    static CFonts& Get();
    ~CFonts();

    const SFontEntry& Find(const std::wstring& name); // an unknown one is "text"

    // For the given size in pixels; null only when the system has no font at all. `letters`: what it must be able to
    // write, if there is one that can. Fonts that are long out of use are closed: keep none beyond the work at hand.
    TTF_Font* Open(const SFontEntry& entry, float pixels, const std::wstring& letters = L"");

private:
    struct SOpenFont
    {
        TTF_Font* Font = nullptr;
        uint64_t LastUse = 0;
    };

    class CFile;

    CFonts();
    void CloseOldest();
    void FollowLanguage();
    void AddOwnFonts();
    SFontFace FindFace(const SFontEntry& entry, const std::wstring& letters);

    CFontFinder Finder;
    std::filesystem::path ListPath;
    std::vector<SFontEntry> Entries; // never empty
    std::unordered_set<std::wstring> Unknown;
    std::map<std::pair<std::wstring, int>, SFontFace> Faces;       // by family and letters, and style
    std::map<std::filesystem::path, std::unique_ptr<CFile>> Files; // by path; they outlive the fonts made of them
    std::map<std::pair<SFontFace, int>, SOpenFont> Fonts;          // by 1/64 pixel
    uint64_t Uses = 0;
};

}
