#include "Levels/4-StormOnLoan/Level_33_MG.h"

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"

#include <cmath>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_33_MG> Joins{L"Back_33_MG.xml"};

constexpr auto Id = L"B33_MG";
constexpr auto Active = L"active_minigame_B33_MG";
constexpr auto Cut = L"push_serp_B33_MG"; // how far the sickle is
constexpr auto CutBegins = L"push_serp_temp_B33_MG";
constexpr auto Anchor = L"A_PuhLetaet_01";

constexpr const wchar_t* LimbNames[] = {L"Hand01", L"Hand02", L"Foot01", L"Foot02"};

constexpr float ViewHeight = 820;
constexpr Vec3 ClimberLift{0, 0, 140}; // it starts so far above its place in the drawing
constexpr float MoveRate = 2, ClimbRate = 1.25f, ReturnRate = 3;
constexpr float FingerReach = 30;
constexpr GlowRule Glow{2, 2, 0.2f};
constexpr float MostPulse = 0.5f;

}

int CLevel_33_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_33_MG::Start()
{
    TapCamera(*this, ViewHeight);
    Tree = COldHundred(*this);
    LoadClimber();
    SetCustomRender(Anchor, 1);
    Over = FindValue(Active) == ZoneDone;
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
    if (Over)
    {
        Climb.GoToTop();
    }
    View = GetRestingView();
    Motions.clear();
    Moving = {};
    Hand.Reset();
    SelectedLimb = None;
    PlaceTree();
    PlaceClimber();
}

void CLevel_33_MG::Reset()
{
    if (Over)
    {
        return;
    }
    if (Climb.GetHeight() > 0)
    {
        Play(L"B33MG_Reset");
    }
    ResetClimber();
}

// The script runs the win list when the picker is at the top.
void CLevel_33_MG::Skip()
{
    if (std::exchange(Over, true))
    {
        return;
    }
    Complete(Id);
    Play(L"B33MG_Skip");
    Climb.GoToTop();
    Hand.Reset();
    SelectedLimb = None;
    Moving = {};
    Motions = {{GetRestingView(), MoveRate}};
}

// ---- A frame

void CLevel_33_MG::UpdateLogic(float dt, Cursor cursor)
{
    const bool beginsCut = FindValue(CutBegins) == ZoneActive;
    Tree.Update(dt, beginsCut);
    if (beginsCut)
    {
        RunAction(L"a_del_serp_B33_MG");
    }
    if (!Motions.empty())
    {
        UpdateMotion(dt);
    }
    else
    {
        const Pointer pointer(*this, Over ? nullptr : cursor);
        Hand.Holds() ? UpdateDrag(dt, pointer) : UpdateHover(dt, pointer);
    }
    PlaceTree();
    PlaceClimber();
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_33_MG::UpdateHover(float dt, const Pointer& pointer)
{
    SelectedLimb = LightNearest(Limbs, pointer, dt, Glow);
    if (SelectedLimb != None && pointer.OfferPress(L"cur_click"))
    {
        Hand.Take(View.Pose[SelectedLimb], pointer);
    }
}

void CLevel_33_MG::UpdateDrag(float dt, const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    View.Pose[SelectedLimb] = Hand.Place();
    if (pointer.Finger)
    {
        TappedFor = Hand.Hangs() ? TappedFor + dt : 0;
        Limbs[SelectedLimb].OverlayAmount = Hand.Hangs() ? PulseGlow(TappedFor, MostPulse) : 0;
    }
    if (event == CarryEvent::Drop)
    {
        DropLimb(pointer.Finger);
    }
    else if (event == CarryEvent::Cancel)
    {
        ReturnLimb();
    }
}

int CLevel_33_MG::FindZoneUnderLimb(bool finger) const
{
    const Vec3& at = View.Pose[SelectedLimb];
    for (int i = 0; i < TreeClimb::ZoneCount; i++)
    {
        const Vec3 off = at - Climb.GetZone(i).Place;
        const bool isOn = finger ? std::max(std::abs(off.x), std::abs(off.z)) < FingerReach
                                 : Hit(*this, Tree.GetZone(i).HitMesh, at - GetLift());
        if (isOn && Climb.HasRoom(i, SelectedLimb))
        {
            return i;
        }
    }
    return None;
}

void CLevel_33_MG::DropLimb(bool finger)
{
    const TreeClimb::EFault fault = Climb.Judge(View.Pose, SelectedLimb);
    const int zone = fault == TreeClimb::EFault::None ? FindZoneUnderLimb(finger) : None;
    if (zone == None)
    {
        Refuse(fault);
        return ReturnLimb();
    }
    const TreeClimb::SMove move = Climb.Put(SelectedLimb, View.Pose[SelectedLimb], zone);
    switch (move.Outcome)
    {
    case TreeClimb::EOutcome::Holds:
        Hold();
        break;
    case TreeClimb::EOutcome::Breaks:
        Play(L"B33MG_Branch");
        Motions = {{GetRestingView(), MoveRate, true, zone}};
        break;
    case TreeClimb::EOutcome::Refused: // it shows why, and comes back by the way it went
        Refuse(move.Fault);
        Motions = {{View, MoveRate, true}, {View, ReturnRate}};
        Motions.front().To.Pose[SelectedLimb] = move.Target[SelectedLimb];
        ReturnLimb();
        break;
    }
}

// The view follows in the same move: once she can grab again, nothing goes off by itself.
void CLevel_33_MG::Hold()
{
    Play(L"B33MG_Fiksatciya_tochki_opory");
    float rate = MoveRate;
    while (Climb.Rise())
    {
        Play(L"B33MG_Podnimaemsya");
        RunAction(kvt::Format(L"a_risen_B33MG_%i", Climb.CountRises()));
        rate = ClimbRate;
    }
    Motions = {{GetRestingView(), rate}};
}

// The script has words for each fault; a limb that was dropped beside the stubs needs none.
void CLevel_33_MG::Refuse(TreeClimb::EFault fault)
{
    Play(L"B33MG_Rope");
    if (fault != TreeClimb::EFault::None)
    {
        RunAction(kvt::Format(L"a_refused_B33MG_%i", int(fault)));
    }
}

void CLevel_33_MG::ReturnLimb()
{
    Motions.push_back({GetRestingView(), ReturnRate});
}

void CLevel_33_MG::UpdateMotion(float dt)
{
    const SMotion motion = Motions.front();
    if (!Moving.Running())
    {
        MotionStart = View;
        Moving.Start({}, {}, motion.Rate);
    }
    if (Moving.Step(dt))
    {
        View = motion.To;
        Motions.pop_front();
        if (Motions.empty() && !Over)
        {
            Settle();
        }
        return;
    }
    const float t = EaseCos(Moving.T());
    View.Height = std::lerp(MotionStart.Height, motion.To.Height, t);
    for (int i = 0; i < std::ssize(Limbs); i++)
    {
        View.Pose[i] = kvtmath::Lerp(MotionStart.Pose[i], motion.To.Pose[i], t);
    }
}

void CLevel_33_MG::Settle()
{
    if (Climb.IsAtTop())
    {
        Over = true;
        Complete(Id);
        RunAction(L"a_win_minigame_B33_MG");
    }
}

// ---- The picture

void CLevel_33_MG::PlaceTree() const
{
    std::array<float, TreeClimb::ZoneCount> fallen;
    for (int i = 0; i < TreeClimb::ZoneCount; i++)
    {
        const bool isBreaking = !Motions.empty() && Motions.front().BreakingZone == i;
        fallen[i] = isBreaking ? (Moving.Running() ? EaseCos(Moving.T()) : 0) : Climb.GetZone(i).Broken;
    }
    Tree.Place(View.Height, fallen);
}

void CLevel_33_MG::PlaceClimber() const
{
    for (int i = 0; i < std::ssize(Limbs); i++)
    {
        PlaceAll(View.Pose[i] - GetLift(), Limbs[i].Object, Limbs[i].HitMesh);
    }
    for (int i = 0; i < std::ssize(Links); i++)
    {
        const TreeClimb::SLink& link = TreeClimb::Links[i];
        const Vec3 drawn = link.GetSpan(Climb.GetStartPose());
        const float stretch = link.GetLength(View.Pose) / std::max(link.GetLength(Climb.GetStartPose()), 1.f);
        if (Links[i].Object)
        {
            Links[i].SetPosition3D(View.Pose[link.AnchorLimb] - GetLift());
            Links[i].SetAngleAxisY(kvtmath::SignedAngle2D(drawn, link.GetSpan(View.Pose)));
            Links[i].Object->SetScale(std::abs(drawn.x) > std::abs(drawn.z) ? Vec3{stretch, 1, 1}
                                                                            : Vec3{1, 1, stretch});
        }
    }
}

void CLevel_33_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        Tree.Render(FindValue(Cut));
        RenderClimber();
    }
}

// A limb that may not be where it is turns red, with its two sides of the rope.
void CLevel_33_MG::RenderClimber() const
{
    const bool isBlocked = Hand.Holds() ? Climb.Judge(View.Pose, SelectedLimb) != TreeClimb::EFault::None
                                        : !Motions.empty() && Motions.front().Red;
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
