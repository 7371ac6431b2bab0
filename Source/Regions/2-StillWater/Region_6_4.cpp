/*
 * Adds running water to a board of turnable pieces whose rules come from GetFlume. In each frame
 * in which the puzzle is active or over, StepAlways works out the water's path afresh from the
 * pieces' steps, compares it with the last one and moves the front, Filled, towards its end.
 * DrawWater shows the reaches up to that front, and TellWhereItRuns runs the script's actions when
 * a filling is complete. Filled counts reaches of Water, so the two must change together.
 */
#include "Regions/2-StillWater/Region_6_4.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::QuarterTurn;

namespace {

const SceneClass<CRegion_6_4> Joins{L"Back_6_Hog_reg_4.xml"};

constexpr float FillRate = 18; // logs in a second
constexpr float RippleRate = 9, RippleSize = 0.1f;

struct SSleeper
{
    int Column, Row;
    const wchar_t* Wet; // its list
};
constexpr SSleeper Sleepers[] = {{1, 1, L"a_wet_snail_H6R4"}, {0, 2, L"a_wet_dormouse_H6R4"}};

}

const CRegion_6_4::Rule& CRegion_6_4::GetFlume()
{
    // A straight piece has two right positions, half a turn apart, and an elbow has one:
    // straight(1) starts a quarter turn off.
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

void CRegion_6_4::Start()
{
    CRegionTurnPieces::Start();
    Inlet = {Model(*this, L"S_FlowIn")};
    Straight = {Model(*this, L"S_FlowStraight")};
    Elbow = {Model(*this, L"S_FlowElbow")};
    Spill = {Model(*this, L"S_FlowSpill")};
    Outlet = {Model(*this, L"S_FlowOut")};
    Water = {};
    // From 0 the water runs in anew after each Start.
    Filled = Ripples = 0;
    Runs = false;
}

void CRegion_6_4::Event(Str name)
{
    RunEvent(name, RunType::Run,
             {{L"a_visible_mg_item_Back_6_Hog_reg_4", [this] { ShowPieces(); }},
              {L"a_start_mg_Back_6_Hog_reg_4", [this] { TakeClicks(true); }},
              {L"a_end_mg_Back_6_Hog_reg_4", [this] { TakeClicks(false); }}});
    CRegionTurnPieces::Event(name);
}

// ---- The water

void CRegion_6_4::StepAlways(float dt)
{
    Runs = IsActive() || IsOver();
    if (!Runs)
    {
        return;
    }
    const FlumeWater before = std::exchange(Water, FlumeWater(GetSteps()));
    // Counts the reaches that both paths share from the beginning. If 7 reaches become 9 and the
    // first 4 agree, Filled drops from 7 to 4 and climbs to 9 in 5 / 18, about 0.28 seconds.
    const auto same = std::ranges::mismatch(before.GetReaches(), Water.GetReaches()).in2 - Water.GetReaches().begin();
    const auto length = Water.GetReaches().size();
    if (length > before.GetReaches().size())
    {
        PlaySound(L"H6_Gurgle");
    }
    Filled = std::min(Filled, float(same));
    if (length > 0 && Filled < float(length))
    {
        Approach(Filled, float(length), FillRate * dt);
        // Met once in each filling, as the outer test fails from then on. The exact comparison
        // needs Approach to land right on its target.
        if (Filled == float(length))
        {
            TellWhereItRuns();
        }
    }
    Ripples += dt;
}

void CRegion_6_4::TellWhereItRuns()
{
    if (std::ranges::any_of(Water.GetReaches(), &FlumeWater::SReach::Hidden))
    {
        RunAction(L"a_through_stump_H6R4");
    }
    for (const SSleeper& sleeper : Sleepers)
    {
        if (Water.SpillsOn(sleeper.Column, sleeper.Row))
        {
            RunAction(sleeper.Wet);
        }
    }
}

void CRegion_6_4::DrawPieces(const Anchor& anchor)
{
    CRegionTurnPieces::DrawPieces(anchor);
    if (Runs)
    {
        DrawWater();
    }
}

void CRegion_6_4::DrawWater() const
{
    Inlet.Render();
    const auto& reaches = Water.GetReaches();
    for (int i = 0; i < std::ssize(reaches) && float(i) < Filled; i++)
    {
        // A hidden reach is not drawn but still counts, so the water takes its time to pass
        // through.
        if (reaches[i].Hidden)
        {
            continue;
        }
        const SPiece& picture = reaches[i].Straight ? Straight : Elbow;
        picture.SetPosition3D(reaches[i].GetPlace());
        picture.SetAngleAxisY(float(reaches[i].Quarters) * QuarterTurn);
        // Only the foremost reach is faint: with Filled at 2.4, reaches 0 and 1 have full alpha
        // and reach 2 has 0.4.
        picture.SetAlpha(std::min(Filled - float(i), 1.f));
        picture.Render();
    }
    // While the front is still on its way, neither the outlet nor the spill may show.
    if (Filled < float(reaches.size()))
    {
        return;
    }
    if (Water.IsAtWheel())
    {
        return Outlet.Render();
    }
    Spill.SetPosition3D(Water.GetEnd());
    Spill.SetAngleAxisY(float(Water.GetLastWay()) * QuarterTurn);
    // The factor swings between 0.9 and 1.1, about 1.4 times a second.
    ScaleAll(1 + RippleSize * std::sin(Ripples * RippleRate), Spill.Object);
    Spill.Render();
}
