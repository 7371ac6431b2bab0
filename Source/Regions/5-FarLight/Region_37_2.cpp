#include "Regions/5-FarLight/Region_37_2.h"

namespace {

const SceneClass<CRegion_37_2> Joins{L"Back_37_reg_2.xml"};

constexpr const wchar_t* PanModels[] = {L"S_Chasha",
                                        L"S_KamniLegatOtragenie",
                                        L"S_OtragenieKamenWhite4",
                                        L"S_OtragenieKamenWhite3",
                                        L"S_OtragenieKamenWhite2",
                                        L"S_OtragenieKamenWhite1",
                                        L"S_KamniLegat",
                                        L"S_KamenWhite4",
                                        L"S_KamenWhite3",
                                        L"S_KamenWhite2",
                                        L"S_KamenWhite1",
                                        L"F_B37Klin2",
                                        L"S_KamenBlackOtragenie1",
                                        L"F_B37R2KamenBlack"};
constexpr const wchar_t* PanMeshes[] = {L"TFP_B37KamenWhite4", L"TF_B37R2KamenBlack", L"TF_B37Klin2"};

}

CRegion_37_2::CRegion_37_2()
    : CRegionPan({.Gate = L"reg_is_open_b37_r2", .Side = 1, .Models = PanModels, .Meshes = PanMeshes})
{}
