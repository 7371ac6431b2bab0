#include "Interface/Panel/Parts/PanelNotices.h"

#include "App/Source/DevConsole.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/MagicMachineMove.h"
#include "Interface/Windows/TaskMove.h"
#include "Players/InfoPlayer.h"

namespace {

// Calls those of the notices that exist, in this order.
template <class F, class... T> void ForEach(F call, T*... notices)
{
    ((notices ? void(call(*notices)) : void()), ...);
}

// A slip that was on its way when she switched these notices off neither shows nor takes the mouse.
CTaskMove* GetWantedTask()
{
    return TempPlayer.TaskList ? g_pTaskMove : nullptr;
}

template <class... T> bool IsOverAny(Cursor cursor, const T*... notices)
{
    return ((notices && notices->GetVisible() && notices->IsCursorOver(cursor)) || ...);
}

}

namespace PanelNotices {

void Reset()
{
    ForEach([](auto& notice) { notice.Hide(); }, g_pMagicMachineMove, g_pBookVHMove, g_pCollectionMove,
            g_pGhostObjectMove, g_pTaskMove);
    ForEach([](auto& notice) { notice.EndFly(); }, g_pBookVHMove);
    ForEach([](auto& notice) { notice.ResetOverlay(); }, g_pCollectionMove, g_pGhostObjectMove);
}

void UpdateTask(float dt, Cursor cursor)
{
    if (CTaskMove* task = GetWantedTask(); task && task->GetTimer() > 0)
    {
        task->Update(dt, cursor);
    }
}

void Update(float dt, Cursor cursor)
{
    const auto update = [&](auto& notice) { notice.Update(dt, cursor); };
    ForEach(update, g_pGhostObjectMove);
    if (!TempPlayer.IsExtras())
    {
        ForEach(update, g_pCollectionMove, g_pMagicMachineMove);
    }
}

void UpdateFlights(float dt, Cursor cursor)
{
    ForEach([dt](auto& notice) { notice.UpdateOverlay(dt); }, g_pGhostObjectMove, g_pCollectionMove);
    if (g_pBookVHMove)
    {
        g_pBookVHMove->Update(dt, cursor);
        g_pBookVHMove->UpdateFly(dt);
    }
}

bool IsCursorOver(Cursor cursor)
{
    return IsOverAny(cursor, g_pMagicMachineMove, g_pBookVHMove, g_AutoPlayMode == 0 ? GetWantedTask() : nullptr,
                     g_pCollectionMove, g_pGhostObjectMove, g_pAchievementMove);
}

void Render()
{
    ForEach([](auto& notice) { notice.Render(); }, GetWantedTask(), g_pMagicMachineMove, g_pCollectionMove,
            g_pGhostObjectMove, g_pBookVHMove);
    ForEach([](auto& notice) { notice.RenderFly(); }, g_pBookVHMove);
}

}
