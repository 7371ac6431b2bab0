/*
 * Hands the Tutored base its hint name and two tips, hourglass first.
 */
#include "Regions/2-StillWater/Region_3_5.h"

namespace {

const SceneClass<CRegion_3_5> Joins{L"Back_3_reg_5.xml"};

}

CRegion_3_5::CRegion_3_5() : Tutored(L"a_HintReloadTutorial_Back_3_reg_5")
{
    Tips.Add(HourglassTip());
    Tips.Add(LongShelfTip());
}
