#include "Regions/5-FarLight/Region_37_3.h"

namespace {

const SceneClass<CRegion_37_3> Joins{L"Back_37_reg_3.xml"};

constexpr const wchar_t* PanModels[] = {L"S_TerelkaScepi",
                                        L"S_OtragenieKamniLegat",
                                        L"S_OtragenieKamenBlack5",
                                        L"S_OtragenieKamenBlack4",
                                        L"S_OtragenieKamenBlack3",
                                        L"S_OtragenieKamenBlack2",
                                        L"S_OtragenieKamenBlack1",
                                        L"S_KamniLegat",
                                        L"S_KamenBlack5",
                                        L"S_KamenBlack4",
                                        L"S_KamenBlack3",
                                        L"S_KamenBlack2",
                                        L"S_KamenBlack1",
                                        L"S_KamenWhiteOtragenie1",
                                        L"F_B37R3KamenWhite2",
                                        L"F_B37Klin1",
                                        L"S_MebelKamen"};
constexpr const wchar_t* PanMeshes[] = {L"TFP_B37KamenBlack5", L"TF_B37R3KamenWhite2", L"TF_B37Klin1"};

}

CRegion_37_3::CRegion_37_3()
    : CRegionPan({.Gate = L"reg_is_open_b37_r3", .Side = -1, .Models = PanModels, .Meshes = PanMeshes})
{}
