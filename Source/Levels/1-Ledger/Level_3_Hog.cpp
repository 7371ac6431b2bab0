#include "Levels/1-Ledger/Level_3_Hog.h"

#include "Tavo/Particles/ParticleEffect.h"

#include <cmath>

namespace {

const SceneClass<CLevel_3_Hog> Joins{L"Back_3_Hog.xml"};

constexpr WipeRule Mopping{.Radius = 75, .PatchRadius = 180, .Sound = L"H3_Shvabra", .SoundTime = 1.5f};

constexpr const wchar_t *MopItem = L"H3Shvabra", *Features = L"HintHogFeatures";

void EndOtherTips()
{
    SetDone(L"HintHogZone"); // she has found the way
    if (TempPlayer.Tutorial) // it has tips enough
    {
        SetDone(Features);
    }
}

bool IsSeen(const kvtmath::Vec3& place) // in the narrowest window, above the panel
{
    return std::abs(place.x) < 490 && -240 < place.z && place.z < 370;
}

}

CLevel_3_Hog::CLevel_3_Hog() : Tutored(L"a_HintReloadTutorial_Back_3_Hog"), Mop(Mopping)
{
    constexpr const wchar_t* wiped = L"a_HintEndPredmet_Back_3_Hog";
    Tips.Add({.Name = L"HintHogFindHPush",
              .Point = AtMesh(*this, L"TF_H3Shvabra", {0, 0, 45}),
              .AlignH = CHintMenu::Right,
              .AlignV = CHintMenu::Middle,
              .When = [] { return IsOpen(MopItem); },
              .Target = {L"find", MopItem, L"TF_"}});
    Tips.Add({.Name = L"HintHogVzatHPush",
              .Point = AtItem(MopItem, {0, 0, 24}),
              .When = [] { return IsDone(MopItem) && !IsInHand(MopItem); },
              .ClickBeside = STip::Counts,
              .EndedBy = wiped});
    Tips.Add({.Name = L"HintHogPrimenitHPush",
              .Point = AtMesh(*this, L"THP_H3Shvabra", {15, 0, -5}),
              .AlignH = CHintMenu::Left,
              .AlignV = CHintMenu::Top,
              .When = [] { return IsDone(MopItem) && IsInHand(MopItem); },
              .ClickBeside = STip::Counts,
              .EndedBy = wiped,
              .Item = MopItem,
              .OnPutBack = L"a_clear_key_from_cursor_Back_3_Hog"});
    Tips.Add({.Name = Features,
              .Point = At(30, 0),
              .WithArrow = false,
              .When = [] { return true; },
              .Delay = 1.5f, // the list comes, and she stops wiping: her next press would close it
              .Feature = true,
              .ClickBeside = STip::Counts,
              .UsesUp = {Features}});
}

int CLevel_3_Hog::OnActionEvent(Str name, int type)
{
    RunEvent(name, type,
             {{L"a_back_start", [this] { FindMop(); }}, {L"a_HintReloadTutorial_Back_3_Hog", EndOtherTips}});
    return Tutored::OnActionEvent(name, type);
}

void CLevel_3_Hog::FindMop()
{
    Mop.Start({Model(*this, L"S_Dust"), IsSeen}, {Model(*this, L"S_Mop")},
              Effect<ParticleEngine::CParticleEffect>(*this, L"A_DustCloud"));
}

void CLevel_3_Hog::UpdateLogic(float dt, Cursor cursor)
{
    const Pointer pointer(*this, FreeCursor(*this, cursor));
    if (pointer && IsOpen(L"hint", L"H3Dust") && Mop.Wipe(pointer))
    {
        RunAction(L"a_dust_gone_B3Hog");
    }
    Mop.Step(dt);
    Tutored::UpdateLogic(dt, cursor);
}
