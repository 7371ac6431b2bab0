#include "Regions/BaseRegion.h"

// The lists of a close-up lie under its scene, those of a close-up without owner by themselves.
const SBackActionList* CBaseRegion::FindAction(Str name) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    if (!actions)
    {
        return nullptr;
    }
    return OwnerScene ? actions->FindSubRegionAction(OwnerScene->GetName(), GetName(), name)
                      : actions->FindRegionAction(GetName(), name);
}

int CBaseRegion::PerformAction(const SBackAction& action, int type)
{
    if (action.Operation != Op::Close || action.Type != ActionType::Region)
    {
        return CBaseBack::PerformAction(action, type);
    }
    if (CloseResult == 0) // the next frame answers it
    {
        CloseResult = action.par_i1 == 0 ? int(Close) : action.par_i1;
    }
    return 1;
}

bool CBaseRegion::ExecuteCommand(const std::vector<std::wstring>& words)
{
    if (words.empty() || !kvt::EqualNoCase(words.front(), L"form"))
    {
        return CBaseBack::ExecuteCommand(words);
    }
    return LoadFormObjects(GetSiblingFile(L"_form.xml")); // for whoever is drawing it just now
}
