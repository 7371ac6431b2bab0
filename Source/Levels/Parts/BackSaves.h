#pragma once

#include "Players/InfoPlayer.h"

class CBaseBack;
class CEntryFades;

// What the player's record keeps of the entries of one scene: the flags that zones and scripts have changed.
class CBackSaves
{
public:
    CBackSaves(CBaseBack& scene, const CEntryFades& fades) : Scene(scene), Fades(fades) {}

    const SObjectSaveInfo* FindSave(int entry) const; // null: nothing saved
    void SaveEntry(int entry, std::optional<int> SObjectSaveInfo::*field, int value);
    void ApplySavedStates();
    void Clear();

private:
    std::wstring GetOwnerName() const; // under which the record keeps it

    CBaseBack& Scene;
    const CEntryFades& Fades; // what fades is not shown or hidden at once
};
