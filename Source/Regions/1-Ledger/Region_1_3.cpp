#include "Regions/1-Ledger/Region_1_3.h"

namespace {

const SceneClass<CRegion_1_3> Joins{L"Back_1_reg_3.xml"};

}

CRegion_1_3::CRegion_1_3() : Tutored(L"a_HintReloadTutorial_Back_1_reg_3")
{
    constexpr const wchar_t* close = L"HintCloseRegion";
    Tips.Add({.Name = close,
              .Point = At(450, -140),
              .AlignH = CHintMenu::Right,
              .When = [] { return true; },
              .Delay = 0.6f,
              .ClickBeside = STip::OnlyCloses,
              .EndedBy = L"a_hide_HintCloseRegion",
              .UsesUp = {close}});
}

int CRegion_1_3::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_HintReloadTutorial_Back_1_reg_3", [] { SetDone(L"HintRegionDelia"); }}});
    return Tutored::OnActionEvent(name, type);
}
