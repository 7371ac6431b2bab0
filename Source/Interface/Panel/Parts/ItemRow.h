#pragma once

#include "Interface/Panel/Parts/PanelItem.h"

#include <vector>

// A row of items on the game panel: they fly in, rest in their slots, move up when one leaves, and can be pointed at.
// The panel has three rows, of which its mode shows one; it steps and draws that one and handles the clicks.
class CItemRow
{
public:
    struct SSlots // in a row from left to right
    {
        kvtmath::Vec3 First;
        float Step = 0;

        kvtmath::Vec3 Get(int index) const { return First + kvtmath::Vec3{Step * float(index), 0, 0}; }
        void Load(Str firstMesh, Str secondMesh); // stays as it is unless both are there
    };

    virtual ~CItemRow() = default;

    virtual void Clear() { Items.clear(); }
    int GetCount() const { return int(Items.size()); }
    const std::vector<SPanelItem>& GetItems() const { return Items; }
    SPanelItem* Find(Str name); // null: not listed. Holds until the row changes
    void ReLoadTexts();

    virtual void Update(float dt);
    int FindAt(const kvtmath::Vec3& cursorPoint, float slideOffset) const;  // -1: none
    SPanelItem* Point(const kvtmath::Vec3& cursorPoint, float slideOffset); // the item there; null: none
    // Also an empty one.
    bool IsOnSlot(const SPanelItem& item, const kvtmath::Vec3& cursorPoint, float slideOffset) const;
    virtual void RenderBack(float slideOffset);            // what rests, on the board
    void RenderFront(float slideOffset, float pulsePhase); // what moves, over everything

protected:
    struct SRules
    {
        size_t Capacity;
        const wchar_t* FullMessage;
        float ScrollSpeed; // units a second
    };
    static constexpr float SmallSlotReach = 31.5f; // from the middle of a slot

    explicit CItemRow(const SRules& rules) : Rules(rules) {}

    SPanelItem* Append(Str name); // null: the row is full or the story knows no such item; logged
    bool RemoveDone();            // true: there was one

    virtual bool IsListed(const SPanelItem& item) const { return !item.IsGone(); }
    virtual bool TakesPart(const SPanelItem&) const { return true; } // else it neither moves nor is seen
    virtual bool CanPoint(int /*index*/) const { return true; }
    virtual float GetReach() const { return SmallSlotReach; }

    std::vector<SPanelItem> Items;

private:
    SRules Rules;
};
