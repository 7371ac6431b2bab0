#pragma once

#include "Interface/Panel/Parts/ItemRow.h"

#include <optional>

// The list of a hidden-object scene that asks for things and their places. Things stand in it from the start, as
// pictures or as outlines that fill when they are found; one that has been used leaves its slot empty.
class CHogPushRow : public CItemRow
{
public:
    CHogPushRow();

    void Load(const kvtgame::CGUIBaseObject& form);
    void ReLoadTexts();
    void Clear() override;
    kvtmath::Vec3 GetFirstSlot() const { return Slots.First; }

    // One that has just been found flies in. True: the list is complete now, and nothing of it was found yet.
    bool Add(Str name, bool asForm, const std::optional<kvtmath::Vec3>& foundAt);
    bool Use(Str name); // true: it was the last one
    int CountLeft() const;

    void RenderBack(float slideOffset) override;

private:
    bool IsListed(const SPanelItem&) const override { return true; }
    bool CanPoint(int index) const override;
    SPanelItem* List(Str name, bool asForm); // null: refused
    void TakeSavedState(SPanelItem& item, bool asForm);
    void ShowCount();

    SSlots Slots;
    bool AllFresh = true;
    kvtgame::CGUILabel* LOstalosUse = nullptr;
    std::wstring OstalosUseText; // stands before the count
};

// The few things that a hidden-object scene with a word list lets the player find and use on the way.
class CHog2PushRow : public CItemRow
{
public:
    CHog2PushRow();

    void Add(Str name, const std::optional<kvtmath::Vec3>& foundAt);
    void Use(Str name);
    void Update(float dt) override;
};
