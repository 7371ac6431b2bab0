/*
 * Sets up the tips of the third scene, the last of which sends the player back once nothing is
 * left to do. That one hangs over the sliding panel, so UpdateTutorial moves it along, and
 * EndComeBack ends it on an event. InitTutorial also leaves marks for the tips of CLevel_2.
 */
#include "Levels/1-Ledger/Level_3.h"

#include "Interface/Panel/GamePanel.h"

#include <cmath>

namespace {

const SceneClass<CLevel_3> Joins{L"Back_3.xml"};

constexpr const wchar_t* ComeBack = L"HintComeBack";

kvtmath::Vec3 AboveThePanel() // just over the arrow that leads back
{
    // Without a panel z is -256; a slide of 40 gives -216.
    return {0, 0, (g_pGamePanel ? g_pGamePanel->GetSlideOffset() : 0) - 256};
}

}

CLevel_3::CLevel_3() : Tutored(L"a_HintReloadTutorial_Back_3")
{
    Tips.Add(
        {.Name = L"HintOpenDiary",
         .Point = AtCorner(45, 95),
         .AlignH = CHintMenu::Left,
         .When = [] { return IsOpen(L"active_tutorial_diary_on_B3") && TempPlayer.GetCurrentProgress().DiaryOpened; },
         .ClickBeside = STip::Counts,
         .EndedBy = L"a_hide_HintOpenDiary"});
    Tips.Add(HourglassTip());

    STip shelf = LongShelfTip();
    shelf.When = [] { return IsOpen(L"hog", L"B3Hog"); };
    shelf.Target = {L"hog", L"B3Hog", L"TH_"};
    Tips.Add(std::move(shelf));

    // Waits until HintHogZone is done and HasHintTargets finds nothing more.
    Tips.Add({.Name = ComeBack,
              .Point = AboveThePanel,
              .When = [this] { return IsDone(L"HintHogZone") && !HasHintTargets(false); },
              .Target = {L"portal", L"B3B2", L"TPO_"}});
}

int CLevel_3::OnActionEvent(Str name, int type)
{
    RunEvent(name, type,
             {{L"a_reload_HintOpenDiary", [this] { Tips.Refresh(); }}, // a page is in her notebook
              {L"a_hide_HintComeBack", [this] { EndComeBack(); }}});
    return Tutored::OnActionEvent(name, type);
}

void CLevel_3::InitTutorial()
{
    Tutored::InitTutorial();
    for (const wchar_t* visited : {L"HintInvisiblePortalBack", L"start_hint_map_b2"}) // for the hall's tips
    {
        CurrentLogic().SetLogicValue(L"find", visited, ZoneActive);
    }
}

void CLevel_3::UpdateTutorial(float)
{
    constexpr float worthFollowing = 25; // units that the panel has slid
    // A tip placed at -256 stays there for a slide of 20 and is placed anew at 30.
    if (Tips.GetShown() == ComeBack && std::abs(AboveThePanel().z - Tips.GetPoint().z) > worthFollowing)
    {
        Tips.PlaceAnew();
    }
}

void CLevel_3::EndComeBack()
{
    // The event alone is not enough: the tip must be open, and no BackBeg may be pending for this
    // scene.
    if (IsOpen(ComeBack) && !CurrentLogic().IsBackBegPending(GetName()))
    {
        Tips.End(ComeBack);
    }
}
