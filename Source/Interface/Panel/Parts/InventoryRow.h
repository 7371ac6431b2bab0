#pragma once

#include "Interface/Panel/Parts/ItemRow.h"

#include <optional>

class CBaseEpisod;

// What the player holds, seven items at a time, with arrows to turn the page. Some items are collected in pieces and
// show their count; some open a close-up or a scene and wear a badge. The player's record is the truth: this row only
// shows it, and is built anew from it in every scene.
class CInventoryRow : public CItemRow
{
public:
    struct SStart // of a flight into the row
    {
        kvtmath::Vec3 Place;
        float Scale = 1;
    };

    static constexpr int PageSize = 7;

    CInventoryRow();

    void Load(const kvtgame::CGUIBaseObject& form, const SSlots& usualSlots);
    // A minigame shows only the items that it can use, all in this one slot. Without one: the whole row again.
    void SetMinigameSlot(const std::optional<kvtmath::Vec3>& slot);

    // An item, or more pieces of one. They fly in when there is a start. Answers the item when it is new in the row.
    const SPanelItem* Add(Str name, int count, int total, const std::optional<SStart>& start);
    void Use(Str name); // after the player's record has changed
    void Clear() override;

    int GetFirst() const { return InvFirst; }
    void Settle(); // everything rests in its slot at once
    void ScrollTo(Str name);

    void Update(float dt) override;
    void FlyQuietly(float dt); // while the panel leaves for a dialog or comes back
    void UpdateArrows(float dt, Cursor cursor);
    void UpdateBadges(float dt, Cursor cursor, CBaseEpisod& episode, float slideOffset);
    void RenderBack(float slideOffset) override;
    void RenderArrows() const;
    void ShowArrows(bool shown, bool usable);
    bool IsCursorOnArrow(Cursor cursor) const;

private:
    bool TakesPart(const SPanelItem& item) const override;
    bool CanPoint(int index) const override { return IsOnPage(index); }
    float GetReach() const override;

    void SetFirst(int first); // scrolls, as far as the page stays full
    bool IsOnPage(int index) const;
    int GetLastFirst() const;
    kvtmath::Vec3 GetSlot(int index) const;
    float GetAlphaAt(float x) const;
    void AddPieces(SPanelItem& item, int count, int total, const std::optional<SStart>& start) const;
    void LandOffPage();

    SSlots Slots;
    std::optional<kvtmath::Vec3> MinigameSlot;
    int InvFirst = 0; // the item in the first slot

    // Widgets of the panel's form; each may be null
    kvtgame::CGUIBaseObject *BLeft = nullptr, *BRight = nullptr;
    const kvtgame::CGUIBaseObject *BPlus = nullptr, *BPlusInactive = nullptr;
    const kvtgame::CGUILabel* LTextCountPredmets = nullptr;
};
