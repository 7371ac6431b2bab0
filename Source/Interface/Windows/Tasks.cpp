/*
 * Builds the list of goals from the player's progress each time it opens, and changes that
 * progress only on a developer command. ListGoals turns names and states into entries with the
 * help of GetCaption, which the goal notice uses as well, and hands them to the list window.
 * Closing the window also shortens a notice that is still out.
 */
#include "Interface/Windows/Tasks.h"

#include "App/Source/DevConsole.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/TaskMove.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"

#include <algorithm>

std::optional<SListCaption> CTasks::GetCaption(const std::wstring& goal)
{
    if (!IsNumberedName(goal, L'g'))
    {
        return std::nullopt;
    }
    // "g001" gives the picture Tasks_window_zadanie_01.tga, but the keys t_title_001 and
    // t_text_001: the picture drops two characters, the keys one.
    return SListCaption{.Picture = L"Tasks_window_zadanie_" + goal.substr(2) + L".tga",
                        .Section = L"k_goal",
                        .TitleKey = L"t_title_" + goal.substr(1),
                        .TextKey = L"t_text_" + goal.substr(1)};
}

int32_t CTasks::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CListWindow::LoadProperty(form, flags);
    TaskCount = ReadCount(form, "TaskCount", 16);
    TaskCECount = ReadCount(form, "TaskCECount", 7);
    LoadRows({.Drawing = L"Tasks_window",
              .Models = {L"ICOBottom", L"ICO", L"S_Line", L"ICOFinBottom", L"ICOFin"},
              .TitlePattern = L"TitleGoal",
              .TextPattern = L"TextGoal",
              .Wraps = false},
             flags);
    return result;
}

void CTasks::Open()
{
    ListGoals();
    Show();
}

void CTasks::ListGoals()
{
    constexpr float paleText = 0.5f;
    const SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    // Names and states are parallel lists; the shorter one sets the limit, so that neither is read
    // past its end.
    const size_t count = std::min({progress.Goals.size(), progress.GoalStates.size(), size_t(TaskCount + TaskCECount)});
    std::vector<SEntry> entries;
    // One pass per state puts done goals first and keeps the given order within each: with g002
    // done, g001 and g003 active, the list is g002, g001, g003. A goal in another state is left
    // out.
    for (const int state : {GoalDone, GoalActive})
    {
        for (size_t goal = 0; goal < count; ++goal)
        {
            const std::optional<SListCaption> caption = GetCaption(progress.Goals[goal]);
            if (caption && progress.GoalStates[goal] == state)
            {
                const bool done = state == GoalDone;
                entries.push_back({.Caption = *caption, .Finished = done, .TextAlpha = done ? paleText : 1});
            }
        }
    }
    const bool allFound = TempPlayer.IsPartReplay() && CBonusGameWindow::CountLeft(TempPlayer.IsBonusChapter()) == 0;
    SetShown(*this, L"TextNoGoals", entries.empty() && !allFound);
    SetShown(*this, L"TextAllFound", entries.empty() && allFound);
    // Taken before the move empties the vector; -1 when there are no entries.
    const int last = int(entries.size()) - 1;
    SetEntries(std::move(entries), last);
}

void CTasks::Close()
{
    CListWindow::Close();
    if (g_pTaskMove)
    {
        g_pTaskMove->CutToEnd(); // she has just read what it says
    }
}

int CTasks::Update(float dt, Cursor cursor)
{
    if (GetVisible() && !IsMoving())
    {
        RunDeveloperCommand();
    }
    return CListWindow::Update(dt, cursor);
}

// "allg" gives every goal of the part being played.
void CTasks::RunDeveloperCommand()
{
    if (!kvt::EqualNoCase(g_CheatCommand, L"allg"))
    {
        return;
    }
    // Goals of the bonus chapter are numbered on from the main ones: with counts of 16 and 7 it
    // gets g017 to g023. In a part that is neither, the count is 0 and no goals remain.
    const int before = TempPlayer.IsBonusChapter() ? TaskCount : 0;
    const int count = TempPlayer.IsMainStory() ? TaskCount : TempPlayer.IsBonusChapter() ? TaskCECount : 0;
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    progress.Goals.clear();
    for (int goal = 1; goal <= count; ++goal)
    {
        progress.Goals.push_back(kvt::Format(L"g%.3d", before + goal));
    }
    progress.GoalStates.assign(progress.Goals.size(), GoalActive);
    ListGoals();
}
