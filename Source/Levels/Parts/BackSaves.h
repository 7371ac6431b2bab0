#pragma once

#include "Players/InfoPlayer.h"

class CBaseBack;

// What the player's record keeps of the entries of one scene: the flags that zones and scripts have changed.
class CBackSaves
{
public:
    explicit CBackSaves(CBaseBack& scene) : Scene(scene) {}

    SObjectSaveInfo* FindSave(int entry) const; // null: nothing saved
    void SaveEntry(int entry, std::optional<int> SObjectSaveInfo::*field, int value);
    void ApplySavedStates();
    void Clear();

private:
    SBaseSaveInfo* FindSaveList() const;
    SObjectSaveInfo& MakeSave(int entry);

    CBaseBack& Scene;
};
