// Somebody plays a chapter, and again and again her game is killed: in a scene or a puzzle, in a film or a window,
// while it saves or starts. Each of her games is a process of its own over the same folder. It finds all that she had
// gained more than ten seconds before the kill, and in the end the chapter is finished.
//
//   KILLS=30            after so many she is left in peace
//   SEEDS=6-11          a seed decides on the chapter, too: these play all of them
//   SAVES=<folder>      that of the whole story. All chapters but the first need it
//   PICTURES=<folder>   gets her diary and the saves of each start, if a test fails

#include "Benches/Evenings.h"
#include "GameState.h"
#include "Levels/BaseBack.h"
#include "Logic/Logic.h"
#include "Story/Chapters.h"
#include "Story/Deeds.h"
#include "Support/Seeds.h"
#include "Support/TestFolder.h"

#include <csignal>
#include <fstream>
#include <random>
#include <sstream>
#include <thread>

#include <sys/prctl.h>
#include <sys/wait.h>

namespace {

namespace fs = std::filesystem;

// What she has gained, and since when. Each entry is in its file at once, so it outlives her game.
class CDiary
{
public:
    explicit CDiary(fs::path file) : File(std::move(file))
    {
        std::ifstream in(File);
        for (std::string line; std::getline(in, line) && !in.eof();) // one without its end was cut off by the kill
        {
            std::istringstream words(line);
            words >> Now >> Place >> IsInStep;
            for (std::string change; words >> change;)
            {
                const std::wstring gain = kvt::FromUtf8(change.substr(1));
                change[0] == '+' ? void(Since.emplace(gain, Now)) : void(Since.erase(gain));
            }
        }
    }

    void Write(double now, const std::string& place, bool isInStep, const CDeeds& gains)
    {
        std::ostringstream line;
        line << now << ' ' << place << ' ' << isInStep;
        for (const std::wstring& gain : gains)
        {
            if (Since.emplace(gain, now).second)
            {
                line << " +" << kvt::ToUtf8(gain);
            }
        }
        std::erase_if(Since, [&](const auto& known) {
            const bool lost = !gains.contains(known.first);
            line << (lost ? " -" + kvt::ToUtf8(known.first) : "");
            return lost;
        });
        std::ofstream(File, std::ios::app) << line.str() + '\n';
    }

    std::map<std::wstring, double> Since; // seconds of all her games together
    double Now = 0;                       // of the last entry, and so are these
    std::string Place;
    bool IsInStep = false; // of the story

private:
    fs::path File;
};

class KilledAnywhereDeathTest : public testing::TestWithParam<unsigned> // by this name it runs before any other game
{
protected:
    static constexpr double LongestLife = 3, MostLost = 10; // seconds: of the processor, and of the game

    void Play(EPace pace) const
    {
        CDiary diary(DiaryFile);
        CGameBench game(Home.Get(), {.ReadsPictures = false});
        ASSERT_TRUE(game.GoToMainMenu());
        if (Chapter.IsOver())
        {
            return;
        }
        ASSERT_TRUE(Chapter.IsBonus() ? GoToBonusChapter(game) : game.GoToGame());
        ExpectAllIsThere(diary);
        const double start = diary.Now - game.GetTime();
        game.AfterFrame = [&, next = 0.0]() mutable {
            constexpr double every = 0.25; // seconds
            if (game.GetTime() >= next && g_GameState == GameState::InGame)
            {
                const wchar_t* window = FindWindow(EPace::Hurried);
                const std::wstring place = window ? window : GetView() ? GetView()->GetName() : L"Entering";
                diary.Write(start + game.GetTime(), kvt::ToUtf8(place), !g_pLogic->IsSettled(), GetGains());
                next = game.GetTime() + every;
            }
        };
        CStoryPlayer(game, pace).PlayUntil([this] { return Chapter.IsOver(); });
        EXPECT_TRUE(Chapter.IsOver());
    }

    static void ExpectAllIsThere(const CDiary& diary)
    {
        const CDeeds gains = GetGains();
        const bool hasGoneOn = // and may have given away what she held
            diary.IsInStep || std::ranges::any_of(gains, [&](Str gain) { return !diary.Since.contains(gain); });
        double loss = 0;
        std::string lost;
        for (const auto& [gain, since] : diary.Since)
        {
            if (!gains.contains(gain) && !(hasGoneOn && gain.starts_with(ItemMark)))
            {
                loss = std::max(loss, diary.Now - since);
                lost += kvt::ToUtf8(gain) + ' ';
            }
        }
        EXPECT_LE(loss, MostLost) << "She was in " << diary.Place << " and has lost " << lost;
        if (!lost.empty())
        {
            std::printf("The last %.1f seconds are lost: %s\n", loss, lost.c_str());
            std::fflush(stdout);
        }
    }

    pid_t StartGame(EPace pace) const
    {
        std::fflush(stdout); // or both would print what waits there
        const pid_t game = fork();
        if (game == 0)
        {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // it goes with the test
            Play(pace);
            std::_Exit(HasFailure());
        }
        return game;
    }

    // Killed when it has used so many seconds of the processor, to which a busy machine makes no difference; or then in
    // the middle of its next save.
    int WaitForEnd(pid_t game, double life, bool whileSaving) const
    {
        clockid_t clock{};
        clock_getcpuclockid(game, &clock);
        int status = 0;
        while (waitpid(game, &status, WNOHANG) == 0)
        {
            timespec used{};
            clock_gettime(clock, &used);
            if (double(used.tv_sec) + double(used.tv_nsec) / 1e9 >= life && (!whileSaving || IsHalfSaved()))
            {
                kill(game, SIGKILL);
            }
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return status;
    }

    static bool WasKilled(int status) { return WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL; }

    bool IsHalfSaved() const
    {
        const auto isHalf = [](const fs::directory_entry& file) {
            return file.path().string().find(".tmp") != std::string::npos;
        };
        return std::ranges::any_of(fs::recursive_directory_iterator(Home.Get()), isHalf);
    }

    void TearDown() override
    {
        if (const fs::path folder = GetFolder("PICTURES"); !folder.empty() && HasFailure())
        {
            CopySavedGames(Desk.Get(), folder / std::to_string(GetParam()));
        }
    }

    const int MostKills = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 4; // then she is left in peace
    const SChapter& Chapter = Chapters[GetParam() % std::size(Chapters)];
    const CTestFolder Home, Desk;
    const fs::path DiaryFile = Desk.Get() / "diary";
};

TEST_P(KilledAnywhereDeathTest, GoesOnWithAllButTheLastSeconds)
{
    CopySaveOf(Chapter, Home.Get());
    std::mt19937 dice(GetParam());
    std::uniform_real_distribution lives(0.0, LongestLife);
    for (int kills = 0;; kills++)
    {
        CopySavedGames(Home.Get(), Desk.Get() / std::to_string(kills));
        const double before = CDiary(DiaryFile).Now;
        const pid_t game = StartGame(dice() % 2 ? EPace::Patient : EPace::Hurried);
        const int status = WaitForEnd(game, kills < MostKills ? lives(dice) : HUGE_VAL, kills % 3 == 2);
        if (!WasKilled(status))
        {
            EXPECT_EQ(status, 0) << "Her game has failed after " << kills << " kills";
            return;
        }
        const CDiary diary(DiaryFile);
        std::printf("%s: killed in %s%s\n", Chapter.Name, diary.Now > before ? diary.Place.c_str() : "its start",
                    IsHalfSaved() ? ", while saving" : "");
    }
}

INSTANTIATE_TEST_SUITE_P(Seed, KilledAnywhereDeathTest, GetSeeds(24, 24), testing::PrintToStringParamName());

}
