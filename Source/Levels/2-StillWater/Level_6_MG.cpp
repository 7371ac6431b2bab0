/*
 * Runs the bridge puzzle: it takes timbers from the cart or the nodes, carries them and lays them
 * in the gaps. Site holds which timber lies where; Lit, the flights and the blends only show it.
 * So each change of Site is followed by ShowReach, and SendHome reads from Site where a timber
 * belongs. Step handles the pointer, StepAlways moves and fades everything, and DrawPieces splits
 * the timbers into those at rest and those on the move.
 */
#include "Levels/2-StillWater/Level_6_MG.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_6_MG> Joins{L"Back_6_MG.xml"};

constexpr auto LowAnchor = L"S_MGPanel", HighAnchor = L"S_PathPoint03";

// The second place, for example, has mesh TM_B6mgPathPlace02 but line S_PathLine07.
constexpr int PathLines[BridgeSite::PlaceCount] = {1, 7, 8, 9, 10, 2, 3, 6, 5, 4, 11}; // in their names, by place

}

CLevel_6_MG::CLevel_6_MG()
    : CLevelPuzzle({{LowAnchor}, {HighAnchor}}, {.Id = L"B6_MG",
                                                 .Active = L"B6_MG_is_active",
                                                 .ResetSound = L"B6MG_Doski_na_mini_igru",
                                                 .SkipSound = L"B6MG_Skip",
                                                 .WinLists = {L"B6_MG_complete"},
                                                 .WinsAfterSkip = true,
                                                 .SkipName = L"B6_MG_skip"})
{}

void CLevel_6_MG::Start()
{
    BuildBridge();
    // The base class must be asked by name: the override here would only answer Shown itself.
    Shown = CLevelPuzzle::IsActive();
}

void CLevel_6_MG::Event(Str name)
{
    RunEvent(name, RunType::Run, {{L"B6_MG_start", [this] { Shown = true; }}});
}

void CLevel_6_MG::BuildBridge()
{
    for (int i = 0; i < BridgeSite::PlaceCount; i++)
    {
        Nodes[i] = {Mesh(*this, L"TM_B6mgPathPlace%.2d", i + 1), {Model(*this, L"S_PathLine%.2d", PathLines[i])}};
    }
    const BridgeSite start;
    for (int i = 0; i < BridgeSite::TimberCount; i++)
    {
        STimber& timber = Timbers[i] = {};
        timber.Object = Model(*this, L"S_B6mgTimber%.2d", i + 1);
        timber.Slot = Mesh(*this, L"T_B6mgTimber%.2dPanel", i + 1);
        timber.SlotShadow = {Model(*this, L"S_B6mgTimber%.2dsdw", i + 1)};
        if (const int spot = start.FindNode(i); spot != None)
        {
            // A timber that lies out there from the start brings its own mesh for that node, which
            // has no path line. This must come after the loop over the places, which would
            // overwrite it.
            Nodes[spot] = {Mesh(*this, L"T_B6mgTimber%.2dFind", i + 1), {}};
            // Dark from the first frame, instead of fading into it.
            timber.LooseBlend = 1;
        }
    }
    Rearrange(start);
    // Rearrange has started flights to the opening places; they are ended here, so that nobody
    // sees them.
    std::ranges::for_each(Timbers, &STimber::Arrive);
}

// All timbers fly to where they lie there, also the one in her hand. It is heard that the gaps light up anew.
void CLevel_6_MG::Rearrange(const BridgeSite& site)
{
    Site = site;
    Hand.Reset();
    Carried = None;
    // With nothing lit, ShowReach takes every node that Site lights for a new one.
    Lit = {};
    for (int timber = 0; timber < BridgeSite::TimberCount; timber++)
    {
        SendHome(timber);
    }
    ShowReach();
}

void CLevel_6_MG::SendHome(int timber)
{
    const int node = Site.FindNode(timber);
    Timbers[timber].SendTo(node == None ? Timbers[timber].Slot : Nodes[node].HitMesh);
}

void CLevel_6_MG::ShowReach()
{
    // Only newly lit nodes are heard. If nodes 1 and 2 were lit and now 2 and 3 are, node 3 gives
    // the sound; if some just go dark, it stays quiet.
    const BridgeSite::Nodes before = std::exchange(Lit, Site.FindLit());
    if ((Lit & ~before).any())
    {
        PlaySound(L"B6MG_Sozdaem_mostik");
    }
}

// What flies home never keeps her waiting: her hand is free as soon as a timber is let go.
void CLevel_6_MG::Step(float, const Pointer& pointer)
{
    if (pointer)
    {
        Carried == None ? TakeTimber(pointer) : CarryTimber(pointer);
    }
}

void CLevel_6_MG::StepAlways(float dt)
{
    for (int i = 0; i < BridgeSite::TimberCount; i++)
    {
        const int node = Site.FindNode(i);
        // Loose is a timber on a node that is not lit. The carried one is either lifted or pulses,
        // never both.
        Timbers[i].Update(dt, node != None && !Lit[node], i == Carried && !Tapped, i == Carried && Tapped);
    }
    for (int i = 0; i < BridgeSite::PlaceCount; i++)
    {
        // At a rate of 5 a line fades in or out within 0.2 seconds; once the puzzle is over, all
        // fade out.
        Approach(Nodes[i].LitBlend, Lit[i] && !IsOver(), BlendRate * dt);
    }
}

void CLevel_6_MG::TakeTimber(const Pointer& pointer)
{
    const int timber = PickTimber(pointer);
    if (timber == None || !pointer.OfferPress(L"cur_vzat"))
    {
        return;
    }
    if (const int node = Site.FindNode(timber); node != None)
    {
        // Site must let go of it first: nodes that were reached only by way of this timber then go
        // dark while it is carried.
        Site.Clear(node);
        ShowReach();
    }
    PlaySound(L"B6MG_Berem_dosku");
    Carried = timber;
    Tapped = false;
    // It may still be flying home. Without this the flight would go on and pull it out of her
    // hand.
    Timbers[timber].Move = {};
    Timbers[timber].Lift = 1; // at once: a click alone must show that she holds it
    Hand.Take(Timbers[timber].Place, pointer);
}

// The cart comes first; of the nodes only the first lit one under the pointer counts, even when it is empty.
int CLevel_6_MG::PickTimber(const Pointer& pointer) const
{
    for (int i = 0; i < BridgeSite::TimberCount; i++)
    {
        // The slot is tested, not the timber: one that is still on its way to the cart can be
        // taken there already.
        if (Site.FindNode(i) == None && pointer.Over(Timbers[i].Slot))
        {
            return i;
        }
    }
    for (int node = 0; node < BridgeSite::NodeCount; node++)
    {
        // A timber on a node that is not lit cannot be taken.
        if (Lit[node] && pointer.Over(Nodes[node].HitMesh))
        {
            return Site.GetTimber(node);
        }
    }
    return None;
}

void CLevel_6_MG::CarryTimber(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    // True also in the very step of the second tap. Otherwise that step would put the timber under
    // the finger, and it would fly from there instead of from where it lay.
    Tapped = pointer.Finger && !Hand.Dragged() && (Hand.Hangs() || event == CarryEvent::Drop);
    if (Hand.Holds() && !Hand.Hangs() && !Hand.Dragged()) // it is not yet clear what the press means
    {
        return;
    }
    STimber& timber = Timbers[Carried];
    // Found before the drop, since the timber also turns to fit the gap it is held over.
    const int place = FindFreePlace(Hand.Place());
    if (!Tapped)
    {
        timber.Place = Hand.Place();
        timber.TurnLike(place == None ? nullptr : Nodes[place].HitMesh);
    }
    if (event == CarryEvent::Drop)
    {
        DropTimber(place);
    }
}

int CLevel_6_MG::FindFreePlace(const Vec3& at) const
{
    for (int place = 0; place < BridgeSite::PlaceCount; place++)
    {
        // If gaps overlap, the first free one counts. Nodes past PlaceCount are not searched, so
        // nothing can be laid there.
        if (Hit(*this, Nodes[place].HitMesh, at) && Site.IsFree(place))
        {
            return place;
        }
    }
    return None;
}

// What is not laid goes to the cart, wherever it came from.
void CLevel_6_MG::DropTimber(int place)
{
    const int timber = std::exchange(Carried, None);
    if (place != None && !Site.Lay(timber, place))
    {
        // A gap that refuses the timber shows it in red for a second, while the timber itself is
        // already flying to the cart.
        Timbers[timber].RejectedBy = Nodes[place].HitMesh;
        Timbers[timber].RejectTime = 1;
    }
    SendHome(timber);
    ShowReach();
}

void CLevel_6_MG::DrawPieces(const Anchor& anchor)
{
    if (anchor.Is(LowAnchor))
    {
        // Called even while the puzzle is not shown, for the stranded timbers are part of the
        // scene.
        RenderResting();
    }
    else if (Shown)
    {
        RenderMoving();
    }
}

void CLevel_6_MG::RenderResting() const
{
    for (int place = 0; Shown && place < BridgeSite::PlaceCount; place++)
    {
        // The blend is asked, not Lit, so that a line which has just gone dark can still fade out.
        if (Site.GetTimber(place) == None && Nodes[place].LitBlend > 0)
        {
            Nodes[place].PathLine.SetAlpha(Nodes[place].LitBlend);
            Nodes[place].PathLine.Render();
        }
    }
    for (int i = 0; i < BridgeSite::TimberCount; i++)
    {
        const bool onCart = Site.FindNode(i) == None;
        // The carried timber and those that fly or turn are left to RenderMoving. Each timber thus
        // appears in one of the two passes.
        if (i == Carried || !Timbers[i].Rests() || (onCart && !Shown))
        {
            continue;
        }
        if (onCart)
        {
            Timbers[i].SlotShadow.Render();
        }
        Timbers[i].Render();
    }
}

// Over the posts.
void CLevel_6_MG::RenderMoving() const
{
    for (int i = 0; i < BridgeSite::TimberCount; i++)
    {
        if (i != Carried && !Timbers[i].Rests())
        {
            Timbers[i].Render();
        }
    }
    // Last, so that it covers the timbers that fly home.
    if (Carried != None)
    {
        Timbers[Carried].Render();
    }
}
