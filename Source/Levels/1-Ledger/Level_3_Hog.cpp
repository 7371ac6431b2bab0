#include "Levels/1-Ledger/Level_3_Hog.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_3_Hog> Joins{L"Back_3_Hog.xml"};

constexpr float MopRadius = 75, PatchRadius = 180;
constexpr float EnoughLeft = 0.15f; // of the dust: the rest goes by itself
constexpr float ScrubTime = 1.5f;   // seconds: as long as its sound
constexpr float ScrubSwing = 0.2f;  // radians
constexpr int ScrubSwings = 3;

}

CLevel_3_Hog::CLevel_3_Hog() : Tutored(L"a_HintReloadTutorial_Back_3_Hog")
{
    constexpr const wchar_t* features = L"HintHogFeatures";
    Tips.Add({.Name = features,
              .Point = At(30, 0),
              .WithArrow = false,
              .When = [] { return CurrentLogic().GetLogicValue(L"hint", L"H3Dust") == ZoneDone; },
              .Feature = true,
              .UsesUp = {features}});
}

int CLevel_3_Hog::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_back_start", [this] { FindMop(); }}, {L"a_HintReloadTutorial_Back_3_Hog", [] {
                                                                         SetDone(L"HintHogZone");
                                                                     }}});
    return Tutored::OnActionEvent(name, type);
}

// ---- The mop

void CLevel_3_Hog::FindMop()
{
    Dust = DustCoat(Model(*this, L"S_Dust"));
    MopModel = {Model(*this, L"S_Mop")};
    Cloud = Effect<ParticleEngine::CParticleEffect>(*this, L"A_DustCloud");
    MopPlace = {};
    IsClean = false;
    Scrubbing = {};
}

void CLevel_3_Hog::UpdateLogic(float dt, Cursor cursor)
{
    if (const Pointer pointer(*this, FreeCursor(*this, cursor)); pointer && IsOpen(L"hint", L"H3Dust"))
    {
        Mop(pointer);
    }
    Scrubbing.Step(dt);
    MopModel.SetAngleAxisY(ScrubSwing * std::sin(Scrubbing.T() * ScrubSwings * kvtmath::FullTurn));
    Dust.Step(dt);
    Tutored::UpdateLogic(dt, cursor);
}

void CLevel_3_Hog::Mop(const Pointer& pointer)
{
    if (pointer.Pressed || !MopPlace)
    {
        const Vec3 patch = FindPatch(pointer.At);
        Dust.Wipe(patch, patch, PatchRadius);
        Scrub();
    }
    else if (kvtmath::Distance2D(*MopPlace, pointer.At) > 0)
    {
        Dust.Wipe(*MopPlace, pointer.At, MopRadius);
        Scrub();
    }
    MopPlace = pointer.At;
    PlaceAll(*MopPlace, MopModel.Object, Cloud);
    if (!IsClean && Dust.GetLeft() < EnoughLeft)
    {
        IsClean = true;
        RunAction(L"a_dust_gone_B3Hog");
    }
}

// Whoever only clicks gets on as well, even in one place: where all is clean, the mop goes on to the nearest dust.
Vec3 CLevel_3_Hog::FindPatch(const Vec3& place) const
{
    const Vec3 way = Dust.FindNearest(place) - place;
    const float length = kvtmath::Distance2D(way, {});
    return length < MopRadius ? place : place + way * (1 + PatchRadius / 2 / length);
}

void CLevel_3_Hog::Scrub()
{
    if (Scrubbing.Running())
    {
        return;
    }
    Scrubbing.Start(1 / ScrubTime);
    Play(L"H3_Shvabra");
    if (Cloud)
    {
        Cloud->Start(false);
    }
}
