#include "Levels/1-Ledger/Level_3_Hog.h"

namespace {

const SceneClass<CLevel_3_Hog> Joins{L"Back_3_Hog.xml"};

constexpr const wchar_t *Mop = L"H3Shvabra", *Features = L"HintHogFeatures";

}

CLevel_3_Hog::CLevel_3_Hog() : Tutored(L"a_HintReloadTutorial_Back_3_Hog")
{
    constexpr const wchar_t* wiped = L"a_HintEndPredmet_Back_3_Hog";
    Tips.Add({.Name = L"HintHogFindHPush",
              .Point = AtMesh(*this, L"TF_H3Shvabra", {0, 0, 45}),
              .AlignH = CHintMenu::Right,
              .AlignV = CHintMenu::Middle,
              .When = [] { return IsOpen(L"find", Mop); },
              .Insists = true,
              .Target = {L"find", Mop, L"TF_"}});
    Tips.Add({.Name = L"HintHogVzatHPush",
              .Point = AtItem(Mop, {0, 0, 24}),
              .When = [] { return IsDone(Mop) && !IsInHand(Mop); },
              .EndedBy = wiped});
    Tips.Add({.Name = L"HintHogPrimenitHPush",
              .Point = AtMesh(*this, L"THP_H3Shvabra", {15, 0, -5}),
              .AlignH = CHintMenu::Left,
              .AlignV = CHintMenu::Top,
              .When = [] { return IsDone(Mop) && IsInHand(Mop); },
              .EndedBy = wiped,
              .Item = Mop,
              .OnPutBack = L"a_clear_key_from_cursor_Back_3_Hog"});
    Tips.Add({.Name = Features,
              .Point = At(30, 0),
              .WithArrow = false,
              .When = [] { return !TempPlayer.Tutorial; },
              .Feature = true,
              .UsesUp = {Features}});
}

int CLevel_3_Hog::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_HintReloadTutorial_Back_3_Hog", [] { SetDone(L"HintHogZone"); }}});
    return Tutored::OnActionEvent(name, type);
}

void CLevel_3_Hog::RefreshTutorialHints()
{
    if (TutorialOn()) // it has tips enough
    {
        SetDone(Features);
    }
    Tips.Refresh();
}
