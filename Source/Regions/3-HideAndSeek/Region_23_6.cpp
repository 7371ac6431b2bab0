#include "Regions/3-HideAndSeek/Region_23_6.h"

#include <algorithm>
#include <ranges>

namespace {

const SceneClass<CRegion_23_6> Joins{L"Back_23_reg_6.xml"};

constexpr auto Hat = L"B23Verhushka"; // its push zone
constexpr auto Active = L"active_minigame_Back_23_reg_6";
constexpr auto Solved = L"complite_minigame_Back_23_reg_6";
constexpr auto Completes = L"a_complite_minigame_Back_23_reg_6";
constexpr auto AnchorName = L"S_Alfa";

enum EPosition
{
    Left,
    Up,
    Right
};
constexpr const wchar_t* Endings[] = {L"_2", L"", L"_1"}; // of the names of each position's model and mesh
constexpr struct
{
    EPosition First, Target;
    int Birds[3]; // on the line, counted from the left: at whom it points in each position
} Homes[] = {{Right, Left, {1, 3, 5}}, {Left, Up, {2, 3, 6}}, {Left, Right, {2, 4, 6}}};

constexpr int TurnsUntilAWord = 6; // the shortest way takes four
constexpr float PauseRate = 15;    // in a second
constexpr GlowRule Glow{2, 3, 0.75f};

}

CRegion_23_6::CRegion_23_6() : CRegionPuzzle({{AnchorName, Anchor::Before}}) {}

void CRegion_23_6::Start()
{
    BuildFeathers();
    if (IsOpen(Solved))
    {
        ShowTargets();
    }
    if (::IsDone(L"push", Hat))
    {
        PutOnHat();
    }
}

void CRegion_23_6::Skip()
{
    if (State == EState::Won)
    {
        return;
    }
    PlaySound(L"B23_Skip");
    State = EState::Won;
    Pause.Start(PauseRate);
    RunAction(Completes);
    RunAction(L"a_final_minigame_Back_23_reg_6_skip");
}

void CRegion_23_6::Reset()
{
    PlaySound(L"B23_Reset");
    BuildFeathers();
    State = EState::Playing;
    Ready = true;
}

void CRegion_23_6::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"a_start_minigame_Back_23_reg_6"))
    {
        PutOnHat();
    }
}

// Sets every field.
void CRegion_23_6::BuildFeathers()
{
    State = EState::Bald;
    Ready = false;
    TurnsInVain = 0;
    PointedAt = 0;
    Tries = {};
    Pause = {};
    Fader = GetStaticObject(AnchorName);

    for (int i = 0; i < std::ssize(Feathers); i++)
    {
        SFeather& feather = Feathers[i] = {};
        feather.Shown = Homes[i].First;
        feather.Target = Homes[i].Target;
        for (int position = 0; position < Positions; position++)
        {
            feather.Looks.push_back(Model(*this, L"S_Pero%d%s", i + 1, Endings[position]));
            feather.HitMeshes[position] = Mesh(*this, L"TM_B23Pero%d%s", i + 1, Endings[position]);
        }
    }
}

void CRegion_23_6::PutOnHat()
{
    if (State == EState::Bald)
    {
        State = EState::Playing;
    }
    Ready = Ready || IsOpen(Active);
}

bool CRegion_23_6::Move(float dt)
{
    if (Pause.Step(dt))
    {
        State == EState::Won ? EndSkip() : JudgeTurn();
    }
    return Pause.Running();
}

// The last feather is drawn on top, and takes the click where they cross.
void CRegion_23_6::Step(float dt, const Pointer& pointer)
{
    if (State != EState::Playing)
    {
        return;
    }
    SFeather* hit = nullptr;
    for (SFeather& feather : Feathers | std::views::reverse)
    {
        if (!hit && pointer.Over(feather.HitMeshes[feather.Shown]))
        {
            hit = &feather;
        }
        const bool glows = hit == &feather && (Ready || Tries.Left > 0) && !pointer.Finger;
        StepGlow(feather.Highlight, glows, dt, Glow);
    }
    if (hit && pointer.OfferPress(L"cur_click"))
    {
        Touch(*hit);
    }
}

void CRegion_23_6::Touch(SFeather& feather)
{
    if (!Tries.Take(Ready))
    {
        RunAction(L"a_minigame_not_ready_Back_23_reg_6");
        return;
    }
    PlaySound(L"B23_Klik_po_peru");
    feather.Turn();
    feather.Highlight = 0;
    PointedAt = Homes[&feather - Feathers.data()].Birds[feather.Shown];
    Pause.Start(PauseRate);
}

void CRegion_23_6::JudgeTurn()
{
    if (!Ready)
    {
        RunAction(L"a_minigame_not_ready_hog_21_reg_6");
    }
    else if (AllFeathersOnTarget())
    {
        State = EState::Won;
        RunAction(Completes);
        RunAction(L"a_final_minigame_Back_23_reg_6");
    }
    else
    {
        RunAction(kvt::Format(L"mc_TT_Bird%d", PointedAt)); // he jumps, and turns round as for a click
        if (++TurnsInVain % TurnsUntilAWord == 0)
        {
            Comment(*this, L"wrong");
        }
    }
}

void CRegion_23_6::EndSkip()
{
    ShowTargets();
    RunAction(Completes); // once more
}

void CRegion_23_6::ShowTargets()
{
    for (SFeather& feather : Feathers)
    {
        feather.Shown = feather.Target;
    }
}

bool CRegion_23_6::AllFeathersOnTarget() const
{
    return std::ranges::all_of(Feathers, [](const SFeather& feather) { return feather.Shown == feather.Target; });
}

void CRegion_23_6::DrawPieces(const Anchor&)
{
    if (State == EState::Bald)
    {
        return;
    }
    const float fade = Fader ? Fader->GetAlpha() : 1;
    for (const SFeather& feather : Feathers)
    {
        if (kvtgame::CStaticObject3D* look = feather.Looks[feather.Shown])
        {
            const float own = look->GetAlpha();
            look->SetAlpha(own * fade);
            feather.Render(State == EState::Playing ? feather.Highlight * fade : 0);
            look->SetAlpha(own); // or the fade would add up from frame to frame
        }
    }
}
