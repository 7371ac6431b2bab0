/*
 * Turns one row of the map's description into a location and tells what state it counts as in the
 * part being played. The constructor reads the logic of the row, then ReadLook its appearance. The
 * raw State is filled in from outside; GetState and GetOffMapState filter it, and IsPassable
 * combines the two.
 */
#include "Interface/Windows/Map/MapLocation.h"

#include "Interface/Windows/Map/MapTools.h"
#include "Players/InfoPlayer.h"

#include <algorithm>

namespace {

bool LeadsOn(int state)
{
    return state == SMapLocation::Listed || state == SMapLocation::Active;
}

}

SMapLocation::SMapLocation(const TiXmlElement* row)
{
    kvt::Read(row, "Name", Name);
    kvt::Read(row, "AtionBackOpen", ActionBackOpen);
    ReadChild(row, "Bonus", "Value", Bonus);
    ReadChild(row, "InMap", "Value", InMap);
    if (InMap)
    {
        ReadChild(row, "NumPage", "Value", NumPage);
        // A page of 0 or less makes GetSheet return -1, which CMapPage takes for no sheet at all.
        NumPage = std::max(NumPage, 0);
    }
    ReadChild(row, "ParentBack", "Name", ParentBack);
    // Set first, so that a row without an "InMapParentBack" falls back on its ordinary parent.
    InMapParentBack = ParentBack;
    ReadChild(row, "InMapParentBack", "Name", InMapParentBack);
    ReadChild(row, "ZeroLengthOfWay", "Value", ZeroLengthOfWay);

    for (const TiXmlElement* element : FindChildrenAfter(row, "Sosed", "ZeroLengthOfWay"))
    {
        SMapNeighbour& neighbour = Neighbours.emplace_back();
        kvt::Read(element, "Name", neighbour.Name);
        kvt::Read(element, "Portal", neighbour.Portal);
    }
    for (const TiXmlElement* element : FindChildrenAfter(row, "CloseLocationCondition", "EntryPoint"))
    {
        SMapCloseCondition& condition = CloseConditions.emplace_back();
        kvt::Read(element, "TypeCondition", condition.TypeCondition);
        kvt::Read(element, "Condition", condition.Condition);
        kvt::Read(element, "TextGroup", condition.TextGroup);
        kvt::Read(element, "Text", condition.Text);
    }
    if (const TiXmlElement* work = kvt::FirstChildElementUpper(row, "Work"))
    {
        Work = SStoryMoment(work);
    }
    // Must come last, since it uses Name, InMap and Bonus as read above.
    ReadLook(row);
}

void SMapLocation::ReadLook(const TiXmlElement* row)
{
    ModelName = Name;
    kvt::Read(row, "StrModel", ModelName);
    if (InMap && !Bonus)
    {
        ReadChild(row, "Model", "Name", ModelName);
    }
    float lowered = 0;
    ReadChild(row, "ZOffset", "Value", lowered);
    // The offset is subtracted: a "ZOffset" of 15 brings the label from 40 down to 25.
    LabelZ -= lowered;

    ReadChild(row, "MarkScale", "Value", MarkScale);
    for (const TiXmlElement* element : kvt::ElementsUpper(row, "Picture"))
    {
        std::wstring name;
        kvt::Read(element, "Name", name);
        Pictures.push_back({name, SStoryMoment(element)});
    }

    std::wstring entryPoint;
    ReadChild(row, "EntryPoint", "Name", entryPoint);
    // Only the literal "Empty" takes the way from a place. A row without an entry point leaves the
    // string empty and so keeps its way.
    HasWay = entryPoint != L"Empty";
    ReadChild(row, "ModelOnCurrentPage", "Name", ModelOnCurrentPage);
    ReadChild(row, "ConnectPrewLocName", "Name", ConnectPrewLocName);
    if (InMap && HasWay && !ModelOnCurrentPage.empty() && !ConnectPrewLocName.empty())
    {
        ReadChild(row, "NumPrevPage", "Value", PageLink.NumPrevPage);
        PageLink.NumPrevPage = std::max(PageLink.NumPrevPage, 0);
        ReadChild(row, "ModelOnPrewPage", "Name", PageLink.ModelOnPrewPage);
        ReadChild(row, "CloseModelOnPrewPage", "Name", PageLink.CloseModelOnPrewPage);
    }
}

bool SMapLocation::IsScene(Str file) const
{
    return kvt::EqualNoCase(file, Name + L".xml");
}

bool SMapLocation::IsInCurrentPart() const
{
    // The two parts are asked for separately. Should neither be in play, rows of both kinds pass
    // here, while GetState gives NotListed for them all.
    return Bonus ? !TempPlayer.IsMainStory() : !TempPlayer.IsBonusChapter();
}

int SMapLocation::GetState() const
{
    const bool known = TempPlayer.IsMainStory() ? InMap : TempPlayer.IsBonusChapter() && Bonus;
    return known ? State : NotListed;
}

int SMapLocation::GetOffMapState() const
{
    return InMap || Bonus ? NotListed : State;
}

bool SMapLocation::IsPassable() const
{
    // A main story scene without a vignette is NotListed for GetState, so its raw state has to be
    // asked for as well. With State = Active the first test sees -1 and the second 2, and the
    // scene is passable.
    return LeadsOn(GetState()) || LeadsOn(GetOffMapState());
}
