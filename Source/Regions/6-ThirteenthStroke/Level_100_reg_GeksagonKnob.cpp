#include "Regions/6-ThirteenthStroke/Level_100_reg_Geksagon.h"

#include "Logic/BaseEpisod.h"

#include <algorithm>
#include <string>

namespace {

constexpr auto Zone = L"B100R_Geksagon_button";

// Where the knob leads. Of several steps from one place the first that is open is taken.
struct SStep
{
    const wchar_t *From, *To; // places of the map
    const wchar_t* List;
    enum
    {
        Always,
        UnlessBusy,
        WhileCameraMoves
    } Open = Always; // by what the scene at the other end is doing
};

constexpr SStep Steps[] = {
    {L"Back_2", L"Back_4", L"a_teleport_to_B4"},
    {L"Back_11", L"Back_4", L"a_teleport_to_B4"},
    {L"Back_4", L"Back_2", L"a_teleport_to_B2", SStep::UnlessBusy},
    {L"Back_4", L"Back_11", L"a_teleport_to_B11", SStep::WhileCameraMoves},
    {L"Back_5", L"Back_6", L"a_teleport_to_B6"},
    {L"Back_6", L"Back_5", L"a_teleport_to_B5"},
};

std::wstring GetSceneFile(Str place)
{
    return place + L".xml";
}

// Null: the episode does not have that scene, or it cannot receive her now.
const CBaseLevel* FindReadyEnd(const CBaseEpisod& episode, const SStep& step)
{
    const auto level = std::ranges::find(episode.GetLevels(), GetSceneFile(step.To), &CBaseLevel::GetName);
    if (level == episode.GetLevels().end())
    {
        return nullptr;
    }
    const int mode = (*level)->GetBlockingMode();
    const bool ready = step.Open == SStep::WhileCameraMoves
                           ? mode == CBaseBack::ModeCamera
                           : mode != CBaseBack::ModeWait && mode != CBaseBack::ModeRegion;
    return ready ? *level : nullptr;
}

}

void CLevel_100_reg_Geksagon::FindKnob()
{
    UrgentKnob = Mesh(*this, L"TM_%s", Zone);
    QuietKnob = Mesh(*this, L"TC_%s", Zone);
}

void CLevel_100_reg_Geksagon::KnobStep(const Pointer& pointer)
{
    const auto isOver = [&](EZoneKind kind, const kvtgame::CTriangleObject3D* mesh) {
        return IsOpen(ToWord(kind), Zone) && pointer.Over(mesh);
    };
    const bool overQuiet = isOver(EZoneKind::Click, QuietKnob);
    if (overQuiet)
    {
        pointer.Look(L"cur_click");
    }
    if (pointer.Pressed && (overQuiet || isOver(EZoneKind::Mouse, UrgentKnob)))
    {
        PressKnob();
    }
}

void CLevel_100_reg_Geksagon::PressKnob()
{
    const auto step = std::ranges::find_if(Steps, [this](const SStep& one) {
        return TempPlayer.GetCurrentProgress().MapLocation == one.From &&
               (one.Open == SStep::Always || (GetEpisod() && FindReadyEnd(*GetEpisod(), one)));
    });
    if (step == std::end(Steps))
    {
        RunAction(L"a_nelzya_teleport_B100Geks");
        return;
    }
    RunAction(L"a_start_tuchi_B100Geksagon");
    RunAction(step->List);
    PlaySound(L"B100_Geksagon_Nazhimaem_knopku");
    RunAction(L"a_chg_to_none_B100Geksagon");
}

// Heard at the start of every scene. Hints lead to the knob only while there is work at the other end.
void CLevel_100_reg_Geksagon::ChooseKnobState()
{
    const CBaseEpisod* episode = GetEpisod();
    if (!episode || !episode->GetLevel())
    {
        return;
    }
    if (!IsOpen(L"geksagon_is_active_B100Geksagon"))
    {
        RunAction(L"a_chg_to_none_B100Geksagon");
        return;
    }
    const bool hasWork = std::ranges::any_of(Steps, [&](const SStep& step) {
        const CBaseLevel* end =
            episode->GetLevel()->GetName() == GetSceneFile(step.From) ? FindReadyEnd(*episode, step) : nullptr;
        return end && end->HasHintTargets(false);
    });
    RunAction(hasWork ? L"a_chg_to_TM_B100Geksagon" : L"a_chg_to_TC_B100Geksagon");
    const auto way = std::ranges::find(Steps, episode->GetLevel()->GetName(),
                                       [](const SStep& step) { return GetSceneFile(step.From); });
    RunAction(way != std::end(Steps) ? kvt::Format(L"a_leads_to_%s_B100Geks", way->To) : L"a_leads_nowhere_B100Geks");
}
