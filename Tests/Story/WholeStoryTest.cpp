// The game as it is built, played by somebody who knows nothing of it. A hurried run through the whole story leaves a
// save at the beginning of each chapter; from these the chapters are played side by side.
//
//   SAVES=<folder>      where those saves lie. A chapter that finds none hurries there by itself.
//   PICTURES=<folder>   gets a picture of each place

#include "Benches/Evenings.h"
#include "Benches/Solution.h"
#include "Interface/Menus/WinMenu.h"
#include "Levels/BaseBack.h"
#include "Logic/Merits.h"
#include "Players/InfoPlayer.h"
#include "Story/Chapters.h"
#include "Support/TestFolder.h"

#include <gmock/gmock.h>
#include <tinyxml.h>

namespace {

namespace fs = std::filesystem;
using EEnd = CStoryPlayer::EEnd;

// What the makers' folders say of the story. No player gets into a chapter that is marked as unfinished, or that has no
// place yet.
struct SStory
{
    std::set<std::string> Built;
    std::set<std::wstring> Puzzles; // of these chapters

    SStory()
    {
        for (const fs::path& chapter : fs::directory_iterator(STORY_FOLDER))
        {
            if (!IsUnfinished(chapter) && chapter.filename() != "Extras") // they are no part of it
            {
                ReadPlaces(chapter);
            }
        }
    }

    bool Has(const SChapter& chapter) const { return Built.contains(chapter.Name); }

private:
    static bool IsUnfinished(const fs::path& chapter)
    {
        TiXmlDocument head(chapter / "Chapter.xml");
        int unfinished = 0;
        return !head.LoadFile() || (head.RootElement()->Attribute("Unfinished", &unfinished) && unfinished == 1);
    }

    void ReadPlaces(const fs::path& chapter)
    {
        const std::string folder = chapter.filename(); // "2-StillWater"
        for (const fs::path& place : fs::directory_iterator(chapter))
        {
            if (!fs::exists(place / "Place.xml"))
            {
                continue;
            }
            Built.insert(folder.substr(folder.find('-') + 1));
            if (const std::wstring file = place.filename().wstring() + L".xml"; Solution::Find(file))
            {
                Puzzles.insert(file);
            }
        }
    }
};

void Play(CEvenings& player, const SChapter& chapter, const SStory& story)
{
    SCOPED_TRACE(chapter.Name);
    const SChapter* next = &chapter + 1;
    const bool goesOn =
        next != std::end(Chapters) && std::wstring(next->Episode) == chapter.Episode && story.Has(*next);
    const EEnd end = player.PlayUntil(chapter.Episode, [&] { return goesOn && next->HasBegun(); });
    ASSERT_TRUE(end != EEnd::Failed);
    ASSERT_EQ(end == EEnd::Arrived, goesOn) << "The story ends before the next chapter";
}

// Through all chapters before this one. Answers the puzzles on her way.
std::set<std::wstring> HurryTo(const SChapter* end, const SStory& story, const fs::path& home,
                               const fs::path& saves = {})
{
    CEvenings player(home, {.Pace = EPace::Hurried, .Pictures = saves.empty() ? "" : GetFolder("PICTURES")});
    for (const SChapter* chapter = Chapters; chapter != end && !testing::Test::HasFailure(); chapter++)
    {
        if (!story.Has(*chapter))
        {
            continue;
        }
        if (!saves.empty())
        {
            CopySavedGames(home, saves / chapter->Name);
        }
        Play(player, *chapter, story);
    }
    return player.GetPuzzles();
}

TEST(WholeStory, IsPlayedInAHurryOnASmallScreen)
{
    const fs::path saves = GetFolder("SAVES");
    if (!saves.empty())
    {
        std::ranges::for_each(Chapters, [&](const SChapter& chapter) { fs::remove_all(saves / chapter.Name); });
    }
    const SStory story;
    ASSERT_TRUE(story.Has(Chapters[0]));
    const CTestFolder home;
    const std::set<std::wstring> met = HurryTo(std::end(Chapters), story, home.Get(), saves);
    for (const std::wstring& puzzle : story.Puzzles)
    {
        const bool skippedWithAnother = puzzle.starts_with(L"Back_14_MG2_") && met.contains(L"Back_14_MG2_1.xml");
        EXPECT_TRUE(HasFailure() || met.contains(puzzle) || skippedWithAnother)
            << "The story never comes to " << kvt::ToUtf8(puzzle);
    }
}

// Both tales play in the Lending Hall and the Returns Room, under the same names.
TEST(BonusChapter, EndsWithItsOwnCardAndMeritAndLeavesTheMainStoryAlone)
{
    const CTestFolder home;
    const auto isInReturnsRoom = [] { return GetView()->GetName() == L"Back_3.xml"; };
    ASSERT_EQ(CEvenings(home.Get(), {.Pace = EPace::Hurried}).PlayUntil(L"0", isInReturnsRoom), EEnd::Arrived);

    CGameBench game(home.Get());
    ASSERT_TRUE(game.GoToMainMenu());
    const SProgressInfo story = TempPlayer.Progress[ProgressSlot::MainStory];
    TempPlayer.BonusChapterOpen = 1;
    ASSERT_TRUE(GoToBonusChapter(game));
    ASSERT_EQ(CStoryPlayer(game, EPace::Hurried).PlayUntil([] { return false; }), EEnd::StoryOver);

    game.WaitUntilOpen(g_pWinMenu);
    EXPECT_TRUE(g_pWinMenu->GetChild(L"Text2")->GetVisible());
    EXPECT_FALSE(g_pWinMenu->GetChild(L"Text")->GetVisible());
    EXPECT_THAT(TempPlayer.Achievements, testing::Contains(Merits::BonusChapterPlayed));
    EXPECT_THAT(TempPlayer.Achievements, testing::Not(testing::Contains(Merits::MainStoryPlayed)));
    EXPECT_TRUE(TempPlayer.Progress[ProgressSlot::MainStory] == story);
}

class Chapter : public testing::TestWithParam<size_t>
{
protected:
    void SetUp() override
    {
        if (!Story.Has(Played))
        {
            GTEST_SKIP() << "This chapter is not finished yet";
        }
        const fs::path saves = GetFolder("SAVES");
        if (!saves.empty() && fs::exists(saves / Played.Name))
        {
            CopySavedGames(saves / Played.Name, Home.Get());
            return;
        }
        HurryTo(&Played, Story, Home.Get());
    }

    const SChapter& Played = Chapters[GetParam()];
    const SStory Story;
    const CTestFolder Home;
};

TEST_P(Chapter, IsSolvedOnAWideScreen)
{
    CEvenings player(Home.Get(), {.Computer = {.Width = 1366, .Height = 768}, .Pictures = GetFolder("PICTURES")});
    Play(player, Played, Story);
}

TEST_P(Chapter, GoesOnAfterAStopInEachPuzzle)
{
    CEvenings player(Home.Get(), {.StopsInPuzzles = true});
    Play(player, Played, Story);
}

INSTANTIATE_TEST_SUITE_P(, Chapter, testing::Range(size_t(0), std::size(Chapters)),
                         [](const auto& one) { return Chapters[one.param].Name; });

}
