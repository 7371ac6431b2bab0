/*
 * Shows how many collectibles have been found out of their totals, and works out how many are
 * left. The counts come from TempPlayer whenever they are asked for, so the labels stay as they
 * are until Show or UpdateTexts runs. LoadProperty finds the labels by the names in the form's
 * BonusParts element, and Update just blends the two icons into each other.
 */
#include "Interface/Windows/BonusGameWindow.h"

#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"

#include <algorithm>
#include <cwchar>
#include <numeric>

namespace {

constexpr int KindsShown = 5;
constexpr float BlinkRate = 1 / 3.f; // changes a second

void ShowCount(kvtgame::CGUILabel* label, int counter)
{
    if (label)
    {
        label->SetText(CountText(CBonusGameWindow::CountFound(counter), Collectibles::Totals[size_t(counter)]));
    }
}

// A small thing is named after its room: "B101Teacup", "B3_reg_5".
bool IsOfBonusChapter(const std::wstring& thing)
{
    // Skips the first letter and reads digits up to the first other character: "B101Teacup" gives
    // 101, "B3_reg_5" gives 3. A name without a number there gives 0.
    return !thing.empty() && std::wcstol(thing.c_str() + 1, nullptr, 10) >= Collectibles::FirstBonusRoom;
}

}

// A replay that has found no page yet shows those of the story.
int CBonusGameWindow::CountFound(int counter)
{
    if (counter != Collectibles::Pages)
    {
        return TempPlayer.GetCollectibleCount(counter);
    }
    // Once the pages are complete the total is returned, whatever the slots hold. Before that the
    // replay counts if it has any page: 2 there and 6 in the story give 2, none there and 6 in the
    // story give 6.
    if (TempPlayer.IsCollectibleComplete(Collectibles::Pages))
    {
        return Collectibles::Totals[Collectibles::Pages];
    }
    const auto& again = TempPlayer.Progress[ProgressSlot::StoryReplay].BonusParts;
    return int((again.empty() ? TempPlayer.Progress[ProgressSlot::MainStory].BonusParts : again).size());
}

int CBonusGameWindow::CountLeft(bool bonusChapter)
{
    int left = Collectibles::InBonusChapter;
    if (!bonusChapter) // where all the pages are
    {
        // The sum starts at minus the bonus chapter's share, which leaves that of the main story.
        // If the totals came to 50 with 12 in the bonus chapter and 4 pages were found, this would
        // be 50 - 12 - 4 = 34.
        left = std::accumulate(Collectibles::Totals.begin(), Collectibles::Totals.end(), -left) -
               CountFound(Collectibles::Pages);
    }
    for (const std::vector<std::wstring>* found : {&TempPlayer.FoundMorphs, &TempPlayer.FoundCollectionItems})
    {
        // Counts the found things whose chapter is the one asked for; the others don't reduce this
        // number.
        left -= int(std::ranges::count(*found, bonusChapter, IsOfBonusChapter));
    }
    return std::max(left, 0);
}

int32_t CBonusGameWindow::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = kvtgame::CGUIForm::LoadProperty(form, flags);
    const auto find = [this](const TiXmlElement* entry, const char* attribute) {
        std::wstring name;
        return kvt::Read(entry, attribute, name) ? GetChild(name) : nullptr;
    };
    const TiXmlElement* parts =
        kvt::FirstChildElementUpper(kvt::FirstChildElementUpper(form, "Component"), "BonusParts");
    for (const TiXmlElement* entry : kvt::ElementsUpper(parts, "Collection"))
    {
        // A label that isn't found is kept as null, because UpdateTexts chooses the counter by the
        // position in this list.
        Labels.push_back(dynamic_cast<kvtgame::CGUILabel*>(find(entry, "NameLabel")));
    }
    const TiXmlElement* fidgets = kvt::FirstChildElementUpper(parts, "Morfing");
    MorphIcon = find(fidgets, "NameICO");
    MorphIcon2 = find(fidgets, "NameICO2");
    MorphLabel = dynamic_cast<kvtgame::CGUILabel*>(find(fidgets, "NameLabel"));
    SetVisible(false);
    ReInitLayout();
    return result;
}

void CBonusGameWindow::Release()
{
    // These point to widgets that belong to the form, so they are dropped before the form is
    // released.
    Labels.clear();
    MorphIcon = MorphIcon2 = MorphLabel = nullptr;
    kvtgame::CGUIForm::Release();
}

int CBonusGameWindow::ReInitLayout()
{
    PinToEdge(this, 1, 1);
    return 1;
}

void CBonusGameWindow::Show()
{
    SetVisible(true);
    UpdateTexts();
    // Starts the blend anew, with the first icon opaque and the second at alpha 0.
    Blink = {};
    Blink.Apply(MorphIcon, MorphIcon2);
}

void CBonusGameWindow::UpdateTexts()
{
    for (int entry = 0; kvtgame::CGUILabel * label : Labels)
    {
        // Entries 0 to 4 stand for the kinds from FirstKind on; an entry after them shows the
        // pages.
        ShowCount(label, entry < KindsShown ? Collectibles::FirstKind + entry : Collectibles::Pages);
        ++entry;
    }
    ShowCount(MorphLabel, Collectibles::Fidgets);
}

int CBonusGameWindow::Update(float dt, Cursor)
{
    // At a third of a change per second, going to the second icon and back takes 6 s.
    Blink.Step(dt, BlinkRate);
    Blink.Apply(MorphIcon, MorphIcon2);
    return 0;
}
