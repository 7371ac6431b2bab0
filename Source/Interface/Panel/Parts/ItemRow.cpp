/*
 * Keeps the items in one vector and leads them through their states. Update flies, scrolls and
 * uses them up, and a used item ends as Done but stays in the vector until RemoveDone erases it.
 * Drawing goes by state: RenderBack draws resting items, RenderFront flying and lifted ones.
 * Derived rows bend these steps through IsListed, TakesPart, CanPoint and GetReach. Append and
 * RemoveDone may move the items in memory, so a pointer from Find, Point or Append must not be
 * kept across them.
 */
#include "Interface/Panel/Parts/ItemRow.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

// Meshes at x = 100 and x = 180 give a Step of 80, which puts slot 2 at 260. Just the x distance
// counts; a second mesh at another height does not tilt the row.
void CItemRow::SSlots::Load(Str firstMesh, Str secondMesh)
{
    kvtgame::CTriangleObject3D first, second;
    const bool hasFirst = LoadPanelMesh(first, firstMesh);
    if (LoadPanelMesh(second, secondMesh) && hasFirst)
    {
        First = first.GetPosition3D();
        Step = second.GetPosition3D().x - First.x;
    }
}

SPanelItem* CItemRow::Find(Str name)
{
    return kvt::FindIf(Items, [&](const SPanelItem& item) { return item.Name == name && IsListed(item); });
}

SPanelItem* CItemRow::Append(Str name)
{
    // Used and Done items still take up room until they are removed.
    if (Items.size() >= Rules.Capacity)
    {
        kvtcore::LogError(L"%s", Rules.FullMessage);
        return nullptr;
    }
    SPanelItem item;
    if (!item.Read(name))
    {
        kvtcore::LogError(L"AddSimpleObject. No find predmet for logic %s", name);
        return nullptr;
    }
    item.MakeModel();
    return &Items.emplace_back(std::move(item));
}

bool CItemRow::RemoveDone()
{
    return std::erase_if(Items, [](const SPanelItem& item) { return item.State == SPanelItem::Done; }) > 0;
}

void CItemRow::ReLoadTexts()
{
    for (SPanelItem& item : Items)
    {
        item.Read(item.Name);
    }
}

void CItemRow::Update(float dt)
{
    // At 60 frames a second a step adds 0.05 to Progress, so an item is used up after about 20
    // frames.
    constexpr float usedTime = 1 / 3.0f; // seconds
    for (SPanelItem& item : Items)
    {
        if (!TakesPart(item))
        {
            continue;
        }
        // Point sets this again for the item under the cursor, so it has to be called after Update
        // in a frame.
        item.ShowFull = false;
        if (item.Fly(dt))
        {
            PlaySound(L"I_Popadanie_obekta");
        }
        if (item.State == SPanelItem::Used)
        {
            item.Progress += dt / usedTime;
            item.State = item.Progress > 1 ? SPanelItem::Done : SPanelItem::Used;
        }
        item.Scroll(Rules.ScrollSpeed * dt);
    }
}

int CItemRow::FindAt(const Vec3& cursorPoint, float slideOffset) const
{
    for (int index = GetCount() - 1; index >= 0; --index) // the last one is drawn on top
    {
        const SPanelItem& item = Items[size_t(index)];
        if (item.State != SPanelItem::Resting || !TakesPart(item) || !CanPoint(index))
        {
            continue;
        }
        // An active badge claims the cursor for its item even when the cursor is outside the slot.
        if (IsOnSlot(item, cursorPoint, slideOffset) || (item.GetBadge() && item.GetBadge()->GetActive()))
        {
            return index;
        }
    }
    return -1;
}

bool CItemRow::IsOnSlot(const SPanelItem& item, const Vec3& cursorPoint, float slideOffset) const
{
    // The reach is a square, not a circle: with 31.5, a point 30 to the side and 30 down still
    // hits. The slide moves the slots along z.
    const Vec3 away = cursorPoint - item.SlotPos - Vec3{0, 0, slideOffset};
    return std::max(std::abs(away.x), std::abs(away.z)) < GetReach();
}

SPanelItem* CItemRow::Point(const Vec3& cursorPoint, float slideOffset)
{
    const int index = FindAt(cursorPoint, slideOffset);
    if (index < 0)
    {
        return nullptr;
    }
    Items[size_t(index)].ShowFull = true;
    return &Items[size_t(index)];
}

void CItemRow::RenderBack(float slideOffset)
{
    for (const SPanelItem& item : Items)
    {
        if (item.State == SPanelItem::Resting)
        {
            RenderAt(item.Model.get(), item.GetDrawPlace(slideOffset));
        }
    }
}

void CItemRow::RenderFront(float slideOffset, float pulsePhase)
{
    for (const SPanelItem& item : Items)
    {
        const Vec3 place = item.GetDrawPlace(slideOffset);
        if (item.State == SPanelItem::Flying && TakesPart(item))
        {
            item.RenderFlying(place);
        }
        else if (item.State == SPanelItem::Lifted && IsFinger())
        {
            // With a mouse, a lifted item is not drawn here. The count stands at the model's own
            // position, not at the place computed above.
            RenderLifted(*item.Model, place, pulsePhase);
            item.RenderCount(item.CountLabel.get(), item.Held, item.Model->GetPosition3D(), 1);
        }
    }
}
