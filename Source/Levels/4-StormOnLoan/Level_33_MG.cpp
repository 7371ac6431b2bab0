#include "Levels/4-StormOnLoan/Level_33_MG.h"

#include <bit>
#include <cmath>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_33_MG> Joins{L"Back_33_MG.xml"};

constexpr auto Cut = L"push_serp_B33_MG"; // how far the sickle is
constexpr auto WayBack = L"TPO_B33MGBack";
constexpr auto CutBegins = L"push_serp_temp_B33_MG";

constexpr const wchar_t* LimbNames[] = {L"Hand01", L"Hand02", L"Foot01", L"Foot02"};

constexpr Vec3 ClimberLift{0, 0, 140};        // it starts so far above its place in the drawing
constexpr float HighestInView = 372;          // so high a mitten can still be taken by its cuff
constexpr float MoveRate = 2, ReturnRate = 3; // in a second
constexpr float FingerReach = 30;
constexpr GlowRule Glow{2, 2, 0.2f};
constexpr float MostPulse = 0.5f;

}

// After a skip the script runs the win list, when the picker is at the top.
CLevel_33_MG::CLevel_33_MG()
    : CLevelPuzzle({{L"A_PuhLetaet_01"}}, {.Id = L"B33_MG",
                                           .Active = L"active_minigame_B33_MG",
                                           .SkipSound = L"B33MG_Skip",
                                           .WinLists = {L"a_win_minigame_B33_MG"},
                                           .ViewHeight = 820})
{}

void CLevel_33_MG::Start()
{
    Tree = COldHundred(*this);
    LoadClimber();
    ResetClimber();
}

void CLevel_33_MG::LoadClimber()
{
    TreeClimb::Pose start;
    for (int i = 0; i < std::ssize(Limbs); i++)
    {
        Limbs[i] = {{Model(*this, L"S_Person%s", LimbNames[i])}, Mesh(*this, L"T_B33mgPerson%s", LimbNames[i])};
        Limbs[i].GoHome();
        start[i] = Limbs[i].GetPositionXZ() + ClimberLift;
        Links[i] = {Model(*this, L"S_PersonLink%.2i", i + 1)};
    }
    std::array<Vec3, TreeClimb::ZoneCount> places;
    for (int i = 0; i < std::ssize(places); i++)
    {
        places[i] = Tree.GetZone(i).GetPositionXZ();
    }
    const auto path = OwnPoints(L"P_B33MG.KVTP", L"P_B33MG");
    Unclimbed = TreeClimb(start, places, path ? path->GetListPoint() : std::vector<Vec3>{});
}

void CLevel_33_MG::ResetClimber()
{
    Climb = Unclimbed;
    if (IsDone())
    {
        Climb.GoToTop();
    }
    Shown = Climb.GetPose();
    Height = Climb.GetHeight();
    Moving = Rising = {};
    Hand.Reset();
    SelectedLimb = BreakingZone = None;
    PlaceTree();
    PlaceClimber();
}

void CLevel_33_MG::Reset()
{
    if (Height > 0)
    {
        PlaySound(L"B33MG_Reset");
    }
    ResetClimber();
}

void CLevel_33_MG::Skip()
{
    Climb.GoToTop();
    Hand.Reset();
    SelectedLimb = BreakingZone = None;
    MoveLimbs(MoveRate);
    MoveView();
}

// ---- A frame

void CLevel_33_MG::MoveLimbs(float rate)
{
    MovedFrom = Shown;
    Moving.Start(rate);
}

void CLevel_33_MG::MoveView()
{
    RisenFrom = Height;
    Rising.Start(MoveRate);
}

bool CLevel_33_MG::Move(float dt)
{
    if (Moving.Step(dt))
    {
        Shown = Climb.GetPose();
        BreakingZone = None;
    }
    else if (Moving.Running())
    {
        for (int i = 0; i < std::ssize(Shown); i++)
        {
            Shown[i] = kvtmath::Lerp(MovedFrom[i], Climb.GetPose()[i], EaseCos(Moving.T()));
        }
    }
    if (Rising.Running())
    {
        Height = Rising.Step(dt) ? Climb.GetHeight() : std::lerp(RisenFrom, Climb.GetHeight(), EaseCos(Rising.T()));
    }
    if (!Moving.Running() && !Rising.Running() && Height != Climb.GetHeight())
    {
        PlaySound(L"B33MG_Podnimaemsya");
        RunAction(kvt::Format(L"a_risen_B33MG_%i", Climb.CountRises()));
        MoveView();
    }
    return Moving.Running() || Rising.Running();
}

void CLevel_33_MG::StepAlways(float dt)
{
    const bool beginsCut = IsOpen(CutBegins);
    Tree.Update(dt, beginsCut);
    if (beginsCut)
    {
        RunAction(L"a_del_serp_B33_MG");
    }
    PlaceTree();
    PlaceClimber();
}

void CLevel_33_MG::Step(float dt, const Pointer& pointer)
{
    Hand.Holds() ? UpdateDrag(dt, pointer) : Reach(dt, pointer);
    SetOpenByName(WayBack, SelectedLimb == None); // its arrow lies over the trunk, and a boot may hang there
}

void CLevel_33_MG::Reach(float dt, const Pointer& pointer)
{
    SelectedLimb = LightNearest(Limbs, pointer, dt, Glow);
    if (SelectedLimb != None && pointer.OfferPress(L"cur_click"))
    {
        Hand.Take(PlaceOf(Limbs[SelectedLimb].HitMesh), pointer);
        IsRefused = false;
    }
}

void CLevel_33_MG::UpdateDrag(float dt, const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    Shown[SelectedLimb] = Hand.Place() + GetLift();
    if (pointer.Finger)
    {
        TappedFor = Hand.Hangs() ? TappedFor + dt : 0;
        Limbs[SelectedLimb].OverlayAmount = Hand.Hangs() ? PulseGlow(TappedFor, MostPulse) : 0;
    }
    const int zone = FindZoneUnderLimb(pointer.Finger);
    IsRefused = Climb.Try(SelectedLimb, Shown[SelectedLimb], zone).Fault != TreeClimb::EFault::None;
    if (event == CarryEvent::Drop)
    {
        DropLimb(zone);
    }
    else if (event == CarryEvent::Cancel)
    {
        MoveLimbs(ReturnRate);
    }
}

// Some lie so close together that the limb is over two: the nearer one takes it, or else the one that has room.
int CLevel_33_MG::FindZoneUnderLimb(bool finger) const
{
    const Vec3& at = Shown[SelectedLimb];
    const auto rank = [&](int zone) {
        return std::pair(!Climb.HasRoom(zone, SelectedLimb), kvtmath::Distance2D(at, Climb.GetZone(zone).Place));
    };
    int best = None;
    for (int i = 0; i < TreeClimb::ZoneCount; i++)
    {
        const Vec3 off = at - Climb.GetZone(i).Place;
        const bool isUnder = finger ? std::max(std::abs(off.x), std::abs(off.z)) < FingerReach
                                    : Hit(*this, Tree.GetZone(i).HitMesh, at - GetLift());
        if (isUnder && (best == None || rank(i) < rank(best)))
        {
            best = i;
        }
    }
    return best;
}

// The script has words for each fault, and for a place where nothing holds. A limb that was only put back needs none.
void CLevel_33_MG::DropLimb(int zone)
{
    const TreeClimb::SMove move = Climb.Put(SelectedLimb, Shown[SelectedLimb], zone);
    MoveLimbs(move.Outcome == TreeClimb::EOutcome::Refused ? ReturnRate : MoveRate);
    switch (move.Outcome)
    {
    case TreeClimb::EOutcome::Holds:
        PlaySound(L"B33MG_Fiksatciya_tochki_opory");
        break;
    case TreeClimb::EOutcome::Breaks:
        RunAction(L"a_broken_B33MG");
        BreakingZone = zone;
        break;
    case TreeClimb::EOutcome::Refused:
        PlaySound(L"B33MG_Rope");
        if (move.TooShort.any())
        {
            RunAction(kvt::Format(L"a_short_B33MG_%i", std::countr_zero(move.TooShort.to_ulong()) + 1)); // the first
        }
        else if (move.Fault != TreeClimb::EFault::None || kvtmath::Distance2D(Hand.Place(), Hand.Home()) > FingerReach)
        {
            RunAction(kvt::Format(L"a_refused_B33MG_%i", int(move.Fault)));
        }
        break;
    }
}

// ---- The picture

void CLevel_33_MG::PlaceTree() const
{
    std::array<float, TreeClimb::ZoneCount> fallen;
    for (int i = 0; i < TreeClimb::ZoneCount; i++)
    {
        fallen[i] = i == BreakingZone ? EaseCos(Moving.T()) : float(Climb.GetZone(i).Broken);
    }
    Tree.Place(Height, fallen);
}

// Whoever holds on to a branch at the upper edge, or beyond it, hangs from there into the view.
void CLevel_33_MG::PlaceClimber() const
{
    TreeClimb::Pose seen = Shown;
    for (int i = 0; i < std::ssize(Limbs); i++)
    {
        seen[i].z = std::min(seen[i].z - Height, HighestInView);
        PlaceAll(seen[i], Limbs[i].Object, Limbs[i].HitMesh);
    }
    for (int i = 0; i < std::ssize(Links); i++)
    {
        const TreeClimb::SLink& link = TreeClimb::Links[i];
        const Vec3 drawn = link.GetSpan(Climb.GetStartPose());
        const float stretch = link.GetLength(seen) / std::max(link.GetLength(Climb.GetStartPose()), 1.f);
        if (Links[i].Object)
        {
            Links[i].SetPosition3D(seen[link.AnchorLimb]);
            Links[i].SetAngleAxisY(kvtmath::SignedAngle2D(drawn, link.GetSpan(seen)));
            Links[i].Object->SetScale(std::abs(drawn.x) > std::abs(drawn.z) ? Vec3{stretch, 1, 1}
                                                                            : Vec3{1, 1, stretch});
        }
    }
}

void CLevel_33_MG::DrawPieces(const Anchor&)
{
    Tree.Render(FindValue(Cut));
    RenderClimber();
}

// A limb that may not be where it is turns red, with its two sides of the rope.
void CLevel_33_MG::RenderClimber() const
{
    const bool isBlocked = Hand.Holds() ? IsRefused : BreakingZone != None;
    const auto render = [isBlocked](const auto& piece, bool isMoved) {
        piece.Render();
        if (isBlocked && isMoved && piece.Object)
        {
            piece.Object->RenderColor(1, 0, 0, 1);
        }
    };
    for (int i = 0; i < std::ssize(Links); i++)
    {
        render(Links[i], TreeClimb::Links[i].Holds(SelectedLimb));
    }
    for (int i = 0; i < std::ssize(Limbs); i++)
    {
        if (i != SelectedLimb)
        {
            Limbs[i].SPiece::Render();
        }
    }
    if (SelectedLimb != None)
    {
        render(Limbs[SelectedLimb], true);
    }
}
