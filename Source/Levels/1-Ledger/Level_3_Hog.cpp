#include "Levels/1-Ledger/Level_3_Hog.h"

#include "Tavo/Particles/ParticleEffect.h"

#include <cmath>

namespace {

const SceneClass<CLevel_3_Hog> Joins{L"Back_3_Hog.xml"};

constexpr WipeRule Mopping{.Radius = 75, .PatchRadius = 180, .Sound = L"H3_Shvabra", .SoundTime = 1.5f};

bool IsSeen(const kvtmath::Vec3& place) // in the narrowest window, above the panel
{
    return std::abs(place.x) < 490 && -240 < place.z && place.z < 370;
}

}

CLevel_3_Hog::CLevel_3_Hog() : Tutored(L"a_HintReloadTutorial_Back_3_Hog"), Mop(Mopping)
{
    constexpr const wchar_t* features = L"HintHogFeatures";
    Tips.Add({.Name = features,
              .Point = At(30, -300), // the list on the panel
              .When = [] { return IsDone(L"hint", L"H3Dust"); },
              .UsesUp = {features}});
}

int CLevel_3_Hog::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_back_start", [this] { FindMop(); }}, {L"a_HintReloadTutorial_Back_3_Hog", [] {
                                                                         SetDone(L"HintHogZone");
                                                                     }}});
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
