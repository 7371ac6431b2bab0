#include "Tavo/Render/FontFinder.h"
#include "Tavo/Core/Letters.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include <SDL_ttf.h>

namespace kvtgame {
namespace {

// Together they write the letters of nearly all players. Of those that can, the first one serves.
constexpr const wchar_t* SystemFonts[] = {
    L"georgia.ttf", L"segoeui.ttf",  L"seguisym.ttf", L"seguiemj.ttf", L"msyh.ttc",  L"msgothic.ttc", L"malgun.ttf",
    L"Nirmala.ttf", L"LeelawUI.ttf", L"ebrima.ttf",   L"times.ttf",    L"arial.ttf", L"tahoma.ttf"};

}

struct CFontFinder::SKnown
{
    std::vector<std::filesystem::path> Own, System;
};

CFontFinder::CFontFinder() : Known(std::make_unique<SKnown>())
{
    const wchar_t* windows = _wgetenv(L"SystemRoot");
    for (const wchar_t* name : SystemFonts)
    {
        Known->System.push_back(std::filesystem::path(windows ? windows : L"C:\\Windows") / L"Fonts" / name);
    }
}

CFontFinder::~CFontFinder() = default;

void CFontFinder::SetOwnFonts(const std::vector<std::filesystem::path>& files)
{
    Known->Own = files;
}

SFontFace CFontFinder::Find(const std::wstring& family, bool bold, bool italic, const std::wstring& letters) const
{
    const std::u32string wanted = kvt::ToLetters(letters);
    const int style = (bold ? TTF_STYLE_BOLD : 0) | (italic ? TTF_STYLE_ITALIC : 0);
    SFontFace nearest;
    std::tuple<ptrdiff_t, bool, bool> most;
    for (const auto* files : {&Known->Own, &Known->System})
    {
        for (const std::filesystem::path& file : *files)
        {
            const std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)> font(
                TTF_OpenFont(kvt::ToUtf8(kvt::FromPath(file)).c_str(), 16), TTF_CloseFont);
            if (!font)
            {
                continue;
            }
            const char* name = TTF_FontFaceFamilyName(font.get());
            const std::tuple likeness(
                std::ranges::count_if(wanted, [&](char32_t c) { return TTF_GlyphIsProvided32(font.get(), c) != 0; }),
                name && kvt::EqualNoCase(kvt::FromUtf8(name), family), TTF_GetFontStyle(font.get()) == style);
            if (nearest.File.empty() || likeness > most)
            {
                nearest.File = file;
                most = likeness;
            }
        }
        if (!nearest.File.empty() && std::get<0>(most) == std::ssize(wanted))
        {
            break; // the system's are only for letters that ours have not
        }
    }
    return nearest;
}

}
