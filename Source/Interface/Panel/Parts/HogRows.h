#pragma once

#include "Interface/Panel/Parts/ItemRow.h"

// The list of a hidden-object scene that asks for things and their places. Things stand in it from the start, as
// pictures or as outlines that fill when they are found; one that has been used leaves its slot empty.
class CHogPushRow : public CItemRow
{
public:
    CHogPushRow();

    void Load(const kvtgame::CGUIBaseObject& form);
    void ReLoadTexts();
    kvtmath::Vec3 GetFirstSlot() const { return Slots.First; }

    // A thing that is listed flies in from the start. True: the list is complete now, and nothing of it was found yet.
    bool Add(Str name, bool asForm, const kvtmath::Vec3& start);
    bool Use(Str name); // true: it was the last one
    int CountLeft() const;

    void RenderBack(float slideOffset) override;

private:
    bool IsListed(const SPanelItem&) const override { return true; }
    bool CanPoint(int index) const override;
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

    void Add(Str name, bool fly, const kvtmath::Vec3& start);
    void Use(Str name);
    void Update(float dt) override;
};
