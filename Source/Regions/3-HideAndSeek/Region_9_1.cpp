#include "Regions/3-HideAndSeek/Region_9_1.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_9_1> Joins{L"Back_9_reg_1.xml"};

constexpr auto ChartIsOpen = L"B9KartaSMetkoOpen"; // of the category "mouse"

constexpr int StartStep = 1;   // thirds of a circle that each piece has been turned
constexpr float TurnRate = 2;  // in a second
constexpr float LightRate = 9; // parts of the trail in a second
constexpr GlowRule Glow{4, 4, 0.4f};

// By ChartTrail::End. Of the trails to the lighthouse only one stops for cocoa, and that one has won.
constexpr const wchar_t* Answers[] = {L"a_short_cut_B11Table", L"a_serpent_B11Table", L"a_turtle_B11Table",
                                      L"a_whirlpool_B11Table", L"a_ferry_B11Table"};

}

CRegion_9_1::CRegion_9_1()
    : CRegionPuzzle({{L"Reg_2"}}, {.Active = L"active_minigame_b9_mg_reg_1",
                                   .WinLists = {L"a_complite_minigame_b9_mg_reg_1", L"a_final_minigame_b9_mg_reg_1"},
                                   .WinsAfterSkip = true}) // the script lays the whole chart over the pieces
{}

void CRegion_9_1::Start()
{
    int number = 0;
    for (SDisc& disc : Discs)
    {
        const StepTurn turn{.Step = StartStep, .Steps = 3};
        number++;
        disc = {{{Model(*this, L"S_Krutilka_%.2d", number)}, Mesh(*this, L"TM_Krutilka_%.2d", number)}, turn, {}, {}};
        for (int way = 1; way <= ChartTrail::WayCount; way++)
        {
            disc.Ways[size_t(way - 1)] = {Model(*this, L"S_Way_%d%d", number, way)};
        }
        disc.SetAngleAxisY(turn.Angle());
    }
    for (int line = 1; line <= ChartTrail::LineCount; line++)
    {
        Lines[size_t(line - 1)] = {Model(*this, L"S_Line_%.2d", line)};
    }
    HasTurned = false;
    FollowTrail();
}

void CRegion_9_1::Reset()
{
    if (std::ranges::any_of(Discs, [](const SDisc& disc) { return disc.Turn.Step != StartStep; }))
    {
        PlaySound(L"B9_Reset");
    }
    Start();
}

bool CRegion_9_1::IsActive() const
{
    return CRegionPuzzle::IsActive() && IsOpen(L"mouse", ChartIsOpen);
}

bool CRegion_9_1::Move(float dt)
{
    bool turns = false, ended = false;
    for (SDisc& disc : Discs)
    {
        if (!disc.Turning.Running())
        {
            continue;
        }
        if (disc.Turning.Step(dt))
        {
            disc.Turn.Turn();
            ended = true;
        }
        disc.SetAngleAxisY(disc.Turn.Angle(disc.Turning.Running() ? disc.Turning.T() : 0));
        turns |= disc.Turning.Running();
    }
    if (ended)
    {
        FollowTrail();
    }
    return turns;
}

bool CRegion_9_1::IsSolved() const
{
    return std::ranges::all_of(Discs, [](const SDisc& disc) { return disc.Turn.Step == 0; });
}

void CRegion_9_1::Step(float dt, const Pointer& pointer)
{
    if (const int disc = PressLit(Discs, pointer, dt, Glow, L"cur_click"); disc != kvt::None)
    {
        PlaySound(L"B9_Povorachivaem_disk");
        Discs[disc].Turning.Start(TurnRate);
        HasTurned = true;
        Trail.clear();
    }
}

void CRegion_9_1::FollowTrail()
{
    const ChartTrail trail({Discs[0].Turn.Step, Discs[1].Turn.Step, Discs[2].Turn.Step});
    LeadsTo = trail.LeadsTo;
    Lit = 0;
    Trail.clear();
    for (const auto& [disc, number] : trail.Parts)
    {
        const bool onDisc = disc != kvt::None;
        Trail.push_back(onDisc ? Discs[size_t(disc)].Ways[size_t(number)] : Lines[size_t(number)]);
        if (onDisc)
        {
            Trail.back().SetAngleAxisY(Discs[size_t(disc)].Turn.Angle());
        }
    }
}

void CRegion_9_1::StepAlways(float dt)
{
    const float all = float(Trail.size());
    if (!IsActive() || Lit >= all)
    {
        return;
    }
    Lit += LightRate * dt;
    if (Lit >= all && HasTurned)
    {
        RunAction(Answers[int(LeadsTo)]);
    }
}

void CRegion_9_1::DrawPieces(const Anchor& chart)
{
    const kvtgame::CStaticObject3D* sheet = GetStaticObject(chart.Name);
    const float unrolled = sheet ? sheet->GetAlpha() : 1;
    for (const SDisc& disc : Discs)
    {
        disc.SetAlpha(unrolled);
        disc.Render();
    }
    for (size_t i = 0; i < Trail.size() && float(i) < Lit; i++)
    {
        Trail[i].SetAlpha(std::min(Lit - float(i), 1.f) * unrolled);
        Trail[i].Render();
    }
}
