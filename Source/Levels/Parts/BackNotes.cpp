#include "Levels/Parts/BackNotes.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/TaskMove.h"
#include "Tavo/Core/Find.h"

namespace {

constexpr const wchar_t* Clear = L"clear";

}

void AddDiaryNote(const SBackAction& action)
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    std::vector<std::wstring>& notes = progress.DiaryNotes;
    if (action.par1 == Clear)
    {
        notes.clear();
    }
    else if (!kvt::Find(notes, action.par1))
    {
        notes.push_back(action.par1);
        progress.DiaryPage = int(notes.size());
        if (g_pGamePanel && !TempPlayer.IsPartReplay()) // the walk gives back what she has written long ago
        {
            g_pGamePanel->HighlightDiaryButton();
        }
    }
}

void ChangeGoal(const SBackAction& action, EGoalState state)
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    if (action.par1 == Clear)
    {
        progress.Goals.clear();
        progress.GoalStates.clear();
        return;
    }
    const size_t goal = size_t(std::ranges::find(progress.Goals, action.par1) - progress.Goals.begin());
    const bool listed = goal < progress.GoalStates.size();
    if (state == GoalActive && !listed)
    {
        progress.Goals.push_back(action.par1);
        progress.GoalStates.push_back(GoalActive);
    }
    else if (state == GoalDone && listed && progress.GoalStates[goal] != GoalDone)
    {
        progress.GoalStates[goal] = GoalDone;
    }
    else
    {
        return;
    }
    if (g_pTaskMove)
    {
        g_pTaskMove->Show(action.par1, state == GoalActive);
    }
}

// The main story and the bonus chapter share the book, and so do the replays of their parts.
void AddBookPage(CBaseEpisod* episode, const SBackAction& action)
{
    const int story = TempPlayer.IsPartReplay() ? ProgressSlot::StoryReplay : ProgressSlot::MainStory;
    const int bonus = TempPlayer.IsPartReplay() ? ProgressSlot::BonusReplay : ProgressSlot::BonusChapter;
    for (int slot = story; !TempPlayer.IsExtras() && slot <= bonus; slot++)
    {
        SProgressInfo& progress = TempPlayer.Progress[slot];
        std::vector<std::wstring>& parts = progress.BonusParts;
        if (action.par1 == Clear)
        {
            parts.clear();
        }
        else if (!action.par1.empty() && !kvt::Find(parts, action.par1))
        {
            parts.push_back(action.par1);
            progress.BookPage = int(parts.size());
        }
    }
    if (!g_pBookVHMove || action.par1 == Clear || action.par_i2 != 0)
    {
        return;
    }
    if (!action.par1.empty())
    {
        g_pBookVHMove->StartNotice(episode);
    }
    g_pBookVHMove->StartFly(episode, action.par2, action.par3, action.par4);
}
