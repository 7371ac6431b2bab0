#include "Tavo/Render/TextPicture.h"

#include "Tavo/Core/Letters.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Render/Fonts.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include <SDL_ttf.h>

namespace kvtgame {
namespace {

constexpr int MaxPictureWidth = 8192;    // pixels; longer lines are cut off
constexpr float LeastLineHeight = 1.15f; // of the font's size; some fonts ask for no room between their lines at all
constexpr const wchar_t* ListMarker = L"•\u00A0";

// A piece of a line in one font: what the first one cannot write comes from another.
struct SRun
{
    TTF_Font* Font;
    std::u32string Letters;

    std::string GetText() const { return kvt::ToUtf8(kvt::FromLetters(Letters)); }
    int GetAscent() const // from the top of its picture to the line on which the letters stand
    {
        int ascent = TTF_FontAscent(Font);
        for (const char32_t letter : Letters)
        {
            int top = 0;
            TTF_GlyphMetrics32(Font, letter, nullptr, nullptr, nullptr, &top, nullptr);
            ascent = std::max(ascent, top);
        }
        return ascent;
    }
};

class CLineWriter
{
public:
    CLineWriter(const std::wstring& text, const SFontStyle& style, float scale)
    {
        SFontEntry entry = CFonts::Get().Find(style.Font);
        entry.Size = style.Size > 0 ? style.Size : entry.Size;
        Pixels = CFonts::LimitSize(entry.Size * scale);
        Main = Other = CFonts::Get().Open(entry, Pixels);
        std::u32string missing = kvt::ToLetters(text);
        std::erase_if(missing, [this](char32_t c) { return HasLetter(c); });
        std::ranges::sort(missing);
        missing.erase(std::unique(missing.begin(), missing.end()), missing.end());
        if (!missing.empty())
        {
            Other = CFonts::Get().Open(entry, Pixels, kvt::FromLetters(missing));
        }
        if (IsReady() && style.Align == 0 && text.starts_with(ListMarker))
        {
            ListIndent = GetWidth(ListMarker);
        }
    }

    bool IsReady() const { return Main && Other; }
    int GetLineHeight() const { return std::max(TTF_FontLineSkip(Main), int(std::lround(Pixels * LeastLineHeight))); }
    int GetOverhang() const { return int(Pixels / 4); } // accents and tails reach beyond what fonts call their height

    int GetWidth(const std::wstring& line) const
    {
        int sum = GetIndent(line);
        for (const SRun& run : Split(line))
        {
            int width = 0;
            TTF_SizeUTF8(run.Font, run.GetText().c_str(), &width, nullptr);
            sum += width;
        }
        return sum;
    }

    // White letters into a picture of the given width; `top` and `left` are the corner of the line.
    void Draw(const std::wstring& line, std::span<uint32_t> picture, int width, int top, int left) const
    {
        left += GetIndent(line);
        const int baseLine = top + (GetLineHeight() - TTF_FontLineSkip(Main)) / 2 + TTF_FontAscent(Main);
        for (const SRun& run : Split(line))
        {
            const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> letters(
                TTF_RenderUTF8_Blended(run.Font, run.GetText().c_str(), {255, 255, 255, 255}), SDL_FreeSurface);
            if (!letters)
            {
                continue;
            }
            const int drop = baseLine - run.GetAscent();
            for (int y = std::max(-drop, 0); y < letters->h; ++y)
            {
                const auto* from = reinterpret_cast<const uint32_t*>(static_cast<const char*>(letters->pixels) +
                                                                     ptrdiff_t(y) * letters->pitch);
                const size_t row = size_t(drop + y) * size_t(width);
                for (int x = left; x < std::min(left + letters->w, width) && row < picture.size(); ++x)
                {
                    uint32_t& pixel = picture[row + size_t(x)];
                    pixel = std::max(pixel, from[x - left]); // lines may reach into one another
                }
            }
            left += letters->w;
        }
    }

private:
    int GetIndent(const std::wstring& line) const { return line.starts_with(ListMarker) ? 0 : ListIndent; }

    bool HasLetter(char32_t c) const { return c < U' ' || !Main || TTF_GlyphIsProvided32(Main, c); }

    std::vector<SRun> Split(const std::wstring& line) const
    {
        std::vector<SRun> runs;
        for (const char32_t letter : kvt::ToLetters(line))
        {
            TTF_Font* font = HasLetter(letter) ? Main : Other;
            if (runs.empty() || runs.back().Font != font)
            {
                runs.push_back({font, {}});
            }
            runs.back().Letters += letter;
        }
        return runs;
    }

    float Pixels = 0;   // the size of the letters
    int ListIndent = 0; // the further lines of a step begin under its first word
    TTF_Font* Main = nullptr;
    TTF_Font* Other = nullptr;
};

// The lines of one paragraph. They break at blanks, and inside a word only when it alone is too long.
std::vector<std::wstring> BreakLines(const std::wstring& paragraph, float maxLength, const CLineWriter& writer)
{
    const auto fits = [&](const std::wstring& line) { return float(writer.GetWidth(line)) <= maxLength; };
    if (maxLength <= 0 || fits(paragraph))
    {
        return {paragraph};
    }
    std::vector<std::wstring> lines;
    std::wstring line;
    for (size_t start = 0; start < paragraph.size();)
    {
        const size_t end = std::min(paragraph.find(L' ', start), paragraph.size());
        std::wstring word = paragraph.substr(start, end - start);
        start = end + 1;
        if (!line.empty() && fits(line + L' ' + word))
        {
            line += L' ' + word;
            continue;
        }
        if (!line.empty())
        {
            lines.push_back(line);
        }
        for (std::u32string rest = kvt::ToLetters(word); rest.size() > 1 && !fits(word); word = kvt::FromLetters(rest))
        {
            size_t length = rest.size() - 1;
            while (length > 1 && !fits(kvt::FromLetters(rest.substr(0, length))))
            {
                --length;
            }
            lines.push_back(kvt::FromLetters(rest.substr(0, length)));
            rest.erase(0, length);
        }
        line = word;
    }
    lines.push_back(line);
    return lines;
}

// As many lines, but about equally long: below centred lines no single word is left over.
std::vector<std::wstring> BreakEvenly(const std::wstring& paragraph, float maxLength, const CLineWriter& writer)
{
    constexpr int steps = 5; // halve the search each time
    std::vector<std::wstring> lines = BreakLines(paragraph, maxLength, writer);
    if (lines.size() > 1)
    {
        float tooShort = maxLength / 2, enough = maxLength;
        for (int step = 0; step < steps; ++step)
        {
            const float length = (tooShort + enough) / 2;
            std::vector<std::wstring> shorter = BreakLines(paragraph, length, writer);
            if (shorter.size() > lines.size())
            {
                tooShort = length;
                continue;
            }
            enough = length;
            lines = std::move(shorter);
        }
    }
    return lines;
}

uint32_t Multiply(uint32_t a, uint32_t b)
{
    uint32_t product = 0;
    for (int shift = 0; shift < 32; shift += 8)
    {
        product |= (((a >> shift & 0xFF) * (b >> shift & 0xFF) + 127) / 255) << shift;
    }
    return product;
}

}

void CTextPicture::SetText(const std::wstring& text, const SFontStyle& style, float maxLength)
{
    if (text == Text && style == Style && maxLength == MaxLength && !Lines.empty())
    {
        return;
    }
    Text = text;
    Style = style;
    MaxLength = maxLength;
    Lines.clear();
    Size = {};
    PictureScale = 0;
    const CLineWriter writer(text, style, 1);
    if (text.empty() || !writer.IsReady())
    {
        return;
    }
    const bool isCentred = style.Align == 1;
    for (size_t start = 0; start <= text.size();)
    {
        const size_t end = std::min(text.find(L'\n', start), text.size());
        std::ranges::move((isCentred ? BreakEvenly : BreakLines)(text.substr(start, end - start), maxLength, writer),
                          std::back_inserter(Lines));
        start = end + 1;
    }
    for (const std::wstring& line : Lines)
    {
        Size.x = std::max(Size.x, float(writer.GetWidth(line)));
    }
    Size.z = float(writer.GetLineHeight()) * float(Lines.size());
}

void CTextPicture::Render(const kvtmath::Mat4& world, uint32_t argb) const
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || Lines.empty())
    {
        return;
    }
    const float scale = render->GetPixelScale();
    if (PictureScale != scale)
    {
        Rasterise(scale);
    }
    const float width = float(PictureWidth) / scale, height = float(PictureHeight) / scale;
    const float left = -width * float(Style.Align) / 2, top = Size.z / 2 + float(PictureOverhang) / scale;
    const uint32_t own = Style.Color ? Style.Color : CFonts::Get().Find(Style.Font).Color;
    const uint32_t color = Multiply(own, argb);
    const kvtcore::SVertex corners[] = {{{left, 0, top}, color, 0, 0},
                                        {{left + width, 0, top}, color, 1, 0},
                                        {{left + width, 0, top - height}, color, 1, 1},
                                        {{left, 0, top - height}, color, 0, 1}};
    const kvtcore::SVertex quad[] = {corners[0], corners[1], corners[2], corners[0], corners[2], corners[3]};
    render->SetWorldMatrix(render->AlignToPixels(world, corners[0].Place));
    render->DrawText(Text, Picture, quad);
}

void CTextPicture::Rasterise(float scale) const
{
    const CLineWriter writer(Text, Style, scale);
    PictureScale = scale;
    if (!writer.IsReady())
    {
        return; // the picture of the scale before serves, if there is one
    }
    PictureWidth = 1;
    for (const std::wstring& line : Lines)
    {
        PictureWidth = std::clamp(writer.GetWidth(line), PictureWidth, MaxPictureWidth);
    }
    const int lineHeight = writer.GetLineHeight();
    PictureOverhang = writer.GetOverhang();
    PictureHeight = lineHeight * int(Lines.size()) + 2 * PictureOverhang;
    std::vector<uint32_t> pixels(size_t(PictureWidth) * size_t(PictureHeight));
    for (size_t i = 0; i < Lines.size(); ++i)
    {
        const int free = std::max(PictureWidth - writer.GetWidth(Lines[i]), 0);
        writer.Draw(Lines[i], pixels, PictureWidth, PictureOverhang + int(i) * lineHeight, free * Style.Align / 2);
    }
    Picture.Release(); // copies of this text go on showing the old one
    Picture.SetPixels(pixels, PictureWidth, PictureHeight);
}

}
