// Small stories in the whole program: with the game's own menus, panel and player files, and by clicks alone.

#include "Benches/Evenings.h"
#include "Benches/GameBench.h"
#include "Benches/StoryFolder.h"
#include "Engine/Tavo/Video/TestFilm.h"
#include "GameState.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Logic/Merits.h"
#include "Players/Difficulty.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Input/InputKeyboardWinPC.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <csignal>
#include <optional>

namespace fs = std::filesystem;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// How an episode's file starts; its own lists go on from here.
const std::string BeginsInTheYard = R"(<Episod Name="0">
  <End Value="1"/>
  <Actions>
    <Action Name="a_episod_start">
      <if Ret="1"><Delete Type="Sadanie_simple" par1="find" par2="started"/></if>
      <Open Type="Level" par1="Yard.xml"/>
      <Delete Type="Sadanie_simple" par1="find" par2="started"/>
    </Action>)";

// One scene with one thing to find. The click on B1Sovok runs del_find_B1Sovok, which adds the
// item and ends the episode 3 seconds later, so the item must be in the progress at the end.
void WriteSmallestStory(const CStoryFolder& data)
{
    data.Write("Data/Logic/Steps.xml", "<Steps>" + EpisodeSteps + "</Steps>");
    data.Write("Data/Level/Levels.xml", R"(<Levels><Level Xml="Yard.xml"/></Levels>)");
    data.WriteScene("Data/Level/Yard", {{"find", "B1Sovok"}});
    data.Write("Data/Logic/Episod_0.xml", BeginsInTheYard + R"(
  </Actions>
  <Back Name="Yard.xml">
    <End Value="0"/><Beg Value="1"/>
    <Actions>
      <Action Name="a_back_beg"><Open Type="Sadanie_simple" par1="find" par2="B1Sovok"/></Action>
      <Action Name="del_find_B1Sovok">
        <Add Type="Predmet" par1="B1Sovok" par_i1="1"/><Run Type="End" par1="Episode" time="3"/>
      </Action>
    </Actions>
  </Back>
</Episod>)");
}

// The key from the box opens the hall; after a talk there the shelf is searched for the lantern; lit, it shows a film.
void WriteSmallStory(const CStoryFolder& data)
{
    data.Write("Data/Logic/Steps.xml", "<Steps>" + EpisodeSteps + "</Steps>");
    data.Write("Data/Level/Levels.xml",
               R"(<Levels><Level Xml="Yard.xml"/><Level Xml="Hall.xml"/><Level Xml="Shelf.xml"/></Levels>)");
    data.Write("Data/Regions/Regions.xml", R"(<Regions><Region Xml="Box.xml"/></Regions>)");
    // The zones of a scene are all written here but opened one after the other by the actions
    // below: the box at the start, the place for the key once it is found, the way to the hall one
    // second after the key is used. CPlayer clicks open zones only, and so follows this order
    // without knowing it.
    data.WriteScene("Data/Level/Yard", {{"region", "Box"}, {"push", "B1Key"}, {"portal", "Hall"}});
    data.WriteScene("Data/Regions/Box", {{"find", "B1Key"}});
    data.WriteScene("Data/Level/Hall", {{"hog", "Shelf"}, {"push", "H3Lantern"}});
    // The number pattern turns "1 2" into HK_Heap_01 and HK_Heap_02, with THK_ for the triangles.
    // The models and meshes written next must bear exactly these names.
    data.Write("Data/Level/Shelf.xml", R"(<Back>
        <Objects><Object NameModel="HK_Heap_%.2d" TriangleModel="THK_Heap_%.2d" Numbers="1 2"/></Objects>
        <Logic><Complex Kind="hog" Name="Heap" Lines="12">
          <Piece Number="%d" Triangle="THK_Heap_%.2d" Numbers="1 2"/></Complex></Logic></Back>)");
    // The pieces are 60 wide and 100 apart, so they do not overlap and a click meets one of them.
    data.Write("Data/Level/Shelf.KVTM", R"(<Models><Model Name="HK_Heap_01" Color="#FFFF0000" Width="60" Height="60"/>
        <Model Name="HK_Heap_02" X="100" Color="#FF00FF00" Width="60" Height="60"/></Models>)");
    data.Write("Data/Level/Shelf.KVTT", R"(<Meshes><Mesh Name="THK_Heap_01" Width="60" Height="60"/>
        <Mesh Name="THK_Heap_02" X="100" Width="60" Height="60"/></Meshes>)");
    // The talk ends after two seconds. Its end action deletes the mark "talked", which a_talk asks
    // for first, so that a return to the hall does not begin the talk again.
    data.Write("Data/Dialogs/Talk.xml",
               R"(<Dialog EndTime="2"><Text Time1="0" Time2="2" Text="t_lantry_1_1"/></Dialog>)");
    data.Write("Data/Roliki/Roliki.xml", R"(<Roliki><Rolik Name="Moon" File="Moon.xml"/></Roliki>)");
    data.Write("Data/Roliki/Moon.xml", R"(<Rolik><Video Name="Moon" File="Moon.ogv"/></Rolik>)");
    // Made once for the whole run, because the story is written anew by many tests, and twice by
    // some.
    static const std::string film = TestFilm(10, [](int picture, int) { return 20 * picture; });
    data.Write("Data/Video/Moon.ogv", film);
    // The badge is given by a_end_rolik_Moon. Whoever holds it at the end has come past the film,
    // whether it could be shown or not.
    data.Write("Data/Logic/Episod_0.xml", BeginsInTheYard + R"(
    <Action Name="a_end_rolik_Moon"><Add Type="Predmet" par1="B2Badge" par_i1="1"/><Run Type="End" time="1"/></Action>
  </Actions>
  <Back Name="Yard.xml">
    <Beg Value="1"/>
    <Actions>
      <Action Name="a_back_beg">
        <Add Type="Goal" par1="g001"/>
        <Open Type="Sadanie_simple" par1="region" par2="Box"/>
        <Open Type="Sadanie_simple" par1="find" par2="B1Key"/>
      </Action>
      <Action Name="mc_region_Box"><Run Type="Region" par1="Box.xml" par2="Box"/></Action>
      <Action Name="del_push_B1Key">
        <Delete Type="Predmet" par1="B1Key" par_i1="1"/>
        <Delete Type="Goal" par1="g001" time="0.5"/>
        <Open Type="Sadanie_simple" par1="portal" par2="Hall" time="1"/>
      </Action>
      <Action Name="mc_portal_Hall"><Open Type="Level" par1="Hall.xml"/></Action>
    </Actions>
    <Region Name="Box.xml">
      <End Value="1"/>
      <Actions>
        <Action Name="del_find_B1Key">
          <Add Type="Predmet" par1="B1Key" par_i1="1" par2="predmet_menu"/>
          <Open Type="Sadanie_simple" par1="push" par2="B1Key" time="0.5"/>
          <Run Type="End" par1="Yard.xml" par2="Box.xml"/>
        </Action>
      </Actions>
    </Region>
  </Back>
  <Back Name="Hall.xml">
    <Actions>
      <Action Name="a_back_start"><Run Type="Action" par1="a_talk"/></Action>
      <Action Name="a_talk">
        <if Ret="1"><Delete Type="Sadanie_simple" par1="find" par2="talked"/></if>
        <Run Type="GamePanel" par1="dialog"/>
        <Add Type="Dialog" par1="Data\Dialogs\Talk.xml"/>
      </Action>
      <Action Name="a_dialog_end">
        <Delete Type="Sadanie_simple" par1="find" par2="talked"/>
        <Run Type="GamePanel" par1="push"/>
        <Add Type="Dnevnik" par1="p001"/>
        <Open Type="Sadanie_simple" par1="hog" par2="Shelf"/>
      </Action>
      <Action Name="mc_hog_Shelf"><Open Type="Level" par1="Shelf.xml" par2="hog"/></Action>
      <Action Name="del_push_H3Lantern">
        <Delete Type="Predmet" par1="H3Lantern" par_i1="1"/>
        <Run Type="Rolik" par1="Moon" time="1"/>
      </Action>
    </Actions>
  </Back>
  <Back Name="Shelf.xml">
    <Beg Value="1"/>
    <Actions>
      <Action Name="a_back_start"><Run Type="Action" par1="a_list"/></Action>
      <Action Name="a_list">
        <if Ret="1"><NoOpen Type="Sadanie_complex" par1="hog" par2="Heap"/></if>
        <Run Type="GamePanel" par1="hog" par2="Heap"/>
      </Action>
      <Action Name="a_back_beg">
        <Open Type="Sadanie_complex" par1="hog" par2="Heap"/><Sinhronize Type="Sadanie_complex"/>
        <Run Type="Action" par1="a_list"/>
      </Action>
      <Action Name="del_hog_Heap">
        <Add Type="Predmet" par1="H3Lantern" par_i1="1" par2="after_hog"/>
        <Delete Type="Sadanie_simple" par1="hog" par2="Shelf"/>
        <Open Type="Sadanie_simple" par1="push" par2="H3Lantern"/>
        <Open Type="Level" par1="Hall.xml" par2="hog" time="1"/>
      </Action>
    </Actions>
  </Back>
</Episod>)");
}

// Somebody who plays whatever story is there: she clicks on what can be clicked, with the item of that name in hand.
// She remembers nothing, so she goes on from any saved game.
class CPlayer
{
public:
    CPlayer(const fs::path& home, const CStoryFolder& data) : Game(home, {.Data = data.Get()})
    {
        Game.Log().Clear(); // a machine without sound card has said so
        // The bench has loaded the players in the home folder by now. An empty name means a first
        // start; otherwise she goes on from what was saved there, so building a second CPlayer on
        // the same home stands for the next start of the program.
        TempPlayer.Name.empty() ? Game.GoToGameAsNewPlayer() : Game.GoToGameAsKnownPlayer();
    }

    // One round of the loop is one click or one frame of waiting. The limit is checked between
    // rounds by the bench's own frame count, so a click that takes several frames may go a little
    // beyond it. With 0 nothing is played and the answer is 0.
    int Play(int frames = 6000) // until the story has ended, at most that long; answers how long it took
    {
        const int start = Game.GetFrameCount();
        int last = start; // of the story itself, without the fade back to the menu
        // The story is left as soon as the game state changes, be it by its end or by an error
        // that leads back to the menu.
        while (Game.IsRunning() && g_GameState == GameState::InGame && Game.GetFrameCount() - start < frames)
        {
            // An empty step name means that the slot has been cleared at the end. LastSeen then
            // keeps the progress from just before, and the time is no longer counted.
            if (!TempPlayer.GetCurrentProgress().StepName.empty())
            {
                LastSeen = TempPlayer.GetCurrentProgress();
                last = Game.GetFrameCount();
            }
            const std::optional<kvtmath::Vec3> point = FindClick();
            point ? Game.Click(*point) : Game.Step();
        }
        return last - start;
    }

    // Goes on in the smallest portions so that she stops soon after the scene is reached. It gives
    // up silently after 3000 of them; the caller checks the place if it matters.
    void PlayUntilIn(Str scene)
    {
        for (int i = 0; i < 3000 && GetPlace() != scene; i++)
        {
            Play(1);
        }
    }

    // With a close-up open this is still the name of the level around it: inside Box.xml it
    // answers Yard.xml.
    static std::wstring GetPlace() // empty: she cannot act anywhere
    {
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        return episode && episode->GetState() == CBaseEpisod::Playing ? episode->GetLevel()->GetName() : L"";
    }

    std::vector<std::string> GetProblems()
    {
        std::vector<std::string> lines;
        for (const kvtcore::CLogCapture::SEntry& entry : Game.Log().GetEntries())
        {
            // An entry that was logged three times becomes three equal lines, and an information
            // adds none. The size of the list is thus the number of problems, and a repeated one
            // is noticed.
            lines.resize(lines.size() + (entry.Kind == kvtcore::ELogKind::Info ? 0 : entry.Count),
                         kvt::ToUtf8(entry.Text));
        }
        return lines;
    }

    CGameBench Game;
    SProgressInfo LastSeen; // the end of a story empties its slot

private:
    // Chooses the next click from the state of the game alone. Without a point Play lets one frame
    // pass and asks again, which covers fades, talks and films.
    static std::optional<kvtmath::Vec3> FindClick()
    {
        if (GetPlace().empty())
        {
            return {};
        }
        const CBaseEpisod& episode = *g_pLogic->GetEpisod();
        // An open item menu comes before the scene; a click in the middle answers it.
        if (episode.IsItemMenuOpen())
        {
            return kvtmath::Vec3{};
        }
        CBaseLevel* level = episode.GetLevel();
        // While a close-up is open its own entries count, and those of the level behind it are
        // left alone.
        CBaseBack* scene = level->IsRegionOpen() ? static_cast<CBaseBack*>(level->GetCurrentRegion()) : level;
        // From the last entry to the first, so of several open ones the last in the list is taken.
        // If the episode accepts no clicks at the moment, the loop does not begin.
        for (int i = int(scene->GetEntryCount()) - 1; i >= 0 && episode.CanInteract(); i--)
        {
            const SBackObject& entry = *scene->GetEntry(i);
            if (entry.ZoneState != ZoneActive || !entry.Open)
            {
                continue;
            }
            // Without its first letter the triangle's name is that of the thing: THK_Heap_01 gives
            // HK_Heap_01.
            const std::wstring name = entry.TriangleModel.substr(1);
            // Using an item takes several calls: first the lower edge until the panel has slid in,
            // then the item on it, and once she carries it the zone itself. Each call sees from
            // the game how far this has come, so nothing is remembered in between.
            if (scene->GetZones().FindZoneEx(EZoneKind::Push, name) && !g_pGamePanel->IsCarrying(name))
            {
                constexpr kvtmath::Vec3 lowerEdge{200, 0, -380}; // calls the panel into view
                return g_pGamePanel->GetSlideOffset() < 0 ? lowerEdge : g_pGamePanel->GetItemScreenPos(name);
            }
            // The origin of the mesh, moved to where it stands in the scene now.
            return kvtmath::Transform(kvtmath::Vec3{}, entry.Triangle->GetTempMatrix3D());
        }
        return {};
    }
};

// Home holds the player's files and Data the story. Both outlive any CPlayer of a test, so a story
// can be changed between two starts while the saved game stays.
struct Story : testing::Test
{
    CTestFolder Home{"home"};
    CStoryFolder Data;
};

void ExpectEndOfSmallStory(CPlayer& player)
{
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    EXPECT_NE(TempPlayer.MainStoryEnded, 0);
    EXPECT_EQ(TempPlayer.MainPartsReplayable, 1);
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(10));
    // The key and the lantern were given and used up on the way, so the badge alone is left.
    // LastSeen is asked, not TempPlayer, whose slot is empty by now.
    EXPECT_THAT(player.LastSeen.Predmets, ElementsAre(SPredmetInfo{L"B2Badge"}));
    // One goal, added in the yard and deleted when the key was used, which leaves it at state 2.
    EXPECT_THAT(player.LastSeen.GoalStates, ElementsAre(2));
    EXPECT_THAT(player.LastSeen.DiaryNotes, ElementsAre(L"p001"));
    EXPECT_EQ(player.LastSeen.FoundCount, 5); // each thing once
}

}

TEST_F(Story, TheSmallestRunsFromTheMainMenuToItsEnd)
{
    WriteSmallestStory(Data);
    CPlayer player(Home.Get(), Data);
    player.Play();
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    EXPECT_NE(TempPlayer.MainStoryEnded, 0);
    EXPECT_THAT(player.LastSeen.Predmets, ElementsAre(SPredmetInfo{L"B1Sovok"}));
    EXPECT_THAT(player.GetProblems(), IsEmpty());
}

TEST_F(Story, PlayedWithoutHelpInBothTalesEarnsEveryMeritForThat)
{
    WriteSmallStory(Data);
    // Replaces the steps just written. S3 and S4 belong to the other part of the game but use the
    // same episode 0, so one small story serves for both tales.
    Data.Write("Data/Logic/Steps.xml", "<Steps>" + EpisodeSteps + R"(
        <Level NameStep="S3" NameState="InitEpisod" Value="0" GamePart="1"/>
        <Level NameStep="S4" NameState="CalculateEpisod" Value="0" GamePart="1"/></Steps>)");
    CPlayer player(Home.Get(), Data);
    // Set after the constructor, which creates the player, and before the first click.
    TempPlayer.DifficultyMode = DifficultyMode::Expert;
    player.Play();
    // The complete list after the first tale: the merits for playing without help are not given
    // before the second is through as well.
    EXPECT_THAT(TempPlayer.Achievements, UnorderedElementsAre(Merits::MainStoryPlayed, Merits::Expert));
    player.Game.ClickWhenOpen(g_pWinMenu, L"BOk");
    player.Game.Run(1);
    ASSERT_TRUE(GoToBonusChapter(player.Game));
    player.Play();
    for (const int merit : {Merits::NoPuzzleSkipped, Merits::NoHogHint, Merits::BonusChapterPlayed,
                            Merits::NothingSkipped, Merits::NoHint})
    {
        EXPECT_THAT(TempPlayer.Achievements, Contains(merit));
    }
}

TEST_F(Story, GoesOnInTheRightSceneAfterThePauseMenuAndAfterTheNextStart)
{
    // The inner block ends the first program before the second begins. Both use the same global
    // objects, and the orderly end is part of what is tested.
    WriteSmallStory(Data);
    {
        CPlayer player(Home.Get(), Data);
        player.PlayUntilIn(L"Shelf.xml");
        player.Game.Key(Key::Escape);
        player.Game.ClickWhenOpen(g_pEscMenu, L"BExit");
        ASSERT_TRUE(player.Game.WaitForState(GameState::MainMenu));
        ASSERT_TRUE(player.Game.GoToGameAsKnownPlayer());
        player.Game.Run(2);
        EXPECT_EQ(player.GetPlace(), L"Shelf.xml");
        // Leaving the shelf for the hall means that the heap is solved, so the lantern has been
        // won and must be on the panel after the next start.
        player.PlayUntilIn(L"Hall.xml");
    }
    CPlayer player(Home.Get(), Data);
    player.Game.Run(2);
    EXPECT_EQ(player.GetPlace(), L"Hall.xml");
    EXPECT_TRUE(g_pGamePanel->HasItem(L"H3Lantern"));
}

TEST_F(Story, GoesOnWithoutADialogAndAFilmThatCannotBeRead)
{
    WriteSmallStory(Data);
    // Cut off in the middle of an attribute, so it cannot be read as XML. The film is not damaged
    // but absent.
    Data.Write("Data/Dialogs/Talk.xml", "<Dialog EndT");
    Data.Remove("Data/Video/Moon.ogv");
    CPlayer player(Home.Get(), Data);
    player.Play();
    ExpectEndOfSmallStory(player);
    EXPECT_THAT(TempPlayer.WatchedRoliki, IsEmpty());
    // A film that cannot be shown counts neither as watched nor as skipped by her.
    EXPECT_EQ(TempPlayer.SkippedScenesMain, 0);
    // Exactly these two and in this order: each is reported once, when the story comes to it.
    EXPECT_THAT(player.GetProblems(), ElementsAre(HasSubstr("Talk.xml"), HasSubstr("Moon.ogv")));
}

TEST_F(Story, WaitsInThePlayersFileUntilADamagedSceneIsMended)
{
    WriteSmallStory(Data);
    // The player is a temporary and is gone at the end of this line, so her game is closed and
    // saved in the hall before the shelf is damaged.
    CPlayer(Home.Get(), Data).PlayUntilIn(L"Hall.xml");
    Data.Write("Data/Level/Shelf.xml", "<Back><Obj");
    {
        CPlayer player(Home.Get(), Data);
        // Taken after the loading and before the first click. The failed attempt to enter the
        // shelf must leave the progress equal to this.
        const SProgressInfo before = TempPlayer.GetCurrentProgress();
        player.Play();
        EXPECT_EQ(g_GameState, GameState::MainMenu);
        EXPECT_TRUE(IsShown(g_pGameMsgWnd)) << "She is not told why";
        EXPECT_TRUE(TempPlayer.GetCurrentProgress() == before);
        EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
        EXPECT_EQ(player.GetProblems().size(), 1u);
    }
    WriteSmallStory(Data);
    CPlayer player(Home.Get(), Data);
    player.Game.Run(2);
    EXPECT_EQ(player.GetPlace(), L"Hall.xml");
}

TEST_F(Story, ThatNoLongerHasTheSavedStepBeginsAnewAndKeepsTheOldFile)
{
    WriteSmallStory(Data);
    CPlayer(Home.Get(), Data).PlayUntilIn(L"Hall.xml");
    // The saved game stands at S2, which these steps no longer contain.
    Data.Write("Data/Logic/Steps.xml", R"(<Steps><Level NameStep="S8" NameState="InitEpisod" Value="0"/>
                                                 <Level NameStep="S9" NameState="CalculateEpisod" Value="0"/></Steps>)");
    CPlayer player(Home.Get(), Data);
    player.Game.Run(2);
    EXPECT_EQ(player.GetPlace(), L"Yard.xml");
    EXPECT_THAT(player.GetProblems(), ElementsAre(HasSubstr("S2")));
    EXPECT_TRUE(fs::exists(CGlobalFileSystemGetInstance2()->GetUserFolder() / "anna.kept"));
}

TEST_F(Story, DevelopersMoveThroughItsStepsByKeys)
{
    WriteSmallStory(Data);
    Data.Write("DataUnpack/config.xml", R"(<Config><SaveDir Value="Test"/><Cheat Value="1"/></Config>)");
    Data.Write("Data/Logic/Steps.xml", R"(<Steps><Rolik NameStep="Before" Value="Moon"/>)" + EpisodeSteps +
                                           R"(<Rolik NameStep="After" Value="Moon"/></Steps>)");
    CPlayer player(Home.Get(), Data);
    player.Game.Run(1.1f);
    // Fed as pressed and not released, so it stays down while the other keys are tried.
    CGlobalKeyboardGetInstance2()->Feed(Key::F1, true);
    // The keys work on from each other: from the first film to S2, twice S2 again, on to the last
    // film and from there back to the first.
    const std::pair<int, const wchar_t*> moves[] = {
        {Key::Add, L"S2"}, {Key::Numpad0, L"S2"}, {'L', L"S2"}, {Key::Add, L"After"}, {Key::Subtract, L"Before"}};
    for (const auto& [key, step] : moves)
    {
        // The step name alone could not tell a restart of S2 from a key that does nothing. The
        // item can: it is added before each key and must be gone after it.
        TempPlayer.AddPredmet(L"B1Key", 1, 1);
        player.Game.Key(key);
        EXPECT_EQ(TempPlayer.GetCurrentProgress().StepName, step);
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B1Key"));
    }
    EXPECT_THAT(player.GetProblems(), IsEmpty());
}

// ---- Killed ten seconds after a gain, it has lost nothing

namespace {

// A moment worth keeping. IsThere recognises it in the running game, and is asked again after the
// next start, when Place must be the scene she stands in.
struct SGain
{
    const char* Name;
    const wchar_t* Place;
    bool (*IsThere)();
};

// The key is found in the box, but the place is the yard around it. In the word list one of two
// pieces is found, so one is left.
const SGain Gains[] = {
    {"InACloseUp", L"Yard.xml", [] { return TempPlayer.HasPredmet(L"B1Key"); }},
    {"InTheMiddleOfAWordList", L"Shelf.xml", [] { return CurrentLogic().GetCountRestKus(L"hog", L"Heap") == 1; }},
};

struct StoryKilled : Story, testing::WithParamInterface<SGain>
{
    void PlayAndDie(const fs::path& home) const
    {
        CPlayer player(home, Data);
        for (int i = 0; i < 3000 && !GetParam().IsThere(); i++)
        {
            player.Play(1);
        }
        // The game gets ten seconds to save by itself, without any further click.
        player.Game.Run(10);
        // This signal cannot be caught and no destructor runs, so nothing is saved on the way out.
        // What the next start finds was written before.
        raise(SIGKILL);
    }
};

}

TEST_P(StoryKilled, TenSecondsAfterAGain)
{
    // The process that dies begins this test anew. It is given our home, and leaves its own folders in there.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Runs in both processes. The one that dies has a Data of its own and plays the story written
    // there.
    WriteSmallStory(Data);
    const fs::path temporary = fs::temp_directory_path();
    // The last argument 0 keeps a value that is already set. The process that dies inherits the
    // variable and runs this line again with a new Home, and must not put that in place of ours.
    setenv("HOME_OF_THE_KILLED", Home.Get().c_str(), 0);
    setenv("TMPDIR", Home.Get().c_str(), 1);
    EXPECT_EXIT(PlayAndDie(getenv("HOME_OF_THE_KILLED")), testing::KilledBySignal(SIGKILL), "");
    // Put back before the test goes on, from the path taken before the change.
    setenv("TMPDIR", temporary.c_str(), 1);
    unsetenv("HOME_OF_THE_KILLED");

    CPlayer player(Home.Get(), Data);
    player.Game.Run(2);
    EXPECT_EQ(player.GetPlace(), GetParam().Place);
    // Nothing has been clicked since the start, so the gain can only come from the files. Had the
    // other process died without ever reaching it, this would fail.
    EXPECT_TRUE(GetParam().IsThere());
    player.Play();
    ExpectEndOfSmallStory(player);
}

// The names become part of the test names, so they must differ and consist of letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(, StoryKilled, testing::ValuesIn(Gains), [](const auto& one) { return one.param.Name; });

// ---- Stopped anywhere, it reaches the same end

namespace {

enum class EStop
{
    Killed, // only what is on the disk at that moment is left
    Closed  // the program ends in order, and runs all that still waits
};

// Serves as the first, undisturbed run and as the one that goes on after a stop, so both are held
// to the same end. Beyond that end it wants the film seen once and a log without problems.
int PlayToTheEnd(const fs::path& home, const CStoryFolder& data) // answers how many frames it took
{
    CPlayer player(home, data);
    const int frames = player.Play();
    ExpectEndOfSmallStory(player);
    EXPECT_THAT(TempPlayer.WatchedRoliki, ElementsAre(L"Moon"));
    EXPECT_THAT(player.GetProblems(), IsEmpty());
    return frames;
}

// One run up to the given frame gives both kinds of stop. The home folder is copied while the game
// still runs, and this copy is what a kill would leave; the original then gets whatever the
// orderly end still writes.
void StopAndGoOn(const CStoryFolder& data, int frame, EStop how)
{
    SCOPED_TRACE("stopped at frame " + std::to_string(frame));
    const CTestFolder home("home"), disk("disk");
    {
        CPlayer player(home.Get(), data);
        player.Play(frame);
        // The frame must lie within the story, or there would be nothing to go on with. As it is
        // an assertion, it leaves this function and the second run is not made.
        ASSERT_EQ(g_GameState, GameState::InGame);
        fs::copy(home.Get(), disk.Get(), fs::copy_options::recursive);
    }
    PlayToTheEnd((how == EStop::Killed ? disk : home).Get(), data);
}

// Twenty stops spread over the story; each test takes every fourth, so that they can run side by side.
struct StoryStopped : Story, testing::WithParamInterface<int>
{
    static constexpr int Stops = 20, Tests = 4;

    // The undisturbed run in Home tells how long the story is, and every stop is then made in
    // folders of its own.
    void Stop(EStop how)
    {
        WriteSmallStory(Data);
        const int frames = PlayToTheEnd(Home.Get(), Data);
        // With the parameter 1 these are the stops 1, 5, 9, 13 and 17: five for each of the four
        // tests, and none twice.
        for (int stop = GetParam(); stop < Stops; stop += Tests)
        {
            // The middle of each twentieth: of 2000 frames stop 0 is at 50, stop 1 at 150 and stop
            // 19 at 1950. So neither the first nor the last frame is hit. The division comes last
            // because it drops the remainder.
            StopAndGoOn(Data, (2 * stop + 1) * frames / (2 * Stops), how);
        }
    }
};

}

TEST_P(StoryStopped, ByAKill)
{
    Stop(EStop::Killed);
}

TEST_P(StoryStopped, ByClosingTheProgram)
{
    Stop(EStop::Closed);
}

// The end of the range is not included: the parameters are 0 to 3, one for each remainder of the
// stops by four.
INSTANTIATE_TEST_SUITE_P(, StoryStopped, testing::Range(0, StoryStopped::Tests));

// Takes minutes: call it with --gtest_also_run_disabled_tests.
TEST_F(Story, DISABLED_StoppedAtEveryTenthFrame)
{
    WriteSmallStory(Data);
    const int frames = PlayToTheEnd(Home.Get(), Data);
    // Frame 0 is included: there she has entered the game but has not acted yet. With 2000 frames
    // this makes 200 stops of either kind, and as StopAndGoOn plays both parts each time, 400
    // stories.
    for (int frame = 0; frame < frames; frame += 10)
    {
        StopAndGoOn(Data, frame, EStop::Killed);
        StopAndGoOn(Data, frame, EStop::Closed);
    }
}
