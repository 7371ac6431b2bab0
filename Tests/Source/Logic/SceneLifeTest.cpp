// What must hold whenever a scene, a close-up, a film or a whole part comes and goes.

#include "Benches/EpisodBench.h"
#include "Engine/Tavo/Video/TestFilm.h"

namespace {

// Gives the tag that opens a zone, with its kind in par1 and its name in par2. It must go on
// starting with "<Open" and a blank: a test puts a delay in at character 5, right behind the tag's
// name.
std::string Open(const std::string& kind, const std::string& zone)
{
    return "<Open Type='Sadanie_simple' par1='" + kind + "' par2='" + zone + "'/>";
}

int StateOf(Str kind, Str zone)
{
    return CurrentLogic().GetLogicValue(kind, zone);
}

// The yard has two close-ups: a drawer with a knob behind the zone "Desk", and a note with nothing to do. Its bell and
// the clapper in it share a mesh.
struct SceneLife : EpisodBench
{
    // What a test adds to the episode, each string holding whole lists for the place it is named
    // after. One left empty adds nothing.
    struct SLists
    {
        std::string Episode, Yard, Shed, Drawer;
    };
    // Desk and Bell repeat the X of their meshes in Yard.KVTT, 200 and -200. Move one and the
    // other has to follow, or the clicks miss.
    static constexpr kvtmath::Vec3 Desk{200, 0, 0}, Bell{-200, 0, 0}, Knob{0, 0, 50};

    // Writes the files that the tests share. Episod.xml differs from test to test and is left to
    // Begin, and a test that needs another table of regions writes it over this one before Begin
    // loads it.
    SceneLife()
    {
        Engine.Write(L"Regions.xml", R"(<Regions><Region Xml="Drawer.xml"/><Region Xml="Note.xml"/></Regions>)");
        WriteScene(L"Drawer", "Knob");
        Engine.Write(L"Note.xml", "<Back/>");
        Engine.Write(L"Yard.xml", R"(<Back><Objects><Object NameModel="S_Sign"/><Object TriangleModel="TR_Desk"/>
            <Object TriangleModel="TC_Bell"/></Objects><Logic><Simple Kind="region" Name="Desk" Triangle="TR_Desk"/>
            <Simple Kind="click" Name="Bell" Triangle="TC_Bell"/><Simple Kind="find" Name="Clapper" Triangle="TC_Bell"/>
            </Logic></Back>)");
        Engine.Write(L"Yard.KVTM", R"(<Models><Model Name="S_Sign" Width="9" Height="9"/></Models>)");
        Engine.Write(L"Yard.KVTT", R"(<Meshes><Mesh Name="TR_Desk" X="200" Width="40" Height="40"/>
            <Mesh Name="TC_Bell" X="-200" Width="40" Height="40"/></Meshes>)");
        Engine.Write(L"Moon.xml", R"(<Rolik><Video Name="Moon" File="Moon.ogv"/></Rolik>)");
        Engine.Write(L"Moon.ogv", TestFilm(10, [](int, int) { return 100; }));
    }

    // Writes the episode with the given lists, then loads and enters it. It can be called again
    // within a test, for each case of a loop.
    void Begin(const SLists& lists)
    {
        const auto actions = [](const std::string& all) { return "<Actions>" + all + "</Actions>"; };
        // Stands before the test's own lists, so whatever they hold, play starts in the yard with
        // the zone "Desk" open.
        const std::string start = List("a_init", "<Open Type='Level' par1='Yard.xml'/>" + Open("region", "Desk"));
        // The close-ups lie inside the yard's element, while the shed is a scene of its own beside
        // it. The list "mc_region_Desk" is what the click on the desk runs to open the drawer.
        Engine.Write(L"Episod.xml",
                     "<Episod Name='0'><End Value='1'/>" + actions(start + lists.Episode) + "<Back Name='Yard.xml'>" +
                         actions(List("mc_region_Desk", "<Run Type='Region' par1='Drawer.xml'/>") + lists.Yard) +
                         "<Region Name='Drawer.xml'><End Value='1'/>" +
                         actions(List("shut", "<Close Type='Region'/>") + lists.Drawer) +
                         "</Region><Region Name='Note.xml'/></Back><Back Name='Shed.xml'>" + actions(lists.Shed) +
                         "</Back></Episod>");
        // Emptied before loading, or a zone done in one case would still be done in the next.
        Slot() = {};
        Load();
        Enter();
    }
    // Needs the yard in front and the desk not yet done. A failed assertion only leaves this
    // method, and the test goes on.
    void LookIntoTheDrawer()
    {
        Click(Desk);
        Run(1);
        ASSERT_TRUE(Episod().GetLevel()->IsRegionOpen());
    }
    // Counts the frames in which a film plays and did not in the frame before: one that lasts many
    // frames counts as 1, and one that starts again after a pause as 2.
    int CountFilms(float seconds) // how often one begins
    {
        int count = 0;
        bool played = false;
        Engine.Run(seconds, [&] {
            Frame();
            // The episode is asked for in each frame, since it may end and be gone while this
            // runs.
            const bool plays = Logic->GetEpisod() && Episod().GetState() == CBaseEpisod::RolikPlays;
            count += plays && !played;
            played = plays;
        });
        return count;
    }
};

}

TEST_F(SceneLife, WhatASceneThatIsAwayPutsOffHappensAtOnce)
{
    const std::string countLater = std::string(Count).insert(4, " time='5'");
    const std::string then = List("then", Count);
    // In the fourth case "then" is put off by 2 and the zone by 1, though they are written the
    // other way round. Run as written, "then" would find the zone not open and leave before it
    // counts. In the last case "blink" would call itself for ever if each delay were simply
    // skipped.
    const std::string cases[] = {
        List("go", countLater),
        List("go", "<Run Type='Wait' par1='then' par_f1='5'/>") + then,
        List("go", "<Run Type='Action' par1='then' time='5'/>") + List("then", countLater),
        // In the order of their delays
        List("go", "<Run Type='Action' par1='then' time='2'/>" + Open("find", "first").insert(5, " time='1'")) +
            List("then", "<if Ret='1'><NoOpen Type='Sadanie_simple' par1='find' par2='first'/></if>" + Count),
        // A list that starts itself again comes to an end
        List("go", Count + "<Run Type='Action' par1='blink'/>") +
            List("blink", "<Run Type='Action' par1='blink' time='1'/>"),
    };
    for (const std::string& lists : cases)
    {
        // She stands in the yard, so the shed is another scene and the drawer a close-up that is
        // not open. Each case is tried from both.
        for (const SLists& place : {SLists{.Shed = lists}, SLists{.Drawer = lists}})
        {
            SCOPED_TRACE(lists);
            Begin(place);
            // No frame runs between this and the count, so a 1 shows that nobody waited for the
            // delays of 1, 2 or 5.
            Episod().RunAction(L"go");
            EXPECT_EQ(Counted(), 1);
            EXPECT_EQ(TakeProblems(), 0);
        }
    }
}

TEST_F(SceneLife, ACloseUpEndsOnlyTheZoneThatLeadsToIt)
{
    Begin({.Yard = List("read", "<Run Type='Region' par1='Note.xml'/>"), .Drawer = List("win", "<Run Type='End'/>")});
    LookIntoTheDrawer();
    // "shut" and "win" belong to the drawer and "read" to the yard, so each is run with its own
    // place in front.
    Do(L"shut");
    Do(L"read", 3); // it has nothing to do, and finishes
    EXPECT_EQ(StateOf(L"region", L"Desk"), ZoneActive);
    LookIntoTheDrawer();
    Do(L"win", 2);
    EXPECT_EQ(StateOf(L"region", L"Desk"), ZoneDone);
}

TEST_F(SceneLife, AZoneMayOpenTheNextOneOnItsMesh)
{
    for (const bool leaves : {false, true})
    {
        // The end of the bell opens the clapper on the same mesh, and the end of the clapper
        // counts. So the first click takes the bell, the second the clapper, and the third must
        // find nothing: the count stays at 1.
        Begin({.Episode = List("ring", Open("click", "Bell")),
               .Yard = List("del_click_Bell", Open("find", "Clapper")) + List("del_find_Clapper", Count)});
        Do(L"ring");
        Click(Bell);
        // Between the two clicks the clapper is open and not yet taken, which is the state that
        // has to outlast leaving and coming back.
        if (leaves)
        {
            Leave();
            Enter();
        }
        Click(Bell);
        Click(Bell);
        EXPECT_EQ(Counted(), 1);
    }
}

TEST_F(SceneLife, ASolvedCloseUpFinishesWheneverItsRewardIsTaken)
{
    // The list ends the drawer and opens the knob in one go, so the end has to wait until the knob
    // is taken.
    Begin({.Drawer = List("win", "<Run Type='End'/>" + Open("find", "Knob"))});
    LookIntoTheDrawer();
    Do(L"win");
    Do(L"shut");
    // This asserts that the drawer opens, so it also shows that shutting it with the knob still
    // inside has not finished the desk.
    LookIntoTheDrawer();
    Click(Knob);
    Run(2);
    EXPECT_FALSE(Episod().GetLevel()->IsRegionOpen());
    EXPECT_EQ(StateOf(L"region", L"Desk"), ZoneDone);
}

TEST_F(SceneLife, AFilmPlaysOnceAndADroppedChangeOfSceneIsAWarning)
{
    const std::string film = "<Run Type='Rolik' par1='Moon'/>", shed = "<Open Type='Level' par1='Shed.xml'/>";
    // The delay goes in right behind the tag's name: "<Run" has four characters, "<Open" below has
    // five.
    const std::string filmLater = std::string(film).insert(4, " time='0.2'");
    const std::string shedLater = std::string(shed).insert(5, " time='0.2'");
    // The order of the two commands and the place of their list decide. From the yard, "shed +
    // film" ends in the shed without a word, while "film + shed" stays in the yard with one
    // warning. From the episode's own list the change still comes after the film. An empty place
    // means that the episode has ended.
    const struct
    {
        SLists Lists;
        const wchar_t* Place;
        int Warnings;
    } cases[] = {
        {{.Yard = List("go", shed + film)}, L"Shed.xml", 0},
        {{.Episode = List("go", film + shedLater)}, L"Shed.xml", 0},
        {{.Yard = List("go", film + shedLater)}, L"Yard.xml", 1},
        {{.Yard = List("go", film + shed)}, L"Yard.xml", 1},
        {{.Yard = List("go", shed + filmLater)}, L"Yard.xml", 1},
        {{.Episode = List("go", "<Run Type='End'/>") + List("end_episod", film)}, L"", 0},
    };
    for (const auto& [lists, place, warnings] : cases)
    {
        SCOPED_TRACE(lists.Episode + "|" + lists.Yard);
        Begin(lists);
        Episod().RunAction(L"go");
        // Six seconds leave time for a second start, which would make this 2.
        EXPECT_EQ(CountFilms(6), 1);
        EXPECT_EQ(Place(), place);
        EXPECT_EQ(TakeProblems(), warnings);
    }
}

TEST_F(SceneLife, AReplayBeginsEmptyButForTheBookAndLeavesTheMeritsAlone)
{
    Begin({.Episode = List("solve", "<Visible Type='Obj' par1='S_Sign' par3='Yard.xml' par_i1='0'/>")});
    Leave();
    // Set after the first Leave, so the six replays below are what could change them.
    TempPlayer.HintUsedMain = 1;
    TempPlayer.PlayTime = 700;
    for (const int slot : {ProgressSlot::Extras, ProgressSlot::StoryReplay, ProgressSlot::BonusReplay})
    {
        TempPlayer.ProgressIndex = slot;
        Slot().BonusParts = {L"p001"};
        Slot().BookPage = 1;
        // It is the second round that has something to clear: the first has left the sign hidden
        // and the note p002 behind.
        for (int replay = 0; replay < 2; replay++)
        {
            Slot().StepName = L"S1";
            Enter();
            EXPECT_TRUE(Episod().GetLevel()->IsObjectVisible(L"S_Sign"));
            EXPECT_TRUE(Slot().DiaryNotes.empty());
            EXPECT_EQ(Slot().BonusParts, std::vector<std::wstring>{L"p001"});
            EXPECT_EQ(Slot().BookPage, 1);
            Do(L"solve");
            Slot().DiaryNotes = {L"p002"};
            Leave();
        }
    }
    EXPECT_EQ(TempPlayer.HintUsedMain, 1);
    EXPECT_EQ(TempPlayer.PlayTime, 700);
}

TEST_F(SceneLife, WhatTheClassOfACloseUpHasSavedEndsWithItsEpisode)
{
    Engine.Write(L"Steps.xml", R"(<Steps><Level NameStep="S1" NameState="InitEpisod" Value="0"/>
        <Level NameStep="S2" NameState="CalculateEpisod" Value="0"/><Rolik NameStep="S3" Value="Moon"/></Steps>)");
    Begin({.Episode = List("end", "<Run Type='End'/>")});
    TempPlayer.SetBackInt(L"Drawer.xml", L"S_Dial", L"", 7);
    Episod().RunAction(L"end");
    // Goes on while the step is S2 and for 100 frames at the most, so a step that never ends fails
    // at the assertion below and does not hang the test.
    for (int frame = 0; frame < 100 && Slot().StepName == L"S2"; frame++)
    {
        Run(CTestEngine::FrameTime);
    }
    ASSERT_EQ(Slot().StepName, L"S3");
    int value = 0;
    EXPECT_FALSE(TempPlayer.GetBackInt(L"Drawer.xml", L"S_Dial", L"", value));
}

TEST_F(SceneLife, APictureThatAScriptHasLoadedEndsWithItsEpisode)
{
    // The length is given because the data begins with a null character, at which a plain string
    // would end.
    Engine.Write(L"Paint.tga", std::string("\0\0\2\0\0\0\0\0\0\0\0\0\1\0\1\0\x18\0RGB", 21));
    Begin({.Yard = List("paint", "<LoadTexture Type='Obj' par1='S_Sign' par2='Paint.tga'/>")});
    // The mesh is only referred to and is read again after Leave and Enter, while the texture is
    // copied, to have the first picture to compare with.
    const kvtcore::CMesh& sign = Episod().GetLevel()->GetStaticObject(L"S_Sign")->GetMesh();
    const kvtcore::CTexture plain = sign.GetTexture();
    Do(L"paint");
    ASSERT_FALSE(sign.GetTexture() == plain);
    Leave();
    Enter();
    EXPECT_TRUE(sign.GetTexture() == plain);
}

TEST_F(SceneLife, ACloseUpThatIsMissingInTheTableIsLogged)
{
    Engine.Write(L"Regions.xml", R"(<Regions><Region Xml="Drawer.xml"/></Regions>)");
    Begin({});
    EXPECT_TRUE(Engine.Log().Contains(L"Note.xml"));
    EXPECT_EQ(TakeProblems(), 1);
    Play({}); // its box belongs to no scene
    EXPECT_TRUE(Engine.Log().Contains(L"Box.xml"));
}

TEST_F(SceneLife, AnIncludedFileThatIsABareSceneIsDamagedAndEndsNothing)
{
    Begin({});
    Leave();
    // Copied after Leave, so the comparison covers just the loading and entering of the damaged
    // episode.
    const SInfoPlayer before = TempPlayer;
    Engine.Write(L"Place.xml", "<Back Name='Yard.xml'><End Value='0'/></Back>");
    Engine.Write(L"Episod.xml", "<Episod Name='0'><Level File='Place.xml'/><Back Name='Shed.xml'/></Episod>");
    Load();
    EXPECT_TRUE(Engine.Log().Contains(L"Place.xml"));
    Enter();
    EXPECT_TRUE(TempPlayer == before);
}

TEST(SceneHintText, IsHiddenOnlyWhenOneIsShown)
{
    struct SCounts : CBaseLevel
    {
        int Hidden = 0;
        // Counts and then passes the call on, so the scene behaves as without the counter. One
        // hint is shown and taken away again, and the frames around it must not call this too.
        void HideHintText(Str name) override { Hidden++, CBaseLevel::HideHintText(name); }
    };
    SceneBench<SCounts> scene(L"Back_1.xml", "");
    scene.Start();
    scene->ShowHintText(L"Hint");
    scene.Step(1);
    EXPECT_EQ(scene->Hidden, 1);
}
