/*
 * Adds the tip about the map and, on the event that reloads the tutorial, ends the tips about the
 * ways between the scenes.
 */
#include "Levels/1-Ledger/Level_2.h"

namespace {

const SceneClass<CLevel_2> Joins{L"Back_2.xml"};

// She has found them without help.
void EndTipsAboutWays()
{
    SetDone(L"HintOpenPortal");
    // CLevel_3 sets this mark active when its tutorial is set up, so HintComeBack is not ended
    // before she has been there.
    if (IsOpen(L"HintInvisiblePortalBack"))
    {
        SetDone(L"HintComeBack");
    }
}

}

CLevel_2::CLevel_2() : Tutored(L"a_HintReloadTutorial_Back_2")
{
    Tips.Add({.Name = L"HintMap",
              .Point = AtCorner(-75, 100),
              .AlignH = CHintMenu::Right,
              .When = [] { return IsOpen(L"start_hint_map_b2") && TempPlayer.GetCurrentProgress().MapOpened; },
              .ClickBeside = STip::Counts,
              .EndedBy = L"a_hide_HintMap",
              .UsesUp = {L"HintMap", L"start_hint_map_b2"}});
}

int CLevel_2::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_HintReloadTutorial_Back_2", EndTipsAboutWays}});
    return Tutored::OnActionEvent(name, type);
}
