#include "Benches/FirstChapterWalk.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"

#include <csignal>

#include <gtest/gtest.h>

namespace {

// ---- An evening at a time. Each is a process of its own, which runs the test anew up to that evening.

enum class EEnd
{
    Closed, // a moment after her last click
    Killed,
    Arrived
};

[[noreturn]] void PlayAnEvening(const char* home, int movesKept, int movesInTheEnd, EEnd end)
{
    {
        CGameBench game(home);
        CFirstChapterWalk walk(game);
        bool playing = movesKept == 0 ? game.GoToGameAsNewPlayer() : game.GoToGameAsKnownPlayer();
        playing = playing && game.WaitFor([] { return g_pLogic->GetEpisod() != nullptr; }, 60);
        EXPECT_GE(walk.CountMovesDone(), movesKept);
        while (playing && walk.CountMovesDone() < movesInTheEnd)
        {
            playing = walk.MakeMove();
        }
        if (playing && end == EEnd::Arrived && walk.GoToQuayStreet())
        {
            CFirstChapterWalk::ExpectTheChapterIsDone();
        }
        EXPECT_TRUE(playing);
        if (end == EEnd::Killed && !testing::Test::HasFailure())
        {
            std::raise(SIGKILL);
        }
    }
    const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
    for (int part = 0; part < result.total_part_count(); ++part)
    {
        std::cerr << result.GetTestPartResult(part); // nothing else reaches the test that has started this process
    }
    std::_Exit(testing::Test::HasFailure());
}

TEST(FirstChapter, ArrivesAfterTenInterruptions)
{
    struct SEvening
    {
        int MovesKept, MovesInTheEnd;
        EEnd End = EEnd::Closed;
    };
    const SEvening evenings[] = {
        {0, 4},                // in the returns box
        {4, 6},                // Tuppence is about to bring the scoop
        {6, 7},                // the boat is being bailed, the key is not there yet
        {7, 9},                // the door is about to open
        {9, 20, EEnd::Killed}, // the drawer is opening; the last save was made when she left the hall
        {14, 22},              // the mop flies to the panel
        {22, 23},              // the dust is going, the list is not there yet
        {23, 30},              // half of the list
        {30, 36},              // the list is empty, the lantern not handed over yet
        {36, 39},              // Mrs. Lantry is about to read the ledger
        {39, 39, EEnd::Arrived},
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    constexpr const char* HomeVariable = "FIRST_CHAPTER_HOME";
    std::optional<CTestFolder> home; // of the first process; the others find it in their environment
    if (!std::getenv(HomeVariable))
    {
        setenv(HomeVariable, home.emplace().Get().c_str(), 1);
    }
    for (const SEvening& evening : evenings)
    {
        const auto endsAsPlanned = [&](int status) {
            return evening.End == EEnd::Killed ? testing::KilledBySignal(SIGKILL)(status) : status == 0;
        };
        EXPECT_EXIT(PlayAnEvening(std::getenv(HomeVariable), evening.MovesKept, evening.MovesInTheEnd, evening.End),
                    endsAsPlanned, "")
            << "The evening that ends after move " << evening.MovesInTheEnd;
    }
    unsetenv(HomeVariable);
}

}
