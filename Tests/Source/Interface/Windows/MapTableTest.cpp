// The map without its pictures: rows, states and the way that a hint takes.

#include "Interface/Windows/Map/MapTable.h"

#include "Interface/Windows/Map/MapWay.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/HintSearch.h"
#include "Tavo/Core/Xml.h"

#include <tinyxml.h>

#include <gtest/gtest.h>

namespace {

// Quay - Hall - Loft - Tower, and Quay - Yard - Loft. A shelf and a puzzle belong to the hall; the clock lies in the
// bonus chapter. A portal is named after both its ends.
const char* const Rows = R"(<Form>
  <Level Name="Quay"><Sosed Name="Nowhere" Portal="QN"/><Sosed Name="Hall" Portal="QH"/><Sosed Name="Yard" Portal="QY"/></Level>
  <Level Name="Hall"><Sosed Name="Quay" Portal="HQ"/><Sosed Name="Yard" Portal="HY"/><Sosed Name="Loft" Portal="HL"/>
    <Sosed Name="Shelf" Portal="HS"/><Sosed Name="Clock" Portal="HC"/></Level>
  <Level Name="Yard"><Sosed Name="Quay" Portal="YQ"/><Sosed Name="Loft" Portal="YL"/><Sosed Name="Shed" Portal="YS"/></Level>
  <Level Name="Shed"><Sosed Name="Yard" Portal="SY"/></Level>
  <Level Name="Loft"><Sosed Name="Tower" Portal="LT"/></Level>
  <Level Name="Tower"><NumPage Value="2"/></Level>
  <Level Name="Shelf"><InMap Value="0"/><ParentBack Name="Hall"/><Sosed Name="Hall" Portal="SH"/></Level>
  <Level Name="Puzzle"><InMap Value="0"/><ParentBack Name="Shelf"/><InMapParentBack Name="Hall"/>
    <Sosed Name="Quay" Portal="TooEarly"/><ZeroLengthOfWay Value="1"/><Sosed Name="Shelf" Portal="PS"/></Level>
  <Level Name="Clock"><Bonus Value="1"/><Sosed Name="Hall" Portal="CH"/></Level>
</Form>)";

struct MapTable : testing::Test
{
    CMapTable Table;

    MapTable()
    {
        TempPlayer = {};
        TiXmlDocument document;
        kvt::ParseXml(document, Rows);
        Table.Load(document.RootElement());
    }
    ~MapTable() override { TempPlayer = {}; }

    void List(const std::vector<SMapLocationState>& states)
    {
        TempPlayer.GetCurrentProgress().MapLocationStates = states;
        Table.Refresh(nullptr);
    }
    void ListAllBut(Str closed)
    {
        std::vector<SMapLocationState> states;
        for (const wchar_t* name : {L"Quay", L"Hall", L"Yard", L"Shed", L"Loft", L"Tower", L"Shelf"})
        {
            states.push_back({name, name == closed ? SMapLocation::Closed : SMapLocation::Active});
        }
        List(states);
    }
    SMapLocation& Row(Str name) { return const_cast<SMapLocation&>(*Table.Find(name)); } // in place of its scene
    SMapWay WayFrom(Str start, int mask = CHintSearch::HintStory) { return FindMapWay(Table, Row(start), mask); }
};

TEST_F(MapTable, TheHintTakesTheShortestWayThatIsOpen)
{
    struct SCase
    {
        std::wstring Start, Work, Closed;
        std::wstring Portal; // empty: there is no way
        int Length = 0;
    };
    const SCase cases[] = {
        {L"Quay", L"Yard", L"", L"QY", 0},      {L"Quay", L"Tower", L"", L"QH", 2},
        {L"Quay", L"Shed", L"", L"QY", 1}, // the yard is seen again from the hall, by a longer way
        {L"Quay", L"Tower", L"Hall", L"QY", 2}, {L"Quay", L"Tower", L"Loft", L""},
        {L"Quay", L"Shelf", L"", L"QH", 0}, // it counts for the hall
        {L"Hall", L"Shelf", L"", L"HS", 0},     {L"Shelf", L"Yard", L"", L"SH", 1},
        {L"Puzzle", L"Tower", L"", L"PS", 0},   {L"Quay", L"Quay", L"", L""},
    };
    for (const SCase& one : cases)
    {
        SCOPED_TRACE(kvt::ToUtf8(one.Start + L" to " + one.Work + L" without " + one.Closed));
        ListAllBut(one.Closed);
        Row(one.Work).HasTask = true;
        const SMapWay way = WayFrom(one.Start);
        EXPECT_EQ(way.Portal, one.Portal);
        EXPECT_EQ(way.Length, one.Length);
        EXPECT_EQ(way.Target != nullptr, !one.Portal.empty());
    }
}

TEST_F(MapTable, TheSearchLooksOnlyForWhatIsAskedFor)
{
    ListAllBut(L"");
    Row(L"Yard").HasTask = Row(L"Loft").HasMorph = Row(L"Tower").HasCollection = true;
    EXPECT_EQ(WayFrom(L"Quay").Target, &Row(L"Yard"));
    EXPECT_EQ(WayFrom(L"Quay", CHintSearch::HintMorph).Target, &Row(L"Loft"));
    EXPECT_EQ(WayFrom(L"Quay", CHintSearch::HintCollection).Target, &Row(L"Tower"));
}

TEST_F(MapTable, OfPlacesEquallyFarTheHintMeansTheOneThatItsSearchMeetsFirst)
{
    ListAllBut(L"");
    Row(L"Shed").HasTask = Row(L"Tower").HasTask = true;
    EXPECT_EQ(WayFrom(L"Hall").Target, &Row(L"Tower")); // though the way to the shed stands first in the row
}

TEST_F(MapTable, InTheBonusChapterAWayMayBeginInAnOldPlaceButLeadsThroughNone)
{
    TempPlayer.ProgressIndex = ProgressSlot::BonusChapter;
    List({{L"Hall", SMapLocation::Active}, {L"Clock", SMapLocation::Active}});
    Row(L"Clock").HasTask = true;
    EXPECT_FALSE(Row(L"Hall").IsOnShow(SMapLocation::Active));
    EXPECT_TRUE(Row(L"Clock").IsOnShow(SMapLocation::Active));
    EXPECT_EQ(WayFrom(L"Hall").Portal, L"HC");
    EXPECT_EQ(WayFrom(L"Quay").Target, nullptr);

    TempPlayer.ProgressIndex = ProgressSlot::Extras;
    List({{L"Clock", SMapLocation::Active}});
    EXPECT_EQ(Row(L"Clock").GetState(), SMapLocation::NotListed);
}

TEST_F(MapTable, ASceneWithoutAVignetteIsShownByAnother)
{
    EXPECT_EQ(Table.FindVignette(Row(L"Shelf")), &Row(L"Hall"));
    EXPECT_EQ(Table.FindVignette(Row(L"Puzzle")), &Row(L"Hall"));
}

TEST_F(MapTable, AMissingRowCostsOneLine)
{
    const kvtcore::CLogCapture log;
    List({{L"Cellar", SMapLocation::Active}, {L"Hall", SMapLocation::Active}});
    EXPECT_EQ(Table.FindScene(L"Cellar.xml"), nullptr);
    EXPECT_EQ(Table.FindScene(L"HALL.XML"), &Row(L"Hall"));
    EXPECT_TRUE(Row(L"Hall").IsOnShow(SMapLocation::Active));
    ASSERT_EQ(log.GetEntries().size(), 1u);
    EXPECT_EQ(log.GetEntries()[0].Count, 1);
}

}
