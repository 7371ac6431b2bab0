/*
 * Tests the extras album from the main menu: its lists and locks, replays of puzzles, the walk,
 * films, music, and copies of pictures and tracks in the player's documents. The fixture gives the
 * game a temporary home folder and opens the album. Tests write what she has achieved straight
 * into TempPlayer, click a tab so that the page takes it up, and then read labels, drawn models,
 * sounds or the files kept. A second fixture runs each minigame of the list three times, from the
 * album into the scene and back.
 */
#include "Interface/Windows/ExtrasMenuExt.h"

#include "App/Source/BaseAppSettings.h"
#include "Benches/MenuBench.h"
#include "Benches/Shortcuts.h"
#include "Benches/Solution.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/Collectibles.h"
#include "Players/Ending.h"
#include "Roliki/BaseRolik.h"
#include "Support/BuiltGame.h"
#include "Support/DiskFaults.h"
#include "Support/TestVariables.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <functional>
#include <regex>

namespace {

namespace fs = std::filesystem;
using namespace std::string_literals;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// Relative, because it names the form both in altered data and in the built game's folder.
const fs::path Form = "DataCE/Interface/ExtrasMenuExt.xml";

class Album : public CMenuBenchWithAnna
{
protected:
    // The player's documents and her desktop's programs are those of the test.
    void SetUp() override
    {
        CMenuBenchWithAnna::SetUp();
        Press(g_pMainMenu, L"B_extras");
        ASSERT_TRUE(g_pExtrasMenuExt->GetVisible());
    }

    // SetUp has opened the album with the unaltered data; the restart replaces that game, so the
    // album has to be opened again.
    void ReopenWith(const CAlteredGame& data)
    {
        Restart(data.Get());
        Press(g_pMainMenu, L"B_extras");
    }

    // Takes the part of the name after the common prefix: NextImg presses ExtrMExt_BtNextImg.
    void Click(const std::wstring& button, int times = 1)
    {
        Press(g_pExtrasMenuExt, (L"ExtrMExt_Bt" + button).c_str(), times);
    }
    static bool Shows(const std::wstring& name) { return IsShown(g_pExtrasMenuExt->GetChild(L"ExtrMExt_" + name)); }
    static std::wstring Label(const std::wstring& name)
    {
        return GetText(g_pExtrasMenuExt, (L"ExtrMExt_" + name).c_str());
    }
    // State 0 is what counts as playing here.
    static bool Sounds(const wchar_t* name) { return CGlobalGameSoundSystemGetInstance()->GetState(name) == 0; }

    std::string Answer(const wchar_t* button = L"SetSaveEtc") // the message that it brings; closes that
    {
        Click(button);
        // Without a message there is nothing to close, and Esc would go to the album instead. An
        // empty answer fails the callers' checks for a text.
        if (!IsShown(g_pGameMsgWnd))
        {
            return "";
        }
        const std::string text = kvt::ToUtf8(GetText(g_pGameMsgWnd, L"GameMsgWnd_LGameMsg"));
        Escape();
        return text;
    }

    // Compares the beginning of the name, so "Back_" accepts any scene that starts with it. The
    // view is tested for null first, and the scene counts as entered only once it takes clicks.
    bool Enters(const std::wstring& scene)
    {
        return Until([&] {
            return g_GameState == GameState::InGame && GetView() && GetView()->GetName().starts_with(scene) &&
                   GetView()->CanPick();
        });
    }

    // The condition must come true while the state is not yet the main menu: whatever has changed
    // on the album's page has to be in place before she can see it. The default is true at once.
    void LeaveByThePauseMenu(const std::function<bool()>& isUpToDate = [] { return true; })
    {
        Wait(3); // until the scene has faded in
        Escape();
        ASSERT_TRUE(Reaches(GameState::PauseMenu));
        Press(g_pEscMenu, L"BExit");
        EXPECT_TRUE(Until(isUpToDate));
        EXPECT_NE(GameState::MainMenu, g_GameState) << "The album still comes out of the black";
        ASSERT_TRUE(Reaches(GameState::MainMenu));
        Wait(2);
    }

    // The folder must exist, or the iterator throws. Its order is unspecified, so the tests count
    // the names, look for one, or expect a single one.
    std::vector<std::string> Kept() const
    {
        std::vector<std::string> names;
        for (const fs::directory_entry& file : fs::directory_iterator(Desk.Get() / Gallery))
        {
            names.push_back(file.path().filename());
        }
        return names;
    }

    // The sketches, one and all, while the disk has that fault. She has a file under the name of the first.
    template <class TFault> void ExpectRefusalAndNoTrace(const auto&... fault)
    {
        // Other content under the name of the first sketch, so the copies must neither replace
        // this file nor remove it when they fail.
        Desk.Write(FirstSketch, "coloured in");
        Click(L"Concept");
        Wait(5); // until the game has saved: that would fail too
        std::vector<std::string> answers;
        {
            // The fault lasts for this block alone. The answers are checked after it, when files
            // can be read and written again.
            const TFault disk(fault...);
            answers = {Answer(), Answer(L"SetSaveAllEtc")};
        }
        EXPECT_THAT(answers, testing::Each(HasSubstr("could not be put")));
        EXPECT_EQ(1u, Kept().size());
        EXPECT_EQ("coloured in", Desk.Read(FirstSketch));

        EXPECT_THAT(Answer(L"SetSaveAllEtc"), HasSubstr("in your documents")) << "The fault is over";
        // Twelve sketches and her own file.
        EXPECT_EQ(13u, Kept().size());
    }

    const fs::path Gallery = "Documents/OverdueMoon_CE";
    const fs::path FirstSketch = Gallery / "OverdueMoon_Concept_01.jpg";
    // Declared before Variables, whose initialiser uses its path. Members are destroyed in reverse
    // order, so the variables go before the folder.
    CTestFolder Desk{"Desk"};
    // All four point into the test's folder. Programs are looked up there as well, so none is
    // found unless a test puts one there.
    const CTestVariables Variables{{"HOME", "XDG_CONFIG_HOME", "XDG_CURRENT_DESKTOP", "PATH"}, Desk.Get()};
};

TEST_F(Album, EachListTurnsRoundWithOnePictureOnShowAndItOpensAtTheFirstAgain)
{
    // The tab, the beginning of its pictures' names, and the number of its last picture.
    const std::tuple<std::wstring, std::wstring, std::wstring> lists[] = {{L"Concept", L"BgConcept", L"12"},
                                                                          {L"Video", L"BgVideo", L"16"},
                                                                          {L"Minigames", L"BgMinigame", L"22"},
                                                                          {L"Puzzles", L"BgPuzzle", L"7"},
                                                                          {L"Wallpapers", L"BgWallpaper", L"10"}};
    for (const auto& [tab, picture, last] : lists)
    {
        Click(tab);
        // From the first picture back to the last, for example 12/12; the two steps forward then
        // pass 1 and stop at 2. Both ends of the ring are crossed.
        Click(L"PrevImg");
        EXPECT_EQ(last + L"/" + last, Label(L"LPage"));
        EXPECT_TRUE(Shows(picture + last));
        EXPECT_FALSE(Shows(picture + L"1"));
        Click(L"NextImg", 2);
        EXPECT_TRUE(Shows(picture + L"2"));
    }
    EXPECT_FALSE(Shows(L"BgLock")) << "The poster's lock stayed";
    Click(L"Video");
    Escape();
    ASSERT_FALSE(g_pExtrasMenuExt->GetVisible());
    Press(g_pMainMenu, L"B_extras");
    EXPECT_TRUE(Shows(L"BgWallpaper1"));
    EXPECT_FALSE(Shows(L"BgVideo2"));
}

TEST_F(Album, WhatIsNotEarnedIsWrappedUpAndSaysWhy)
{
    const std::pair<const wchar_t*, const char*> pages[] = {
        {L"Video", "not happened"}, {L"Minigames", "story first"}, {L"Puzzles", "kites"}, {L"Machine", "nine pages"}};
    for (const auto& [tab, reason] : pages)
    {
        Click(tab);
        EXPECT_TRUE(Shows(L"BgLock")) << reason;
        EXPECT_THAT(Answer(), HasSubstr(reason));
    }
    EXPECT_THAT(Label(L"LWanted"), HasSubstr(L"nine pages")) << "Beside the pale button";
    for (const auto& [tab, storys] : {std::pair(L"Video", 11), std::pair(L"Minigames", 18)})
    {
        Click(tab);
        // From entry 1 to the last one that belongs to the story: ten steps to film 11, seventeen
        // to minigame 18. The next step meets the first entry with the other reason.
        Click(L"NextImg", storys - 1);
        EXPECT_THAT(Label(L"LLocked"), HasSubstr(L"the story"));
        Click(L"NextImg");
        EXPECT_THAT(Label(L"LLocked"), HasSubstr(L"Thirteenth Stroke"));
    }
    EXPECT_THAT(Answer(), HasSubstr("Thirteenth Stroke"));
    Click(L"BonusPart");
    EXPECT_FALSE(Shows(L"LWanted"));
    EXPECT_THAT(Answer(), HasSubstr("moon back"));
    EXPECT_EQ(GameState::MainMenu, g_GameState);
    EXPECT_TRUE(g_pExtrasMenuExt->GetVisible()) << "Esc was meant for the message";
}

TEST_F(Album, LocksAndBoardCountWhatTheStoryHasFound)
{
    TempPlayer.Progress[ProgressSlot::MainStory].BonusParts = {L"p001", L"p002"};
    TempPlayer.Collectibles[Collectibles::FirstKind].Count = 7;
    TempPlayer.Collectibles[Collectibles::FirstKind + 4].Count = 5;
    TempPlayer.Collectibles[Collectibles::Fidgets].Count = 29;
    Click(L"Puzzles");
    EXPECT_FALSE(Shows(L"BgLock"));
    // Backwards from the first puzzle, so the titles are those of the seventh, sixth, fifth and
    // fourth.
    for (const wchar_t* count : {L"29/30", L"5/12", L"2/9", L"0/8"})
    {
        Click(L"PrevImg");
        EXPECT_EQ(count, Label(L"LTitle_puzzles"));
    }
    Click(L"BonusPart");
    // The board must show the same numbers as the puzzles' titles, though it writes them with
    // spaces.
    EXPECT_EQ(L"2 / 9", GetText(g_pExtrasMenuExt, L"PageCount"));
    EXPECT_EQ(L"5 / 12", GetText(g_pExtrasMenuExt, L"GloveCount"));
    EXPECT_EQ(L"29 / 30", GetText(g_pExtrasMenuExt, L"FidgetCount"));
    EXPECT_THAT(Drawn(), testing::IsSupersetOf({L"Kites", L"Fidgets"}));
    Click(L"Puzzles");
    EXPECT_THAT(Drawn(), testing::Not(testing::Contains(L"Fidgets")));
}

TEST_F(Album, EachTaleSaysHowMuchOfItIsStillOverdue)
{
    TempPlayer.BonusChapterOpen = 1;
    TempPlayer.BonusChapterEnded = Ending::Announced;
    TempPlayer.Progress[ProgressSlot::MainStory].BonusParts.resize(Collectibles::Totals[Collectibles::Pages], L"page");
    // One find for each tale. The bonus chapter has 8 to find, as the walk's test shows, so
    // B102Glove leaves the 7 expected below.
    TempPlayer.FoundCollectionItems = {L"B1Boat", L"B102Glove"};
    TempPlayer.FoundMorphs.assign(60, L"B10R3");
    // Visits another tab first, so that the page is built anew from the changed progress. Then it
    // opens the play menu, reads both lines and closes it again.
    const auto lookAt = [this](const wchar_t* action) {
        Click(L"Machine");
        Click(L"BonusPart");
        EXPECT_EQ(action, Label(L"BtSetSaveEtc"));
        Click(L"SetSaveEtc");
        Wait(1);
        const std::pair lines(GetText(g_pPlayMenu, L"LeftStory"), GetText(g_pPlayMenu, L"LeftBonus"));
        Escape();
        Wait(1);
        return lines;
    };
    EXPECT_EQ(std::pair(L"Still overdue here: 3"s, L"Still overdue here: 7"s), lookAt(L"Go and look"));

    // Three entries complete the story and seven the bonus chapter. The seven bear the same name:
    // entries are counted, not different names.
    TempPlayer.FoundMorphs.insert(TempPlayer.FoundMorphs.end(), {L"B1", L"B2", L"B3"});
    TempPlayer.FoundMorphs.resize(TempPlayer.FoundMorphs.size() + 7, L"B101_reg_SupNabor");
    const auto [story, bonus] = lookAt(L"Go for a walk");
    EXPECT_EQ(story, bonus);
    EXPECT_TRUE(story.starts_with(L"All found"));
}

TEST_F(Album, TheEnginesPictureShowsTheParcelsOfItsStage)
{
    Click(L"Machine");
    EXPECT_THAT(Drawn(), Not(Contains(L"S_KristalDv"))) << "It is still locked";
    TempPlayer.Collectibles[Collectibles::Pages].Complete = 1;
    TempPlayer.MachineStagesDone = 1;
    // Leaves the page and returns, so that it takes up the progress just written.
    Click(L"Wallpapers");
    Click(L"Machine");
    const std::vector<std::wstring> first = Drawn();
    EXPECT_THAT(first, Contains(L"S_KristalDv"));
    Click(L"NextImg");
    EXPECT_NE(first, Drawn());
}

// Reachable are the solved stages and the one after them. With 2 solved the arrows stop at 1 and
// 3; with 19 solved all 20 are open, and the arrows turn round as in the other lists.
TEST_F(Album, TheEnginesArrowsEndAtTheFirstStageThatIsNotSolved)
{
    TempPlayer.MachineStagesDone = 2;
    Click(L"Machine");
    Click(L"PrevImg");
    // The index counts from 0, the label from 1.
    EXPECT_EQ(0, g_pExtrasMenuExt->GetMGStageIndex());
    Click(L"NextImg", 4);
    EXPECT_EQ(L"3/20", Label(L"LPage"));
    Click(L"PrevImg", 4);
    EXPECT_EQ(L"1/20", Label(L"LPage"));

    TempPlayer.MachineStagesDone = 19;
    Click(L"Puzzles");
    Click(L"Machine");
    Click(L"PrevImg");
    EXPECT_EQ(L"20/20", Label(L"LPage"));
    Click(L"NextImg");
    EXPECT_EQ(L"1/20", Label(L"LPage"));
}

TEST_F(Album, AReplayStartsWhatIsOnShowAndComesBackToItsPage)
{
    // Together these unlock the third entry of each of the three lists, which two steps of NextImg
    // reach.
    TempPlayer.CompletedMinigames = {L"B4_MG"};
    TempPlayer.Collectibles[Collectibles::FirstKind + 2].Complete = 1;
    TempPlayer.Collectibles[Collectibles::Pages].Complete = 1;
    TempPlayer.MachineStagesDone = 2;
    // A copy, compared at the end: replays must leave the story's own progress untouched.
    const SProgressInfo story = TempPlayer.Progress[ProgressSlot::MainStory];
    const std::pair<const wchar_t*, const wchar_t*> replays[] = {
        {L"Minigames", L"Back_4_MG"}, {L"Puzzles", L"Back_Extras_Puzzle"}, {L"Machine", L"Back_Extras_MG"}};
    for (const auto& [tab, scene] : replays)
    {
        Click(tab);
        Click(L"NextImg", 2);
        Click(L"SetSaveEtc");
        ASSERT_TRUE(Enters(scene));
        // Compares pointers, which works because tab refers to an element of this very array. The
        // menu's music stops for the minigame and goes on in the other two scenes.
        EXPECT_EQ(tab != replays[0].first, Sounds(L"MainMenu"));
        LeaveByThePauseMenu();
        ASSERT_TRUE(g_pExtrasMenuExt->GetVisible());
        EXPECT_TRUE(Label(L"LPage").starts_with(L"3/"));
    }
    EXPECT_TRUE(story == TempPlayer.Progress[ProgressSlot::MainStory]);
}

TEST_F(Album, TheEnginesPageKnowsWhatHasBeenSolvedMeanwhile)
{
    TempPlayer.Collectibles[Collectibles::Pages].Complete = 1;
    Click(L"Machine");
    const std::vector<std::wstring> first = Drawn();
    Click(L"SetSaveEtc");
    ASSERT_TRUE(Enters(L"Back_Extras_MG"));
    Wait(1);
    CHand hand(*GetView(), [this] { Game->Step(); }, CGameBench::FrameTime);
    Solution::Find(GetView()->GetName())(hand);
    // The label must already say 2/20 while the screen is black, before the main menu is back.
    LeaveByThePauseMenu([] { return Label(L"LPage") == L"2/20"; });
    EXPECT_NE(first, Drawn());
    Click(L"PrevImg");
    EXPECT_EQ(L"1/20", Label(L"LPage"));
}

TEST_F(Album, TheWalkOpensAllPlacesWithoutTheStoryAndEndsInTheAlbum)
{
    TempPlayer.BonusChapterOpen = 1;
    Click(L"BonusPart");
    Click(L"SetSaveEtc");
    Wait(1);
    // With nothing found yet, so 8 is the chapter's whole number.
    EXPECT_THAT(Drawn(), Contains(L"Still overdue here: 8")) << "In the bonus chapter, which she has still to read";
    Press(g_pPlayMenu, L"BGame");
    ASSERT_TRUE(Enters(L"Back_1"));
    EXPECT_EQ(ProgressSlot::StoryReplay, TempPlayer.ProgressIndex);
    Wait(1);
    EXPECT_THAT(Drawn(), testing::Contains(L"S_SmallPage")) << "The tally";
    g_pLogic->GetEpisod()->OpenMap();
    Wait(1);
    EXPECT_THAT(Drawn(), testing::Not(testing::Contains(L"S_SmallPage"))) << "It lies on the map's tabs";
    for (const SMapLocationState& place : TempPlayer.GetCurrentProgress().MapLocationStates)
    {
        EXPECT_FALSE(g_pMap->GetTable().Find(place.Name)->HasTask) << "There is no work left";
    }
    Escape();
    Wait(1);
    // Goes to the machine's scene directly, without a way through the map.
    g_pLogic->GetEpisod()->OpenLevelFrom(L"Back_MM.xml");
    ASSERT_TRUE(Enters(L"Back_MM"));
    Wait(1);
    EXPECT_THAT(Drawn(), testing::Not(testing::Contains(L"S_SmallPage"))) << "It lies on the jars";
    // Runs over a copy, since entering a place may change the list that is being walked through.
    for (const SMapLocationState& place : std::vector(TempPlayer.GetCurrentProgress().MapLocationStates))
    {
        if (place.Name.find(L"_Hog") == std::wstring::npos) // it has a vignette
        {
            g_pLogic->GetEpisod()->RunAction(L"a_open_back_" + place.Name);
            EXPECT_TRUE(Enters(place.Name)) << kvt::ToUtf8(place.Name);
            Wait(3);
        }
    }
    EXPECT_EQ(22u, TempPlayer.GetCurrentProgress().MapLocationStates.size());
    // Having entered all these places, the walk must have left no goals, no objects and no watched
    // films.
    EXPECT_THAT(TempPlayer.GetCurrentProgress().Goals, testing::IsEmpty());
    EXPECT_THAT(TempPlayer.GetCurrentProgress().Predmets, testing::IsEmpty());
    EXPECT_THAT(TempPlayer.WatchedRoliki, testing::IsEmpty());
    LeaveByThePauseMenu();
    EXPECT_TRUE(g_pExtrasMenuExt->GetVisible());
    EXPECT_FALSE(g_pPlayMenu->GetVisible());
    EXPECT_EQ(ProgressSlot::Extras, TempPlayer.ProgressIndex);

    TempPlayer.BonusChapterEnded = Ending::Announced;
    // With the bonus chapter ended, the play menu's other button is tried: it leads to Back_2
    // instead of Back_1.
    Click(L"SetSaveEtc");
    Wait(1);
    Press(g_pPlayMenu, L"BBonus");
    ASSERT_TRUE(Enters(L"Back_2"));
    LeaveByThePauseMenu();
    EXPECT_THAT(TempPlayer.WatchedRoliki, testing::IsEmpty()) << "The bonus chapter has begun again";
}

TEST_F(Album, WhoLooksIntoItBeforeSheHasANameStillBeginsTheStory)
{
    Escape();
    // Without a name she is a new player. The story must then begin in its own slot and not in one
    // the album uses.
    TempPlayer.Name.clear();
    ASSERT_TRUE(Game->GoToGameAsNewPlayer(L"Berta"));
    EXPECT_EQ(ProgressSlot::MainStory, TempPlayer.ProgressIndex);
}

TEST_F(Album, AFilmTakesThePlaceOfTheMenuUntilEsc)
{
    TempPlayer.WatchedRoliki = {L"R01"};
    Click(L"Video");
    EXPECT_FALSE(Shows(L"BgLock"));
    Click(L"SetSaveEtc");
    Wait(1);
    ASSERT_TRUE(g_pExtrasMenuExt->IsVideoPlaying());
    EXPECT_FALSE(Sounds(L"MainMenu"));
    EXPECT_TRUE(Sounds(L"R01"));
    // Ends the film alone; the album stays open and the menu's music returns.
    Escape();
    EXPECT_FALSE(g_pExtrasMenuExt->IsVideoPlaying());
    EXPECT_TRUE(g_pExtrasMenuExt->GetVisible());
    EXPECT_TRUE(Sounds(L"MainMenu"));
    EXPECT_FALSE(Sounds(L"R01"));
}

TEST_F(Album, AFilmEndsByItselfAndCanBeSeenAgain)
{
    TempPlayer.WatchedRoliki = {L"R01"};
    Click(L"Video");
    for (const char* time : {"first", "second"})
    {
        SCOPED_TRACE(time);
        Click(L"SetSaveEtc");
        // Still short of the end, so that the film is seen to play for nearly its full length
        // before it stops by itself.
        Wait(22); // of its 26 seconds
        ASSERT_TRUE(g_pExtrasMenuExt->IsVideoPlaying());
        ASSERT_TRUE(Until([] { return !g_pExtrasMenuExt->IsVideoPlaying(); }));
        Wait(2);
        EXPECT_EQ(GameState::MainMenu, g_GameState);
        EXPECT_TRUE(g_pExtrasMenuExt->GetVisible());
        EXPECT_TRUE(Sounds(L"MainMenu"));
        EXPECT_FALSE(Sounds(L"R01"));
    }
}

TEST_F(Album, AFilmThatCannotBeReadLeavesTheMenuItsMusic)
{
    TempPlayer.WatchedRoliki = {L"R01"};
    // Puts a film with an unreadable file in the place of the first one. The menu's music must go
    // on when the start fails.
    g_RolikMap[L"R01"] = std::make_unique<CBaseRolik>(L"R01", L"Lost.xml");
    Click(L"Video");
    Click(L"SetSaveEtc");
    EXPECT_FALSE(g_pExtrasMenuExt->IsVideoPlaying());
    EXPECT_TRUE(Sounds(L"MainMenu"));
}

TEST_F(Album, OneTrackPlaysAtATimeAndTheMenusMusicComesBackAfterIt)
{
    // The first point is the play button in the second track's row, the second the name in the
    // third row.
    const kvtmath::Vec3 secondButton{-136, 0, 151}, thirdName{0, 0, 111};
    Click(L"Music");
    Game->Click(secondButton);
    Settle();
    EXPECT_TRUE(Sounds(L"Track_02"));
    EXPECT_FALSE(Sounds(L"MainMenu"));
    Game->Click(thirdName);
    Settle();
    EXPECT_EQ(L"3/16", Label(L"LPage"));
    EXPECT_TRUE(Sounds(L"Track_02")) << "To select is not to play";
    Game->Click(secondButton);
    Settle();
    EXPECT_FALSE(Sounds(L"Track_02"));
    EXPECT_TRUE(Sounds(L"MainMenu"));

    // Stopping track 2 has selected it again, so two steps back pass 1 and wrap to 16. A step with
    // the arrows also plays.
    Click(L"PrevImg", 2);
    EXPECT_FALSE(Sounds(L"Track_01"));
    EXPECT_TRUE(Sounds(L"Track_16"));
    // Long enough for track 16 to run out, after which the menu's music returns.
    Wait(85);
    EXPECT_TRUE(Sounds(L"MainMenu"));

    Click(L"NextImg");
    EXPECT_TRUE(Sounds(L"Track_01"));
    Click(L"Menu");
    EXPECT_FALSE(Sounds(L"Track_01"));
    EXPECT_TRUE(Sounds(L"MainMenu"));
}

TEST_F(Album, ATrackWithoutADurationPlaysWithAnEmptyBar)
{
    const CAlteredGame data;
    data.Replace(Form, R"(t_track_01" MTrackDuration="86")", R"(t_track_01" MTrackDuration="0")");
    ReopenWith(data);
    // Measures the bar in a single frame: the largest x of its vertices minus the smallest. A bar
    // that is not drawn or has no vertices counts as 0.
    const auto barWidth = [this] {
        const std::vector<kvtcore::SDraw> draws = GetDraws([this] { Wait(LongFrame); });
        const auto bar = std::ranges::find(draws, L"S_TrackProgress", &kvtcore::SDraw::Model);
        if (bar == draws.end() || bar->Vertices.empty())
        {
            return 0.f;
        }
        const auto [left, right] = std::ranges::minmax(bar->Vertices, {}, [](const auto& one) { return one.Place.x; });
        return right.Place.x - left.Place.x;
    };
    Click(L"Music");
    // The first step after the tab is opened starts track 1, not track 2.
    Click(L"NextImg");
    Wait(3);
    EXPECT_TRUE(Sounds(L"Track_01"));
    EXPECT_EQ(0, barWidth());
    Click(L"NextImg");
    Wait(3);
    EXPECT_GT(barWidth(), 0) << "The next one has a duration";
}

TEST_F(Album, TheConsolesWordOpensAllThatHasAName)
{
    const CAlteredGame data;
    data.Replace("DataUnpack/config.xml", R"(<Cheat Value="0")", R"(<Cheat Value="1")");
    // Adds a film without a name. The command must leave it out, so the result is the list's 16
    // films and no empty entry.
    data.Replace(Form, "<Cutscenes>", R"(<Cutscenes><Cutscene Number="0" NameCutscene=""/>)");
    ReopenWith(data);
    Click(L"Video");
    ASSERT_TRUE(Shows(L"BgLock"));
    EnterCommand(L"open");
    Settle();
    EXPECT_FALSE(Shows(L"BgLock"));
    EXPECT_THAT(TempPlayer.WatchedRoliki, testing::AllOf(testing::SizeIs(16), Not(Contains(L""))));
    EXPECT_EQ(22u, TempPlayer.CompletedMinigames.size());
}

TEST_F(Album, TheLastPageOfMeritsHasOnlyTheLastOne)
{
    const auto title = [](const wchar_t* key) {
        return CGlobalTextManagerGetInstance()->GetText(L"k_achievement_window", key);
    };
    Click(L"Achievements");
    EXPECT_THAT(Drawn(), Contains(title(L"t_title_003")));
    Click(L"PrevImg");
    EXPECT_EQ(L"8/8", Label(L"LPage"));
    // The eighth page has one entry, since 22 = 7 * 3 + 1. The other rows must be cleared: title 3
    // from the first page may not linger there.
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(title(L"t_title_022")), Not(Contains(title(L"t_title_003")))));
}

TEST_F(Album, CopiesGoToTheDocumentsAndOverwriteNothing)
{
    const std::string sketch = Desk.Read(BuiltGameFolder() / "DataUnpackCE/Concept" / FirstSketch.filename());
    // As long as the real sketch but different in content, so equal size must not be taken for an
    // equal file.
    const std::string colouredIn(sketch.size(), 'x');
    // A name that an unfinished copy might use. This one is hers and has to survive too.
    const fs::path download = Gallery / "OverdueMoon_Concept_02.jpg.part";
    Desk.Write(FirstSketch, colouredIn);
    Desk.Write(download, "hers too");
    Click(L"Concept");
    for (const char* time : {"first", "second: nothing is there twice"})
    {
        EXPECT_THAT(Answer(L"SetSaveAllEtc"), HasSubstr("in your documents")) << time;
        // Her two files and twelve copies. Her own first sketch pushes the copy aside to the name
        // with (2); the second round finds everything there and adds nothing.
        EXPECT_EQ(12u + 2, Kept().size()) << time;
    }
    EXPECT_TRUE(colouredIn == Desk.Read(FirstSketch));
    EXPECT_EQ("hers too", Desk.Read(download));
    EXPECT_TRUE(sketch == Desk.Read(Gallery / "OverdueMoon_Concept_01 (2).jpg"));
    Click(L"Music");
    Click(L"NextImg", 2);
    EXPECT_THAT(Answer(), HasSubstr("in your documents"));
    EXPECT_THAT(Kept(), Contains("OverdueMoon_Music_02.mp3"));
}

TEST_F(Album, TheWallpaperHasTheShapeOfTheDesktop)
{
    Desk.Write("gsettings", "#!/bin/sh\n");
    fs::permissions(Desk.Get() / "gsettings", fs::perms::owner_all);
    // Chosen by shape: 1920/1080 is about 1.78 like 1366x768, 1920/1200 is 1.6 like 1280x800, and
    // 1920/1440 is 1.33 like 1280x960.
    for (const auto& [height, size] : {std::pair{1080, "1366x768"}, {1200, "1280x800"}, {1440, "1280x960"}})
    {
        BaseAppSettings.DesktopWidth = 1920;
        BaseAppSettings.DesktopHeight = height;
        EXPECT_THAT(Answer(), HasSubstr("hangs"));
        EXPECT_THAT(Kept(), Contains(std::string("OverdueMoon_Wallpaper_01_") + size + ".jpg"));
    }
}

TEST_F(Album, WallpapersOfTheLanguageTakeThePlaceOfTheOthersAndBearTheGamesName)
{
    const std::string own = "OverdueMoon_Wallpaper_02_1366x768.jpg";
    const CAlteredGame data;
    data.Write(fs::path("DataUnpackCE/Wallpapers/en") / own, "in English");
    // Adds a label that belongs to wallpaper 2, so it must be hidden on the first page and appear
    // on the second.
    data.Replace(Form, "<Element Style=\"Preview\" Name=\"ExtrMExt_BgWallpaper1\"",
                 "<Element Style=\"AlbumPart\" Name=\"ExtrMExt_BgWallpaperLogo2\" Model=\"S_Label\"/>"
                 "<Element Style=\"Preview\" Name=\"ExtrMExt_BgWallpaper1\"");
    ReopenWith(data);
    BaseAppSettings.DesktopWidth = 1920;
    BaseAppSettings.DesktopHeight = 1080;
    EXPECT_FALSE(Shows(L"BgWallpaperLogo2"));
    Click(L"NextImg");
    EXPECT_TRUE(Shows(L"BgWallpaperLogo2"));
    // Even the button for all copies just this file: one wallpaper in the language's folder is
    // enough to displace the general ones. Removing it afterwards makes the second round prove its
    // own copy.
    for (const wchar_t* button : {L"SetSaveEtc", L"SetSaveAllEtc"})
    {
        Answer(button);
        EXPECT_THAT(Kept(), testing::ElementsAre(own));
        EXPECT_EQ("in English", Desk.Read(Gallery / own));
        fs::remove(Desk.Get() / Gallery / own);
    }
}

TEST_F(Album, WhatFailsIsNotConfirmed)
{
    // A file where the folder should be, so the gallery cannot be created.
    Desk.Write("Documents", "no folder");
    EXPECT_THAT(Answer(), HasSubstr("would not take"));
    EXPECT_THAT(Answer(L"SetSaveAllEtc"), HasSubstr("could not"));
}

TEST_F(Album, ACopyThatFindsNoRoomSaysSoAndLeavesNothingBehind)
{
    ExpectRefusalAndNoTrace<CFullDisk>(rlim_t{1000});
}

TEST_F(Album, ACopyWithoutTheRightToWriteSaysSo)
{
    fs::permissions(Desk.Get(), fs::perms::all);
    // 0555 lets everyone list and read the folder but nobody write to it, so no new file can
    // appear.
    ExpectRefusalAndNoTrace<CLimitedRights>(Desk.Get() / Gallery, fs::perms(0555));
}

// ---- Every puzzle of the album's list, by its number there

class AlbumReplay : public Album, public testing::WithParamInterface<int>
{
protected:
    // Looks up the minigame's name in the built game's form, by the number under test. The closing
    // quote keeps 1 from matching 12. Empty if there is no such entry.
    std::wstring ReadName() const
    {
        const std::string form = Desk.Read(BuiltGameFolder() / Form);
        const std::regex entry("Number=\"" + std::to_string(GetParam()) + "\" NameMinigame=\"(\\w+)");
        std::smatch found;
        return std::regex_search(form, found, entry) ? kvt::FromUtf8(found.str(1)) : L"";
    }

    // Bound to the scene on view at the time of the call, so take a new one after each change of
    // scene.
    CHand Hand()
    {
        return {*GetView(), [this] { Game->Step(); }, CGameBench::FrameTime};
    }

    // The solution, broken off at its second press, or soon after the first: some are a single drag.
    void MakeFirstMoves(Solution::FPlay solution)
    {
        struct SEnough
        {};
        bool begun = false;
        // Below zero the countdown never reaches 0, so nothing is broken off before the first
        // press.
        int framesLeft = -1;
        const auto frame = [&] {
            Game->Step();
            if (--framesLeft == 0)
            {
                throw SEnough();
            }
        };
        CHand hand(*GetView(), frame, CGameBench::FrameTime);
        // The first press allows 15 more frames. A second one within them cuts this to 1, so the
        // next frame throws and ends the solution.
        hand.AfterPress = [&] { framesLeft = std::exchange(begun, true) ? 1 : 15; };
        try
        {
            solution(hand);
        }
        catch (const SEnough&)
        {
            // The solution may have been left with the button held down.
            hand.Release();
        }
    }

    void TakeTheWayBack()
    {
        Wait(8); // longer than any win takes to lead out
        ASSERT_EQ(GameState::InGame, g_GameState) << "It has ended by itself";
        // No victory may be on show: the puzzle has to be left unsolved.
        ASSERT_FALSE(GetView()->IsObjectVisible(L"S_Done"));
        const std::vector<SBackZone>& ways = GetView()->GetZones().GetSimple(EZoneKind::Portal);
        ASSERT_EQ(1u, ways.size());
        Hand().Click(L"TPO_" + ways[0].Name);
    }
};

// A solution fits only a puzzle that is as new, and wins nothing in one that is solved.
TEST_P(AlbumReplay, IsLeftByItsWayBackAndBeginsUnsolvedAgain)
{
    const std::wstring name = ReadName();
    // Unlocks just the puzzle under test.
    TempPlayer.CompletedMinigames = {name};
    const SProgressInfo story = TempPlayer.Progress[ProgressSlot::MainStory];
    Click(L"Minigames");
    Click(L"NextImg", GetParam() - 1);
    Game->Log().Clear(); // of the missing sound device

    enum EVisit
    {
        GivesUp,
        Solves,
        OnlyLooks
    };
    // The order matters. The solution in the second visit works only if nothing remains of the
    // moves in the first, and the third must find the puzzle unsolved after the win in the second.
    for (const EVisit visit : {GivesUp, Solves, OnlyLooks})
    {
        SCOPED_TRACE(kvt::ToUtf8(name) + ", visit " + std::to_string(visit + 1));
        Click(L"SetSaveEtc");
        ASSERT_TRUE(Enters(L"Back_"));
        ASSERT_EQ(name, GetReplayName(GetView()->GetName()));
        const Solution::FPlay solution = Solution::Find(GetView()->GetName());
        Wait(1);
        if (visit == GivesUp)
        {
            MakeFirstMoves(solution);
        }
        if (visit == Solves)
        {
            CHand hand = Hand();
            solution(hand);
        }
        else
        {
            // A failed ASSERT in a helper leaves only the helper; this wrapper ends the test as
            // well.
            ASSERT_NO_FATAL_FAILURE(TakeTheWayBack());
        }
        constexpr float longestShow = 40; // seconds: the last spark's way round, and the way back
        ASSERT_TRUE(Game->WaitForState(GameState::MainMenu, longestShow));
        Wait(2);
        ASSERT_TRUE(g_pExtrasMenuExt->GetVisible());
        EXPECT_EQ(std::to_wstring(GetParam()) + L"/22", Label(L"LPage"));
        EXPECT_TRUE(Sounds(L"MainMenu"));
    }
    EXPECT_TRUE(story == TempPlayer.Progress[ProgressSlot::MainStory]);
    EXPECT_EQ(0, Game->Log().CountProblems());
}

// The upper end is excluded: 1 to 22, the length of the album's list.
INSTANTIATE_TEST_SUITE_P(, AlbumReplay, testing::Range(1, 23), testing::PrintToStringParamName());

}
