#include "Story/Deeds.h"

#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"

#include <algorithm>

namespace {

// Scripts keep these among the zones to find.
bool IsPlainValue(Str name)
{
    static std::map<std::wstring, bool> known;
    const auto isZone = [&](const auto& scene) { return scene->GetZones().FindZoneEx(EZoneKind::Find, name); };
    const auto [value, isNew] = known.try_emplace(name);
    if (isNew)
    {
        value->second = std::ranges::none_of(g_Levels, isZone) && std::ranges::none_of(g_Regions, isZone);
    }
    return value->second;
}

}

// Other zones come and go: those of a puzzle's pieces with each new start, the words of a list that wait for a line,
// and doors to hidden things.
CDeeds GetDeeds()
{
    static const std::set<std::wstring> kinds = {L"find", L"push", L"hpush", L"collection", L"morph"};
    CDeeds done;
    const auto add = [&](const auto& zones) {
        for (const auto& [kind, objects] : zones)
        {
            for (const auto& [name, object] : objects)
            {
                const bool once = kinds.contains(kind) && !(kind == L"find" && IsPlainValue(name));
                if (once && object.State == ZoneDone)
                {
                    done.insert(kind + L":" + name);
                }
            }
        }
    };
    add(CurrentLogic().Simple);
    add(CurrentLogic().Complex);
    return done;
}

CDeeds GetGains()
{
    CDeeds gains = GetDeeds();
    const SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    for (const SPredmetInfo& item : slot.Predmets)
    {
        gains.insert(ItemMark + item.Name);
    }
    if (!slot.PendingPredmet.empty()) // she is given it when the scene opens
    {
        gains.insert(ItemMark + slot.PendingPredmet);
    }
    gains.insert(slot.Goals.begin(), slot.Goals.end());
    gains.insert(slot.DiaryNotes.begin(), slot.DiaryNotes.end());
    return gains;
}

std::string FindLost(const CDeeds& before, const CDeeds& now)
{
    std::wstring lost;
    for (const std::wstring& deed : before)
    {
        lost += now.contains(deed) ? L"" : deed + L" ";
    }
    return kvt::ToUtf8(lost);
}
