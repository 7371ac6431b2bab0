#include "Benches/Directions.h"

#include "Interface/Windows/HelpMessageWindow.h"

#include <algorithm>
#include <vector>

namespace {

struct SLine
{
    const wchar_t* Key;
    std::vector<std::wstring> Places;
};

const SLine Lines[] = {
    {L"t_ce_where_clock", {L"Back_100.xml"}},
    {L"t_ce_where_floor", {L"Back_3.xml"}},
    {L"t_ce_where_slip", {L"Back_3.xml"}},
    {L"t_ce_where_stamp", {L"Back_100.xml"}},
    {L"t_ce_where_door", {L"Back_102.xml"}},
    {L"t_ce_where_organ", {L"Back_4.xml"}},
    {L"t_ce_where_penny", {L"Back_2.xml"}},
    {L"t_ce_where_yard", {L"Back_5.xml"}},
    {L"t_ce_where_mill", {L"Back_6.xml", L"Back_101.xml", L"Back_11.xml"}}, // one behind the other
    {L"t_ce_where_moons", {L"Back_5.xml"}},
    {L"t_ce_where_nursery", {L"Back_102.xml"}},
};

// The town is a tree, with the Lending Hall for its root.
struct SWay
{
    const wchar_t *Near, *Far, *There, *Back;
};

constexpr SWay Ways[] = {
    {L"Back_2.xml", L"Back_3.xml", L"TPO_B2B3", L"TPO_B3B2"},
    {L"Back_2.xml", L"Back_100.xml", L"TPO_B2B100", L"TPO_B100B2"},
    {L"Back_100.xml", L"Back_102.xml", L"TPO_B100B102", L"TPO_B102B100"},
    {L"Back_2.xml", L"Back_4.xml", L"TPO_B2B4", L"TPO_B4B2"},
    {L"Back_4.xml", L"Back_5.xml", L"TPO_B4B5", L"TPO_B5B4"},
    {L"Back_4.xml", L"Back_6.xml", L"TPO_B4B6", L"TPO_B6B4"},
    {L"Back_6.xml", L"Back_101.xml", L"TPO_B6B101", L"TPO_B101B6"},
    {L"Back_101.xml", L"Back_11.xml", L"TPO_B101B11", L"TPO_B11B14"},
};

const SWay* FindWayInto(const std::wstring& scene)
{
    const auto way = std::ranges::find_if(Ways, [&](const SWay& one) { return scene == one.Far; });
    return way == std::end(Ways) ? nullptr : way;
}

std::wstring FindFirstStep(const std::wstring& from, const std::wstring& to)
{
    for (const SWay* way = FindWayInto(to); way; way = FindWayInto(way->Near))
    {
        if (from == way->Near)
        {
            return way->There;
        }
    }
    return from != to && FindWayInto(from) ? FindWayInto(from)->Back : L"";
}

}

std::wstring CDirections::FindWay(const std::wstring& scene)
{
    const auto line = std::ranges::find_if(Lines, [](const SLine& one) { return g_pHelpMessageWindow->Says(one.Key); });
    if (line == std::end(Lines))
    {
        return {};
    }
    const auto place = [&] { return line->Places[Tried % line->Places.size()]; };
    if (place() == scene)
    {
        Tried++;
    }
    return FindFirstStep(scene, place());
}
