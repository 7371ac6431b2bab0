#include "Regions/3-HideAndSeek/Region_21_3.h"

#include "Levels/SceneKit/Pieces.h"

#include <ranges>

using kvt::None;
using kvtmath::Vec3;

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
    Dragged = None;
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
    Dragged = None;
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
        Dragged == None ? UpdateHover(dt, pointer) : UpdateDrag(pointer);
    }
}

void CRegion_21_3::UpdateHover(float dt, const Pointer& pointer)
{
    const int hovered = LightNearest(Kegs, pointer, dt, Glow);
    if (hovered != None && pointer.OfferPress(L"cur_vzat"))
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
        Dragged = None;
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
    Dragged = None;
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
