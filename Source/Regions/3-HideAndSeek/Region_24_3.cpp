#include "Regions/3-HideAndSeek/Region_24_3.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_24_3> Joins{L"Back_24_reg_3.xml"};

constexpr struct
{
    int Number; // in the names of its objects
    int Code;
} KnobsFromTheLeft[] = {{1, 1}, {2, 2}, {4, 7}, {3, 7}};

constexpr int StartValue = 9, ResetValue = 8;
constexpr float StepSeconds = 1 / 30.f;                     // two to the next value
constexpr float SkipPause = StepSeconds;                    // before each value, so that she sees them go by
constexpr float HoldSeconds = 0.45f, RepeatSeconds = 0.19f; // a knob that is held goes on by itself

constexpr kvtmath::Vec3 AsidePlace{180, 0, -170}; // the middle is the origin
constexpr float AsideScale = 0.45f;
constexpr float SheetSpeed = 5; // ways a second

}

// ---- A knob

void SCodeKnob::SetNow(int value)
{
    Shown = 2 * value;
    StepsLeft = 0;
}

void SCodeKnob::Turn(int way, float pause)
{
    Way = way;
    StepsLeft = 2;
    Wait = pause + StepSeconds;
}

void SCodeKnob::Move(float dt)
{
    for (Wait -= dt; StepsLeft > 0 && Wait <= 0; Wait += StepSeconds)
    {
        Shown = (Shown + Way + Steps) % Steps;
        StepsLeft--;
    }
}

// ---- The sheet

void SPaperSheet::Init(kvtgame::CStaticObject3D* object)
{
    Object = object;
    IsWanted = false;
    Progress = 0;
    Place();
}

void SPaperSheet::BringAtOnce()
{
    if (Object)
    {
        IsWanted = true;
        Progress = 1;
        Place();
    }
}

bool SPaperSheet::Move(float dt)
{
    const float end = IsWanted ? 1.f : 0.f;
    if (Progress == end)
    {
        return false;
    }
    Progress = std::clamp(Progress + (IsWanted ? SheetSpeed : -SheetSpeed) * dt, 0.f, 1.f);
    Place();
    return Progress != end;
}

bool SPaperSheet::Touch(const Pointer& pointer)
{
    if (!pointer.Inside(Object))
    {
        return false;
    }
    if (pointer.OfferPress(L"cur_click"))
    {
        IsWanted = !IsWanted;
        PlaySound(IsWanted ? L"Paper_Podvigaem_listik" : L"Paper_Otodvigaem_listik");
    }
    return true;
}

void SPaperSheet::Place() const
{
    PlaceAll(AsidePlace * (1 - Progress), Object);
    ScaleAll(AsideScale + (1 - AsideScale) * Progress, Object);
}

// ---- The chest

CRegion_24_3::CRegion_24_3()
    : CRegionPuzzle({{L"S_ShadowKrutilka_3"}}, {.Active = L"B24_R3_is_active_MG",
                                                .TriedEarly = true,
                                                .ResetSound = L"B24_Reset",
                                                .WinLists = {L"B24_R3_MG_complete"},
                                                .WinsAfterSkip = true,
                                                .SkipName = L"B24_R3_MG_skip"})
{}

void CRegion_24_3::Start()
{
    for (size_t i = 0; i < Knobs.size(); i++)
    {
        const auto [number, code] = KnobsFromTheLeft[i];
        Knobs[i].Code = code;
        Knobs[i].HitMesh = Mesh(*this, L"TM_B24Krutilka_%i", number);
        for (int step = 0; step < SCodeKnob::Steps; step++)
        {
            Knobs[i].Symbols[size_t(step)] = {Model(*this, L"O_B24Krutilka_%i_%02i", number, step + 1)};
        }
    }
    SetKnobs(StartValue);
    Drawer = Mesh(*this, L"TM_B24Drawer");
    Sheet.Init(Model(*this, L"S_B24KodStol"));
    Tries = {};
    Called = TakesInput = false;
    Held = None;
}

void CRegion_24_3::SetKnobs(int value)
{
    for (SKnob& knob : Knobs)
    {
        knob.SetNow(value);
    }
}

void CRegion_24_3::Reset()
{
    Sheet.PutAside();
    SetKnobs(ResetValue);
}

void CRegion_24_3::Event(Str name)
{
    if (!IsOpened())
    {
        return;
    }
    if (kvt::EqualNoCase(name, L"B24_R3_active_MG"))
    {
        TakesInput = true;
    }
    else if (kvt::EqualNoCase(name, L"B24_R3_start_MG"))
    {
        Called = true;
    }
    else if (kvt::EqualNoCase(name, L"B24_R3_OpenFast") && !IsOver())
    {
        Sheet.BringAtOnce();
    }
}

// A skip turns the knobs on, value by value, and ends with the last. She need not wait for one that turns, nor for the
// sheet.
bool CRegion_24_3::Move(float dt)
{
    bool moves = Sheet.Move(dt);
    for (SKnob& knob : Knobs)
    {
        knob.Move(dt);
        if (IsOver() && !knob.Shows(knob.Code))
        {
            Turn(knob, 1, SkipPause);
        }
        moves |= knob.IsTurning();
    }
    return moves && IsOver();
}

bool CRegion_24_3::IsSolved() const
{
    return std::ranges::all_of(Knobs, [](const SKnob& knob) { return knob.Shows(knob.Code); });
}

void CRegion_24_3::Step(float dt, const Pointer& pointer)
{
    if (!TakesInput || (IsActive() && Sheet.Touch(pointer)) || !Sheet.IsAside())
    {
        return;
    }
    const int knob = PickFirst(Knobs, pointer); // on which a hand would cover the dots
    if (knob != None && (pointer.OfferPress(L"cur_turn") || pointer.Cancelled) && Tries.Take(IsActive()))
    {
        Turn(Knobs[knob], pointer.Cancelled ? -1 : 1);
        Held = pointer.Cancelled || !IsActive() ? None : knob;
        UntilNext = HoldSeconds;
    }
    else if (RunsOn(knob, dt, pointer))
    {
        Turn(Knobs[knob], 1);
        UntilNext = RepeatSeconds;
    }
    else if (knob == None && pointer.Over(Drawer) && pointer.OfferPress(L"cur_click"))
    {
        RunAction(L"a_locked_B24Spice");
    }
}

bool CRegion_24_3::RunsOn(int under, float dt, const Pointer& pointer)
{
    if (!pointer.Down || under != Held)
    {
        Held = None;
    }
    UntilNext -= dt;
    return Held != None && UntilNext <= 0;
}

void CRegion_24_3::Turn(SKnob& knob, int way, float pause)
{
    if (!knob.IsTurning())
    {
        knob.Turn(way, pause);
        PlaySound(L"B24_Vraschaem_simvol");
    }
}

void CRegion_24_3::DrawPieces(const Anchor&)
{
    for (const SKnob& knob : Knobs)
    {
        knob.Symbols[size_t(knob.GetStep())].Render();
    }
}
