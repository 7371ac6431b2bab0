/*
 * Checks the tables CLogic reads at start: steps, scenes, close-ups, cut scenes and items. The
 * tests write small XML files and load them, with true for the first file of a kind and false for
 * one that adds to it, such as those under DataCE. Results are read from CLogic or from the
 * globals g_Levels, g_pRegionForm and g_RolikMap. The item tests use a derived fixture that first
 * writes the texts and models their entries refer to.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

struct LogicTables : testing::Test
{
    CTestEngine Engine{L"tables"};
    CLogic Logic;
};

}

TEST_F(LogicTables, StepsFollowOneAnotherInTheOrderOfBothFiles)
{
    // Of these four entries two are kept: the Level has no NameStep, and Other is no known kind of
    // step. With the Map of the second file that makes three. The mixed spelling shows that case
    // does not matter in element and attribute names.
    Engine.Write(L"Data\\Logic\\Steps.xml", R"(<STEPS>
        <rolik NAMESTEP="Step_001" Value="R01"/>
        <Level Value="0" NameState="InitEpisod"/>
        <LEVEL NameStep="Step_003" NameState="CalculateEpisod" Value="0"/><Other NameStep="Step_004"/></STEPS>)");
    Engine.Write(L"DataCE\\Logic\\Steps.xml",
                 R"(<Steps><Map NameStep="Step_005" GamePart="1" Name="n" Value2="v"/></Steps>)");
    ASSERT_TRUE(Logic.LoadSteps(L"Data\\Logic\\Steps.xml", true));
    ASSERT_TRUE(Logic.LoadSteps(L"DataCE\\Logic\\Steps.xml", false));

    const std::vector<SLogicStep>& steps = Logic.GetSteps();
    ASSERT_EQ(steps.size(), 3u);
    EXPECT_EQ(steps[0].Kind, SLogicStep::Rolik);
    EXPECT_EQ(steps[0].Value, L"R01");
    EXPECT_EQ(steps[1].NameStep, L"Step_003");
    EXPECT_EQ(steps[1].NameState, L"CalculateEpisod");
    // A step without GamePart belongs to the main story; GamePart="1" puts the Map below into the
    // bonus chapter.
    EXPECT_EQ(steps[1].GamePart, SLogicStep::MainStory);
    EXPECT_EQ(steps[2].Kind, SLogicStep::Map);
    EXPECT_EQ(steps[2].GamePart, SLogicStep::BonusChapter);

    EXPECT_FALSE(Logic.LoadSteps(L"Data\\Logic\\Missing.xml", false));
    EXPECT_TRUE(Engine.Log().Contains(L"Load file xml Data\\Logic\\Missing.xml info steps logic."));
    Engine.Log().Clear();
}

TEST_F(LogicTables, ScenesKeepTheNameOfTheirList)
{
    // The list and the file on disk differ in case, and the scene must be found all the same. Its
    // name and path keep the spelling of the list, and the entry without Xml is skipped.
    Engine.Write(L"Data\\Level\\Levels.xml", R"(<Levels><Level Xml="back_4_mg.xml"/><Level/></Levels>)");
    Engine.Write(L"Data\\Level\\Back_4_MG.xml", "<Back/>");
    ASSERT_TRUE(Logic.LoadLevels(L"Data\\Level", true));
    ASSERT_EQ(g_Levels.size(), 1u);
    EXPECT_EQ(g_Levels[0]->GetName(), L"back_4_mg.xml");
    EXPECT_EQ(g_Levels[0]->GetBackPath(), L"Data\\Level\\back_4_mg.xml");

    Engine.Write(L"DataCE\\Level\\Levels.xml", R"(<Levels><Level Xml="Missing.xml"/></Levels>)");
    EXPECT_TRUE(Logic.LoadLevels(L"DataCE\\Level", false)); // it costs its episodes only
    EXPECT_TRUE(Engine.Log().Contains(L"Load level Missing.xml"));
    EXPECT_EQ(g_Levels.size(), 1u);
    Engine.Log().Clear();
}

TEST_F(LogicTables, ACloseUpMayHaveAFrameOfItsOwn)
{
    Engine.Write(L"I_Game_panel.KVTM", R"(<Models><Model Name="S_ScreenAlpha"/></Models>)");
    Engine.Write(L"Data\\Regions\\FormRegion.xml", "<Form/>");
    Engine.Write(L"Data\\Regions\\Own.xml", "<Form/>");
    // The first close-up names a frame and the second does not, so GetRegionForm gives null for
    // the second. The common frame is held in g_pRegionForm.
    Engine.Write(
        L"Data\\Regions\\Regions.xml",
        R"(<Regions><Region Xml="Back_1_reg_1.xml" Form="Own.xml"/><Region Xml="Back_1_reg_3.xml"/></Regions>)");
    Engine.Write(L"Data\\Regions\\Back_1_reg_1.xml", "<Back/>");
    Engine.Write(L"Data\\Regions\\Back_1_reg_3.xml", "<Back/>");
    ASSERT_TRUE(Logic.LoadRegions(L"Data\\Regions", true));
    EXPECT_TRUE(Logic.GetRegionForm(L"Back_1_reg_1.xml"));
    EXPECT_FALSE(Logic.GetRegionForm(L"Back_1_reg_3.xml"));

    Engine.Write(L"DataCE\\Regions\\Regions.xml", "<Regions/>");
    // The second folder has no FormRegion.xml. Comparing addresses shows that the frame loaded
    // first stays in use and is neither dropped nor replaced.
    const CBaseWindowAnimation* shared = g_pRegionForm.get();
    ASSERT_TRUE(Logic.LoadRegions(L"DataCE\\Regions", false));
    EXPECT_EQ(g_pRegionForm.get(), shared);
}

TEST_F(LogicTables, TheFirstCutSceneOfANameHolds)
{
    // One of three entries remains: R02 names no file, and the last one repeats R01.
    Engine.Write(L"Data\\Roliki\\Roliki.xml", R"(<Roliki><Rolik Name="R01" File="Data\Roliki\R01.xml"/>
        <Rolik Name="R02"/><Rolik Name="R01" File="Other.xml"/></Roliki>)");
    ASSERT_TRUE(Logic.LoadRoliki(L"Data\\Roliki\\Roliki.xml", true));
    ASSERT_EQ(g_RolikMap.size(), 1u);
    EXPECT_EQ(g_RolikMap.at(L"R01")->GetName(), L"R01");
    EXPECT_EQ(Engine.Log().CountProblems(), 1);
    Engine.Log().Clear();
}

// ---- Items

namespace {

// Engine and Logic belong to the base class, so they are ready when the constructor below writes
// its files.
struct LogicPredmets : LogicTables
{
    LogicPredmets()
    {
        Engine.Write(L"Data\\Localisation\\en\\Items.xml", R"(<Texts>
            <Section Name="k_name"><Text Key="t_key">brass key</Text></Section>
            <Section Name="k_hint"><Text Key="t_key">It smells of rain.</Text></Section>
            <Section Name="k_wrong"><Text Key="t_key">No lock here.</Text></Section>
            <Section Name="k_hog"><Text Key="t_owl">owl</Text></Section></Texts>)");
        // German has the name of the key but neither its hint nor its wrong-item text, so a test
        // that switches language can compare the name alone.
        Engine.Write(L"Data\\Localisation\\de\\Items.xml",
                     R"(<Texts><Section Name="k_name"><Text Key="t_key">Schl&#252;ssel</Text></Section></Texts>)");
        Engine.SetLanguage(L"en");
        Engine.Write(L"Key.KVTM", R"(<Models><Model Name="Key" Width="1" Height="1"/></Models>)");
        // Log has a whole model and two numbered pieces, while Nail below has just the whole one.
        // The test of items to find rests on this difference.
        Engine.Write(L"Log.KVTM", R"(<Models><Model Name="F_Log" Width="1" Height="1"/>
            <Model Name="K_Log_01" Width="1" Height="1"/><Model Name="K_Log_02" Width="1" Height="1"/></Models>)");
        Engine.Write(L"Nail.KVTM", R"(<Models><Model Name="F_Nail" Width="1" Height="1"/></Models>)");
    }

    // The Def_Key attributes name the text section for each kind of text, and an item adds the key
    // within it. TextPanel="t_key" is thus looked up in k_name and gives "brass key".
    const SPredmetTables& Load(const std::string& items)
    {
        Engine.Write(L"Data\\Logic\\predmets.xml",
                     R"(<Panel><Predmets Def_Key_Text="k_name" Def_Key_Text_Hint="k_hint"
                        Def_Key_Text_CursorWrongPredmet="k_wrong">)" +
                         items + "</Predmets></Panel>");
        EXPECT_TRUE(Logic.LoadPredmets(L"Data\\Logic\\predmets.xml", true));
        return Logic.GetPredmets();
    }
};

}

TEST_F(LogicPredmets, AnItemThatIsUsedKnowsItsTextsInEveryLanguage)
{
    // One key serves three texts, because each attribute has its own section: k_name, k_hint and
    // k_wrong. For Plain, the model "-" means that it has none.
    const SPredmetTables& items = Load(R"(<push Name="Key" Model="Key.KVTM" TextPanel="t_key" TextLevelHint="t_key"
        TextLevelHintCursorWrongPredmet="t_key" MiniGamePush="1"/><push Name="Plain" Model="-" TextPanel=""/>)");
    // This reference is read again after the language changes, so ReLoadTexts must renew the texts
    // inside the existing records and not build new ones.
    const SPushPredmet& key = items.PushPredmets.at(L"Key");
    EXPECT_EQ(key.Model.GetNameModel(), L"Key");
    EXPECT_EQ(key.TextPanel, L"brass key");
    EXPECT_TRUE(key.MiniGamePush);
    EXPECT_EQ(Logic.GetPredmetText(L"Key", false), L"It smells of rain.");
    // The flag chooses between the hint and the text for a wrong item; a name that is not in the
    // table gives an empty text.
    EXPECT_EQ(Logic.GetPredmetText(L"Key", true), L"No lock here.");
    EXPECT_EQ(Logic.GetPredmetText(L"Unknown", true), L"");
    EXPECT_TRUE(items.PushPredmets.at(L"Plain").Model.IsEmpty());

    Engine.SetLanguage(L"de");
    Logic.ReLoadTexts();
    EXPECT_EQ(key.TextPanel, L"Schl\u00fcssel");
}

TEST_F(LogicPredmets, AnItemToFindIsOneThingOrSeveralPieces)
{
    // Log has two pieces in its model and needs no count, so its Count stays 0. Nail has no pieces
    // and gives its count as 4. Wrong has neither, and its model file holds nothing under its
    // name, so it is logged and left out.
    const SPredmetTables& items =
        Load(R"(<find Name="Log" Model="Log.KVTM"/><find Name="Nail" Model="Nail.KVTM" count="4"/>
        <find Name="Wrong" Model="Nail.KVTM"/>)");
    EXPECT_EQ(items.FindPredmets.at(L"Log").Pieces.size(), 2u);
    EXPECT_EQ(items.FindPredmets.at(L"Log").Count, 0);
    EXPECT_EQ(items.FindPredmets.at(L"Nail").Count, 4);
    EXPECT_FALSE(items.FindPredmets.contains(L"Wrong"));
    EXPECT_TRUE(Engine.Log().Contains(L"No load model for find predmet Wrong"));
    Engine.Log().Clear();
}

TEST_F(LogicPredmets, AnItemThatOpensSomethingTakesThePlaceOfTheOneBefore)
{
    // A missing RegionName and an empty one differ: Stamp has none and takes Clock.xml from the
    // entry before it, while Nothing states an empty one and is rejected.
    const SPredmetTables& items = Load(R"(<region Name="Clock" RegionName="Clock.xml"/><region Name="Stamp"/>
        <region Name="Nothing" RegionName=""/><back Name="Door" BackName="Back_2.xml"/>)");
    EXPECT_EQ(items.RegionPredmets.at(L"Stamp").PlaceName, L"Clock.xml");
    EXPECT_FALSE(items.RegionPredmets.contains(L"Nothing"));
    EXPECT_EQ(items.BackPredmets.at(L"Door").PlaceName, L"Back_2.xml");
}

TEST_F(LogicPredmets, TheFirstItemOfANameHolds)
{
    Load(R"(<push Name="Key" TextPanel="t_key"/>)");
    // This Key has no TextPanel, so "brass key" below can come from the first file alone. New is
    // added, which makes two items.
    Engine.Write(L"DataCE\\Logic\\predmets.xml",
                 R"(<Panel><Predmets><push Name="Key"/><push Name="New"/></Predmets></Panel>)");
    ASSERT_TRUE(Logic.LoadPredmets(L"DataCE\\Logic\\predmets.xml", false));
    EXPECT_EQ(Logic.GetPredmets().PushPredmets.at(L"Key").TextPanel, L"brass key");
    EXPECT_EQ(Logic.GetPredmets().PushPredmets.size(), 2u);

    // These items have a file and a table of their own, with a single default section: t_owl is
    // looked up in k_hog and gives "owl".
    Engine.Write(L"Data\\Logic\\hog_predmets.xml",
                 R"(<Predmets DefKeyValue="k_hog"><Predmet Name="Owl" NameText="t_owl"/></Predmets>)");
    ASSERT_TRUE(Logic.LoadHogPredmets(L"Data\\Logic\\hog_predmets.xml", true));
    EXPECT_EQ(Logic.GetPredmets().HogPredmets.at(L"Owl").Text, L"owl");
}
