#include "Regions/3-HideAndSeek/Region_21_3.h"

#include "Levels/SceneKit/Pieces.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvtmath::Vec3;

// ---- The rules

// In steps of at most one unit, so that no keg is jumped over. The last step is a whole one too.
Vec3 KegFloor::Slide(int keg, const Vec3& pull)
{
    SOutline& moved = Kegs[keg];
    SRange& along = moved.AlongX ? moved.X : moved.Z;
    const float wanted = moved.AlongX ? pull.x : pull.z;
    const float step = std::clamp(wanted, -1.f, 1.f);
    float way = 0;
    while (std::abs(way) < std::abs(wanted) && CanStep(moved, step)) // its lane ends the longest pull
    {
        along = {along.Low + step, along.High + step};
        way += step;
    }
    return moved.AlongX ? Vec3{way, 0, 0} : Vec3{0, 0, way};
}

bool KegFloor::CanStep(const SOutline& keg, float step) const
{
    const auto along = keg.AlongX ? &SOutline::X : &SOutline::Z, across = keg.AlongX ? &SOutline::Z : &SOutline::X;
    const SRange& own = keg.*along;
    const auto blocks = [&](const SOutline& other) {
        const SRange& its = other.*along;
        const bool ahead = step > 0 ? own.Low < its.Low && its.Low < own.High + step
                                    : own.Low + step < its.High && its.High < own.High;
        return ahead && (keg.*across).Overlaps(other.*across);
    };
    const bool inLane = step > 0 ? own.High + step < keg.Lane.High : own.Low + step > keg.Lane.Low;
    return inLane && std::ranges::none_of(Kegs, blocks);
}

bool KegFloor::IsWayOutClear() const
{
    const SOutline& tar = Kegs[Tar];
    return std::ranges::none_of(Kegs,
                                [&](const SOutline& keg) { return keg.X.High > tar.X.High && keg.Z.Overlaps(tar.Z); });
}

// ---- The close-up

namespace {

const SceneClass<CRegion_21_3> Joins{L"Back_21_Hog_reg_3.xml"};

constexpr bool SlidesAlongX[KegFloor::Count] = {true, true, false, true, false, true, false};
constexpr Vec3 Ramp{240, 0, -37};
constexpr float ExitSeconds = 1, StaySeconds = 0.1f;
constexpr float SkipHop = 1.5f;
constexpr GlowRule Glow{2, 2, 0.5f};

bool IsLit()
{
    return FindValue(L"active_mg_b21_hog_reg3") == ZoneActive && FindValue(L"start_mg_H21_reg3") == ZoneActive;
}

using Points = std::unique_ptr<kvtgame::CPointObject3D>;

// The rectangle between two points of a set. What a set lacks is its origin.
KegFloor::SOutline Span(const Points& points, int upperLeft, int lowerRight)
{
    if (!points)
    {
        return {};
    }
    const Vec3 a = points->GetPoint(upperLeft), b = points->GetPoint(lowerRight);
    return {.X = {a.x, b.x}, .Z = {b.z, a.z}};
}

KegFloor LoadFloor()
{
    const std::wstring file = L"Back_21_Hog_reg_3.KVTP";
    const Points area = OwnPoints(file, L"P_Area");
    std::array<KegFloor::SOutline, KegFloor::Count> kegs;
    for (int i = 0; i < KegFloor::Count; i++)
    {
        const Points outline = OwnPoints(file, kvt::Format(L"P_Keg0%d", i + 1));
        const KegFloor::SOutline bounds = i == KegFloor::Tar ? Span(area, 8, 2) : Span(area, 6, 0);
        kegs[i] = SlidesAlongX[i] ? Span(outline, 3, 1) : Span(outline, 2, 0);
        kegs[i].AlongX = SlidesAlongX[i];
        kegs[i].Lane = SlidesAlongX[i] ? bounds.X : bounds.Z;
    }
    return KegFloor(kegs);
}

}

void CRegion_21_3::SKeg::MoveBy(const Vec3& way) const
{
    for (kvtgame::CBaseGeometryObject* object : GetObjects())
    {
        if (object)
        {
            object->SetPosition3D(object->GetPosition3D() + way);
        }
    }
}

void CRegion_21_3::SKeg::GoHome() const
{
    for (kvtgame::CBaseGeometryObject* object : GetObjects())
    {
        if (object)
        {
            object->LoadPos();
        }
    }
}

CRegion_21_3::CRegion_21_3() : CRegionPuzzle({{L"S_H21R3"}}) {}

void CRegion_21_3::Start()
{
    for (int i = 0; i < std::ssize(Kegs); i++)
    {
        Kegs[i] = {{{Model(*this, L"S_Keg0%d", i + 1)}, Mesh(*this, L"T_Keg0%d", i + 1)},
                   {Model(*this, L"S_Keg0%dSdw", i + 1)}};
        Kegs[i].GoHome();
    }
    Floor = FloorAtStart = LoadFloor();
    Dragged = -1;
    const int won = FindValue(L"win_mg_b21_hog_reg3");
    State = won == ZoneActive || won == ZoneDone ? EState::Finished : EState::Playing;
}

// The script runs the win list.
void CRegion_21_3::Skip()
{
    if (State == EState::Playing && IsLit())
    {
        Play(L"B21Hog_Skip");
        SendTarOut(SkipHop, 0);
    }
}

void CRegion_21_3::Reset()
{
    if (State != EState::Playing)
    {
        return;
    }
    Play(L"B21Hog_Reset");
    Dragged = -1;
    Floor = FloorAtStart;
    for (const SKeg& keg : Kegs)
    {
        keg.GoHome();
    }
}

void CRegion_21_3::Step(float dt, const Pointer& pointer)
{
    if (State == EState::Leaving)
    {
        UpdateExit(dt);
    }
    else if (State == EState::Playing && IsLit())
    {
        Dragged < 0 ? UpdateHover(dt, pointer) : UpdateDrag(pointer);
    }
}

void CRegion_21_3::UpdateHover(float dt, const Pointer& pointer)
{
    const int hovered = LightNearest(Kegs, pointer, dt, Glow);
    if (hovered < 0)
    {
        return;
    }
    pointer.Look(L"cur_vzat");
    if (pointer.Pressed)
    {
        Play(L"B21Hog_Berem_trubku");
        Dragged = hovered;
        LastAt = pointer.At;
    }
}

void CRegion_21_3::UpdateDrag(const Pointer& pointer)
{
    if (!pointer)
    {
        return;
    }
    pointer.Look(L"cur_vzat");
    Kegs[Dragged].MoveBy(Floor.Slide(Dragged, pointer.At - LastAt));
    LastAt = pointer.At;
    if (pointer.DragEnds)
    {
        Play(L"B21Hog_Otpuskaem_trubku");
        Dragged = -1;
    }
    if (Floor.IsWayOutClear())
    {
        SendTarOut(0, StaySeconds);
        RunAction(L"a_fin_mg_b21_hog_reg3");
    }
}

void CRegion_21_3::SendTarOut(float hop, float stay)
{
    State = EState::Leaving;
    Dragged = -1;
    for (SKeg& keg : Kegs)
    {
        keg.OverlayAmount = 0;
    }
    TimeLeft = ExitSeconds + stay;
    Exit.Start(Kegs[KegFloor::Tar].GetPositionXZ(), Ramp, 1 / ExitSeconds, Path::Straight, hop);
}

void CRegion_21_3::UpdateExit(float dt)
{
    Exit.Step(dt);
    const SKeg& tar = Kegs[KegFloor::Tar];
    PlaceAll(Exit.Place(), tar.Object, tar.Shadow.Object, tar.HitMesh);
    if ((TimeLeft -= dt) < 0)
    {
        State = EState::Finished;
    }
}

void CRegion_21_3::DrawPieces(const Anchor&)
{
    if (State == EState::Finished || !IsLit())
    {
        return;
    }
    for (const SKeg& keg : Kegs | std::views::reverse)
    {
        keg.Shadow.Render();
    }
    for (const SKeg& keg : Kegs | std::views::reverse)
    {
        keg.Render();
    }
}
