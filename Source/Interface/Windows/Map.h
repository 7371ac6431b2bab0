#pragma once

#include "Cursor.h"
#include "Helpers/source/PanZoom.h"
#include "Interface/Windows/Map/HelpPage.h"
#include "Interface/Windows/Map/MapGlobalIco.h"
#include "Interface/Windows/Map/MapNamePlate.h"
#include "Interface/Windows/Map/MapPage.h"
#include "Interface/Windows/Map/MapTable.h"
#include "Interface/Windows/Map/MapVignette.h"
#include "Interface/Windows/MapAnimation.h"
#include "Tavo/Gui/GUIForm.h"

#include <optional>
#include <string>
#include <vector>

class CBaseEpisod;

// The world map: where the player can go, and where something is left to do. A click on a place takes her there. Hints
// find their way from scene to scene by it, also before she has been given it.
//
// The episode drives it: Open, UpdateAnimations until it answers 1, Update until it answers 1, UpdateAnimations until
// it answers 1, RunPendingTravel. The work is done by the small classes of the folder Map; this one joins them, in the
// sources Map (loading, states, hints) and MapFrame (opening, input, drawing).
class CMap : public kvtgame::CGUIForm
{
public:
    // ---- Form
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    void ReLoadTexts() override;
    int Update(float dt, Cursor cursor) override; // 1: it has begun to close
    int Render() override;

    // ---- Opening and closing
    void Open(CBaseEpisod* episode);
    void Close();
    virtual int UpdateAnimations(float dt); // 1: it is open now, or gone
    virtual void RunPendingTravel();
    void SetFade(float time) { TweenTime = time; }
    void ClearEpisod(); // it is being deleted

    // ---- States
    void LoadLocationStates() { Table.LoadLocationStates(); }
    void SetCurrentLocation(Str backPath);
    void RefreshLocations(CBaseEpisod* episode);    // also turns to the sheet of the last way found, else to hers
    void ToggleOpenAll() { Table.OpenAll ^= true; } // developers

    // ---- Hints. The mask is of CHintSearch::EHintSearch.
    bool IsActiveLocation(CBaseEpisod* episode, Str scene);
    std::wstring FindWayToActiveLocation(CBaseEpisod* episode, int mask); // the exit to take; empty: there is none
    int GetWayLength() const { return WayLength; }                        // steps beyond the first
    void UpdatePlayerMarker(); // when it has opened, the hint's marker flies to the end of that way

    // ---- To look at
    const CMapTable& GetTable() const { return Table; }
    const CMapPage* GetPage() const; // of the part being played; null outside story and bonus chapter
    const CMapVignette* FindVignette(const SMapLocation& location) const; // its own, or the one that stands for it

private:
    enum class ETween
    {
        Opens,
        Rests,
        Closes
    };
    struct SPart // of the game
    {
        CMapPage Page;
        CMapAnimation Scenery; // on all of its sheets

        void UpdateScenery(float dt);
    };

    void LoadVignettes(const SMapLook& look);
    SPart& GetPartOf(const SMapLocation& location) { return location.Bonus ? BonusPart : MainPart; }
    const SPart* GetCurrentPart() const;
    SPart* GetCurrentPart();
    bool IsOnSheet(const SMapLocation& location) const; // that is on show

    void UpdateOpenTween();
    void UpdateDragPan(Cursor cursor);
    void UpdateMarker(float dt);
    bool UpdateInput(float dt, Cursor cursor);                    // true: she leaves the map
    const SMapLocation* UpdateVignettes(float dt, Cursor cursor); // the one under the cursor
    bool UpdatePlace(const SMapLocation& location);               // true: she has chosen it
    bool IsTravelWanted(const SMapLocation& location) const;
    void RenderPlaces(CMapPage& page);
    void RenderHintRing();
    void RenderNames();

    CMapTable Table;
    std::vector<CMapVignette> Vignettes;
    SPart MainPart, BonusPart;
    CMapGlobalIco Icons;
    CHelpPage Legend;
    CMapNamePlate NamePlate;
    MapModel BackArrow; // the cursor over the way back
    PanZoom View;

    CBaseEpisod* Episod = nullptr; // for which it was opened
    std::wstring PendingTravel;    // the list to run when it has closed
    ETween TweenState = ETween::Rests;
    float TweenTime = 0; // 0 gone, 1 open
    float ShownAlpha = 0;

    const SMapLocation* WayTarget = nullptr; // of the last search, until the next refresh
    int WayLength = 0;
    std::optional<kvtmath::Vec3> MarkerPoint; // where the hint's marker is still to fly
    const CMapVignette* Hinted = nullptr;     // ringed until the map has closed
    float HintTime = 0;                       // seconds since the marker has set out for it
};

inline CMap* g_pMap = nullptr;
