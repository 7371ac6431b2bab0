#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

#include <string>

class CBaseEpisod;

// The world map: where the player can go, and where something is left to do. The episode opens and steps it.
// Until it joins the game its pointer stays null, and everybody does without it.
class CMap : public kvtgame::CGUIForm
{
public:
    virtual void Open(CBaseEpisod*) {}
    virtual void Close() {}
    virtual void SetCurrentLocation(Str /*backPath*/) {}
    virtual void RunPendingTravel() {}
    virtual void RefreshLocations(CBaseEpisod*) {}
    virtual void LoadLocationStates() {}
    virtual void ClearEpisod() {}
    virtual void SetFade(float) {}
    virtual int UpdateAnimations(float /*dt*/) { return 1; } // 1, 2: the map is open, or gone
    virtual bool IsActiveLocation(CBaseEpisod*, Str /*scene*/) { return false; }
    virtual std::wstring FindWayToActiveLocation(CBaseEpisod*, int /*flags*/) { return {}; }
    virtual int GetWayLength() const { return 0; } // steps beyond the first
    virtual void UpdatePlayerMarker() {}
    virtual void ToggleOpenAll() {} // developers
};

inline CMap* g_pMap = nullptr;
