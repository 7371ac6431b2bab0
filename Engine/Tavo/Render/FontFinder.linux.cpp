#include "Tavo/Render/FontFinder.h"
#include "Tavo/Core/Letters.h"
#include "Tavo/Core/Text.h"

#include <fontconfig/fontconfig.h>

namespace kvtgame {

struct CFontFinder::SKnown
{
    FcConfig* Fonts = FcInitLoadConfigAndFonts(); // the system's, and the game's own
};

CFontFinder::CFontFinder() : Known(std::make_unique<SKnown>()) {}

CFontFinder::~CFontFinder()
{
    if (Known->Fonts)
    {
        FcConfigDestroy(Known->Fonts); // never FcFini: under Wayland the window's frame still uses the library
    }
}

void CFontFinder::SetOwnFonts(const std::vector<std::filesystem::path>& files)
{
    FcConfigAppFontClear(Known->Fonts);
    for (const std::filesystem::path& file : files)
    {
        FcConfigAppFontAddFile(Known->Fonts, reinterpret_cast<const FcChar8*>(file.c_str()));
    }
}

SFontFace CFontFinder::Find(const std::wstring& family, bool bold, bool italic, const std::wstring& letters) const
{
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> pattern(FcPatternCreate(), FcPatternDestroy);
    const std::string name = kvt::ToUtf8(family);
    FcPatternAddString(pattern.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(name.c_str()));
    FcPatternAddInteger(pattern.get(), FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcPatternAddInteger(pattern.get(), FC_SLANT, italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
    FcPatternAddBool(pattern.get(), FC_SCALABLE, FcTrue);
    if (!letters.empty())
    {
        const std::unique_ptr<FcCharSet, decltype(&FcCharSetDestroy)> set(FcCharSetCreate(), FcCharSetDestroy);
        for (const char32_t letter : kvt::ToLetters(letters))
        {
            FcCharSetAddChar(set.get(), letter);
        }
        FcPatternAddCharSet(pattern.get(), FC_CHARSET, set.get());
    }
    FcConfigSubstitute(Known->Fonts, pattern.get(), FcMatchPattern);
    FcDefaultSubstitute(pattern.get());
    FcResult result = FcResultNoMatch;
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> match(
        FcFontMatch(Known->Fonts, pattern.get(), &result), FcPatternDestroy);
    SFontFace face;
    FcChar8* file = nullptr;
    if (match && FcPatternGetString(match.get(), FC_FILE, 0, &file) == FcResultMatch)
    {
        face.File = reinterpret_cast<const char*>(file);
        FcPatternGetInteger(match.get(), FC_INDEX, 0, &face.Index);
    }
    return face;
}

}
