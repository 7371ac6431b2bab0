#include "Regions/1-Ledger/Region_1_3.h"

namespace {

const SceneClass<CRegion_1_3> Joins{L"Back_1_reg_3.xml"};

constexpr const wchar_t* CloseTip = L"HintCloseRegion";

}

CRegion_1_3::CRegion_1_3() : Tutored(L"a_HintReloadTutorial_Back_1_reg_3")
{
    constexpr float delay = 0.6f; // seconds
    Tips.Add({.Name = CloseTip,
              .Point = At(450, -140),
              .AlignH = CHintMenu::Right,
              .When = [this] { return Timer > delay; },
              .Watched = true,
              .EndedBy = L"a_hide_HintCloseRegion",
              .UsesUp = {CloseTip}});
}

int CRegion_1_3::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_HintReloadTutorial_Back_1_reg_3", [] { SetDone(L"HintRegionDelia"); }}});
    return Tutored::OnActionEvent(name, type);
}

void CRegion_1_3::InitTutorial()
{
    Tutored::InitTutorial();
    Armed = false;
    Timer = 0;
}

void CRegion_1_3::UpdateTutorial(float dt)
{
    Timer += Armed ? dt : 0;
}

void CRegion_1_3::RefreshTutorialHints()
{
    Armed = Armed || (TutorialOn() && IsOpen(L"find", CloseTip));
    Tips.Refresh();
}
