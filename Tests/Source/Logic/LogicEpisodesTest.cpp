/*
 * Checks how CLogic turns an episode file into an SLogicSave with its counters and action lists,
 * and how the counters answer afterwards. The fixture writes an episode and the logic.xml that
 * lists it, loads both and hands back the start record of episode 0. CBinaryWriter supplies the
 * binary form of a record, which serves both as a file to load and as a way to compare two
 * records. Further tests cover parts kept in other files, damaged input and an SLogicSave used by
 * itself.
 */
#include "BinaryWriter.h"
#include "Engine/Tavo/TestEngine.h"
#include "Levels/BackObject.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

struct LogicEpisodes : testing::Test
{
    CTestEngine Engine{L"episodes"};
    CLogic Logic;

    // Gives null when the episode cannot be played, so callers check the result before they use
    // it. The record belongs to Logic.
    const SLogicSave* Load(std::string_view episode)
    {
        Engine.Write(L"Data\\Logic\\Episod_0.xml", episode);
        return Load();
    }
    // Leaves the episode files as they are, so a test can change the .dat file beside the XML and
    // read again.
    const SLogicSave* Load()
    {
        Engine.Write(L"Data\\Logic\\logic.xml",
                     R"(<Logic><Episodes><Episode Path="Data\Logic\" XML="Episod_0.xml"/></Episodes></Logic>)");
        EXPECT_TRUE(Logic.LoadLogic(L"Data\\Logic\\logic.xml", true));
        return Logic.GetEpisodStart(L"0");
    }
    // Equal bytes stand for equal records here, which spares the tests a comparison field by
    // field.
    static std::string ToBinary(const SLogicSave& episode)
    {
        CBinaryWriter writer;
        writer.PutEpisod(episode);
        return writer.Bytes;
    }
};

// Holds actions at four depths: in the episode, in a scene, in a close-up of that scene and in a
// close-up that belongs to no scene. Some counters are out of range on purpose.
constexpr const char* Harbour = R"(<Episod Name="0">
    <End Value="2"/>
    <Actions>
        <Action Name="a_episod_start"><Open Type="Level" par1="Back_1.xml"/></Action>
        <Action Name="a_nothing"/>
    </Actions>
    <Back Name="Back_1.xml"><End Value="-3"/><Beg Value="5"/>
        <Actions>
            <Action Name="a_back_beg" Ref="2">
                <if Ret="1"><NoDelete Type="Sadanie_simple" par1="find" par2="Key"/></if>
                <Open Type="Sadanie_simple" par1="push" par2="Door" par_i1="3" time="1" time2="2"/>
            </Action>
        </Actions>
        <Region Name="Back_1_reg_1.xml"><End Value="1"/><Actions><Action Name="a_refuse" Ret="0"/></Actions></Region>
        <Region Name="Back_1_reg_2.xml"><End Value="4"/></Region>
    </Back>
    <Region Name="Clock.xml"><Beg Value="1"/><Actions><Action Name="a_skip"><Run Type="End"/></Action></Actions></Region>
    </Episod>)";

}

TEST_F(LogicEpisodes, CountersAndListsAreFoundUnderTheirScenes)
{
    const SLogicSave* episode = Load(Harbour);
    ASSERT_TRUE(episode);
    EXPECT_EQ(episode->EndCount, 2);

    // The file spells it Back_1.xml, so the search has to ignore case.
    const SLogicBackCounter* back = episode->FindBackCounter(L"BACK_1.XML");
    ASSERT_TRUE(back);
    // The values are brought into range on loading: End -3 becomes 0, and Beg 5 becomes 1.
    EXPECT_EQ(back->Rest, 0);
    EXPECT_EQ(back->Beg, 1);
    EXPECT_EQ(back->Regions.at(L"Back_1_reg_2.xml").Rest, 4);
    EXPECT_EQ(episode->Regions.at(L"Clock.xml").Beg, 1);
    // No counter element gives this number. It comes from par_i1="3" of the Open command that
    // pushes Door, found inside the action a_back_beg.
    EXPECT_EQ(episode->PushInfo.Counts.at(L"Door"), 3);

    const SLogicActions& actions = *episode->Actions;
    ASSERT_TRUE(actions.FindLevelAction(L"Back_1.xml", L"a_back_beg"));
    // A key is scene, close-up and action joined by bars, and a level that does not apply stays
    // empty. So a scene's action has two bars in the middle, while the one in Clock.xml starts
    // with a bar.
    EXPECT_EQ(actions.FindLevelAction(L"Back_1.xml", L"a_back_beg")->Key, L"Back_1.xml||a_back_beg");
    ASSERT_TRUE(actions.FindSubRegionAction(L"Back_1.xml", L"Back_1_reg_1.xml", L"a_refuse"));
    EXPECT_EQ(actions.FindSubRegionAction(L"Back_1.xml", L"Back_1_reg_1.xml", L"a_refuse")->Key,
              L"Back_1.xml|Back_1_reg_1.xml|a_refuse");
    ASSERT_TRUE(actions.FindRegionAction(L"Clock.xml", L"a_skip"));
    EXPECT_EQ(actions.FindRegionAction(L"Clock.xml", L"a_skip")->Key, L"|Clock.xml|a_skip");
    ASSERT_TRUE(actions.FindActionList(L"a_episod_start"));
    EXPECT_EQ(actions.FindActionList(L"a_episod_start")->Key, L"||a_episod_start");
    // An action without commands is dropped when it has no Ret either; a_refuse is just as empty
    // but carries Ret="0" and is kept.
    EXPECT_FALSE(actions.FindActionList(L"a_nothing"));
}

TEST_F(LogicEpisodes, BinaryFilesGiveTheSameRecordsAndWin)
{
    // A copy, because the next Load reads into the same Logic and the first record need not
    // outlive that.
    const SLogicSave fromXml = *Load(Harbour);
    Engine.Write(L"Data\\Logic\\Episod_0.dat", ToBinary(fromXml));
    // The XML is now an empty episode, so whatever is found must have come from the .dat file.
    const SLogicSave* fromBinary = Load("<Episod/>");
    ASSERT_TRUE(fromBinary);
    EXPECT_EQ(ToBinary(*fromBinary), ToBinary(fromXml));
    EXPECT_EQ(fromBinary->PushInfo.Counts, fromXml.PushInfo.Counts);
    EXPECT_EQ(fromBinary->Actions->FindSubRegionAction(L"Back_1.xml", L"Back_1_reg_1.xml", L"a_refuse")->Key,
              L"Back_1.xml|Back_1_reg_1.xml|a_refuse");
}

TEST_F(LogicEpisodes, XmlIsReadWhenTheBinaryFileIsCutAnywhere)
{
    const std::string whole = ToBinary(*Load(Harbour));
    // Steps of 7 bytes cut the file at many different places, beginning with an empty file. The
    // whole length is left out, since that file would load.
    for (size_t length = 0; length < whole.size(); length += 7)
    {
        Engine.Write(L"Data\\Logic\\Episod_0.dat", whole.substr(0, length));
        Engine.Log().Clear();
        const SLogicSave* episode = Load();
        ASSERT_TRUE(episode) << length;
        // The result must equal the XML record exactly, so nothing read from the cut file before
        // it failed may remain in it.
        ASSERT_EQ(ToBinary(*episode), whole) << length;
        ASSERT_EQ(Engine.Log().CountProblems(), 1) << length;
    }
    Engine.Log().Clear();
}

TEST_F(LogicEpisodes, PartsInFilesOfTheirOwnComeFirst)
{
    // Hall.xml competes with the episode for two values: 7 against 1 for the episode's End and 1
    // against 5 for Back_2.xml. Hall wins both, even though the episode's own End stands before
    // the Level element, so parts are read ahead of the rest.
    Engine.Write(L"Data\\Logic\\Hall.xml", R"(<Part><End Value="7"/>
        <Back Name="Back_2.xml"><End Value="1"/></Back></Part>)");
    const SLogicSave* episode = Load(R"(<Episod Name="0"><End Value="1"/><Level File="Data\Logic\Hall.xml"/>
        <Back Name="Back_2.xml"><End Value="5"/></Back><Back Name="Back_1.xml"/></Episod>)");
    ASSERT_TRUE(episode);
    EXPECT_EQ(episode->Backs.size(), 2u);
    EXPECT_EQ(episode->FindBackCounter(L"Back_2.xml")->Rest, 1);
    EXPECT_EQ(episode->EndCount, 7);
    EXPECT_TRUE(Engine.Log().Contains(L"Duplicate name back Back_2.xml"));
    Engine.Log().Clear();
}

TEST_F(LogicEpisodes, AFileThatIncludesItselfIsReadOnce)
{
    // The path differs from the real one in case and slashes but means the same file, and must be
    // recognised as such or the reading would never end. Unlike a missing part, this leaves the
    // episode playable.
    const SLogicSave* episode =
        Load(R"(<Episod Name="0"><Level File="data/logic/EPISOD_0.xml"/><Back Name="Back_1.xml"/></Episod>)");
    ASSERT_TRUE(episode);
    EXPECT_EQ(episode->Backs.size(), 1u);
    EXPECT_EQ(Engine.Log().CountProblems(), 1);
    Engine.Log().Clear();
}

// With some of its scenes missing it would count as played to its end.
TEST_F(LogicEpisodes, AnEpisodeWithAMissingOrDamagedPartCannotBePlayed)
{
    Engine.Write(L"Data\\Logic\\Damaged.xml", "<Part><Back Name=");
    for (const char* file : {"Missing.xml", "Damaged.xml"})
    {
        Engine.Log().Clear();
        // The episode has a scene of its own, so a null result can be blamed on the part alone.
        EXPECT_FALSE(Load(std::string(R"(<Episod Name="0"><Back Name="Back_1.xml"/><Level File="Data\Logic\)") + file +
                          R"("/></Episod>)"));
        EXPECT_EQ(Engine.Log().CountProblems(), 1);
    }
    EXPECT_FALSE(Load("<Episod Name="));
    EXPECT_FALSE(Load(R"(<Episod Name="0"><End Value="1"/></Episod>)")) << "it has no scene";
    Engine.Log().Clear();
}

// Needs no fixture, since SLogicSave keeps its counters without files or CLogic.
TEST(LogicCounters, TellWhetherAnythingIsLeftInASceneOrItsCloseUps)
{
    SLogicSave story;
    const auto done = [&] {
        return std::tuple(story.IsBackDone(L"Yard.xml"), story.IsSubRegionDone(L"Yard.xml", L"Box.xml"),
                          story.IsRegionDone(L"Box.xml"));
    };
    EXPECT_EQ(done(), std::tuple(true, true, true)) << "nothing is counted there";
    // This also creates the counter of Yard.xml, which is why the result of FindBackCounter can be
    // used below without a check. Box.xml inside Yard.xml and Box.xml by itself are counted apart,
    // here with 2 and 1.
    story.SetSubRegionRestCount(L"Yard.xml", L"Box.xml", 2);
    story.SetRegionRestCount(L"Box.xml", 1);
    story.FindBackCounter(L"Yard.xml")->Rest = 1;
    EXPECT_EQ(done(), std::tuple(false, false, false));
    // A count below zero is done as well, and the change does not touch the Box.xml inside
    // Yard.xml.
    story.SetRegionRestCount(L"Box.xml", -1);
    EXPECT_EQ(done(), std::tuple(false, false, true));

    story.FindBackCounter(L"Yard.xml")->Beg = 1;
    story.DecBackBegCount(L"Yard.xml");
    EXPECT_FALSE(story.IsBackBegPending(L"Yard.xml"));
    story.SetLogicValue(L"find", L"Cup", ZoneDone);
    // Removal outweighs the state set before it: the value does not stay ZoneDone.
    story.RemoveSimpleObject(L"find", L"Cup");
    EXPECT_EQ(story.GetLogicValue(L"find", L"Cup"), ZoneAbsent);
}
