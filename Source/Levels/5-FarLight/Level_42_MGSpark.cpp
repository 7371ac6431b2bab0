/*
 * Leads the crystal along ways of numbered points, whose coordinates Places holds. While it rests,
 * BuildPaths asks Cracks for the ways from there and puts a marker at the end of each; HandleInput
 * picks one, SetOut copies it to Moving, and Travel uses it up until Arrive reports the win or
 * builds the next ways. A skip fades the crystal over to the socket and then travels SkipRoute in
 * the same manner. In each frame Update puts travel before a skip, and a skip before input.
 */
#include "Levels/5-FarLight/Level_42_MG.h"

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
constexpr int AtOnce = 0, DieAway = 3; // how an effect stops

const LensCracks::Way SkipRoute = {68, 59, 66, 82, 102, 103, 95, 94,  88, 89,  90,  76,  77, 96, 104,
                                   78, 79, 36, 43, 72,  71,  53, 42,  29, 41,  48,  51,  47, 50, 46,
                                   57, 56, 38, 33, 55,  54,  83, 100, 92, 113, 127, 128, 138};

}

void CLevel_42_MG::Part2::Spline::Load(Str file, Str model)
{
    const auto set = OwnPoints(file, model);
    Points = set ? set->GetListPoint() : std::vector<Vec3>{};
}

Vec3 CLevel_42_MG::Part2::Spline::GetPoint(int index) const
{
    // An index past the end gives the origin; with no list loaded that goes for point 0 too.
    return index < std::ssize(Points) ? Points[index] : Vec3{};
}

// ---- Start, reset and skip

void CLevel_42_MG::Part2::Start(const CBaseBack& scene, bool mayPlay)
{
    // Places has to be loaded before Reset, which puts the crystal and the markers on its points.
    Places.Load(L"Back_42_MG.KVTP", L"P_B42MG");
    Light = Effect<Effect3D>(scene, L"A_effectCrystalCenter");
    for (int i = 0; i < std::ssize(Markers); i++)
    {
        Markers[i] = Effect<Effect3D>(scene, L"A_effectCrystalGreen%02i", i + 1);
    }
    Crystal = {Model(scene, L"S_B42MGCrystal01")};
    SwitchMark = {Model(scene, L"S_RedPoint01")};
    Glass = {scene.GetStaticObject(L"S_Glass")};
    ScaleAll(MarkScale, SwitchMark.Object);
    MayPlay = mayPlay;
    Reset();
}

void CLevel_42_MG::Part2::Reset()
{
    Skipping = ESkip::None;
    CrystalAlpha = 1;
    Moving.clear();
    // The markers are stopped first, since BuildPaths starts those that have a way and leaves the
    // others as they are.
    StopMarkers(DieAway);
    ReturnToSocket();
    BuildPaths();
}

void CLevel_42_MG::Part2::ReturnToSocket()
{
    Cracks = {};
    Place(Places.GetPoint(Cracks.GetPoint()));
    ShowLight();
}

void CLevel_42_MG::Part2::Skip()
{
    if (Skipping == ESkip::None && !Cracks.IsSolved())
    {
        // Only a request: a crystal on the move goes to the end of its way first, and if that
        // solves the puzzle, Arrive drops the skip.
        Skipping = ESkip::Due;
    }
}

void CLevel_42_MG::Part2::UpdateSkip(float dt)
{
    if (Skipping == ESkip::Due)
    {
        StopMarkers(AtOnce);
        Skipping = ESkip::FadesOut;
        return;
    }
    // The clamp ends at exactly 0 or 1, which the comparisons below rely on. At 3 a second each
    // fade takes a third of a second, and the crystal changes place while it is out of sight.
    CrystalAlpha = std::clamp(CrystalAlpha + (Skipping == ESkip::FadesOut ? -dt : dt) * FadeRate, 0.f, 1.f);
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

bool CLevel_42_MG::Part2::Update(float dt, const Pointer& pointer)
{
    bool solved = false;
    if (!Moving.empty())
    {
        solved = Travel(dt);
    }
    else if (Skipping != ESkip::None)
    {
        UpdateSkip(dt);
    }
    else if (MayPlay && pointer)
    {
        HandleInput(pointer);
    }
    const float alpha = Glass.Object ? Glass.Object->GetAlpha() : 1;
    Fade(alpha, alpha * CrystalAlpha);
    UpdateEffects(dt);
    return solved;
}

void CLevel_42_MG::Part2::BuildPaths()
{
    for (int i = 0; i < std::ssize(Paths); i++)
    {
        Paths[i] = Cracks.GetWay(i);
        if (Markers[i] && !Paths[i].empty())
        {
            Markers[i]->SetPosition3D(Places.GetPoint(Paths[i].back()));
            Markers[i]->Start(false);
        }
    }
}

void CLevel_42_MG::Part2::HandleInput(const Pointer& pointer)
{
    const auto distance = [&](int point) { return Distance2D(Places.GetPoint(point), pointer.At); };
    const auto reach = [&](const LensCracks::Way& way) { // of two ways to one mark the shorter is meant
        // An empty way counts as just out of reach. Pairs compare by distance, then by length: 20
        // units from a mark shared by ways of 4 and 9 points, with no first point nearer, (20, 4)
        // comes before (20, 9).
        const float nearer = way.empty() ? ClickReach : std::min(distance(way.front()), distance(way.back()));
        return std::pair(nearer, way.size());
    };
    const LensCracks::Way& nearest = *std::ranges::min_element(Paths, {}, reach);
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
        Play(L"B42MG_Kristall_start_dvizheniya");
        SetOut(nearest);
        StopMarkers(DieAway);
    }
}

void CLevel_42_MG::Part2::SetOut(const LensCracks::Way& way)
{
    // A copy, because Travel takes points off it. It must hold at least one, for StartSegment
    // reads the first.
    Moving = way;
    SegmentTimer = 0;
    StartSegment();
}

// What the last segment has overrun is taken off this one.
void CLevel_42_MG::Part2::StartSegment()
{
    SegmentTime = Distance2D(Places.GetPoint(Cracks.GetPoint()), Places.GetPoint(Moving.front())) / Speed;
    SegmentTimer += SegmentTime;
}

bool CLevel_42_MG::Part2::Travel(float dt)
{
    SegmentTimer -= dt;
    // A long frame may cross several points, and Reach is told of each. With 0.01 s left and a
    // frame of 0.03 the timer stands at -0.02; a next segment of 35 units takes 0.05, so 0.03 of
    // it remains. A segment of no length is used up here too, so GetPlaceOnSegment never divides
    // by zero.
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
    Place(GetPlaceOnSegment());
    return false;
}

bool CLevel_42_MG::Part2::Arrive()
{
    Place(Places.GetPoint(Cracks.GetPoint()));
    if (Cracks.IsSolved())
    {
        MayPlay = false;
        Skipping = ESkip::None;
        return true;
    }
    BuildPaths();
    Play(L"B42MG_Kristall_ostanovka");
    return false;
}

// ---- Its picture

Vec3 CLevel_42_MG::Part2::GetPlaceOnSegment() const
{
    const Vec3 centre = Places.GetPoint(LensCracks::Socket);
    const Vec3 from = Places.GetPoint(Cracks.GetPoint()) - centre, to = Places.GetPoint(Moving.front()) - centre;
    const float left = SegmentTimer / SegmentTime;
    if (std::abs(Distance2D(from, {}) - Distance2D(to, {})) >= ArcTolerance)
    {
        return centre + to + (from - to) * left;
    }
    const float arc = std::atan2(to.x, to.z) - std::atan2(from.x, from.z);
    // The shorter angle between the two points, times the share still to go; the end point is
    // turned back by it. From 170 to -170 degrees the difference of -340 becomes 20, and halfway
    // the crystal stands 10 short of its end.
    const float back = std::remainder(arc, FullTurn) * left;
    const float cos = std::cos(back), sin = std::sin(back);
    return centre + Vec3{to.x * cos - to.z * sin, to.y, to.z * cos + to.x * sin};
}

void CLevel_42_MG::Part2::Place(const Vec3& place)
{
    Crystal.SetPosition3D(place);
    if (Light)
    {
        Light->SetPosition3DWithParticles(place);
    }
}

void CLevel_42_MG::Part2::ShowLight()
{
    if (Light)
    {
        Cracks.IsLit() ? Light->Start(false) : Light->Stop(DieAway);
    }
}

void CLevel_42_MG::Part2::StopMarkers(int mode)
{
    std::ranges::for_each(Markers, [&](Effect3D* marker) { marker ? marker->Stop(mode) : void(); });
}

void CLevel_42_MG::Part2::Fade(float all, float crystal)
{
    SwitchMark.SetAlpha(all);
    std::ranges::for_each(Markers, [&](Effect3D* marker) { marker ? marker->SetAlpha(all) : void(); });
    Crystal.SetAlpha(crystal);
    if (Light)
    {
        Light->SetAlpha(crystal);
    }
}

void CLevel_42_MG::Part2::UpdateEffects(float dt)
{
    UpdateAll(dt, Light, Markers[0], Markers[1], Markers[2]);
}

void CLevel_42_MG::Part2::Render() const
{
    RenderAll(Markers[0], Markers[1], Markers[2]);
    for (const int knot : LensCracks::Knots)
    {
        // One model serves all the knots: it is moved and drawn once for each.
        SwitchMark.SetPosition3D(Places.GetPoint(knot));
        SwitchMark.Render();
    }
    Crystal.Render();
    RenderAll(Light);
}
