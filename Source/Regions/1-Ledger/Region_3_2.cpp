#include "Regions/1-Ledger/Region_3_2.h"

namespace {

const SceneClass<CRegion_3_2> Joins{L"Back_3_reg_2.xml"};

}

CRegion_3_2::CRegion_3_2() : Tutored(L"a_HintReloadTutorial_Back_3_reg_2")
{
    Tips.Add(HourglassTip());
    Tips.Add(LongShelfTip());
}
