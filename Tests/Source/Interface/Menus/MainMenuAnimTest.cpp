/*
 * Checks the moving scenery of the main menu against a test engine that supplies files, clicks and
 * time. A test describes its objects in XML, Load writes them as the scenery's file and loads it,
 * and Run or Update lets time pass. Drawn then renders once and returns the names of the models in
 * the order of drawing. Two classes of the test's own join the factory, so that updates and films
 * can be watched from outside. TempPlayer and the static members outlive a test and have to be
 * reset.
 */
#include "Interface/Menus/MainMenuAnim.h"

#include "App/Source/BaseAppSettings.h"
#include "Engine/Tavo/TestEngine.h"
#include "Engine/Tavo/Video/TestFilm.h"
#include "Interface/Menus/MainMenu.h"
#include "Objects/source/ObjectTypes.h"
#include "Players/Ending.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Video/VideoObject3D.h"

#include <cmath>

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A type that joins the game later.
struct SNewType : kvtgame::CBaseObject
{
    using CBaseObject::Load;
    // Accepts any properties. The using line above keeps the base's other Load overloads visible,
    // which this override would otherwise hide.
    int32_t Load(const TiXmlElement*, const std::wstring&, unsigned) override { return 0; }
    int Update(float dt, kvtgame::CMouseCursor*) override
    {
        Lived += dt;
        return 0;
    }

    // Static, because a test never gets hold of the object the factory makes; a test that reads it
    // sets it to zero first.
    static inline float Lived = 0;
};

struct SWatchedFilm : kvtgame::CVideoObject3D
{
    // Films are listed in the order they are made, so a test finds them by their place in its XML.
    // The fixture empties the list before each test, as the old pointers are no longer valid.
    SWatchedFilm() { Made.push_back(this); }

    static inline std::vector<SWatchedFilm*> Made;
};

class MenuScenery : public testing::Test
{
protected:
    MenuScenery()
    {
        SWatchedFilm::Made.clear();
        Factory.RegisterType<SNewType>(L"LUCHI"); // the first class of a word stays
        Factory.RegisterType<SWatchedFilm>(L"VIDEO_OBJ");
        // Comes after the two test types, so that LUCHI and VIDEO_OBJ keep the classes registered
        // above.
        RegisterObjectTypes(Factory);
        BaseAppSettings.ObjectFactory = &Factory;
        Engine.Write(L"Data\\Main_Menu.KVTM", "<Models><Model Name='A' Width='9' Height='9'/>"
                                              "<Model Name='B' Width='9' Height='9'/></Models>");
        Engine.Write(L"Data\\Main_Menu.KVTT", "<Meshes><Mesh Name='T' Width='50' Height='50'/></Meshes>");
        Engine.Write(L"Data\\Long.xaf", "<MaxAnimation><SceneInfo frameRate='1'/><Node name='N'><Samples>"
                                        "<S v='1 0 0 0 1 0 0 0 1 0 0 0'/><S v='1 0 0 0 1 0 0 0 1 9 0 0'/>"
                                        "</Samples></Node></MaxAnimation>");
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
    }
    // The global setting points to a member of this fixture and must not outlive it.
    ~MenuScenery() override { BaseAppSettings.ObjectFactory = nullptr; }

    void Load(const std::string& objects)
    {
        Engine.Write(L"Data\\Interface\\main_menu_anim.xml", "<Objects>" + objects + "</Objects>");
        Scenery.Load(9);
        Scenery.Reset();
    }

    std::vector<std::wstring> Drawn(bool withInterface = true)
    {
        // Emptied first, so the result holds one rendering only. A model drawn twice in it appears
        // twice.
        Draws.clear();
        Scenery.Render(withInterface);
        std::vector<std::wstring> names;
        std::ranges::transform(Draws, std::back_inserter(names), &kvtcore::SDraw::Model);
        return names;
    }

    void Run(float seconds) { Engine.Run(seconds, Frame); }

    CTestEngine Engine{L"MenuScenery"};
    kvtgame::CFabrikObject<kvtgame::CBaseObject> Factory;
    std::vector<kvtcore::SDraw> Draws;
    CMainMenuAnim Scenery;
    const CTestEngine::Frame Frame = [this] { Scenery.Update(CTestEngine::FrameTime, Engine.Cursor()); };
};

TEST_F(MenuScenery, WhatCannotBeMadeCostsOnlyItselfAndTheRestKeepsItsOrder)
{
    // Of these five objects only the first and the last can be drawn: the others lack a known
    // model, a known type or their properties. B has an overlay and is drawn twice, and as part of
    // the interface it is left out by Drawn(false).
    Load("<Object Type='STATIC' InterfacePart='1'><Properties NameModel='B' Overlay='0.5' RotateDir='-2'/></Object>"
         "<Object Type='STATIC'><Properties NameModel='Lost' RotateDir='1'/></Object>"
         "<Object Type='UNKNOWN'><Properties/></Object><Object Type='MAX_ANIM'/>"
         "<Object Type='STATIC' Delete='1'><Properties NameModel='A'/></Object>");
    Scenery.Update(0.5f, nullptr);
    EXPECT_THAT(Drawn(false), ElementsAre(L"A"));
    ASSERT_THAT(Drawn(), ElementsAre(L"B", L"B", L"A"));
    // Only the sign of RotateDir counts: -2 over half a second turns by -0.5 and not by -1.
    EXPECT_NEAR(std::sin(-0.5f), Draws[0].World.m[2], 1e-4);

    // An object marked with Delete is drawn like the rest until this call removes it.
    Scenery.DeleteMarked();
    EXPECT_THAT(Drawn(), ElementsAre(L"B", L"B"));
}

TEST_F(MenuScenery, AMenuWithoutFilmAndGlintStillShowsIt)
{
    Load("<Object Type='STATIC'><Properties NameModel='A'/></Object>");
    Engine.Write(L"Data\\MainMenu.xml", "<Form/>");
    CMainMenu menu;
    ASSERT_GE(menu.Load(L"Data\\MainMenu.xml", 9), 0);
    menu.PrepareScreen();
    const auto frame = [&] { menu.UpdateBackground(CTestEngine::FrameTime, Engine.Cursor()); };
    Engine.Click({}, frame);
    Engine.Run(1.3f, frame); // until the glint would pass

    EXPECT_EQ(CMainMenu::Shown, menu.GetPhase());
    menu.Render();
    // The scenery of the fixture is not rendered here, so A comes from the menu itself.
    EXPECT_THAT(Draws, ElementsAre(testing::Field(&kvtcore::SDraw::Model, L"A")));
}

TEST_F(MenuScenery, EveryTypeOfTheFactoryJoinsAndDevelopersSwitchItOff)
{
    SNewType::Lived = 0;
    Load("<Object Type='LUCHI'><Properties/></Object><Object Type='STATIC'><Properties NameModel='A'/></Object>");
    Scenery.Update(1, nullptr);
    EXPECT_TRUE(Scenery.RunDebugCommand(L"NStatOff"));
    Scenery.Update(2, nullptr);
    EXPECT_THAT(Drawn(), ElementsAre(L"A"));
    EXPECT_TRUE(Scenery.RunDebugCommand(L"luchi_on"));
    EXPECT_FALSE(Scenery.RunDebugCommand(L"map"));
    Scenery.Update(4, nullptr);
    // The three updates differ in length to show which of them arrived: 1 and 4 did, while the 2
    // fell into the time when the type was switched off. A without the switch would still be drawn
    // throughout.
    EXPECT_EQ(5, SNewType::Lived);
}

TEST_F(MenuScenery, RandomThingsWaitComeGoAndComeAgain)
{
    Load("<Object Type='RANDOM_STATIC'><Properties NameModel='A' TimeRestart='2'/></Object>"
         "<Object Type='RANDOM_MAX_ANIM'><Properties NameModel='B' TimeStop='1' TimeRestart='3'>"
         "<Anim FileAnim='Long.xaf' NameAnim='N' Speed='0.1'/></Properties></Object>");
    // Seen at 1.7, 2.7, 3.7, 4.7 and 5.7 seconds, about half a second away from each change. B
    // starts at 1.17, leaves after its TimeStop of 1 second and is back at 4.7, so its 3 seconds
    // run from its start and not from its end.
    const std::vector<std::wstring> secondBySecond[] = {{L"A", L"B"}, {L"A"}, {}, {L"B"}, {L"A"}};
    Run(0.7f);
    EXPECT_THAT(Drawn(), IsEmpty());
    for (const auto& expected : secondBySecond) // both begin after 1.17 s
    {
        Run(1);
        EXPECT_EQ(expected, Drawn());
    }
}

TEST_F(MenuScenery, AClickOnItsSpotBringsAtOnceWhatElseComesByChance)
{
    // With 90 seconds until the next return, only the click can bring B back within this test.
    Load("<Object Type='RANDOM_MAX_ANIM' NameTri='T'><Properties NameModel='B' TimeStop='1' TimeRestart='90'>"
         "<Anim FileAnim='Long.xaf' NameAnim='N' Speed='0.1'/></Properties></Object>");
    Run(3); // it has come and gone
    // The mesh T is 50 wide, so x = 100 misses it while the click at 10, 10 hits.
    Engine.Click({100, 0, 0}, Frame);
    EXPECT_THAT(Drawn(), IsEmpty());
    Engine.Click({10, 0, 10}, Frame);
    EXPECT_THAT(Drawn(), ElementsAre(L"B"));
    Run(1.5f);
    EXPECT_THAT(Drawn(), IsEmpty());
}

TEST_F(MenuScenery, TheEndOfEachStoryChangesThePicture)
{
    Load("<Object Type='STATIC' StoryEnded='0'><Properties NameModel='A'/></Object>"
         "<Object Type='STATIC' StoryEnded='1' BonusEnded='0'><Properties NameModel='B'/></Object>"
         "<Object Type='STATIC' StoryEnded='1' BonusEnded='1'><Properties NameModel='A'/></Object>");
    EXPECT_THAT(Drawn(), ElementsAre(L"A"));
    // The objects are picked anew at each rendering, without loading again. Announced and
    // JustReached both count as ended.
    TempPlayer.MainStoryEnded = Ending::Announced;
    EXPECT_THAT(Drawn(), ElementsAre(L"B"));
    TempPlayer.BonusChapterEnded = Ending::JustReached;
    EXPECT_THAT(Drawn(), ElementsAre(L"A"));
    // TempPlayer is shared with the tests that follow, so both endings are put back.
    TempPlayer.MainStoryEnded = TempPlayer.BonusChapterEnded = Ending::NotReached;
}

TEST_F(MenuScenery, AButtonSwingsAboutItsPlaceAndOneWithoutAPathStays)
{
    Load("<ButtonAnim NameObj='B_play'><Properties PosX='100' PosZ='-50' AmplitudaX='10' ChastotaX='2'/></ButtonAnim>");
    std::vector<float> xs;
    // 70 steps of 0.05 s make 3.5 s, enough for X to reach both ends of its swing, 100 - 10 and
    // 100 + 10.
    for (int frame = 0; frame < 70; ++frame)
    {
        const kvtmath::Vec3 place = Scenery.GetButtonPosition(L"B_play", 0.05f, {});
        xs.push_back(place.x);
        EXPECT_EQ(-50, place.z) << "An axis without a frequency rests";
    }
    EXPECT_NEAR(90, std::ranges::min(xs), 0.1);
    EXPECT_NEAR(110, std::ranges::max(xs), 0.1);
    // B_quit has no ButtonAnim, so the position handed in comes back unchanged.
    EXPECT_EQ(7, Scenery.GetButtonPosition(L"B_quit", 1, {7, 0, 0}).x);
}

TEST_F(MenuScenery, AClickOnTheSpotPlaysTheOtherFilmOnce)
{
    Engine.Write(L"Data\\Film.ogv", TestFilm(10, [](int, int) { return 128; }));
    const std::string film = "><Properties><Video File='Film.ogv'/></Properties></Object>";
    // Idle is written before Jump, which makes it Made[0] and Jump Made[1] in the check below.
    Load("<Object Type='VIDEO_OBJ' NameObj='Idle'" + film + "<Object Type='VIDEO_OBJ' NameObj='Jump'" + film +
         "<Object Type='CLIC_VIDEO' NameObj='Idle' NameObj2='Jump' NameTri='T' VideoTime='30'/>");
    const auto playing = [] {
        return std::pair{!SWatchedFilm::Made[0]->IsStopped(), !SWatchedFilm::Made[1]->IsStopped()};
    };
    Scenery.EnableClickVideo();
    Scenery.PlayVideos();
    EXPECT_EQ(std::pair(true, false), playing()) << "The other one would lie over it";

    Engine.Click({100, 0, 0}, Frame);
    EXPECT_EQ(std::pair(true, false), playing());
    Engine.Click({10, 0, 10}, Frame);
    EXPECT_EQ(std::pair(false, true), playing());
    // Long enough for Jump to end and hand back to Idle, without another click.
    Run(2.5f);
    EXPECT_EQ(std::pair(true, false), playing());
}

}
