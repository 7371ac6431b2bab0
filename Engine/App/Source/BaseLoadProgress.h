#pragma once

#include "Tavo/Gui/GUIForm.h"

#include <chrono>
#include <memory>
#include <vector>

namespace kvtgame {
class CGUIProgressBar;
}

// The screen that the player sees while the program loads. Loaders report every step they have done. How long each
// took at the last start tells how far the bar is.
class CBaseLoadProgress
{
public:
    CBaseLoadProgress();
    ~CBaseLoadProgress(); // the loading is over: the next start will know its times

    bool Step(); // false: the program is closing, and loaders stop

private:
    using Clock = std::chrono::steady_clock;

    void LoadTimes();
    void SaveTimes() const;
    float GetProgress() const; // 0 to 1
    void Draw();

    kvtgame::CGUIForm Screen;
    kvtgame::CGUIProgressBar* Bar = nullptr;
    std::vector<int> LastTimes, Times; // milliseconds of each step, at the last start and at this one
    int Total = 0;                     // of Times
    const Clock::time_point Start = Clock::now();
    Clock::time_point LastDraw;
    bool Closing = false;
};

inline std::unique_ptr<CBaseLoadProgress> LoadProgress; // null when nothing is loading

bool StepLoading(); // a loader has done a part of its step; false: the program is closing
// A loader has done its step. False ends the start: it has failed, which is logged, or the program is closing.
bool FinishLoadStep(bool done, const wchar_t* line);
