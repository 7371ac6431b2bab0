/*
 * Treats the slide-in notices as one group: each call gathers those that exist and passes the
 * update, the cursor test or the drawing on to them. Nothing is stored between calls, since the
 * list is built anew from the global pointers. Reset reaches the whole group, while the other
 * functions see an empty list behind the map or diary.
 */
#include "Interface/Panel/Parts/PanelNotices.h"

#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/MagicMachineMove.h"
#include "Interface/Windows/PredmetMenu.h"
#include "Interface/Windows/TaskMove.h"
#include "Levels/MouseOwner.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"

#include <algorithm>

namespace {

// In the order in which they are drawn.
std::vector<CSlideNotice*> GetNotices()
{
    std::vector<CSlideNotice*> notices{g_pTaskMove, g_pMagicMachineMove, g_pCollectionMove, g_pGhostObjectMove,
                                       g_pBookVHMove};
    // Callers use the pointers without a check, so the missing ones go here.
    std::erase(notices, nullptr);
    return notices;
}

// None while the map or the diary is open: they would cover its buttons. They stay afterwards for as long as they would
// have stayed.
std::vector<CSlideNotice*> GetNoticesOnShow()
{
    const CBaseEpisod* episode = g_pLogic ? g_pLogic->GetEpisod() : nullptr;
    return episode && episode->IsDiaryOrMapState() ? std::vector<CSlideNotice*>() : GetNotices();
}

}

namespace PanelNotices {

void Reset()
{
    std::ranges::for_each(GetNotices(), &CSlideNotice::Hide);
}

void Update(float dt, Cursor cursor, const CPredmetMenu& newItem)
{
    for (CSlideNotice* notice : GetNoticesOnShow())
    {
        notice->UpdateEffects(dt);
        // A notice already under way goes on beside the new item's window; one that has not begun
        // gets only its effects updated.
        if (!newItem.GetVisible() || notice->HasBegun())
        {
            notice->Update(dt, g_MouseOwner.Pass(cursor, EMouseOwner::Notice));
        }
    }
}

bool IsCursorOver(Cursor cursor)
{
    const auto isOver = [cursor](const CSlideNotice* notice) { return notice->IsCursorOver(cursor); };
    // The achievement notice is not in the list, so it is tested even while map or diary is open.
    return std::ranges::any_of(GetNoticesOnShow(), isOver) || (g_pAchievementMove && isOver(g_pAchievementMove));
}

std::vector<kvtmath::AABBox3> GetAreas()
{
    std::vector<kvtmath::AABBox3> areas;
    for (const CSlideNotice* notice : GetNoticesOnShow())
    {
        if (notice->GetVisible())
        {
            areas.push_back(notice->GetArea());
        }
    }
    return areas;
}

void Render()
{
    std::ranges::for_each(GetNoticesOnShow(), &CSlideNotice::Render);
}

}
