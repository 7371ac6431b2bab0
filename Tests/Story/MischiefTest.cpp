// Somebody hurries through a chapter by the hints. Again and again a child gets at the computer, most often in the
// middle of a puzzle, and now and then the power fails. The chapter can be finished all the same.
// The seed decides on the chapter, too. All but the first need SAVES=<folder>, that of the whole story.

#include "Benches/Evenings.h"
#include "Benches/RandomPlayer.h"
#include "Benches/StoryWindows.h"
#include "GameState.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/BasePlayers.h"
#include "Players/PlayerSaver.h"
#include "Story/Chapters.h"
#include "Story/Deeds.h"
#include "Support/Seeds.h"
#include "Support/TestFolder.h"

#include <deque>

namespace {

namespace fs = std::filesystem;

struct SPowerFails
{};

struct SStand // of the player
{
    CTestFolder Disk;
    CDeeds Done;
};

class Mischief : public testing::TestWithParam<unsigned>
{
protected:
    static constexpr double MostLost = 5; // seconds

    void Start()
    {
        Game.emplace(Home.Get(), CGameBench::SOptions{.ReadsPictures = false});
        Child.emplace(*Game, Dice());
        Child->Story = Chapter.IsBonus() ? ProgressSlot::BonusChapter : ProgressSlot::MainStory;
        ASSERT_TRUE(Game->GoToMainMenu());
        if (SInfoPlayer player; TempPlayer.Name != Name && BaseP->FindPlayer(Name, player) >= 0)
        {
            TempPlayer = player; // the child has played under another name
            TempPlayer.ExtrasReplay.clear();
        }
        if (Chapter.IsOver()) // the power has failed at its very end
        {
            return;
        }
        ASSERT_TRUE(Chapter.IsBonus() ? GoToBonusChapter(*Game) : Game->GoToGame());
        Name = TempPlayer.Name;
        Past.clear();
        FramesWithPower = 200 + int(Dice() % 8000);
        Game->AfterFrame = [this] { PassFrame(); };
    }

    void PassFrame()
    {
        constexpr double pause = 0.5;
        const double now = Game->GetTime();
        IsDeleted = IsDeleted || (BeforeVisit && BaseP && !BaseP->HasPlayerName(Name));
        if (IsInStory() && (Past.empty() || now > Past.back().first + pause))
        {
            Past.emplace_back(now, GetDeeds());
        }
        while (Past.size() > 1 && Past[1].first < now - MostLost)
        {
            Past.pop_front();
        }
        if (--FramesWithPower < 0)
        {
            throw SPowerFails();
        }
    }

    // Nothing of what the program writes from now on stays.
    void Kill()
    {
        SStand stand;
        CopySavedGames(Home.Get(), stand.Disk.Get());
        if (!Past.empty() && Past.front().first <= Game->GetTime() - MostLost)
        {
            stand.Done = Past.front().second;
        }
        const SStand& kept = IsDeleted ? *BeforeVisit : stand;
        Close();
        fs::remove_all(Home.Get());
        CopySavedGames(kept.Disk.Get(), Home.Get());
        Start();
        EXPECT_EQ(Chapter.IsOver() ? "" : FindLost(kept.Done, GetDeeds()), "") << "Lost by a power failure";
        EndVisit();
        Kills++;
    }

    void Close()
    {
        Game->AfterFrame = [] {};
        Game.reset();
    }

    bool IsInStory() const
    {
        return TempPlayer.Name == Name && TempPlayer.GetCurrentProgress().EpisodName == Chapter.Episode &&
               TempPlayer.ProgressIndex == Child->Story;
    }

    void LetChildPlay()
    {
        const std::string place = std::filesystem::path(kvt::ToUtf8(GetView()->GetName())).stem();
        SCOPED_TRACE("The child was in " + place);
        SavePlayerInfo();
        BeforeVisit.emplace().Done = GetDeeds();
        CopySavedGames(Home.Get(), BeforeVisit->Disk.Get());
        std::ranges::fill(TempPlayer.HintTimer, 1000.f); // so that she can skip
        Visits += " " + place;
        Child->Play(10 + int(Dice() % 70));
        const bool back = Child->ReturnToScene();
        ASSERT_TRUE(back || !Game->IsRunning()) << "No way leads out of screen " << g_GameState;
        if (Chapter.IsOver())
        {
            return;
        }
        if (!back || IsDeleted || !IsInStory())
        {
            Close();
            if (IsDeleted)
            {
                CopySavedGames(BeforeVisit->Disk.Get(), Home.Get());
            }
            Start();
        }
        EXPECT_EQ(FindLost(BeforeVisit->Done, GetDeeds()), "");
        EndVisit();
    }

    void EndVisit()
    {
        BeforeVisit.reset();
        IsDeleted = false;
    }

    // Whoever skips the first room of the hide-and-seek never sees the other three: there she solves.
    static EPace GetPace()
    {
        return GetView() && GetView()->GetName().starts_with(L"Back_14_MG2_") ? EPace::Patient : EPace::Hurried;
    }

    bool PlayOn() // false: until the end of the chapter, or a failure
    {
        TempPlayer.Hint = TempPlayer.Skip = 1; // the child may have switched them off
        const EPace pace = GetPace();
        bool childComes = false;
        const auto isInterrupted = [&] {
            AnswerTips(*Game);                                   // the child may have switched them on
            const int elsewhere = &Chapter == Chapters ? 20 : 3; // the first chapter is short and has no puzzles
            childComes = int(Dice() % 100) < (CStoryPlayer::IsPuzzleOn() ? 50 : elsewhere);
            return Chapter.IsOver() || childComes || GetPace() != pace;
        };
        const CStoryPlayer::EEnd end = CStoryPlayer(*Game, pace).PlayUntil(isInterrupted);
        if (end == CStoryPlayer::EEnd::Arrived && !Chapter.IsOver() && childComes)
        {
            LetChildPlay();
        }
        return end == CStoryPlayer::EEnd::Arrived && !Chapter.IsOver() && !HasFailure();
    }

    void TearDown() override
    {
        if (const fs::path folder = GetFolder("PICTURES"); !folder.empty() && HasFailure() && Game)
        {
            Game->Picture().Save(folder / (std::to_string(GetParam()) + ".png"));
        }
    }

    const SChapter& Chapter = Chapters[GetParam() % std::size(Chapters)];
    std::mt19937 Dice{GetParam()};
    CTestFolder Home;
    std::optional<CGameBench> Game;
    std::optional<CRandomPlayer> Child;
    std::wstring Name;
    std::deque<std::pair<double, CDeeds>> Past; // the last seconds of the game, and what she had done by then
    std::optional<SStand> BeforeVisit;          // of the child
    bool IsDeleted = false;                     // by the child, who may: the player goes on from before the visit
    int FramesWithPower = 0, Kills = 0;
    std::string Visits;
};

TEST_P(Mischief, LeavesAChapterThatCanBeFinished)
{
    CopySaveOf(Chapter, Home.Get());
    ASSERT_NO_FATAL_FAILURE(Start());
    for (bool goesOn = true; goesOn;)
    {
        try
        {
            goesOn = PlayOn();
        }
        catch (const SPowerFails&)
        {
            ASSERT_NO_FATAL_FAILURE(Kill());
            goesOn = !Chapter.IsOver() && !HasFailure();
        }
    }
    EXPECT_TRUE(Chapter.IsOver());
    std::printf("%s: the power failed %d times, the child was in%s\n", Chapter.Name, Kills, Visits.c_str());
}

INSTANTIATE_TEST_SUITE_P(Seed, Mischief, GetSeeds(6, 6), testing::PrintToStringParamName());

}
