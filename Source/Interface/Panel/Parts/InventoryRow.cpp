/*
 * Shows the player's inventory as a row with a page of PageSize items, or, while a minigame slot
 * is set, as that single slot. InvFirst is the index of the first item on the page; SetFirst keeps
 * it in range and gives each item its SlotPos, and the frame update or Settle brings the items
 * there. Counts come from TempPlayer, so the player's record has to be changed before Add or Use
 * is called. Held is what the player has, AddCount the part of it still in flight, and the slot
 * shows the difference.
 */
#include "Interface/Panel/Parts/InventoryRow.h"

#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/KVTFactory.h"

#include <algorithm>

using kvtgame::KVTFactory;
using kvtmath::Vec3;

CInventoryRow::CInventoryRow() : CItemRow({.Capacity = 50, .FullMessage = L"Too many items", .ScrollSpeed = 1500}) {}

// The usual slots go in first, and the two named points are loaded over them. BPlus, BPlusInactive
// and the count label are templates: items get clones.
void CInventoryRow::Load(const kvtgame::CGUIBaseObject& form, const SSlots& usualSlots)
{
    BLeft = form.GetChild(L"BLeft");
    BRight = form.GetChild(L"BRight");
    BPlus = form.GetChild(L"BPlus");
    BPlusInactive = form.GetChild(L"BPlusInactive");
    LTextCountPredmets = form.GetChild<kvtgame::CGUILabel>(L"LTextCountPredmets");
    Slots = usualSlots;
    Slots.Load(L"PredmetBig_01_T", L"PredmetBig_02_T");
}

// Setting the same slot again changes nothing, so flights go on. A real change, either way,
// returns to the first page and lands everything at once.
void CInventoryRow::SetMinigameSlot(const std::optional<Vec3>& slot)
{
    if (slot != MinigameSlot)
    {
        MinigameSlot = slot;
        SetFirst(0);
        Settle();
    }
}

// ---- Items come and go

const SPanelItem* CInventoryRow::Add(Str name, int count, int total, const std::optional<SStart>& start)
{
    // Null is returned for a listed item even if pieces were added: a result means a new entry.
    // Only a Push item of which the player now has more than one takes further pieces.
    if (SPanelItem* listed = Find(name))
    {
        if (listed->Kind == SPanelItem::Push && count > 0 && TempPlayer.GetPredmetCount(name) > 1)
        {
            AddPieces(*listed, count, total, start);
        }
        return nullptr;
    }
    SPanelItem* item = Append(name);
    if (!item)
    {
        return nullptr;
    }
    // All items share the one slot during a minigame, so two that take part would be drawn over
    // each other.
    if (MinigameSlot && item->MiniGamePush && std::ranges::count(Items, true, &SPanelItem::MiniGamePush) > 1)
    {
        kvtcore::LogWarning(L"A mini-game shows one item: %s hides another one", name);
    }
    // Placed by the old page first, then the page turns to the end and the new item slides in with
    // the rest. Were a page 8 wide, a ninth item would start one step past it and get the last
    // slot as its goal.
    item->PutAt(GetSlot(GetCount() - 1));
    SetFirst(GetLastFirst());
    if (item->Kind == SPanelItem::Push)
    {
        // A new entry stands for one piece at least, even if the caller gives a count of 0.
        AddPieces(*item, std::max(count, 1), total, start);
        return item;
    }
    item->PlusBadge = KVTFactory::Clone(BPlus);
    item->PlusBadgeInactive = KVTFactory::Clone(BPlusInactive);
    if (start)
    {
        item->FlyFrom(start->Place, start->Scale);
        item->AddCount = 1;
    }
    return item;
}

// What is flying already, or hangs on the cursor, only changes its count.
void CInventoryRow::AddPieces(SPanelItem& item, int count, int total, const std::optional<SStart>& start) const
{
    // With 2 pieces in the slot and 3 picked up, Held is 5 and AddCount 3, so the slot goes on
    // showing 2. One more during the flight makes them 6 and 4, and still 2.
    item.Held = TempPlayer.GetPredmetCount(item.Name);
    // A total of 0 means that the caller does not know it; the former one stays.
    item.Total = total > 0 ? total : item.Total;
    if (item.IsCounted(item.Held) && !item.CountLabel)
    {
        item.CountLabel = KVTFactory::Clone(LTextCountPredmets);
        item.FlightLabel = KVTFactory::Clone(LTextCountPredmets);
    }
    if (start && item.State == SPanelItem::Resting)
    {
        item.FlyFrom(start->Place, start->Scale);
    }
    if (item.State == SPanelItem::Flying)
    {
        item.AddCount += count;
    }
}

void CInventoryRow::Use(Str name)
{
    SPanelItem* item = Find(name);
    if (!item)
    {
        return;
    }
    // The last piece is gone: the item is marked Used, which RenderBack does not draw, and its
    // Progress starts again from 0.
    if (!TempPlayer.HasPredmet(name))
    {
        item->State = SPanelItem::Used;
        item->Progress = 0;
        return;
    }
    item->Held = TempPlayer.GetPredmetCount(name);
    // Keeps the number in the slot from going below zero: with 3 in flight and 2 held after the
    // use, AddCount becomes 2 and the slot shows none.
    item->AddCount = std::min(item->AddCount, item->Held);
    // Pieces are left, so the item on the cursor goes back to the row.
    if (item->State == SPanelItem::Lifted)
    {
        item->Arrive();
    }
}

void CInventoryRow::Clear()
{
    CItemRow::Clear();
    InvFirst = 0;
}

// ---- The page

bool CInventoryRow::TakesPart(const SPanelItem& item) const
{
    return !MinigameSlot || item.MiniGamePush;
}

float CInventoryRow::GetReach() const
{
    // Just under half a step: measured from two neighbouring slots, the reaches leave a tenth of a
    // step between them.
    return Slots.Step * 0.45f;
}

bool CInventoryRow::IsOnPage(int index) const
{
    return MinigameSlot || (index >= InvFirst && index < InvFirst + PageSize);
}

int CInventoryRow::GetLastFirst() const
{
    // Zero when everything fits on one page, which also gives SetFirst a valid range to clamp to.
    // With 11 items and a page of 8 it is 3.
    return MinigameSlot ? 0 : std::max(GetCount() - PageSize, 0);
}

Vec3 CInventoryRow::GetSlot(int index) const
{
    // Items before the page get a negative slot number and so lie outside it, ready to scroll in.
    return MinigameSlot.value_or(Slots.Get(index - InvFirst));
}

// Any number may be passed in, as it is clamped. Positions are not touched, only the goals, so
// this must also run whenever the number of items changes.
void CInventoryRow::SetFirst(int first)
{
    InvFirst = std::clamp(first, 0, GetLastFirst());
    for (int index = 0; index < GetCount(); ++index)
    {
        Items[size_t(index)].SlotPos = GetSlot(index);
    }
}

void CInventoryRow::Settle()
{
    for (SPanelItem& item : Items)
    {
        // Place first, then landing, so that a flight ends in the new slot.
        item.Pos = item.RestPos = item.SlotPos;
        if (item.State == SPanelItem::Flying)
        {
            item.Arrive();
        }
    }
}

void CInventoryRow::ScrollTo(Str name)
{
    if (const SPanelItem* item = Find(name))
    {
        const int index = int(item - Items.data());
        // Scrolls no further than needed. With a page of 8 starting at 0, index 10 gives 3 and the
        // item comes last on the page; from 5, index 2 gives 2 and it comes first. One already in
        // view moves nothing.
        SetFirst(std::clamp(InvFirst, index - PageSize + 1, index));
    }
}

// ---- Frame

void CInventoryRow::Update(float dt)
{
    LandOffPage();
    CItemRow::Update(dt);
    if (RemoveDone())
    {
        // The row is shorter now, so the page start may be too far along: 9 items on a page of 8
        // starting at 1 become 8, starting at 0.
        SetFirst(InvFirst);
    }
}

// Carries on the flights and nothing else: no scrolling, and done items stay until the next
// Update.
void CInventoryRow::FlyQuietly(float dt)
{
    LandOffPage();
    for (SPanelItem& item : Items)
    {
        item.Fly(dt);
    }
}

// Nobody wants to watch a flight to a slot that is not in view.
void CInventoryRow::LandOffPage()
{
    for (int index = 0; index < GetCount(); ++index)
    {
        SPanelItem& item = Items[size_t(index)];
        if (item.State == SPanelItem::Flying && !IsOnPage(index))
        {
            item.Arrive();
        }
    }
}

void CInventoryRow::ShowArrows(bool shown, bool usable)
{
    if (BLeft && BRight)
    {
        BLeft->SetVisible(shown && InvFirst > 0);
        BRight->SetVisible(shown && InvFirst < GetLastFirst());
        BLeft->SetEnable(usable);
        BRight->SetEnable(usable);
    }
}

void CInventoryRow::UpdateArrows(float dt, Cursor cursor)
{
    // Both buttons are run before either result is used, so each gets its frame. If both report a
    // click, back wins.
    const bool back = Clicked(BLeft, dt, cursor);
    const bool forth = Clicked(BRight, dt, cursor);
    if (back || forth)
    {
        FoldSatchel();
        // A whole page at a time, but clamped at the ends: with 11 items and a page of 8, going
        // forth from 0 stops at 3.
        SetFirst(InvFirst + (back ? -PageSize : PageSize));
    }
}

bool CInventoryRow::IsCursorOnArrow(Cursor cursor) const
{
    return (BLeft && BLeft->TestPickCursor(cursor)) || (BRight && BRight->TestPickCursor(cursor));
}

void CInventoryRow::UpdateBadges(float dt, Cursor cursor, CBaseEpisod& episode, float slideOffset)
{
    for (int index = 0; index < GetCount(); ++index)
    {
        SPanelItem& item = Items[size_t(index)];
        if (item.Target.empty() || !IsOnPage(index) || !TakesPart(item))
        {
            continue;
        }
        const bool isRegion = item.Kind == SPanelItem::Region;
        // Regions and levels are searched by different calls, and -1 from either means that the
        // item has no use there at present.
        item.BadgeActive =
            (isRegion ? episode.FindItemUseInRegions(item.Name) : episode.FindItemUseInLevels(item.Name)) != -1;
        if (kvtgame::CGUIBaseObject* badge = item.GetBadge())
        {
            // Moved before its update, so that the badge meets the cursor where the item is drawn
            // in this frame.
            badge->SetPosition3D(item.GetDrawPlace(slideOffset));
            badge->Update(dt, cursor);
        }
    }
}

// ---- Drawing

// Items fade as they scroll out of the page.
float CInventoryRow::GetAlphaAt(float x) const
{
    constexpr float fadeWidth = 40;
    // How far x lies outside the first and last slot of the page, 0 within it. At 10 outside alpha
    // is 0.75, at 40 it is 0, and beyond that negative, which RenderBack leaves undrawn.
    const float outside = std::max({Slots.First.x - x, x - Slots.Get(PageSize - 1).x, 0.0f});
    return MinigameSlot ? 1 : 1 - outside / fadeWidth;
}

void CInventoryRow::RenderBack(float slideOffset)
{
    for (const SPanelItem& item : Items)
    {
        // While pieces fly in, those that the player had before stay in the slot.
        const int pieces = item.Held - item.AddCount;
        // An item whose pieces are all in flight leaves the slot empty until it lands; lifted and
        // used ones are not drawn here either.
        const bool inSlot = item.State == SPanelItem::Resting || (item.State == SPanelItem::Flying && pieces > 0);
        const float alpha = GetAlphaAt(item.RestPos.x);
        if (inSlot && alpha > 0 && TakesPart(item))
        {
            const Vec3 place = item.RestPos + Vec3{0, 0, slideOffset};
            RenderAt(item.Model.get(), place, alpha);
            item.RenderCount(item.CountLabel.get(), pieces, place, alpha);
            RenderAt(item.GetBadge(), place, alpha);
        }
    }
}

void CInventoryRow::RenderArrows() const
{
    RenderFaded(BLeft);
    RenderFaded(BRight);
}
