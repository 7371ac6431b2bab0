#pragma once

#include "Cursor.h"
#include "Interface/Windows/Map/MapTools.h"
#include "Interface/Windows/MapAnimation.h"
#include "Tavo/Gui/GUIForm.h"

#include <string>
#include <vector>

class CMapGlobalIco;
struct SMapLocation;

// The paper on which the places of one part of the game lie: its sheets, a tab for each, and the close button. Small
// marks at a tab tell what is on its sheet. Sheets count from 0; one that does not exist is never shown.
class CMapPage : public kvtgame::CGUIForm
{
public:
    enum EAnswer : int // of Update
    {
        CloseClicked = 0,
        Nothing = 1,
        SheetChosen = 2
    };
    // A way that belongs to no place, such as one that leaves the sheet. It is shown once both its ends are known.
    struct SArrowInfo
    {
        std::wstring Name, NameClose; // models; without the second a closed end makes the first one faint
        std::wstring StartLocation, EndLocation;
        bool Set2DWay = false; // it does not stand on whole pixels
    };

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    // Reading the picture of a sheet takes several frames. So it is read ahead, and UnLoad leaves it.
    void PrepareSheet(int sheet);
    int UnLoad(unsigned flags) override;
    void Release() override;
    int Update(float dt, Cursor cursor) override;
    void UpdateScenery(float dt);
    void RestartLoops(); // of the scenery
    void AddArrow(Str modelFile, const SArrowInfo& arrow, int sheet);

    void ResetMarks();
    void AddMarks(const SMapLocation& location); // to its sheet, and to the arrows that end there
    void SelectSheet(int sheet);                 // of one that does not exist: the sheet on show stays
    bool IsSheetShown(int sheet) const { return sheet == Shown && HasSheet(sheet); }

    void SetPageAlpha(float alpha);
    void RenderWithIcons(CMapGlobalIco& icons);
    void RenderArrows();
    void SetPageWorldMatrix(const kvtmath::Mat4& world);

private:
    struct SMapArrow
    {
        MapModel OpenModel, ClosedModel;
        std::wstring StartLocation, EndLocation;
        int StartState = 0, EndState = 0; // 0: that end is not reached yet
    };
    struct SMarks
    {
        bool Active = false, Morph = false, Collection = false, Player = false;
    };
    struct SMapSheet
    {
        CGUIBaseObject* Tab = nullptr;
        MapModel SheetModel;
        MapMesh ActivePoint, MorphPoint, CollectionPoint;
        kvtmath::Vec3 MarkScale{0.5f, 1, 0.5f}; // of pin and lantern
        SMarks Marks;
        std::vector<SMapArrow> Arrows;
        CMapAnimation Scenery; // lies under the places
    };

    bool HasSheet(int sheet) const { return sheet >= 0 && size_t(sheet) < Sheets.size(); }
    void LoadSheet(const TiXmlElement* page);
    void RenderTabs();
    static void RenderMarks(const SMapSheet& sheet, CMapGlobalIco& icons);

    std::vector<SMapSheet> Sheets;
    int Shown = 0;
};
