#include "Levels/4-StormOnLoan/BalancePieces.h"

#include "Levels/SceneKit/Scene.h"
#include "Objects/source/MaxAnim.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>

using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace {

constexpr float SparksFrom = 0.9f, SparksUntil = 1.4f; // seconds of a pour
constexpr int StopAtOnce = 1, StopBirths = 3;          // of particles

constexpr float FlightsASecond = 3, WidestArc = 200;

constexpr float MaxAngle = 0.08f, Spring = 10, LongestStep = 0.4f;

}

// ---- CPowderShow

CPowderShow::CPowderShow(const CBaseBack& scene, const wchar_t* colour)
    : Sparks(Effect<ParticleEngine::CParticleEffect>(scene, L"A_Metka_EffectVesi_%s", colour))
{
    for (const wchar_t* name : {L"A_%s_vesi", L"A_Potok%s_piala", L"A_Banka_dno_%s", L"A_%s_01", L"A_%s_02", L"A_%s_03",
                                L"A_%s_04", L"A_Probka_%s_01", L"A_Banka_%s"})
    {
        if (CMaxAnim* animation = Effect<CMaxAnim>(scene, name, colour))
        {
            Animations.push_back(animation);
        }
    }
    Clear();
}

void CPowderShow::Start()
{
    Playing = true;
    Timer = 0;
    std::ranges::for_each(Animations, &CMaxAnim::PlayAndHold);
}

void CPowderShow::Finish()
{
    StopSparks();
    std::ranges::for_each(Animations, &CMaxAnim::SetToEnd);
}

void CPowderShow::Clear()
{
    StopSparks();
    for (CMaxAnim* animation : Animations)
    {
        animation->Stop();
    }
}

void CPowderShow::StopSparks()
{
    Playing = false;
    if (Sparks)
    {
        Sparks->Stop(StopAtOnce);
    }
}

void CPowderShow::Update(float dt)
{
    for (CMaxAnim* animation : Animations)
    {
        animation->Update(dt, nullptr);
    }
    if (Playing)
    {
        Timer += dt;
        Playing = Timer < SparksUntil;
    }
    if (!Sparks)
    {
        return;
    }
    if (!Playing)
    {
        Sparks->Stop(StopBirths);
    }
    else if (Timer >= SparksFrom && Sparks->IsEffectWorkEnd())
    {
        Sparks->Start(false);
    }
    Sparks->Update(dt, nullptr);
}

bool CPowderShow::IsOver() const
{
    return !Playing && (Animations.empty() || Animations.front()->GetState() != KeyframeClock::OnceAndHold);
}

void CPowderShow::Render(const Vec3& cup, float scale) const
{
    for (CMaxAnim* animation : Animations)
    {
        animation->SetPosition3D(cup);
        animation->SetScale({scale, 1, scale});
        animation->Render();
    }
    if (Sparks)
    {
        Sparks->SetPosition3D(cup);
        Sparks->Render();
    }
}

// ---- CBalancePiece

CBalancePiece::CBalancePiece(kvtgame::CTriangleObject3D* mesh, const wchar_t* soundKey)
    : HitMesh(mesh), SoundKey(soundKey), Home(PlaceOf(mesh)), Place(Home)
{}

CBalancePiece CBalancePiece::MakeCup(const CBaseBack& scene, int number, const wchar_t* colour)
{
    CBalancePiece cup(Mesh(scene, L"T_Piala%i_stol", number), L"B19MG_Chashku");
    cup.Looks[Light] = {Model(scene, L"A_Piala%i_stol_ten", number), Model(scene, L"A_Piala%i_stol", number)};
    cup.Looks[Lifted] = {Model(scene, L"S_Piala%i_ten", number), Model(scene, L"S_Piala%i", number),
                         Model(scene, L"S_Piala%i_meb", number)};
    cup.Looks[Settled] = {cup.Looks[Light].Shadow, cup.Looks[Light].Body, Model(scene, L"A_%s_stol", colour)};
    cup.Powder = CPowderShow(scene, colour);
    return cup;
}

CBalancePiece CBalancePiece::MakeWeight(const CBaseBack& scene, int number)
{
    CBalancePiece weight(Mesh(scene, L"T_Girja%i", number), L"B19MG_Giryu");
    weight.Looks[Lifted] = {Model(scene, L"S_Girja%i_02_ten", number), Model(scene, L"S_Girja%i_02", number)};
    weight.Looks[Settled] = {Model(scene, L"S_Girja%i_01_ten", number), Model(scene, L"S_Girja%i_01", number)};
    return weight;
}

CBalancePiece CBalancePiece::MakeJar(const CBaseBack& scene, const wchar_t* colour)
{
    CBalancePiece jar(Mesh(scene, L"T_Banka_%s", colour), L"");
    jar.Looks[Light] = {Model(scene, L"S_Banka_%s_ten", colour), Model(scene, L"S_Banka_%s_01", colour)};
    jar.Looks[Settled] = {jar.Looks[Light].Shadow, Model(scene, L"S_Banka_%s_02", colour)};
    return jar;
}

void CBalancePiece::PlayPickSound() const
{
    PlaySound(SoundKey.empty() ? L"B19MG_Giryu_berem" : (SoundKey + L"_berem").c_str());
}

// The way bows out at right angles, by a third of its length, and always upwards.
void CBalancePiece::Fly(const Vec3& to, const wchar_t* arrival)
{
    const float distance = kvtmath::Distance2D(Place, to);
    if (distance == 0)
    {
        Way = {};
        return;
    }
    From = Place;
    To = to;
    const Vec3 back = From - To;
    Arc = Vec3{-back.z, 0, back.x} * (std::min(distance / 3, WidestArc) / distance * (back.x > 0 ? 1.f : -1.f));
    Way.Start(FlightsASecond);
    ArrivalSound = SoundKey.empty() ? SoundKey : SoundKey + arrival;
}

void CBalancePiece::Put(const Vec3& place)
{
    Way = {};
    Place = place;
}

void CBalancePiece::Arrive()
{
    if (Way.Running())
    {
        Put(To);
    }
}

void CBalancePiece::Sway(const Vec3& seat)
{
    (IsFlying() ? To : Place) = seat;
}

void CBalancePiece::Move(float dt)
{
    Powder.Update(dt);
    if (!Way.Running())
    {
        return;
    }
    const bool arrived = Way.Step(dt);
    Place = arrived ? To : kvtmath::Lerp(From, To, Way.T()) + Arc * std::sin(HalfTurn * Way.T());
    if (arrived && !ArrivalSound.empty())
    {
        PlaySound(ArrivalSound.c_str());
    }
}

void CBalancePiece::StepGlow(float dt, bool pulses)
{
    StepFlare(Pulse, pulses, dt);
}

bool CBalancePiece::IsTouchedOnPan(const Pointer& pointer) const
{
    return pointer.Inside(Looks[Lifted].Body) || pointer.Inside(Looks[Lifted].Front);
}

void CBalancePiece::Render(ELook look, bool withShadow, float scale) const
{
    const SLook& models = Looks[look];
    Draw(withShadow ? models.Shadow : nullptr, 1, 0);
    Draw(models.Body, scale, Pulse);
    if (look == Lifted)
    {
        Powder.Render(Place, scale);
    }
    Draw(models.Front, scale, Pulse);
}

void CBalancePiece::Draw(kvtgame::CStaticObject3D* model, float scale, float glow) const
{
    PlaceAll(Place, model);
    ScaleAll(scale, model);
    DrawGlowing(model, glow);
}

// ---- CBalanceBeam

CBalanceBeam::CBalanceBeam(const CBaseBack& scene) : Beam{Model(scene, L"S_Vesi")}
{
    for (size_t i = 0; i < Pans.size(); i++)
    {
        const wchar_t* side = i == 0 ? L"L" : L"R";
        SPan& pan = Pans[i];
        pan.HitMesh = Mesh(scene, L"T_Tarelka%s", side);
        pan.Dish = {Model(scene, L"S_Tarelka%s", side)};
        pan.Lip = {Model(scene, L"S_Tarelka%s_meb", side)};
        pan.Place = PlaceOf(pan.HitMesh);
        pan.Offset = pan.Place - Beam.GetPositionXZ();
    }
}

void CBalanceBeam::Update(float dt, int lean)
{
    dt = std::min(dt, LongestStep);
    Velocity += ((float(lean) * MaxAngle - Angle) * Spring - Velocity) * dt;
    Angle += Velocity * dt;
    if (std::abs(Angle) > MaxAngle)
    {
        Angle = std::copysign(MaxAngle, Angle);
        Velocity = -Velocity;
    }
    if (!Beam.Object)
    {
        return;
    }
    Beam.SetAngleAxisY(Angle);
    for (SPan& pan : Pans) // they only rise and sink
    {
        pan.Place.z = Beam.GetPositionXZ().z + pan.Offset.z * std::cos(Angle) + pan.Offset.x * std::sin(Angle);
        PlaceAll(pan.Place, pan.HitMesh, pan.Dish.Object, pan.Lip.Object);
    }
}
