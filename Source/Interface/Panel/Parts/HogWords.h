#pragma once

#include "Interface/Panel/Parts/PanelTools.h"
#include "Tavo/Gui/GUILabel.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

struct SHogWordSlot;

// The word list of a hidden-object scene. The episode says which word stands on which line; the list shows them, fades
// new ones in and colours those whose things are still hidden behind something.
class CHogWords
{
public:
    using SColor = std::array<float, 4>; // red, green, blue, alpha
    static constexpr size_t LineCount = 15;

    struct SHogWord
    {
        std::unique_ptr<kvtgame::CGUILabel> Label; // null: the form has no template
        std::wstring Text;
        std::wstring Key;     // hit mesh of its first thing
        std::vector<int> Ids; // pieces still to find; none: the line is empty
        bool Covered = false; // what it names is still behind or inside something, or in parts
        float Fade = 0;       // seconds; it appears from 0 to 1
    };

    void Load(const kvtgame::CGUIBaseObject& form, const SColor& color, const SColor& colorComplex);
    void Clear();
    void Fill(Str scene, std::span<const SHogWordSlot> words);
    const SHogWord* TakeFound(int id); // the word that asked for this piece; null: none does
    const std::array<SHogWord, LineCount>& GetLines() const { return Lines; }

    void Update(float dt, const CBaseEpisod* episode, bool besideItems = false);
    void Render(float slideOffset) const;
    // The first four, on the tray. They stand in its middle, and make room as soon as things lie there too.
    void RenderBesideItems(float slideOffset, float alpha) const;

private:
    static void ShowWord(SHogWord& line);
    static void RenderWord(const SHogWord& line, const kvtmath::Vec3& shift, float alpha);
    void PlaceLines();

    std::array<SHogWord, LineCount> Lines;
    std::array<kvtmath::Vec3, LineCount> Places; // on the full slate
    float Aside = 0;                             // 1: they have made room
    SColor WordColor{}, WordColorComplex{};
};
