#include "Regions/5-FarLight/Region_37_4.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_37_4> Joins{L"Back_37_reg_4.xml"};

// The rooms go counter-clockwise from the top; 4 is the hinge. Only 2 and 6 have an odd number of doors: a way through
// all of them leads from one to the other.
constexpr int RoomCount = 8, FirstRoom = 2, LastRoom = 6, HouseRoom = 0;
constexpr std::pair<int, int> Doors[] = {{0, 1}, {1, 2}, {2, 3}, {3, 4}, {2, 4}, {4, 5}, {5, 6},
                                         {4, 6}, {1, 4}, {4, 7}, {1, 7}, {7, 6}, {0, 7}};
constexpr int NarrowDoors[] = {0, 1, 9, 11};      // so drawn
constexpr float WalkRate = 7, SqueezeRate = 3.5f; // to a door, or from there
constexpr float CarryRate = 2.5f, CarryHop = 1;   // back to the first room

int FindDoor(int a, int b)
{
    return kvt::IndexIf(Doors,
                        [&](const auto& door) { return std::minmax(door.first, door.second) == std::minmax(a, b); });
}

}

CRegion_37_4::CRegion_37_4()
    : CRegionPuzzle(
          {{L"S_Traektoriya"}},
          {.ResetSound = L"B37_Reset", .WinLists = {L"a_complite_minigame_B37_reg_4", L"a_final_minigame_B37_reg_4"}}),
      Scallop(RoomCount, Doors,
              {.Point = L"S_Tochka%d",
               .Mesh = L"T_Tochka%d",
               .Line = L"S_Liniya%d",
               .ClickSound = L"B37_Vydelyaem_tochku_ili_provodim_liniyu%d",
               .StuckSound = L"B37_Error",
               .Begin = FirstRoom})
{
    Scallop.CloseAfter(HouseRoom, NarrowDoors);
}

void CRegion_37_4::Start()
{
    Scallop.Start(*this);
    CrabInHouse = {Model(*this, L"S_CrabInHouse")};
    House = {Model(*this, L"S_House")};
    OldShell = {Model(*this, L"S_OldShell")};
    Crab = CFlyingPiece(Model(*this, L"S_Chalk"), nullptr, {CrabInHouse.Object});
    Room = FirstRoom;
    Crab.Put(GetRoomPlace(Room));
    InDoor = HasMoved = false;
}

kvtmath::Vec3 CRegion_37_4::GetRoomPlace(int room) const
{
    return PlaceOf(GetStaticObject(kvt::Format(L"S_Tochka%d", room + 1)));
}

void CRegion_37_4::Step(float /*dt*/, const Pointer& pointer)
{
    const int behindNarrow = Scallop.FindClosed(pointer), behindShut = FindBehindShut(pointer);
    Scallop.Step(pointer);
    if (Scallop.IsStuck())
    {
        Comment(*this, Scallop.EndsAtClosed() ? L"chimney" : L"wrong");
    }
    if (behindNarrow != None && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B37_Squeeze");
        Send(behindNarrow, Room, SqueezeRate); // as far as the chimney lets it
        Comment(*this, L"narrow");
    }
    if (behindShut != None && pointer.Pressed)
    {
        PlaySound(L"B37_Wedge"); // it knocks, and nobody opens
        Send(behindShut, Room, SqueezeRate);
    }
}

// The room next to the crab's that is under the pointer, if it has shut the door to it.
int CRegion_37_4::FindBehindShut(const Pointer& pointer) const
{
    const int room = Scallop.FindPointUnder(pointer);
    return Scallop.IsDrawn(FindDoor(Scallop.GetEnd(), room)) ? room : None;
}

// Through the door between its room and that one. It ends in the room, which is either of them.
void CRegion_37_4::Send(int to, int room, float rate)
{
    const int door = FindDoor(Room, to);
    Crab.Put(GetRoomPlace(Room));
    Room = room;
    InDoor = door != None;
    Rate = rate;
    InDoor ? Crab.FlyTo(PlaceOf(GetStaticObject(kvt::Format(L"S_Liniya%d", door + 1))), Rate)
           : Crab.FlyTo(GetRoomPlace(Room), CarryRate, CarryHop);
}

void CRegion_37_4::StepAlways(float dt)
{
    const int end = IsOver() ? LastRoom : Scallop.GetEnd(); // a skip may have left it anywhere
    if (end != Room)
    {
        Send(end, end, WalkRate);
    }
    if (Crab.Step(dt) && InDoor)
    {
        InDoor = false;
        Crab.FlyTo(GetRoomPlace(Room), Rate);
    }
    const bool hadMoved =
        std::exchange(HasMoved, Scallop.HasReached(HouseRoom) && (HasMoved || Room != HouseRoom || !Crab.IsFlying()));
    if (HasMoved && !hadMoved && !IsOver())
    {
        PlaySound(L"B37_Wedge"); // three knocks
    }
}

void CRegion_37_4::DrawPieces(const Anchor&)
{
    const float alpha = GetOpenAlpha();
    Scallop.RenderLines(alpha);
    Scallop.RenderPoints(alpha);
    for (const SPiece& piece : {HasMoved ? OldShell : House, HasMoved ? CrabInHouse : SPiece(Crab)})
    {
        piece.SetAlpha(alpha);
        piece.Render();
    }
}
