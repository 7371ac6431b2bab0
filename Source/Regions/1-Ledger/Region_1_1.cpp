#include "Regions/1-Ledger/Region_1_1.h"

namespace {

const SceneClass<CRegion_1_1> Joins{L"Back_1_reg_1.xml"};

constexpr const wchar_t* Scoop = L"B1Sovok";

}

CRegion_1_1::CRegion_1_1() : Tutored(L"a_HintReloadTutorial_Back_1_reg_1")
{
    AddItemLesson(Tips, {.Item = Scoop,
                         .EndedBy = L"a_HintEndPredmet_Back_1_reg_1",
                         .OnPutBack = L"a_clear_key_from_cursor",
                         .Take = {L"HintPanelVzatSovok", AtItem(Scoop), CHintMenu::Left},
                         .Apply = {L"HintPrimenitSovok", At(15, 0), CHintMenu::Right, CHintMenu::Middle}});
}

int CRegion_1_1::OnActionEvent(Str name, int type)
{
    RunEvent(name, type,
             {{L"a_HintReloadTutorial_Back_1_reg_1", [] { SetDone(L"HintRegionKamin"); }},
              {L"a_HintEndPredmet_Back_1_reg_1",
               [] { CurrentLogic().SetLogicValue(L"find", L"start_hint_b1", ZoneActive); }}});
    return Tutored::OnActionEvent(name, type);
}
