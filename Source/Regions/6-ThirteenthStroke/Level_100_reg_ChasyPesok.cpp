#include "Regions/6-ThirteenthStroke/Level_100_reg_ChasyPesok.h"

namespace {

const SceneClass<CLevel_100_reg_ChasyPesok> Joins{L"Back_100_reg_ChasyPesok.xml"};

constexpr const wchar_t* Sand = L"B100PesokVremeny";

}

CLevel_100_reg_ChasyPesok::CLevel_100_reg_ChasyPesok() : Tutored(L"a_HintReloadTutorial_Back_100_reg_ChasyPesok")
{
    AddItemLesson(Tips, {.Item = Sand,
                         .EndedBy = L"a_HintEndPredmet_Back_100_reg_ChasyPesok",
                         .OnPutBack = L"a_clear_key_from_cursor_back_100_reg_ChasyPesok",
                         .Take = {L"HintPMVzatPesok", AtItem(Sand)},
                         .Apply = {L"HintPMPrimenitPesok", At(-10, 120), CHintMenu::Centre, CHintMenu::Top}});
}

int CLevel_100_reg_ChasyPesok::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_HintReloadTutorial_Back_100_reg_ChasyPesok", [] { SetDone(L"HintPMPlus"); }}});
    return Tutored::OnActionEvent(name, type);
}
