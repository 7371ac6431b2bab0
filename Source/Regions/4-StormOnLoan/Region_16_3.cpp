#include "Regions/4-StormOnLoan/Region_16_3.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>

using kvt::None;
using kvtmath::FullTurn;
using kvtmath::Vec3;
using ParticleEngine::CParticleEffect;

bool JarAmounts::Pour(int from)
{
    const int to = 1 - from;
    const int flows = std::min(Cups[from], Capacity[to] - Cups[to]);
    Cups[from] -= flows;
    Cups[to] += flows;
    return flows > 0;
}

namespace {

const SceneClass<CRegion_16_3> Joins{L"Back_16_Hog_reg_3.xml"};

constexpr auto Reading = L"look_zapiska_H16_reg3";
constexpr const wchar_t* ShowDipped[] = {L"a_show_max1_H16_reg3", L"a_show_max2_H16_reg3"};
constexpr const wchar_t* HideDipped[] = {L"a_hide_max1_H16_reg3", L"a_hide_max2_H16_reg3"};
constexpr auto OtherMoonReached = L"a_other_moon_H16_reg3";
constexpr auto JarTaken = L"a_hide_tr_H16_reg3", JarsRest = L"a_show_tr_H16_reg3";

constexpr Vec3 OverTub{30, 0, 184};
constexpr Vec3 OverOtherJar[] = {{132, 0, 63}, {14, 0, 80}};
constexpr float PourTilt = FullTurn / 3;
constexpr float StageTime = 0.5f, DripTime = 0.1f; // seconds
constexpr float DipTime = 1.25f - StageTime;       // a filled jar stands at home again after 1.25 s
constexpr GlowRule Glow{4, 2, 0.5f};

}

CRegion_16_3::CRegion_16_3()
    : CRegionPuzzle({{L"ALPHA"}}, {.Active = L"active_mg_H16_reg3", .WinLists = {L"a_win_mg_H16_reg3"}})
{}

void CRegion_16_3::Start()
{
    Effects.clear();
    const auto findEffect = [this](const wchar_t* name) {
        CParticleEffect* effect = Effect<CParticleEffect>(*this, name);
        return effect ? Effects.emplace_back(effect) : nullptr;
    };
    IntoJar = {{{OverOtherJar[0], PourTilt, 0, findEffect(L"A_effectWaterFlow1_2")},
                {OverOtherJar[1], PourTilt, 0, findEffect(L"A_effectWaterFlow1_1")}}};
    IntoTub = {{{OverTub, -PourTilt, DripTime, findEffect(L"A_effectWaterFlow2_2")},
                {OverTub, -PourTilt, DripTime, findEffect(L"A_effectWaterFlow2_1")}}};
    Splash = findEffect(L"A_effectWaterSink");
    Tub = Mesh(*this, L"T_H16Pot");
    BuildJar(JarAmounts::Small);
    BuildJar(JarAmounts::Large);
    Rearrange({});
}

void CRegion_16_3::BuildJar(int index)
{
    const int capacity = JarAmounts::Capacity[index];
    SJar& jar = Jars[index] = {};
    jar.Shadow = Model(*this, L"A_Jar0%d_01sdw", index + 1);
    jar.Glass = Model(*this, L"A_Jar0%d_01", index + 1);
    jar.Front = Model(*this, L"A_Jar0%d_01m", index + 1);
    for (int cups = 1; cups <= capacity; cups++)
    {
        jar.Levels.push_back({Model(*this, L"A_Jar0%d_01w%.2d", index + 1, cups)});
    }
    jar.HitMesh = Mesh(*this, L"T_H16Jar%d", capacity);
    jar.Home = PlaceOf(jar.HitMesh);
}

// The script wins.
void CRegion_16_3::Skip()
{
    Rearrange({{Water.Cups[JarAmounts::Small], JarAmounts::Wanted}});
}

// Whatever runs ends at once, and both jars stand at home.
void CRegion_16_3::Rearrange(const JarAmounts& water)
{
    Water = Before = water;
    Leg = ELeg::None;
    Hand.Reset();
    for (int index = 0; index < std::ssize(Jars); index++)
    {
        Jars[index].Place = Jars[index].Home;
        Jars[index].Tilt = Jars[index].OverlayAmount = 0;
        RunAction(HideDipped[index]);
    }
    for (CParticleEffect* effect : Effects)
    {
        effect->Stop(0);
    }
    RunAction(JarsRest);
}

void CRegion_16_3::Step(float dt, const Pointer& pointer)
{
    Hand.Holds() ? CarryJar(dt, pointer) : TakeJar(dt, pointer);
}

void CRegion_16_3::StepAlways(float dt)
{
    for (CParticleEffect* effect : Effects)
    {
        effect->Update(dt, nullptr);
    }
}

// The meshes stay at home: a jar is taken, and poured into, only there.
void CRegion_16_3::TakeJar(float dt, const Pointer& pointer)
{
    const bool reads = IsOpen(Reading);
    const int taken = PressLit(Jars, pointer, dt, Glow, L"cur_click", [reads](int) { return !reads; });
    if (taken == None)
    {
        return;
    }
    Moved = taken;
    TappedFor = 0;
    Jars[taken].OverlayAmount = Glow.Cap;
    Hand.Take(Jars[taken].Home, pointer);
    RunAction(JarTaken);
}

void CRegion_16_3::CarryJar(float dt, const Pointer& pointer)
{
    SJar& jar = Jars[Moved];
    const CarryEvent event = Hand.Step(pointer);
    jar.Place = Hand.Place();
    if (pointer.Finger && Hand.Hangs())
    {
        jar.OverlayAmount = PulseGlow(TappedFor += dt, 1);
    }
    if (event == CarryEvent::Drop)
    {
        DropJar();
    }
    else if (event == CarryEvent::Cancel)
    {
        Begin(ELeg::Returning, jar.Home, StageTime);
    }
}

void CRegion_16_3::DropJar()
{
    const SJar& jar = Jars[Moved];
    const bool overTub = Hit(*this, Tub, jar.Place);
    if (overTub && Water.Cups[Moved] == 0)
    {
        DipJar();
    }
    else if (overTub)
    {
        Water.Cups[Moved] = 0;
        BeginPour(IntoTub[Moved], L"B16Hog_Vodu_iz_banki_v_tazik");
    }
    else if (Hit(*this, Jars[1 - Moved].HitMesh, jar.Place) && Water.Pour(Moved))
    {
        BeginPour(IntoJar[Moved], L"B16Hog_Vodu_iz_banki_v_banku");
    }
    else if (jar.Place == jar.Home)
    {
        Land();
    }
    else
    {
        Begin(ELeg::Returning, jar.Home, StageTime);
    }
}

void CRegion_16_3::DipJar()
{
    Water.Cups[Moved] = JarAmounts::Capacity[Moved];
    RunAction(ShowDipped[Moved]);
    if (Splash)
    {
        Splash->Start(true);
    }
    Begin(ELeg::Dipped, Jars[Moved].Place, DipTime);
}

void CRegion_16_3::BeginPour(const SPour& pour, const wchar_t* sound)
{
    PlaySound(sound);
    Pour = pour;
    Begin(ELeg::Tilting, pour.Place, StageTime);
}

void CRegion_16_3::Begin(ELeg leg, const Vec3& to, float seconds)
{
    Leg = leg;
    Way.Start(Jars[Moved].Place, to, 1 / seconds, Path::Eased);
}

bool CRegion_16_3::Move(float dt)
{
    if (Leg == ELeg::None)
    {
        return false;
    }
    SJar& jar = Jars[Moved];
    const bool arrived = Way.Step(dt);
    jar.Place = Way.Place();
    StepGlow(jar.OverlayAmount, false, dt, Glow);
    if (Leg == ELeg::Tilting)
    {
        jar.Tilt = Pour.Tilt * EaseCos(Way.T());
    }
    else if (Leg == ELeg::Returning && jar.Tilt != 0)
    {
        jar.Tilt = Pour.Tilt * (1 - EaseCos(Way.T()));
    }
    if (arrived)
    {
        EndLeg();
    }
    return Leg != ELeg::None;
}

void CRegion_16_3::EndLeg()
{
    if (Leg == ELeg::Tilting)
    {
        if (Pour.Flow)
        {
            Pour.Flow->Start(true);
        }
        Begin(ELeg::Pouring, Pour.Place, StageTime + Pour.Dripping);
    }
    else if (Leg == ELeg::Pouring)
    {
        if (Water.Cups[JarAmounts::Large] == JarAmounts::AtOtherMoon)
        {
            RunAction(OtherMoonReached);
        }
        Before = Water;
        Begin(ELeg::Returning, Jars[Moved].Home, StageTime);
    }
    else if (Leg == ELeg::Dipped)
    {
        Before = Water;
        RunAction(HideDipped[Moved]);
        Begin(ELeg::Returning, Jars[Moved].Home, StageTime);
    }
    else
    {
        Land();
    }
}

void CRegion_16_3::Land()
{
    Leg = ELeg::None;
    Before = Water;
    Jars[Moved].Tilt = 0;
    RunAction(JarsRest);
}

// ---- Their picture

// Once it is solved, the large jar is a part of the scene's own picture.
void CRegion_16_3::DrawPieces(const Anchor&)
{
    if (IsOver() || IsDone())
    {
        DrawJar(JarAmounts::Small);
        return;
    }
    DrawJar(1 - Moved);
    if (Leg != ELeg::Dipped && !IsOverTheFrame())
    {
        DrawJar(Moved);
    }
    for (CParticleEffect* effect : Effects)
    {
        effect->Render();
    }
}

int CRegion_16_3::RenderOverlay()
{
    if (IsOpened() && !IsOver() && IsOverTheFrame())
    {
        DrawJar(Moved);
    }
    return CRegionPuzzle::RenderOverlay();
}

void CRegion_16_3::DrawJar(int index) const
{
    const SJar& jar = Jars[index];
    const auto posed = [&](const SPiece& piece) {
        piece.SetPosition3D(jar.Place);
        piece.SetAngleAxisY(jar.Tilt);
        return piece;
    };
    const auto drawLevel = [&](int cups, float alpha) {
        if (cups > 0 && alpha > 0)
        {
            const SPiece level = posed(jar.Levels[cups - 1]);
            level.SetAlpha(alpha * GetOpenAlpha());
            level.Render();
        }
    };
    posed({jar.Shadow}).Render();
    DrawGlowing(posed({jar.Glass}).Object, jar.OverlayAmount);
    const float poured = Water.Cups[index] == Before.Cups[index] ? 1 : GetPoured();
    drawLevel(Water.Cups[index], poured);
    drawLevel(Before.Cups[index], 1 - poured);
    posed({jar.Front}).Render();
}

// How much of the water has run, 0 to 1.
float CRegion_16_3::GetPoured() const
{
    return Leg == ELeg::Pouring ? EaseCos(std::min(Way.T() * (1 + Pour.Dripping / StageTime), 1.f)) : 0;
}
