// The game as it is built, played by somebody who knows nothing of it. A hurried run through the whole story leaves a
// save at the beginning of each chapter; from these the chapters are played side by side.
//
//   SAVES=<folder>      where those saves lie. A chapter that finds none hurries there by itself.
//   PICTURES=<folder>   gets a picture of each place
//   SOUNDS=<folder>     gets what is heard in each solved chapter

#include "Benches/Evenings.h"
#include "Benches/Solution.h"
#include "Interface/Menus/WinMenu.h"
#include "Levels/BaseBack.h"
#include "Logic/Merits.h"
#include "Players/InfoPlayer.h"
#include "Story/Chapters.h"
#include "Support/TestFolder.h"

#include <gmock/gmock.h>

namespace {

namespace fs = std::filesystem;
using EEnd = CStoryPlayer::EEnd;

// Those of the chapter's own folder, such as "2-StillWater".
std::set<std::wstring> FindPuzzles(const SChapter& chapter)
{
    std::set<std::wstring> puzzles;
    const std::string folder = std::to_string(&chapter - Chapters + 1) + '-' + chapter.Name;
    for (const fs::path& place : fs::directory_iterator(fs::path(STORY_FOLDER) / folder))
    {
        if (const std::wstring file = place.filename().wstring() + L".xml"; Solution::Find(file))
        {
            puzzles.insert(file);
        }
    }
    return puzzles;
}

void Play(CEvenings& player, const SChapter& chapter)
{
    SCOPED_TRACE(chapter.Name);
    const SChapter* next = &chapter + 1;
    const bool goesOn = next != std::end(Chapters) && std::wstring(next->Episode) == chapter.Episode;
    const EEnd end = player.PlayUntil(chapter.Episode, [&] { return goesOn && next->HasBegun(); });
    ASSERT_TRUE(end != EEnd::Failed);
    ASSERT_EQ(end == EEnd::Arrived, goesOn) << "The story ends before the next chapter";
}

// Through all chapters before this one.
void HurryTo(const SChapter* end, const fs::path& home, const fs::path& saves = {})
{
    CEvenings player(home, {.Pace = EPace::Hurried, .Pictures = saves.empty() ? "" : GetFolder("PICTURES")});
    for (const SChapter* chapter = Chapters; chapter != end && !testing::Test::HasFailure(); chapter++)
    {
        if (!saves.empty())
        {
            CopySavedGames(home, saves / chapter->Name);
        }
        Play(player, *chapter);
    }
}

TEST(WholeStory, IsPlayedInAHurryOnASmallScreen)
{
    const fs::path saves = GetFolder("SAVES");
    if (!saves.empty())
    {
        std::ranges::for_each(Chapters, [&](const SChapter& chapter) { fs::remove_all(saves / chapter.Name); });
    }
    const CTestFolder home;
    HurryTo(std::end(Chapters), home.Get(), saves);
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
        if (!CopySaveOf(Played, Home.Get()))
        {
            HurryTo(&Played, Home.Get());
        }
    }

    const SChapter& Played = Chapters[GetParam()];
    const CTestFolder Home;
};

TEST_P(Chapter, IsSolvedOnAWideScreen)
{
    const fs::path sounds = GetFolder("SOUNDS");
    CEvenings player(Home.Get(), {.Computer = {.Width = 1366, .Height = 768},
                                  .Sound = sounds.empty() ? "" : sounds / (std::string(Played.Name) + ".wav"),
                                  .Pictures = GetFolder("PICTURES")});
    Play(player, Played);
    EXPECT_THAT(player.GetPuzzles(), testing::IsSupersetOf(FindPuzzles(Played)));
}

TEST_P(Chapter, GoesOnAfterAStopInEachPuzzle)
{
    CEvenings player(Home.Get(), {.StopsInPuzzles = true});
    Play(player, Played);
}

INSTANTIATE_TEST_SUITE_P(, Chapter, testing::Range(size_t(0), std::size(Chapters)),
                         [](const auto& one) { return Chapters[one.param].Name; });

}
