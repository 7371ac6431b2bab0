/*
 * Runs a crystal along the cracks that LensCracks describes and draws it with its marks. FindWays
 * fetches the ways from the present point, Step picks one by the pointer, SetOut copies it to
 * Moving, and Move uses up its points until Arrive finds the next ways or the wick. A skip makes
 * the same kind of journey on a fixed route, after a fade back to the socket. Cracks holds where
 * the spark is and whether it burns, and the pictures follow it.
 */
#include "Levels/5-FarLight/LensSpark.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>

using kvtmath::Distance2D;
using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

constexpr float Speed = 700;      // units a second
constexpr float ClickReach = 50;  // about the first point of a way, and about the mark at its end
constexpr float ArcTolerance = 2; // two points this equally far from the socket are joined by an arc about it
constexpr float FadeRate = 3;     // in a second
constexpr float MarkScale = 0.6f;
constexpr Vec3 PutOut{0.34f, 0.42f, 0.6f}; // tint of a dark spark
constexpr int AtOnce = 0, DieAway = 3;     // how an effect stops

// The first segment is measured from where the spark is, so ReturnToSocket must come before. The
// route passes four knots, 77, 36, 55 and 113; that is an even number, so a spark that leaves lit
// arrives lit.
const LensCracks::Way SkipRoute = {68, 59, 66, 82, 102, 103, 95, 94,  88, 89,  90,  76,  77, 96, 104,
                                   78, 79, 36, 43, 72,  71,  53, 42,  29, 41,  48,  51,  47, 50, 46,
                                   57, 56, 38, 33, 55,  54,  83, 100, 92, 113, 127, 128, 138};

void StepEffect(ParticleEngine::CParticleEffect* effect, float alpha, float dt)
{
    if (effect)
    {
        effect->SetAlpha(alpha);
        effect->Update(dt, nullptr);
    }
}

}

// ---- Start, reset and skip

void LensSpark::Start(const CBaseBack& scene)
{
    const auto points = OwnPoints(L"Back_42_MG.KVTP", L"P_B42MG");
    Places = points ? points->GetListPoint() : std::vector<Vec3>{};
    Light = Effect<Effect3D>(scene, L"A_effectCrystalCenter");
    for (int i = 0; i < std::ssize(Markers); i++)
    {
        Markers[i] = Effect<Effect3D>(scene, L"A_effectCrystalGreen%02i", i + 1);
    }
    Crystal = {Model(scene, L"S_B42MGCrystal01")};
    SwitchMark = {Model(scene, L"S_RedPoint01")};
    Glass = {scene.GetStaticObject(L"S_Glass")};
    ScaleAll(MarkScale, SwitchMark.Object);
    Begin();
}

void LensSpark::Reset()
{
    PlaySound(L"B42MG_Reset");
    Begin();
}

void LensSpark::Begin()
{
    Skipping = ESkip::None;
    CrystalAlpha = 1;
    Moving.clear();
    // The old marks stop before FindWays starts the new ones; the other way round, these would be
    // stopped too. ReturnToSocket also has to precede it, as the ways are those from the present
    // point.
    StopMarkers(DieAway);
    ReturnToSocket();
    FindWays();
}

void LensSpark::ReturnToSocket()
{
    Cracks = {};
    Put(GetPlace(Cracks.GetPoint()));
    ShowLight();
}

void LensSpark::Skip()
{
    PlaySound(L"B42MG_Skip");
    // Nothing is cut short here: Move finishes a journey under way before it looks at Skipping.
    Skipping = ESkip::Due;
}

void LensSpark::StepSkip(float dt)
{
    if (Skipping == ESkip::Due)
    {
        // A journey that ended while the skip was due has just set new marks, so they go here
        // without dying away.
        StopMarkers(AtOnce);
        Skipping = ESkip::FadesOut;
        return;
    }
    Approach(CrystalAlpha, Skipping == ESkip::FadesOut ? 0 : 1, FadeRate * dt);
    if (Skipping == ESkip::FadesOut && CrystalAlpha == 0)
    {
        ReturnToSocket();
        Skipping = ESkip::FadesIn;
    }
    else if (Skipping == ESkip::FadesIn && CrystalAlpha == 1)
    {
        SetOut(SkipRoute);
        Skipping = ESkip::Travels;
    }
}

// ---- Playing

bool LensSpark::Move(float dt)
{
    if (!Moving.empty())
    {
        Travel(dt);
    }
    else if (Skipping != ESkip::None)
    {
        StepSkip(dt);
    }
    return !Moving.empty() || Skipping != ESkip::None;
}

void LensSpark::FindWays()
{
    for (int i = 0; i < std::ssize(Ways); i++)
    {
        Ways[i] = Cracks.GetWay(i);
        if (Markers[i] && !Ways[i].empty())
        {
            Markers[i]->SetPosition3D(GetPlace(Ways[i].back()));
            Markers[i]->Start(false);
        }
    }
}

void LensSpark::Step(const Pointer& pointer)
{
    const auto distance = [&](int point) { return Distance2D(GetPlace(point), pointer.At); };
    const auto reach = [&](const LensCracks::Way& way) { // of two ways to one mark the shorter is meant
        // An empty way gets ClickReach itself and so fails the test below. Two ways at a distance
        // of 10, with 4 and 7 points, compare as (10, 4) and (10, 7), and the first wins.
        const float nearer = way.empty() ? ClickReach : std::min(distance(way.front()), distance(way.back()));
        return std::pair(nearer, way.size());
    };
    const LensCracks::Way& nearest = *std::ranges::min_element(Ways, {}, reach);
    if (reach(nearest).first >= ClickReach)
    {
        return;
    }
    if (!pointer.Down)
    {
        pointer.Look(L"cur_click");
    }
    if (pointer.Pressed)
    {
        PlaySound(L"B42MG_Kristall_start_dvizheniya");
        SetOut(nearest);
        StopMarkers(DieAway);
    }
}

void LensSpark::SetOut(const LensCracks::Way& way)
{
    Moving = way;
    SegmentTimer = 0;
    StartSegment();
}

// What the last segment has overrun is taken off this one.
void LensSpark::StartSegment()
{
    // 70 units take 0.1 seconds; if the last segment was overrun by 0.02, 0.08 are left.
    SegmentTime = Distance2D(GetPlace(Cracks.GetPoint()), GetPlace(Moving.front())) / Speed;
    SegmentTimer += SegmentTime;
}

void LensSpark::Travel(float dt)
{
    SegmentTimer -= dt;
    // One frame can pass several points. A segment of no length leaves the timer at or below 0 and
    // is passed within this loop, so GetPlaceOnSegment never divides by a SegmentTime of 0.
    while (SegmentTimer <= 0)
    {
        if (Cracks.Reach(Moving.front()))
        {
            ShowLight();
        }
        Moving.pop_front();
        if (Moving.empty())
        {
            return Arrive();
        }
        StartSegment();
    }
    Put(GetPlaceOnSegment());
}

void LensSpark::Arrive()
{
    Put(GetPlace(Cracks.GetPoint()));
    if (Cracks.IsSolved())
    {
        // At the wick no new ways are sought. This also ends a skip, whether its route has run or
        // it was still due.
        Skipping = ESkip::None;
        return;
    }
    FindWays();
    PlaySound(L"B42MG_Kristall_ostanovka");
}

// ---- Its picture

Vec3 LensSpark::GetPlace(int point) const
{
    return point < std::ssize(Places) ? Places[point] : Vec3{};
}

Vec3 LensSpark::GetPlaceOnSegment() const
{
    const Vec3 centre = GetPlace(LensCracks::Socket);
    const Vec3 from = GetPlace(Cracks.GetPoint()) - centre, to = GetPlace(Moving.front()) - centre;
    const float left = SegmentTimer / SegmentTime;
    if (std::abs(Distance2D(from, {}) - Distance2D(to, {})) >= ArcTolerance)
    {
        return centre + to + (from - to) * left;
    }
    // The angles are of x against z. From 350 to 10 degrees the difference is -340 and the
    // remainder 20; with half of the segment left, the end point is turned back by 10 and the
    // spark stands at 0.
    const float arc = std::atan2(to.x, to.z) - std::atan2(from.x, from.z);
    const float back = std::remainder(arc, FullTurn) * left;
    const float cos = std::cos(back), sin = std::sin(back);
    return centre + Vec3{to.x * cos - to.z * sin, to.y, to.z * cos + to.x * sin};
}

void LensSpark::Put(const Vec3& place)
{
    Crystal.SetPosition3D(place);
    if (Light)
    {
        Light->SetPosition3DWithParticles(place);
    }
}

void LensSpark::ShowLight()
{
    if (Light)
    {
        Cracks.IsLit() ? Light->Start(false) : Light->Stop(DieAway);
    }
}

void LensSpark::StopMarkers(int mode)
{
    std::ranges::for_each(Markers, [&](Effect3D* marker) { marker ? marker->Stop(mode) : void(); });
}

// All of it fades in with the glass.
void LensSpark::StepLight(float dt)
{
    const float alpha = Glass.Object ? Glass.Object->GetAlpha() : 1;
    SwitchMark.SetAlpha(alpha);
    Crystal.SetAlpha(alpha * CrystalAlpha);
    for (Effect3D* marker : Markers)
    {
        StepEffect(marker, alpha, dt);
    }
    StepEffect(Light, alpha * CrystalAlpha, dt);
}

void LensSpark::Render() const
{
    RenderAll(Markers[0], Markers[1], Markers[2]);
    for (const int knot : LensCracks::Knots)
    {
        // One model serves all the knots and is moved from one to the next.
        SwitchMark.SetPosition3D(GetPlace(knot));
        SwitchMark.Render();
    }
    Cracks.IsLit() ? Crystal.Render() : Crystal.RenderTinted(PutOut);
    RenderAll(Light);
}
