#include "Tavo/Render/LiningFigures.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include <harfbuzz/hb.h>

namespace kvtgame {
namespace {

template <auto Destroy> struct SDestroy
{
    void operator()(auto* object) const { Destroy(object); }
};
using CBlob = std::unique_ptr<hb_blob_t, SDestroy<hb_blob_destroy>>;
using CFace = std::unique_ptr<hb_face_t, SDestroy<hb_face_destroy>>;
using CFont = std::unique_ptr<hb_font_t, SDestroy<hb_font_destroy>>;
using CBuffer = std::unique_ptr<hb_buffer_t, SDestroy<hb_buffer_destroy>>;
using CSet = std::unique_ptr<hb_set_t, SDestroy<hb_set_destroy>>;

constexpr hb_tag_t LetterTable = HB_TAG('c', 'm', 'a', 'p');
constexpr std::string_view Digits = "0123456789";

using CFigures = std::array<hb_codepoint_t, Digits.size()>; // glyphs

std::optional<CFigures> FindLiningFigures(hb_font_t* font)
{
    const CBuffer text(hb_buffer_create());
    hb_buffer_add_utf8(text.get(), Digits.data(), int(Digits.size()), 0, int(Digits.size()));
    hb_buffer_guess_segment_properties(text.get());
    const hb_feature_t lining{HB_TAG('l', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    hb_shape(font, text.get(), &lining, 1);

    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(text.get(), &count);
    hb_codepoint_t usual = 0;
    if (count != Digits.size() || !hb_font_get_nominal_glyph(font, '1', &usual) || glyphs[1].codepoint == usual)
    {
        return {};
    }
    CFigures figures;
    std::ranges::transform(std::span(glyphs, count), figures.begin(), &hb_glyph_info_t::codepoint);
    return figures;
}

void Append(std::vector<char>& table, uint32_t value, int bytes = 4) // big-endian
{
    while (bytes-- > 0)
    {
        table.push_back(char(value >> (8 * bytes)));
    }
}

// Which glyph writes which letter, one by one.
std::vector<char> MakeLetterTable(hb_font_t* font, const CFigures& figures)
{
    constexpr uint32_t headerSize = 12, listSize = 16, entrySize = 12;
    const CSet letters(hb_set_create());
    hb_face_collect_unicodes(hb_font_get_face(font), letters.get());
    const uint32_t count = hb_set_get_population(letters.get());

    std::vector<char> table;
    Append(table, 0, 2); // version
    Append(table, 1, 2); // lists
    Append(table, 3, 2); // for Unicode ...
    Append(table, 10, 2);
    Append(table, headerSize);
    Append(table, 12, 2); // format
    Append(table, 0, 2);
    Append(table, listSize + entrySize * count);
    Append(table, 0); // language
    Append(table, count);
    for (hb_codepoint_t letter = HB_SET_VALUE_INVALID; hb_set_next(letters.get(), &letter);)
    {
        const size_t digit = Digits.find(char(letter));
        hb_codepoint_t glyph = 0;
        hb_font_get_nominal_glyph(font, letter, &glyph);
        Append(table, letter); // first and last of its entry
        Append(table, letter);
        Append(table, letter < 128 && digit != Digits.npos ? figures[digit] : glyph);
    }
    return table;
}

}

std::vector<char> MakeFiguresLining(std::span<const char> bytes)
{
    const CBlob file(hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr));
    if (hb_face_count(file.get()) != 1) // none, or a collection
    {
        return {};
    }
    const CFace face(hb_face_create(file.get(), 0));
    const CFont font(hb_font_create(face.get()));
    const std::optional<CFigures> figures = FindLiningFigures(font.get());
    if (!figures)
    {
        return {};
    }

    const std::vector<char> letters = MakeLetterTable(font.get(), *figures);
    const CFace made(hb_face_builder_create());
    std::array<hb_tag_t, 64> tags;
    unsigned count = tags.size();
    hb_face_get_table_tags(face.get(), 0, &count, tags.data());
    for (const hb_tag_t tag : std::span(tags).first(count))
    {
        const CBlob table(tag == LetterTable ? hb_blob_create(letters.data(), unsigned(letters.size()),
                                                              HB_MEMORY_MODE_READONLY, nullptr, nullptr)
                                             : hb_face_reference_table(face.get(), tag));
        hb_face_builder_add_table(made.get(), tag, table.get());
    }
    const CBlob result(hb_face_reference_blob(made.get()));
    unsigned size = 0;
    const char* data = hb_blob_get_data(result.get(), &size);
    return {data, data + size};
}

}
