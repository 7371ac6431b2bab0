#include "Levels/3-HideAndSeek/Level_21_MG.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Scene.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_21_MG> Joins{L"Back_21_MG.xml"};

constexpr auto Active = L"active_b21_mg";
constexpr auto Taken = L"vzyal_odejda_B21MG"; // Father's things; active: they are on show, done: she has them
constexpr auto ShowsFathers = L"a_open_find_odej%d_b21mg"; // in this column
constexpr auto TopsAnchor = L"S_Perekladina1", OthersAnchor = L"S_Perekladina2TenSG";

constexpr float ViewHeight = 800;
constexpr float MoveRate = 1, ArrangeRate = 2; // in a second
constexpr float Drags = 20;                    // farther than a hand shakes in a click
constexpr CarryRule Pegs{.Threshold = 2, .Shift = {-30, 0, 30}};

}

CLevel_21_MG::CLevel_21_MG() : Hand(Pegs) {}

int CLevel_21_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { RequestReset(); }}});
}

void CLevel_21_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildGarments();
    SetCustomRender(TopsAnchor, 1);
    SetCustomRender(OthersAnchor, 1);
    if (FindValue(Active) == ZoneDone)
    {
        StartSolved();
    }
}

void CLevel_21_MG::StartSolved()
{
    Rail.ArrangeByOwner();
    HangAll(EState::Done);
    if (const int taken = FindValue(Taken); taken != ZoneActive && taken != ZoneDone)
    {
        RunAction(L"a_del_mouse_B21MG");
        RunAction(kvt::Format(ShowsFathers, Rail.FathersColumn()));
    }
}

// Each garment sets out from where it is just now, also in hand or in the middle of a swap.
void CLevel_21_MG::Skip()
{
    if (State == EState::Arranging || State == EState::Done)
    {
        return;
    }
    Hand.Reset();
    Selected = Target = None;
    State = EState::Arranging;
    Rail.ArrangeByOwner();
    for (int i = 0; i < Washing::Count; i++)
    {
        Garments[i].Way.Start(Garments[i].GetPositionXZ(), HomeOf(i), ArrangeRate);
    }
}

void CLevel_21_MG::RequestReset()
{
    Play(L"B21MG_Reset");
    ResetWanted = true;
}

void CLevel_21_MG::ResetGarments()
{
    Rail = {};
    Hand.Reset();
    ResetWanted = false;
    HangAll(EState::Idle);
}

void CLevel_21_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (State != EState::Done)
    {
        Step(dt, Pointer(*this, cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

// What flies goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_21_MG::Step(float dt, const Pointer& pointer)
{
    if (State != EState::Idle && State != EState::Dragging)
    {
        UpdateFlights(Hurry(dt, pointer));
    }
    else if (ResetWanted)
    {
        ResetGarments();
    }
    else if (State == EState::Dragging)
    {
        UpdateDrag(pointer);
    }
    if (State == EState::Idle)
    {
        UpdateHover(pointer);
    }
}

// ---- In hand

void CLevel_21_MG::UpdateHover(const Pointer& pointer)
{
    Selected = PickNearest(Garments, pointer);
    if (Selected != None && pointer.OfferPress(L"cur_click"))
    {
        Play(L"B21MG_Berem");
        Other = None;
        Hand.Take(HomeOf(Selected), pointer);
        State = EState::Dragging;
    }
}

// Who drags another garment while one hangs on her pointer means the other.
void CLevel_21_MG::TakeOther(const Pointer& pointer)
{
    if (pointer.Pressed)
    {
        Other = PickNearest(Garments, pointer, [this](int garment) { return garment != Selected; });
        OtherPressedAt = pointer.At;
    }
    if (Other == None || !pointer.Down || kvtmath::Distance2D(pointer.At, OtherPressedAt) <= Drags)
    {
        return;
    }
    Play(L"B21MG_Berem");
    Garments[Selected].SetPosition3D(HomeOf(Selected));
    Selected = std::exchange(Other, None);
    Pointer press = pointer;
    press.At = OtherPressedAt;
    Hand.Take(HomeOf(Selected), press);
}

void CLevel_21_MG::UpdateDrag(const Pointer& pointer)
{
    if (Hand.Hangs())
    {
        TakeOther(pointer);
    }
    const bool tapped = Hand.Hangs() && pointer.Finger;
    const CarryEvent event = Hand.Step(pointer);
    Garments[Selected].SetPosition3D(Hand.Place());
    if (event == CarryEvent::Drop)
    {
        DropGarment(pointer, tapped);
    }
    else if (event == CarryEvent::Cancel)
    {
        GiveBack();
    }
}

void CLevel_21_MG::DropGarment(const Pointer& pointer, bool tapped)
{
    Target = FindTarget(pointer);
    if (Target != None)
    {
        Play(L"B21MG_Menyaem");
        Rail.Swap(Selected, Target);
        Send(Selected, HomeOf(Selected));
        Send(Target, HomeOf(Target));
        State = EState::Swapping;
        return;
    }
    GiveBack();
    if (tapped && State == EState::Returning)
    {
        Send(Selected, pointer.At);
        State = EState::Detour;
    }
}

int CLevel_21_MG::FindTarget(const Pointer& pointer) const
{
    for (int i = 0; i < Washing::Count; i++)
    {
        const kvtgame::CTriangleObject3D* mesh = Garments[i].HitMesh;
        const bool fits = i != Selected && Washing::KindOf(i) == Washing::KindOf(Selected);
        if (fits && (Hit(*this, mesh, Hand.Place()) || pointer.Over(mesh)))
        {
            return i;
        }
    }
    return None;
}

void CLevel_21_MG::GiveBack()
{
    Play(L"B21MG_Otpuskaem");
    if (kvtmath::Distance2D(Hand.Place(), Hand.Home()) <= Pegs.Threshold)
    {
        return HangAll(EState::Idle);
    }
    Send(Selected, HomeOf(Selected));
    State = EState::Returning;
}

// ---- On their way

// A garment keeps its own height in every column.
Vec3 CLevel_21_MG::HomeOf(int garment) const
{
    const int firstInColumn = Washing::KindOf(garment) * Washing::Columns + Rail.ColumnOf(garment) - 1;
    return {Garments[firstInColumn].First.x, 0, Garments[garment].First.z};
}

void CLevel_21_MG::Send(int garment, const Vec3& to)
{
    Garments[garment].Way.Start(Garments[garment].GetPositionXZ(), to, MoveRate, Path::Eased);
}

void CLevel_21_MG::HangAll(EState next)
{
    for (int i = 0; i < Washing::Count; i++)
    {
        Garments[i].Way = {};
        Garments[i].SetPosition3D(HomeOf(i));
    }
    Selected = Target = None;
    State = next;
}

// All that fly together take the same time.
void CLevel_21_MG::UpdateFlights(float dt)
{
    bool arrived = false;
    for (SGarment& garment : Garments)
    {
        if (garment.Way.Running())
        {
            arrived = garment.Way.Step(dt);
            garment.SetPosition3D(garment.Way.Place());
        }
    }
    if (arrived)
    {
        Arrive();
    }
}

void CLevel_21_MG::Arrive()
{
    if (State == EState::Detour)
    {
        Send(Selected, HomeOf(Selected));
        State = EState::Returning;
    }
    else if (State == EState::Arranging)
    {
        HangAll(EState::Done);
        RunAction(kvt::Format(ShowsFathers, Rail.FathersColumn()));
    }
    else
    {
        HangAll(EState::Idle);
        CheckWin();
    }
}

void CLevel_21_MG::CheckWin()
{
    if (Rail.IsSorted())
    {
        State = EState::Done;
        RunAction(kvt::Format(ShowsFathers, Rail.FathersColumn()));
        RunAction(L"a_win_mg_b21_mg");
    }
}

// ---- Drawing

void CLevel_21_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, TopsAnchor))
    {
        RenderHanging(true);
    }
    else if (kvt::EqualNoCase(entry.NameModel, OthersAnchor))
    {
        RenderHanging(false);
        RenderSelected(Selected);
        RenderSelected(Target);
    }
}
