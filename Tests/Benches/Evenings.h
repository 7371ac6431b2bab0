#pragma once

#include "Benches/StoryPlayer.h"

#include <set>

// CStoryPlayer at a computer of her own: she starts the program, goes on with her saved game or begins one, plays, and
// closes it again.
class CEvenings
{
public:
    struct SHabits
    {
        EPace Pace = EPace::Patient;
        bool StopsInPuzzles = false; // once in each. By turns she closes the program, and the power fails
        CGameBench::SOptions Computer;
        std::filesystem::path Sound;    // gets what is heard in the last evening; empty: nothing is recorded
        std::filesystem::path Pictures; // gets one of each place, and one of a failure; empty: none are taken
    };

    CEvenings(std::filesystem::path home, SHabits habits) : Home(std::move(home)), Habits(std::move(habits)) {}

    // In as many evenings as it takes, so the end is never Interrupted. The main story is episode "0".
    CStoryPlayer::EEnd PlayUntil(const std::wstring& episode, const std::function<bool()>& goal);

    const std::set<std::wstring>& GetPuzzles() const { return Puzzles; } // the files of those that she has met

private:
    CStoryPlayer::EEnd PlayOne(CGameBench& game, const std::wstring& episode, const std::function<bool()>& goal);
    void TakePicture(CGameBench& game, const std::wstring& name);

    std::filesystem::path Home;
    SHabits Habits;
    std::set<std::wstring> Puzzles, Pictured;
};

bool GoToBonusChapter(CGameBench& game); // from the title or the main menu, by clicks. False: a failure of the test
