/*
 * Builds a small tree of content, has the tool join it into a game folder and compares the files
 * that come out. The fixture writes sources below Content and ready-made results below Results, in
 * a folder named like their source; Join hands both to the tool together with Game, where Read and
 * Exists then look. Nothing here empties Game between two joins, so a test that joins again also
 * checks how the tool treats what the run before left.
 */
#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <regex>

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
// A story of one scene and a bonus chapter without places.
struct JoinContent : testing::Test
{
    JoinContent()
    {
        // Episode 0 lives in Data and episode 1 in DataCE; the second chapter names DataCE itself,
        // and its files are expected there.
        Write("Data/Logic/Episod_0.xml", "<Episod Name='0'><End Value='1'/></Episod>");
        Write("DataCE/Logic/Episod_1.xml", "<Episod Name='1'/>");
        Write("Story/1-Town/Chapter.xml", "<Chapter Episode='0'/>");
        Write("Story/2-Bonus/Chapter.xml", "<Chapter Episode='1' Data='DataCE'/>");
        AddPlace("1-Town/Yard", "<Scene><Script><Beg Value='1'/></Script></Scene>");
    }
    void Write(const std::string& file, const std::string& content) const { Folder.Write("Content/" + file, content); }
    // Gives a place its two files, the second named after the last folder: 1-Town/Yard gets
    // Place.xml and Yard.xml. Calling it again for the same place replaces the description.
    void AddPlace(const std::filesystem::path& place, const std::string& description) const
    {
        Write("Story" / place / "Place.xml", description);
        Write("Story" / place / (place.filename().string() + ".xml"), "<Back/>");
    }
    void AddMade(const std::string& source, const std::string& content, const std::string& result) const
    {
        Write(source, content);
        Folder.Write("Results/" + source + '/' + result, "made");
    }
    SToolResult Join() const
    {
        return RunTool({Folder.Get() / "Content", Folder.Get() / "Results", Folder.Get() / "Game"});
    }

    // In one line and with single quotes, so that it can be compared with plain strings.
    std::string Read(const std::string& file) const
    {
        // Drops each line break with the spaces after it, and a space right before the end of an
        // empty element, so that indentation does not matter.
        std::string text = std::regex_replace(Folder.Read("Game/" + file), std::regex("\n *| (?=/>)"), "");
        std::ranges::replace(text, '"', '\'');
        return text;
    }
    bool Exists(const std::string& file) const { return std::filesystem::exists(Folder.Get() / "Game" / file); }

    CTestFolder Folder{"content"};
};
}

TEST_F(JoinContent, ScriptsGoIntoTheirEpisodesAndCloseUpsIntoTheirOwners)
{
    // Replaces the Yard of the fixture. Its first script names no episode and so belongs to
    // episode 0 of its chapter; the second goes to episode 1, although the chapter does not.
    AddPlace("1-Town/Yard",
             "<Scene><Script><Beg Value='1'/></Script><Script Episodes='1'><Beg Value='0'/></Script></Scene>");
    AddPlace("1-Town/Well", "<CloseUp Owner='Yard'><Script Episodes='0 1'><End Value='2'/></Script></CloseUp>");
    // Without an owner a close-up hangs on the episode itself, as a GlobalRegion.
    AddPlace("2-Bonus/Watch", "<CloseUp Form='Round.xml'><Script><End Value='3'/></Script></CloseUp>");
    Write("Story/1-Town/Chapter.xml", "<Chapter Episode='0'><Actions><Action Name='a_dusk'/></Actions></Chapter>");
    const auto result = Join();
    ASSERT_TRUE(result.Success) << result.Messages;

    const std::string well = "<Region Name='Well.xml'><End Value='2'/></Region>";
    // The End that was there stays first; then come the level of the scene and one named after the
    // chapter, which carries its Actions.
    EXPECT_EQ(Read("Data/Logic/Episod_0.xml"), R"(<Episod Name='0'><End Value='1'/>)"
                                               R"(<Level File='Data\Logic\Episod_0_Yard.xml'/>)"
                                               R"(<Level File='Data\Logic\Episod_0_1-Town.xml'/></Episod>)");
    EXPECT_THAT(Read("Data/Logic/Episod_0_Yard.xml"),
                HasSubstr("<Back Name='Yard.xml'><Beg Value='1'/>" + well + "</Back>"));
    EXPECT_THAT(Read("Data/Logic/Episod_0_1-Town.xml"), HasSubstr("<Actions><Action Name='a_dusk'/></Actions>"));
    EXPECT_THAT(Read("DataCE/Logic/Episod_1_Yard.xml"), HasSubstr("<Beg Value='0'/>" + well));
    EXPECT_THAT(Read("DataCE/Logic/Episod_1.xml"),
                HasSubstr(R"(<GlobalRegion File='DataCE\Logic\Episod_1_Watch.xml'/>)"));

    // Yard is listed once, under the Data of its chapter, though it also has a script in episode
    // 1.
    EXPECT_EQ(Read("Data/Level/Levels.xml"), "<Levels><Level Xml='Yard.xml'/></Levels>");
    EXPECT_EQ(Read("DataCE/Level/Levels.xml"), "<Levels/>");
    EXPECT_EQ(Read("DataCE/Regions/Regions.xml"), "<Regions><Region Xml='Watch.xml' Form='Round.xml'/></Regions>");
}

TEST_F(JoinContent, ListsKeepTheirHeadsAndTheBonusComesLastOnTheMap)
{
    Write("Data/Interface/Map.xml", "<Map><OpenLocations Name='_open'/></Map>");
    Write("Data/Logic/predmets.xml", "<Panel><Predmets Def_Key_Text='k_item'/></Panel>");
    // Attic is written first and belongs to DataCE, yet its level has to come after Yard's in the
    // one map below Data.
    AddPlace("2-Bonus/Attic", "<Scene><Map><Level Name='Attic'/></Map></Scene>");
    AddPlace("1-Town/Yard", "<Scene><Map><Level Name='Yard'/></Map><Items><free Name='Key' Model='-'/></Items>"
                            "<Words><Predmet Name='HK_Heap_01'/></Words></Scene>");
    // The made files hold just the word made, so the joined list has to come from the elements of
    // the sources.
    AddMade("Data/Sounds/Sounds.xml", "<Sounds><Sound Name='Click'/></Sounds>", "Sounds.xml");
    AddMade("Story/1-Town/Yard/Sounds.xml", "<Sounds><Sound Name='Hen'/></Sounds>", "Sounds.xml");
    Write("Story/1-Town/R01/R01.xml", "<Rolik/>");
    const auto result = Join();
    ASSERT_TRUE(result.Success) << result.Messages;

    EXPECT_EQ(Read("Data/Interface/Map.xml"),
              "<Map><OpenLocations Name='_open'/><Level Name='Yard'/><Level Name='Attic'/></Map>");
    EXPECT_EQ(Read("Data/Logic/predmets.xml"),
              "<Panel><Predmets Def_Key_Text='k_item'><free Name='Key' Model='-'/></Predmets></Panel>");
    EXPECT_EQ(Read("Data/Logic/hog_predmets.xml"), "<Predmets><Predmet Name='HK_Heap_01'/></Predmets>");
    EXPECT_EQ(Read("Data/Sounds/Sounds.xml"), "<Sounds><Sound Name='Click'/><Sound Name='Hen'/></Sounds>");
    EXPECT_EQ(Read("Data/Roliki/Roliki.xml"), R"(<Roliki><Rolik Name='R01' File='Data\Roliki\R01.xml'/></Roliki>)");
}

TEST_F(JoinContent, AnItemSaysOnceWhatItIsCalled)
{
    AddPlace("1-Town/Yard", "<Scene><Items><push Name='Key' TextPanel='t_key' TextLevelHint='t_rust'/>"
                            "<region Name='Watch' TextPanel='t_watch'/></Items></Scene>");
    ASSERT_TRUE(Join().Success);
    // Attributes that are given keep their value and order, as t_rust shows. Model is derived from
    // the name, Key giving Key.KVTM, and two further texts of a push fall back to TextPanel; a
    // region gets the model alone.
    EXPECT_THAT(Read("Data/Logic/predmets.xml"),
                HasSubstr("<push Name='Key' TextPanel='t_key' TextLevelHint='t_rust' Model='Key.KVTM' "
                          "TextLevelHintCursorWrongPredmet='t_key' KeyTextTips='t_key'/>"
                          "<region Name='Watch' TextPanel='t_watch' Model='Watch.KVTM'/>"));
}

TEST_F(JoinContent, FilesGoWhereTheirKindBelongsAndLeaveWithTheirPlace)
{
    const std::string attic = "Story/2-Bonus/Attic/";
    // Each row has a file of Attic, its content and where it must land. The two forms share a root
    // and part by their names, texts part by language, and a path that starts with Data is kept as
    // it is, although the chapter belongs to DataCE.
    const char* const copies[][3] = {{"Steam.xml", "<Effect/>", "DataCE/Particles/Steam.xml"},
                                     {"Talk.xml", "<Dialog/>", "DataCE/Dialogs/Talk.xml"},
                                     {"p020.xml", "<Form/>", "DataCE/Interface/Note/p020.xml"},
                                     {"Attic_form.xml", "<Form/>", "DataCE/Level/Attic_form.xml"},
                                     {"Texts.en.xml", "<Texts/>", "DataCE/Localisation/en/Attic.Texts.xml"},
                                     {"Texts.ru.xml", "<Texts/>", "DataCE/Localisation/ru/Attic.Texts.xml"},
                                     {"Data/Odd/Stage.xml", "<Effect/>", "Data/Odd/Stage.xml"}};
    AddPlace("2-Bonus/Attic", "<Scene/>");
    for (const auto& [file, content, place] : copies)
        Write(attic + file, content);
    AddMade(attic + "Attic.svg", "<svg/>", "Attic.KVTM");
    AddMade(attic + "R12.svg", "<svg><g id=\"film\"/></svg>", "R12.ogv");
    AddMade(attic + "Sounds.xml", "<Sounds/>", "Creak.ogg");
    ASSERT_TRUE(Join().Success);

    for (const auto& [file, content, place] : copies)
        EXPECT_EQ(Read(place), content) << place;
    for (const char* made : {"DataCE/Level/Attic.KVTM", "DataCE/Video/R12.ogv", "DataCE/Sounds/Creak.ogg"})
        EXPECT_EQ(Read(made), "made") << made;
    EXPECT_FALSE(Exists("DataCE/Level/Attic.svg") || Exists("DataCE/Level/Place.xml") || Exists("Story"));

    std::filesystem::remove_all(Folder.Get() / "Content" / attic);
    ASSERT_TRUE(Join().Success);
    // The second join has to take away what the first one put there, even the folder ru that held
    // nothing else, and the results of the removed place too.
    EXPECT_FALSE(Exists("DataCE/Level/Attic.KVTM") || Exists("DataCE/Localisation/ru") ||
                 Exists("../Results/" + attic));
    EXPECT_THAT(Read("DataCE/Level/Levels.xml"), Not(HasSubstr("Attic")));
}

TEST_F(JoinContent, AFileCanTakeThePlaceOfAFolderAndAFolderThatOfAFile)
{
    const std::string data = "Story/1-Town/Yard/Data/";
    // Each round meets what the round before left in Game: first a file where a folder is needed,
    // then a folder where a file is needed.
    for (const std::string file : {"Odd.xml", "Odd.xml/Stage.xml", "Odd.xml"})
    {
        std::filesystem::remove_all(Folder.Get() / "Content" / data);
        Write(data + file, "<Effect/>");
        ASSERT_TRUE(Join().Success) << file;
        EXPECT_EQ(Read("Data/" + file), "<Effect/>");
    }
}

TEST_F(JoinContent, ANameThatTwoPlacesClaimStopsItWithBothFiles)
{
    const struct
    {
        // Where Other is null both places get Content; where Result is null nothing is made from
        // the file.
        const char *File, *Content, *Other, *Result;
    } cases[] = {
        {"Place.xml", "<Scene><Items><push Name='Key'/></Items></Scene>"},
        {"Place.xml", "<Scene><Words><Predmet Name='HK_Heap_01'/></Words></Scene>"},
        {"Place.xml", "<Scene><Map><Level Name='Yard'/></Map></Scene>"},
        {"Steam.xml", "<Effect/>"},
        {"Sounds.xml", "<Sounds><Sound Name='Hen'/></Sounds>", nullptr, "Sounds.xml"},
        {"Extra.svg", "<svg/>", nullptr, "scr011.jpg"},
        {"Texts.en.xml", "<Texts><Section Name='k_hog'><Text Key='t_pot'>pot</Text></Section></Texts>",
         "<Texts><Section Name='k_hog'><Text Key='t_pot'>jug</Text></Section></Texts>"},
    };
    for (const auto& one : cases)
    {
        // The sources of both places are written anew for each case, so that no clash is left over
        // from the case before.
        for (const std::string place : {"Lane", "Yard"})
        {
            const std::string file = "Story/1-Town/" + place + '/' + one.File;
            const char* content = place == "Yard" && one.Other ? one.Other : one.Content;
            std::filesystem::remove_all(Folder.Get() / "Content/Story/1-Town" / place);
            AddPlace("1-Town/" + place, "<Scene/>");
            one.Result ? AddMade(file, content, one.Result) : Write(file, content);
        }
        const auto result = Join();
        EXPECT_FALSE(result.Success) << one.Content;
        EXPECT_THAT(result.Messages,
                    AllOf(HasSubstr(std::string("Lane/") + one.File), HasSubstr(std::string("Yard/") + one.File)));
    }
    // A failed join leaves no Data in Game, so the clashes have to be found before files are
    // written there.
    EXPECT_FALSE(Exists("Data"));

    // Lane still says pot from the last round; now Yard says pot instead of jug.
    Write("Story/1-Town/Yard/Texts.en.xml", std::end(cases)[-1].Content); // the same words twice do no harm
    EXPECT_TRUE(Join().Success);
}

TEST_F(JoinContent, FaultyPlacesAreToldWithFileAndLine)
{
    // Each fault is reported for the second line of Well's description, hence the :2: below. The
    // fixture's Yard has a script for episode 0 only, so it can own nothing in episode 1. A script
    // without Episodes already counts for episode 0 here, so "1 0" claims that one twice.
    const char* const cases[][2] = {
        {"<CloseUp Owner='Lane'>\n<Script/></CloseUp>", "its owner Lane is no scene of episode 0"},
        {"<CloseUp Owner='Yard'>\n<Script Episodes='1'/></CloseUp>", "its owner Yard is no scene of episode 1"},
        {"<Scene>\n<Script Episodes='7'/></Scene>", "there is no episode \"7\""},
        {"<Scene><Script/>\n<Script Episodes='1 0'/></Scene>", "the script of Well for episode 0 is also in"},
        {"<Scene>\n<Actions/></Scene>", "a place has <Script>"},
        {"<Scene>\n<Script Episodes></Scene>", "Error"},
    };
    for (const auto& [description, reason] : cases)
    {
        AddPlace("1-Town/Well", description);
        const auto result = Join();
        EXPECT_FALSE(result.Success) << description;
        EXPECT_THAT(result.Messages, HasSubstr(std::string("Well/Place.xml:2: ") + reason));
    }
}
