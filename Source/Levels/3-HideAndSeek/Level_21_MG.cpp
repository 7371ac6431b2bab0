#include "Levels/3-HideAndSeek/Level_21_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_21_MG> Joins{L"Back_21_MG.xml"};

constexpr auto Taken = L"vzyal_odejda_B21MG"; // Father's things; active: they are on show, done: she has them
constexpr auto ShowsFathers = L"a_open_find_odej%d_b21mg"; // in this column
constexpr auto TopsAnchor = L"S_Perekladina1", OthersAnchor = L"S_Perekladina2TenSG";

constexpr float MoveRate = 1, ArrangeRate = 2; // in a second
constexpr CarryRule Pegs{.Threshold = 2, .Shift = {-30, 0, 30}};

}

CLevel_21_MG::CLevel_21_MG()
    : CLevelPuzzle({{TopsAnchor}, {OthersAnchor}}, {.Active = L"active_b21_mg",
                                                    .ResetSound = L"B21MG_Reset",
                                                    .ResetWaits = true,
                                                    .WinLists = {L"a_win_mg_b21_mg"},
                                                    .ViewHeight = 800}),
      Hand(Pegs)
{}

void CLevel_21_MG::Start()
{
    BuildGarments();
    Rail = {};
    Hand.Reset();
    Selected = None;
    FathersShown = false;
    if (IsDone())
    {
        StartSolved();
    }
}

void CLevel_21_MG::StartSolved()
{
    Rail.ArrangeByOwner();
    for (int i = 0; i < Washing::Count; i++)
    {
        Garments[i].Put(HomeOf(i));
    }
    FathersShown = true;
    if (const int taken = FindValue(Taken); taken != ZoneActive && taken != ZoneDone)
    {
        RunAction(L"a_del_mouse_B21MG");
        ShowFathers();
    }
}

void CLevel_21_MG::ShowFathers()
{
    FathersShown = true;
    Selected = None;
    ShowInGarden();
    RunAction(kvt::Format(ShowsFathers, Rail.FathersColumn()));
}

// What the others have hung up there is seen from the garden too, in the order that she has given it.
void CLevel_21_MG::ShowInGarden() const
{
    CBaseEpisod* episode = GetEpisod();
    for (int hat = 0; episode && hat < Washing::Columns; hat++)
    {
        if (!Washing::IsFathers(hat))
        {
            const std::wstring hung = kvt::Format(L"S_Hung%d%d", Washing::OwnerOf(hat), Rail.ColumnOf(hat));
            episode->SetObjectVisibleIn(L"Back_23.xml", {}, hung, 1, L"0.0");
        }
    }
    CurrentLogic().SetLogicValue(L"find", L"B23Hung", ZoneDone);
}

void CLevel_21_MG::Skip()
{
    Hand.Reset();
    Selected = None;
    Rail.ArrangeByOwner();
    for (int i = 0; i < Washing::Count; i++)
    {
        Garments[i].FlyTo(HomeOf(i), ArrangeRate);
    }
}

// What a finger has tapped somewhere in vain goes there first, and then home.
bool CLevel_21_MG::Move(float dt)
{
    const bool flies = FlyAll(Garments, dt, [this](const SGarment& garment) {
        const int i = int(&garment - Garments.data());
        if (kvtmath::Distance2D(garment.GetPlace(), HomeOf(i)) > 0)
        {
            SendHome(i);
        }
    });
    if (!flies && IsOver() && !FathersShown)
    {
        ShowFathers();
    }
    return flies;
}

// ---- In hand

void CLevel_21_MG::Step(float /*dt*/, const Pointer& pointer)
{
    Hand.Holds() ? UpdateCarry(pointer) : Reach(pointer);
}

void CLevel_21_MG::Reach(const Pointer& pointer)
{
    Selected = PickNearest(Garments, pointer);
    if (Selected != None && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B21MG_Berem");
        Hand.Take(HomeOf(Selected), pointer);
    }
}

void CLevel_21_MG::UpdateCarry(const Pointer& pointer)
{
    const bool tapped = Hand.Hangs() && pointer.Finger;
    const CarryEvent event = Hand.Step(pointer);
    Garments[Selected].Put(Hand.Place());
    if (event == CarryEvent::Drop)
    {
        Drop(pointer, tapped);
    }
    else if (event == CarryEvent::Cancel)
    {
        PlaySound(L"B21MG_Otpuskaem");
        SendHome(Selected);
    }
}

void CLevel_21_MG::Drop(const Pointer& pointer, bool tapped)
{
    if (const int target = FindTarget(pointer); target != None)
    {
        PlaySound(L"B21MG_Menyaem");
        Rail.Swap(Selected, target);
        if (!Rail.IsSorted() && (Rail.IsWhole(Rail.ColumnOf(Selected)) || Rail.IsWhole(Rail.ColumnOf(target))))
        {
            Comment(*this, L"whole");
        }
        SendHome(target);
        SendHome(Selected);
        return;
    }
    PlaySound(L"B21MG_Otpuskaem");
    const bool isAway = kvtmath::Distance2D(Hand.Place(), Hand.Home()) > Pegs.Threshold;
    if (tapped && isAway)
    {
        Garments[Selected].FlyTo(pointer.At, MoveRate, 0, Path::Eased);
    }
    else
    {
        SendHome(Selected);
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

// A garment keeps its own height in every column.
Vec3 CLevel_21_MG::HomeOf(int garment) const
{
    const int firstInColumn = Washing::KindOf(garment) * Washing::Columns + Rail.ColumnOf(garment) - 1;
    return {Garments[firstInColumn].GetHome().x, 0, Garments[garment].GetHome().z};
}

void CLevel_21_MG::SendHome(int garment)
{
    SGarment& sent = Garments[garment];
    const Vec3 home = HomeOf(garment);
    kvtmath::Distance2D(sent.GetPlace(), home) <= Pegs.Threshold ? sent.Put(home)
                                                                 : sent.FlyTo(home, MoveRate, 0, Path::Eased);
}

// ---- Its picture

void CLevel_21_MG::DrawPieces(const Anchor& anchor)
{
    DrawHanging(anchor.Is(TopsAnchor));
    if (!anchor.Is(OthersAnchor))
    {
        return;
    }
    for (int i = 0; i < Washing::Count; i++)
    {
        if (IsAloft(i) && i != Selected)
        {
            DrawPlain(i);
        }
    }
    if (Selected != None)
    {
        Garments[Selected].IsFlying() ? DrawPlain(Selected) : DrawTouched(Selected);
    }
}
