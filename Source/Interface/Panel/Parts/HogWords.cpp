#include "Interface/Panel/Parts/HogWords.h"

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/KVTFactory.h"
#include "Tavo/Objects/PointObject3D.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float HalfColumn = 67;

// What cannot be taken yet has no hit mesh, or a list that refuses the click.
bool CanBeTaken(const CBaseEpisod* episode, Str mesh)
{
    if (!episode || !episode->FindOpenObject(mesh))
    {
        return false;
    }
    CBaseLevel* level = episode->GetLevel();
    // While one is open, its list is on the panel, not the scene's.
    CBaseRegion* closeUp = level ? level->GetCurrentRegion() : nullptr;
    CBaseBack* scene = closeUp ? static_cast<CBaseBack*>(closeUp) : level;
    return !scene || scene->RunBackAction(L"mc_" + mesh, RunType::Ask);
}

}

void CHogWords::Load(const kvtgame::CGUIBaseObject& form, const SColor& color, const SColor& colorComplex)
{
    WordColor = color;
    WordColorComplex = colorComplex;

    constexpr const wchar_t *file = L"I_Game_panel.KVTP", *name = L"MarkObjects";
    kvtgame::CPointObject3D places;
    if (!places.LoadModel(file, name, KVT_LM_GEOMETRY))
    {
        kvtcore::LogError(L"Load from %s model %s", file, name);
    }
    for (int number = 0; number < int(LineCount); ++number)
    {
        auto& label = Lines[size_t(number)].Label;
        label = kvtgame::KVTFactory::Clone(form.GetChild<kvtgame::CGUILabel>(L"LHogName"));
        if (label && number < places.GetCountPoint())
        {
            Places[size_t(number)] = places.GetPoint(number);
        }
    }
}

void CHogWords::Clear()
{
    Fill({}, {});
}

void CHogWords::Fill(Str scene, std::span<const SHogWordSlot> words)
{
    for (int slot = 1; slot <= int(LineCount); ++slot)
    {
        SHogWord& line = Lines[size_t(slot - 1)];
        const auto* word = kvt::FindIf(words, [&](const auto& w) { return w.Slot == slot && !w.ShownIds.empty(); });
        if (!word || slot > g_HogListCount)
        {
            line = {.Label = std::move(line.Label)};
        }
        else
        {
            // The next find must not hurry a word that still waits for its line to be wiped.
            line.Fade = line.Text == word->Word ? std::min(line.Fade, word->Timer) : word->Timer;
            line.Text = word->Word;
            line.Ids = word->ShownIds;
            line.Key = L"THK_" + scene + kvt::Format(L"_%.2d", line.Ids.front());
        }
        ShowWord(line);
    }
    PlaceLines();
}

// A word that is struck out takes its place along.
void CHogWords::PlaceLines()
{
    constexpr int outerLines = 12; // of four columns; the fifth stands between them
    const float inwards = g_HogListCount > outerLines ? 0 : HalfColumn; // else there would be a hole
    for (size_t number = 0; number < LineCount; ++number)
    {
        if (kvtgame::CGUILabel* label = Lines[number].Label.get())
        {
            const kvtmath::Vec3& place = Places[number];
            label->SetPosition3D(place - kvtmath::Vec3{std::copysign(inwards, place.x), 0, 0});
            label->SavePos();
        }
    }
}

const CHogWords::SHogWord* CHogWords::TakeFound(int id)
{
    for (SHogWord& line : Lines)
    {
        if (std::erase(line.Ids, id) > 0)
        {
            ShowWord(line);
            return &line;
        }
    }
    return nullptr;
}

void CHogWords::ShowWord(SHogWord& line)
{
    if (line.Label)
    {
        line.Label->SetText(line.Ids.size() > 1 ? line.Text + kvt::Format(L" (%i)", line.Ids.size()) : line.Text);
    }
}

void CHogWords::Update(float dt, const CBaseEpisod* episode, bool besideItems)
{
    constexpr float rate = 3; // ways a second
    Approach(Aside, besideItems ? 1 : 0, rate * dt);
    for (SHogWord& line : Lines)
    {
        if (line.Label && !line.Ids.empty())
        {
            constexpr float chalk = 0.35f; // the plain colours are too dark to be read on a slate
            line.Covered = !CanBeTaken(episode, line.Key);
            const auto [r, g, b, a] = line.Covered ? WordColorComplex : WordColor;
            line.Label->SetColorText(r + chalk, g + chalk, b + chalk, a);
            line.Fade += dt;
        }
    }
}

void CHogWords::Render(float slideOffset) const
{
    for (const SHogWord& line : Lines)
    {
        RenderWord(line, {0, 0, slideOffset}, 1);
    }
}

// Two rows: the slate's upper and lower one, drawn together to keep clear of the tray's rim.
void CHogWords::RenderBesideItems(float slideOffset, float alpha) const
{
    constexpr size_t perRow = 2;
    constexpr float inwards = 7;
    constexpr float alone = -2 * HalfColumn, beside = HalfColumn - inwards; // from where they stand among twelve
    const float x = std::lerp(alone, beside, Aside);
    for (size_t number = 0; number < 2 * perRow; ++number)
    {
        RenderWord(Lines[number], {x, 0, slideOffset + (number < perRow ? -inwards : inwards)}, alpha);
    }
}

void CHogWords::RenderWord(const SHogWord& line, const kvtmath::Vec3& shift, float alpha)
{
    if (line.Label && !line.Ids.empty())
    {
        RenderAt(line.Label.get(), line.Label->GetSavePos() + shift, alpha * std::min(line.Fade, 1.0f));
    }
}
