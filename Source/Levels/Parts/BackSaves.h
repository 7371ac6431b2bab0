#pragma once

#include "Players/InfoPlayer.h"

class CBaseBack;

// What the player's record keeps of the entries of one scene: the flags that zones and scripts have changed.
class CBackSaves
{
public:
    explicit CBackSaves(CBaseBack& scene) : Scene(scene) {}

    const SObjectSaveInfo* FindSave(int entry) const; // null: nothing saved
    void SaveEntry(int entry, std::optional<int> SObjectSaveInfo::*field, int value);
    void ApplySavedStates();
    void Clear();

private:
    std::wstring GetOwnerName() const; // under which the record keeps it

    CBaseBack& Scene;
};
