#include "Regions/3-HideAndSeek/Region_24_3.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_24_3> Joins{L"Back_24_reg_3.xml"};

constexpr const wchar_t* Shadows = L"S_ShadowKrutilka_3";

constexpr struct
{
    int Number; // in the names of its objects
    int Code;
} KnobsFromTheLeft[] = {{1, 1}, {2, 2}, {4, 7}, {3, 7}};

constexpr int StartValue = 9, ResetValue = 8;
constexpr float StepsASecond = 30;
constexpr float SkipPace = 0.1f; // seconds from one value to the next

constexpr kvtmath::Vec3 AsidePlace{180, 0, -170}; // the middle is the origin
constexpr float AsideScale = 0.45f;
constexpr float SheetSpeed = 5; // ways a second

}

// ---- A knob

void SCodeKnob::SetNow(int value)
{
    Shown = Target = 2 * value;
}

bool SCodeKnob::Advance()
{
    if (Shown != Target)
    {
        return false;
    }
    Target = (Target + 2) % Steps;
    StepTimer = 1;
    return true;
}

void SCodeKnob::Update(float dt)
{
    if (Shown == Target)
    {
        return;
    }
    StepTimer -= StepsASecond * dt;
    if (StepTimer <= 0)
    {
        Shown = (Shown + 1) % Steps;
        StepTimer = 1;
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

void SPaperSheet::Update(float dt, const Pointer* pointer)
{
    if (pointer && pointer->Inside(Object))
    {
        pointer->Look(L"cur_click");
        if (pointer->Pressed)
        {
            IsWanted = !IsWanted;
            Play(IsWanted ? L"Paper_Podvigaem_listik" : L"Paper_Otodvigaem_listik");
        }
    }
    Progress = std::clamp(Progress + (IsWanted ? SheetSpeed : -SheetSpeed) * dt, 0.f, 1.f);
    Place();
}

void SPaperSheet::Place() const
{
    PlaceAll(AsidePlace * (1 - Progress), Object);
    ScaleAll(AsideScale + (1 - AsideScale) * Progress, Object);
}

// ---- The chest

CRegion_24_3::CRegion_24_3() : CRegionPuzzle({{Shadows}}) {}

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
    Sheet.Init(Model(*this, L"S_B24KodStol"));
    Active = FindValue(L"B24_R3_is_active_MG") == ZoneActive;
    Tries = {};
    TakesInput = Skipping = false;
    SkipTimer = 0;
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
    if (TakesInput && !Skipping)
    {
        Play(L"B24_Reset");
        Sheet.PutAside();
        SetKnobs(ResetValue);
    }
}

// While it is closed it has no objects, and the skip of the kitchen's lids would reach it.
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
        Active = true;
    }
    else if (kvt::EqualNoCase(name, L"B24_R3_OpenFast") && !Skipping)
    {
        Sheet.BringAtOnce();
    }
    else if (kvt::EqualNoCase(name, L"B24_R3_MG_skip"))
    {
        Sheet.PutAside();
        Skipping = true;
    }
}

// A click with an item in her hand is not meant for the knobs.
void CRegion_24_3::UpdateLogic(float dt, Cursor cursor)
{
    CRegionPuzzle::UpdateLogic(dt, FreeCursor(*this, cursor));
}

void CRegion_24_3::Step(float dt, const Pointer& pointer)
{
    Sheet.Update(dt, Active && TakesInput && !Skipping ? &pointer : nullptr);
    if (!TakesInput)
    {
        return;
    }
    for (SKnob& knob : Knobs)
    {
        knob.Update(dt);
    }
    if (Skipping)
    {
        StepSkip(dt);
    }
    else if (Sheet.IsAside())
    {
        Touch(pointer);
    }
    if (Active && std::ranges::all_of(Knobs, [](const SKnob& knob) { return knob.Shows(knob.Code); }))
    {
        Active = TakesInput = false;
        RunAction(L"B24_R3_MG_complete");
    }
}

void CRegion_24_3::Touch(const Pointer& pointer)
{
    const int knob = PickFirst(Knobs, pointer);
    if (knob != None && pointer.OfferPress(L"cur_click") && Tries.Take(Active))
    {
        Turn(Knobs[knob]);
    }
}

void CRegion_24_3::StepSkip(float dt)
{
    SkipTimer -= dt;
    if (SkipTimer > 0)
    {
        return;
    }
    SkipTimer = SkipPace;
    for (SKnob& knob : Knobs)
    {
        if (!knob.Shows(knob.Code))
        {
            Turn(knob);
        }
    }
}

void CRegion_24_3::Turn(SKnob& knob)
{
    if (knob.Advance())
    {
        Play(L"B24_Vraschaem_simvol");
    }
}

void CRegion_24_3::DrawPieces(const Anchor&)
{
    for (const SKnob& knob : Knobs)
    {
        knob.Symbols[size_t(knob.GetStep())].Render();
    }
}
