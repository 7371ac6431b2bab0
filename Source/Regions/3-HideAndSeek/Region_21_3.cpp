/*
 * Drags kegs about the cellar floor and flies the tar to the ramp on a skip. LoadFloor reads
 * outlines and lanes from a point file into Floor, which decides how far a keg may slide, while
 * Kegs holds the pictures. Step either reaches for a keg or drags the one that is held, and Drag
 * moves outline and picture by the same amount. StepAlways runs the glow and, once the puzzle is
 * over, counts down the time for which the landed tar is still drawn.
 */
#include "Regions/3-HideAndSeek/Region_21_3.h"

#include <ranges>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_21_3> Joins{L"Back_21_Hog_reg_3.xml"};

constexpr bool SlidesAlongX[KegFloor::Count] = {true, true, false, true, false, true, false};
constexpr const wchar_t* Light = L"start_mg_H21_reg3";
constexpr Vec3 Ramp{240, 0, -37};
constexpr float ExitRate = 1; // in a second
constexpr float StaySeconds = 0.1f;
constexpr float SkipHop = 1.5f;
constexpr GlowRule Glow{2, 2, 0.5f};

using Points = std::unique_ptr<kvtgame::CPointObject3D>;

// The rectangle between two points of a set. What a set lacks is its origin.
KegFloor::SOutline Span(const Points& points, int upperLeft, int lowerRight)
{
    if (!points)
    {
        return {};
    }
    const Vec3 a = points->GetPoint(upperLeft), b = points->GetPoint(lowerRight);
    // The upper point has the greater z, so the lower one gives the low end; SRange needs Low
    // below High.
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
        // The lane of the tar comes from another pair of points than the lanes of the other six.
        const KegFloor::SOutline bounds = i == KegFloor::Tar ? Span(area, 8, 2) : Span(area, 6, 0);
        kegs[i] = SlidesAlongX[i] ? Span(outline, 3, 1) : Span(outline, 2, 0);
        kegs[i].AlongX = SlidesAlongX[i];
        kegs[i].Lane = SlidesAlongX[i] ? bounds.X : bounds.Z;
    }
    return KegFloor(kegs);
}

}

// After a skip the script runs the win list.
CRegion_21_3::CRegion_21_3()
    : CRegionPuzzle({{L"S_H21R3"}}, {.Active = L"active_mg_b21_hog_reg3",
                                     .ResetSound = L"B21Hog_Reset",
                                     .SkipSound = L"B21Hog_Skip",
                                     .WinLists = {L"a_fin_mg_b21_hog_reg3"}})
{}

bool CRegion_21_3::IsActive() const
{
    return CRegionPuzzle::IsActive() && IsOpen(Light);
}

void CRegion_21_3::Start()
{
    for (int i = 0; i < std::ssize(Kegs); i++)
    {
        const SPiece shadow{Model(*this, L"S_Keg0%dSdw", i + 1)};
        Kegs[i] = {CFlyingPiece(Model(*this, L"S_Keg0%d", i + 1), Mesh(*this, L"T_Keg0%d", i + 1), {shadow.Object}),
                   shadow};
    }
    Floor = LoadFloor();
    Lit = Dragged = None;
    TarStays = StaySeconds;
}

void CRegion_21_3::Skip()
{
    SendTarOut(SkipHop);
}

void CRegion_21_3::SendTarOut(float hop)
{
    // With no keg held, Drag cannot put the tar somewhere else during its flight.
    Lit = Dragged = None;
    Kegs[KegFloor::Tar].FlyTo(Ramp, ExitRate, hop);
}

void CRegion_21_3::Step(float, const Pointer& pointer)
{
    Dragged == None ? Reach(pointer) : Drag(pointer);
}

void CRegion_21_3::Reach(const Pointer& pointer)
{
    Lit = PickNearest(Kegs, pointer);
    if (Lit != None && pointer.OfferPress(L"cur_vzat"))
    {
        PlaySound(L"B21Hog_Berem_trubku");
        Dragged = Lit;
        LastAt = pointer.At;
    }
}

void CRegion_21_3::Drag(const Pointer& pointer)
{
    if (pointer)
    {
        pointer.Look(L"cur_vzat");
        SKeg& keg = Kegs[Dragged];
        // Slide answers the way really gone, so the picture stays with its outline in Floor even
        // where the keg is stopped.
        keg.Put(keg.GetPlace() + Floor.Slide(Dragged, pointer.At - LastAt));
        // Moves on even when the keg was blocked: if it goes 3 of a pull of 10, the other 7 are
        // dropped, and pulling back can move it at once.
        LastAt = pointer.At;
    }
    // Stands outside the test of the pointer, so that a drag can end in a frame that moves
    // nothing.
    if (pointer.DragEnds)
    {
        PlaySound(L"B21Hog_Otpuskaem_trubku");
        Dragged = None;
    }
}

void CRegion_21_3::StepAlways(float dt)
{
    LightOnly(Kegs, Lit, dt, Glow);
    if (IsOver() && !Kegs[KegFloor::Tar].IsFlying())
    {
        TarStays -= dt;
    }
}

bool CRegion_21_3::IsDrawn(const SKeg& keg) const
{
    return &keg != &Kegs[KegFloor::Tar] || TarStays > 0;
}

// In the dark the script has a picture of its own. The kegs stay where she has left them, until the close-up has shut.
void CRegion_21_3::DrawPieces(const Anchor&)
{
    if (FindValue(Light) == 0)
    {
        return;
    }
    // Reversed, so that the tar, which is keg 0, is drawn last and lies on top.
    auto drawn = Kegs | std::views::reverse | std::views::filter([this](const SKeg& keg) { return IsDrawn(keg); });
    // The shadows all go first, so that none falls on a neighbouring keg.
    for (const SKeg& keg : drawn)
    {
        keg.Shadow.Render();
    }
    for (const SKeg& keg : drawn)
    {
        keg.Render();
    }
}
