#include "Logic/ActionRunner.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BackObject.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Random.h"

namespace {

bool CheckObject(const SBackCondition& condition)
{
    const SLogicSave& logic = CurrentLogic();
    const bool complex = condition.Type == ActionType::Sadanie_complex;
    const int state = complex ? logic.GetComplexObjectValue(condition.par1, condition.par2)
                              : logic.GetLogicValue(condition.par1, condition.par2);
    const bool isActive = ToZoneState(state) == ZoneActive;
    switch (condition.Condition)
    {
    case Condition::Visible:
        return isActive;
    case Condition::NoVisible:
        return !isActive;
    case Condition::Open:
        return state == ZoneActive;
    case Condition::NoOpen:
        return state != ZoneActive;
    case Condition::Delete:
        return state == ZoneDone;
    case Condition::NoDelete:
        return state != ZoneDone;
    case Condition::CountRestKus:
        return !complex || (isActive && logic.GetCountRestKus(condition.par1, condition.par2) == condition.par_i1);
    default:
        return true;
    }
}

// What the player has in the hand.
bool CheckCursor(Str item)
{
    if (!g_pGamePanel)
    {
        return true;
    }
    if (item.empty() || kvt::EqualNoCase(item, L"Empty"))
    {
        return g_pGamePanel->IsCarryingNothing();
    }
    return kvt::EqualNoCase(item, L"NotEmpty") ? !g_pGamePanel->IsCarryingNothing() : g_pGamePanel->IsCarrying(item);
}

bool CheckItem(const SBackCondition& condition)
{
    switch (condition.Condition)
    {
    case Condition::Exist:
        return TempPlayer.HasPredmet(condition.par1);
    case Condition::NoExist:
        return !TempPlayer.HasPredmet(condition.par1);
    case Condition::Count:
        return TempPlayer.GetPredmetCount(condition.par1) == condition.par_i1;
    case Condition::Cursor:
        return CheckCursor(condition.par1);
    default:
        return true;
    }
}

}

bool CActionHost::CheckStoryCondition(const SBackCondition& condition, const SBackActionList& list)
{
    switch (condition.Condition)
    {
    case Condition::RefQual:
        return CurrentLogic().GetRef(list) == condition.par_i1;
    case Condition::RefNoQual:
        return CurrentLogic().GetRef(list) != condition.par_i1;
    case Condition::IsRandomLess:
        return kvt::RandomUnit() * 100 < float(condition.par_i1);
    default:
        break;
    }
    switch (condition.Type)
    {
    case ActionType::Sadanie_simple:
    case ActionType::Sadanie_complex:
        return CheckObject(condition);
    case ActionType::Predmet:
        return CheckItem(condition);
    default:
        return true;
    }
}
