/*
 * Builds the sheets of a map page from the form's XML, answers clicks on its tabs and close
 * button, and draws the sheet on show with the marks of all sheets. Marks and arrow ends are
 * gathered in two steps: ResetMarks clears them, then AddMarks adds one location at a time.
 * SetPageAlpha reads the arrow states, so it has to run after that for closed ways to become
 * faint. RenderWithIcons leaves the arrows out; RenderArrows draws them, so the caller chooses
 * what comes between.
 */
#include "Interface/Windows/Map/MapPage.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Map/MapGlobalIco.h"
#include "Interface/Windows/Map/MapLocation.h"
#include "Players/InfoPlayer.h"

#include <algorithm>

namespace {

constexpr const wchar_t *CloseButton = L"BClose", *NameLabel = L"LMapName", *Decoration = L"TopModel";

std::wstring ReadName(const TiXmlElement* page, std::string_view child)
{
    std::wstring name;
    ReadChild(page, child, "Name", name);
    return name;
}

}

// ---- Life

int32_t CMapPage::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    // The form loads first, because LoadSheet looks for the tabs among its widgets and takes the
    // model and trigger files from it.
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    for (const TiXmlElement* page : kvt::ElementsUpper(kvt::FirstChildElementUpper(form, "Component"), "Page"))
    {
        LoadSheet(page);
    }
    return result;
}

void CMapPage::LoadSheet(const TiXmlElement* page)
{
    SMapSheet& sheet = Sheets.emplace_back();
    const std::wstring tab = ReadName(page, "Button");
    sheet.Tab = tab.empty() ? nullptr : FindWidget(tab);
    sheet.SheetModel = LoadMapModel(GetDefaultFileModel(), ReadName(page, "List"));
    sheet.ActivePoint = LoadMapMesh(GetDefaultTriggerModel(), ReadName(page, "PointActive"));
    sheet.MorphPoint = LoadMapMesh(GetDefaultTriggerModel(), ReadName(page, "PointMorf"));
    sheet.CollectionPoint = LoadMapMesh(GetDefaultTriggerModel(), ReadName(page, "PointCollection"));
    ReadChild(page, "MinSize", "SizeX", sheet.MarkScale.x);
    ReadChild(page, "MinSize", "SizeZ", sheet.MarkScale.z);

    for (const TiXmlElement* element : FindChildrenAfter(page, "AdditionalArrow", "Button"))
    {
        SArrowInfo arrow;
        kvt::Read(element, "Name", arrow.Name);
        kvt::Read(element, "NameClose", arrow.NameClose);
        kvt::Read(element, "StartLocation", arrow.StartLocation);
        kvt::Read(element, "EndLocation", arrow.EndLocation);
        kvt::Read(element, "Set2DWay", arrow.Set2DWay);
        // The sheet is already in the list, so its index is the size less one: 0 for the first.
        // AddArrow does not lengthen Sheets, which keeps the reference to the sheet valid.
        AddArrow(GetDefaultFileModel(), arrow, int(Sheets.size()) - 1);
    }
    sheet.Scenery.Load(GetDefaultFileModel(), page);
}

void CMapPage::AddArrow(Str modelFile, const SArrowInfo& arrow, int sheet)
{
    // An arrow without a model name or without one of its ends is dropped silently, as is one for
    // a sheet that does not exist. NameClose may be empty. Set2DWay is passed on negated, because
    // the last argument asks for whole pixels.
    if (HasSheet(sheet) && !arrow.Name.empty() && !arrow.StartLocation.empty() && !arrow.EndLocation.empty())
    {
        Sheets[size_t(sheet)].Arrows.push_back({LoadMapModel(modelFile, arrow.Name, !arrow.Set2DWay),
                                                LoadMapModel(modelFile, arrow.NameClose, !arrow.Set2DWay),
                                                arrow.StartLocation, arrow.EndLocation});
    }
}

void CMapPage::PrepareSheet(int sheet)
{
    if (HasSheet(sheet) && Sheets[size_t(sheet)].SheetModel)
    {
        Sheets[size_t(sheet)].SheetModel->Load(KVT_LM_TEXTURES);
    }
}

int CMapPage::UnLoad(unsigned flags)
{
    // SheetModel is left out on purpose: a picture read by PrepareSheet stays until Release clears
    // the sheets.
    for (SMapSheet& sheet : Sheets)
    {
        for (const SMapArrow& arrow : sheet.Arrows)
        {
            UnLoadEach(flags, arrow.OpenModel, arrow.ClosedModel);
        }
        sheet.Scenery.UnLoad(flags);
    }
    return CGUIForm::UnLoad(flags);
}

void CMapPage::Release()
{
    // Tab is a bare pointer to a widget of the form, so the sheets are dropped before the form
    // releases its own things.
    Sheets.clear();
    Shown = 0;
    CGUIForm::Release();
}

// ---- What it shows

void CMapPage::UpdateScenery(float dt)
{
    // Scenery on hidden sheets stands still; it goes on from there when its sheet is chosen.
    if (HasSheet(Shown))
    {
        Sheets[size_t(Shown)].Scenery.Update(dt);
    }
}

void CMapPage::RestartLoops()
{
    for (SMapSheet& sheet : Sheets)
    {
        sheet.Scenery.RestartLoops();
    }
}

int CMapPage::Update(float dt, Cursor cursor)
{
    // The first hit ends the call, so one update gives one answer, and the close button goes
    // before the tabs. The tab of the sheet on show is not asked, so a click on it makes no sound
    // and changes nothing.
    if (Clicked(FindWidget(CloseButton), dt, cursor))
    {
        return CloseClicked;
    }
    for (int sheet = 0; HasSheet(sheet); ++sheet)
    {
        if (sheet != Shown && Clicked(Sheets[size_t(sheet)].Tab, dt, cursor))
        {
            PlaySound(L"I_Vkladka");
            SelectSheet(sheet);
            return SheetChosen;
        }
    }
    return Nothing;
}

void CMapPage::SelectSheet(int sheet)
{
    Shown = HasSheet(sheet) ? sheet : Shown;
}

void CMapPage::ResetMarks()
{
    for (SMapSheet& sheet : Sheets)
    {
        // AddMarks only ever switches marks on, so without this a mark would outlive its reason.
        sheet.Marks = {};
        for (SMapArrow& arrow : sheet.Arrows)
        {
            arrow.StartState = arrow.EndState = 0;
        }
    }
}

void CMapPage::AddMarks(const SMapLocation& location)
{
    const bool active = location.IsOnShow(SMapLocation::Active);
    if (location.InMap && HasSheet(location.GetSheet()))
    {
        SMarks& marks = Sheets[size_t(location.GetSheet())].Marks;
        // The player and the collection are marked whatever the state of the place; a task or a
        // morph counts only while the place is active.
        marks.Player |= location.PlayerHere;
        marks.Active |= active && location.HasTask;
        marks.Morph |= active && location.HasMorph && !location.Bonus;
        marks.Collection |= location.HasCollection;
    }
    // Merely listed places, and rows of the part not being played, leave the arrows alone. So a
    // place with a row for each part cannot overwrite its current state with that of the other
    // row, and an arrow end holds 0, Active or Closed.
    if (!active && !location.IsOnShow(SMapLocation::Closed))
    {
        return;
    }
    // All sheets are searched, as an arrow may end at a place that lies on another sheet.
    for (SMapSheet& sheet : Sheets)
    {
        for (SMapArrow& arrow : sheet.Arrows)
        {
            if (arrow.EndLocation == location.Name)
            {
                arrow.EndState = location.State;
            }
            else if (arrow.StartLocation == location.Name)
            {
                arrow.StartState = location.State;
            }
        }
    }
}

// ---- Drawing

void CMapPage::SetPageAlpha(float alpha)
{
    const auto share = [](int state) { return state == SMapLocation::Closed ? ClosedWayAlpha : 1; };
    SetAlpha(alpha);
    // With several sheets the decoration fades in sooner than the page: with three of them, alpha
    // 0.2 gives 0.6, and from about 0.33 on it is fully visible. With a single sheet it keeps pace
    // with the page.
    FadeEach(std::min(1.f, alpha * float(Sheets.size())), FindWidget(Decoration));
    for (SMapSheet& sheet : Sheets)
    {
        FadeEach(alpha, sheet.SheetModel);
        for (const SMapArrow& arrow : sheet.Arrows)
        {
            // Only an arrow without a closed model is made faint. Each closed end multiplies by
            // ClosedWayAlpha, so two closed ends apply it twice.
            const float faint = arrow.ClosedModel ? 1 : share(arrow.StartState) * share(arrow.EndState);
            FadeEach(alpha * faint, arrow.OpenModel, arrow.ClosedModel);
        }
        sheet.Scenery.SetAlpha(alpha);
    }
}

void CMapPage::SetPageWorldMatrix(const kvtmath::Mat4& world)
{
    SetWorldMatrix3D(world);
    for (SMapSheet& sheet : Sheets)
    {
        // These models are loaded apart from the form's widgets, so the matrix has to be handed to
        // each of them.
        MoveEach(world, sheet.SheetModel);
        for (const SMapArrow& arrow : sheet.Arrows)
        {
            MoveEach(world, arrow.OpenModel, arrow.ClosedModel);
        }
        sheet.Scenery.SetSceneryWorldMatrix(world);
    }
}

void CMapPage::RenderWithIcons(CMapGlobalIco& icons)
{
    if (HasSheet(Shown))
    {
        RenderEach(Sheets[size_t(Shown)].SheetModel);
        Sheets[size_t(Shown)].Scenery.Render();
    }
    RenderTabs();
    // Marks are drawn for every sheet, since they tell what is on the hidden ones too. The icons
    // use the world matrix and alpha they already have; the caller must have set both.
    for (const SMapSheet& sheet : Sheets)
    {
        RenderMarks(sheet, icons);
    }
    for (const wchar_t* name : {CloseButton, NameLabel, Decoration})
    {
        RenderShown(FindWidget(name));
    }
}

// The tab of the sheet on show stays lit, as if the cursor were on it.
void CMapPage::RenderTabs()
{
    for (int sheet = 0; HasSheet(sheet); ++sheet)
    {
        CGUIBaseObject* tab = Sheets[size_t(sheet)].Tab;
        if (tab && sheet == Shown)
        {
            tab->ClearState();
            tab->SetActiv(true);
        }
        RenderShown(tab);
    }
}

void CMapPage::RenderMarks(const SMapSheet& sheet, CMapGlobalIco& icons)
{
    constexpr kvtmath::Vec3 small{0.65f, 1, 0.65f};
    const SMarks& marks = sheet.Marks;
    // The player's option hides the lantern but not the player's marker. Either of them brings the
    // open mark with it, which is drawn first at the same point.
    const bool lantern = marks.Active && TempPlayer.ActiveLocation;
    if (sheet.ActivePoint && (lantern || marks.Player))
    {
        const kvtmath::Vec3 point = sheet.ActivePoint->GetPosition3D();
        icons.RenderOpenMark(point, sheet.MarkScale);
        if (lantern)
        {
            icons.RenderLantern(point, sheet.MarkScale);
        }
        if (marks.Player)
        {
            icons.RenderPlayerMarker(point, small);
        }
    }
    if (sheet.MorphPoint && marks.Morph && TempPlayer.Morf)
    {
        icons.RenderMorphIcon(sheet.MorphPoint->GetPosition3D(), small);
    }
    if (sheet.CollectionPoint && marks.Collection && TempPlayer.Morf)
    {
        icons.RenderCollectionIcon(sheet.CollectionPoint->GetPosition3D(), small);
    }
}

void CMapPage::RenderArrows()
{
    if (!HasSheet(Shown))
    {
        return;
    }
    for (const SMapArrow& arrow : Sheets[size_t(Shown)].Arrows)
    {
        // Zero is no state of a location, so it can stand for an end that AddMarks has not
        // reached.
        if (arrow.StartState == 0 || arrow.EndState == 0)
        {
            continue;
        }
        const auto hasEnd = [&](int state) { return arrow.StartState == state || arrow.EndState == state; };
        // With two models, each end calls for its own: Active and Closed draw both, two active
        // ends only the open one, two closed ends only the closed one. With a single model it is
        // drawn for any known ends, and SetPageAlpha has made it faint where one is closed.
        if (!arrow.ClosedModel || hasEnd(SMapLocation::Active))
        {
            RenderEach(arrow.OpenModel);
        }
        if (hasEnd(SMapLocation::Closed))
        {
            RenderEach(arrow.ClosedModel);
        }
    }
}
