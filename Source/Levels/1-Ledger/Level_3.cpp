#include "Levels/1-Ledger/Level_3.h"

#include "Interface/Panel/GamePanel.h"

#include <cmath>

namespace {

const SceneClass<CLevel_3> Joins{L"Back_3.xml"};

constexpr const wchar_t *Diary = L"HintOpenDiary", *Shelf = L"HintHogZone", *ComeBack = L"HintComeBack";

kvtmath::Vec3 AboveThePanel() // just over the arrow that leads back
{
    return {0, 0, (g_pGamePanel ? g_pGamePanel->GetSlideOffset() : 0) - 256};
}

}

CLevel_3::CLevel_3() : Tutored(L"a_HintReloadTutorial_Back_3")
{
    Tips.Add({.Name = Diary,
              .Point = AtCorner(45, 95),
              .AlignH = CHintMenu::Left,
              .When =
                  [] {
                      return IsOpen(L"find", L"active_tutorial_diary_on_B3") &&
                             TempPlayer.GetCurrentProgress().DiaryOpened;
                  },
              .Otherwise = STip::MakesWay,
              .EndedBy = L"a_hide_HintOpenDiary"});
    Tips.Add(HourglassTip());

    STip shelf = LongShelfTip();
    shelf.When = [] { return IsOpen(L"hog", L"B3Hog"); };
    shelf.Otherwise = STip::MakesWay;
    shelf.Target = {L"hog", L"B3Hog", L"TH_"};
    Tips.Add(std::move(shelf));

    Tips.Add({.Name = ComeBack,
              .Point = AboveThePanel,
              .When = [this] { return IsTimeToGoBack(); },
              .Watched = true,
              .Otherwise = STip::MakesWay,
              .Target = {L"portal", L"B3B2", L"TPO_"}});
}

int CLevel_3::OnActionEvent(Str name, int type)
{
    RunEvent(name, type,
             {{L"a_reload_HintOpenDiary", [this] { RefreshTutorialHints(); }},
              {L"a_hide_HintComeBack", [this] { EndComeBack(); }}});
    return Tutored::OnActionEvent(name, type);
}

void CLevel_3::InitTutorial()
{
    Tutored::InitTutorial();
    CheckTimer = 0;
    ComeBackArmed = true;
    for (const wchar_t* visited : {L"HintInvisiblePortalBack", L"start_hint_map_b2"}) // for the hall's tips
    {
        CurrentLogic().SetLogicValue(L"find", visited, ZoneActive);
    }
}

void CLevel_3::UpdateTutorial(float dt)
{
    constexpr float worthFollowing = 25; // units that the panel has slid
    CheckTimer += dt;
    if (Tips.GetShown() == ComeBack && std::abs(AboveThePanel().z - Tips.GetPoint().z) > worthFollowing)
    {
        Tips.PlaceAnew();
    }
}

void CLevel_3::OnTipDismissed(Str name)
{
    if (name == ComeBack)
    {
        ComeBackArmed = false;
    }
    else if (name == Diary) // else it would come again and again, and those after it never
    {
        RunAction(L"a_hide_HintOpenDiary"); // the next one comes a moment later: she may be about to open the notebook
    }
    else if (name == Shelf)
    {
        SetDone(name);
        RefreshTutorialHints();
    }
}

bool CLevel_3::IsTimeToGoBack()
{
    constexpr float settling = 0.33f; // seconds: what she brings from the Long Shelf is shown first
    return ComeBackArmed && CheckTimer >= settling && IsDone(Shelf) && !HasHintTargets(false);
}

void CLevel_3::EndComeBack()
{
    if (IsOpen(L"find", ComeBack) && !CurrentLogic().IsBackBegPending(GetName()))
    {
        Tips.End(ComeBack);
    }
}
