#include "Regions/2-StillWater/Region_6_4.h"

namespace {

const SceneClass<CRegion_6_4> Joins{L"Back_6_Hog_reg_4.xml"};

}

const CRegion_6_4::Rule& CRegion_6_4::GetFlume()
{
    const auto straight = [](int start) { return PieceRule{start, {0, 2}}; };
    const auto elbow = [](int start) { return PieceRule{start, {0}}; };
    const PieceRule stone{0, {}, false}, solid;

    static const Rule flume{
        .Key = L"Back_6_Hog_reg_4",
        .Models = L"S_H6Brevno_%.2d",
        .Meshes = L"T_H6Zona_%.2d",
        .Steps = 4,
        .Glow = {2, 3, 0.85f},
        .TurnSound = L"B6Hog_Vrashaem_brevnyshko",
        .SkipSound = L"B6Hog_Skip",
        .ResetSound = L"B6Hog_Reset",
        .SolvedSound = L"B6Hog_Mini_igra_proidena",
        // clang-format off
        // By their numbers. Only the drawing knows where each lies.
        .Pieces = {straight(1), elbow(2),    straight(2), elbow(2),    stone,
                   stone,       straight(1), elbow(2),    solid,       elbow(1),
                   stone,       elbow(2),    elbow(1),    elbow(3),    straight(1),
                   elbow(1),    elbow(2),    elbow(1),    straight(1), elbow(1),
                   elbow(2),    elbow(1),    elbow(3),    straight(3), straight(0)},
        // clang-format on
        .Parts = {{L"H6ChastMG2", L"a_put_item_H6ChastMG2_Back_6_Hog_reg_4", 2},
                  {L"H6ChastMG", L"a_put_item_H6ChastMG_Back_6_Hog_reg_4", 13},
                  {L"H6ChastMG3", L"a_put_item_H6ChastMG3_Back_6_Hog_reg_4", 21}}};
    return flume;
}

CRegion_6_4::CRegion_6_4() : CRegionTurnPieces({L"A_RenderModel", Anchor::Before}, GetFlume()) {}

void CRegion_6_4::Event(Str name)
{
    RunEvent(name, RunType::Run,
             {{L"a_visible_mg_item_Back_6_Hog_reg_4", [this] { ShowPieces(); }},
              {L"a_start_mg_Back_6_Hog_reg_4", [this] { TakeClicks(true); }},
              {L"a_end_mg_Back_6_Hog_reg_4", [this] { TakeClicks(false); }}});
    CRegionTurnPieces::Event(name);
}
