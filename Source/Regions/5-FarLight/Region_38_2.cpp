#include "Regions/5-FarLight/Region_38_2.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_38_2> Joins{L"Back_38_reg_2.xml"};

struct STrack
{
    std::string_view Ways;
    int Start, Goal;
};

constexpr STrack Tracks[] = {{"RDDL", 1, 4}, {"DD", 0, 2}, {"LDDR", 1, 2}}; // ferry, moon, keeper

constexpr int Bed = 1, RowingBoat = 4; // nodes of the keeper

// What is clicked comes along as well, until the next click.
constexpr CarryRule Sliding{.Threshold = 5, .DropPhase = Mouse::Pressed, .Cancel = CarryRule::No};

constexpr float SnapRate = 4, SkipRate = 2; // in a second
constexpr float SkipHop = 1.5f;

// None if the set is missing or too short.
std::vector<Vec3> LoadNodes(int number, int count)
{
    const auto points = OwnPoints(L"Back_38_reg_2.KVTP", kvt::Format(L"P_Put_%d", number));
    std::vector<Vec3> nodes;
    for (int i = 0; points && points->GetCountPoint() >= count && i < count; i++)
    {
        nodes.push_back(points->GetPoint(i));
    }
    return nodes;
}

}

CRegion_38_2::CRegion_38_2()
    : CRegionPuzzle({{L"Back_38_reg_2_1"}},
                    {.Active = L"active_minigame_B38_reg_2",
                     .ResetSound = L"B38_Reg2_Reset",
                     .WinLists = {L"a_complite_minigame_B38_reg_2", L"a_final_minigame_B38_reg_2"}}),
      Hand(Sliding)
{}

void CRegion_38_2::Start()
{
    Held = nullptr;
    Tokens.clear();
    for (int number = 0; const STrack& track : Tracks)
    {
        auto* model = Model(*this, L"S_Fishka%d", ++number);
        auto* mesh = Mesh(*this, L"T_Fishka%d", number);
        std::vector<Vec3> nodes = LoadNodes(number, int(track.Ways.size()) + 1);
        if (model && mesh && !nodes.empty())
        {
            Tokens.push_back({CFlyingPiece(model, mesh),
                              {std::move(nodes), track.Ways, track.Start},
                              track.Goal,
                              {Model(*this, L"S_Home%d", number)}});
            Tokens.back().Put(Tokens.back().Slot.GetPlace());
        }
    }
}

// The script goes on from there.
void CRegion_38_2::Skip()
{
    Held = nullptr;
    for (SPathToken& token : Tokens)
    {
        token.FlyTo(token.Slot.GetNodePlace(token.Goal), SkipRate, SkipHop);
    }
}

bool CRegion_38_2::Move(float dt)
{
    return FlyAll(Tokens, dt, [this](SPathToken&) {
        if (!IsOver())
        {
            PlaySound(L"B38_Reg2_Peremeschenie_kristallika");
        }
    });
}

bool CRegion_38_2::IsHome(const SPathToken& token) const
{
    return &token != Held && !token.IsFlying() && token.Slot.GetNode() == token.Goal;
}

bool CRegion_38_2::IsSolved() const
{
    return std::ranges::all_of(Tokens, [this](const SPathToken& token) { return IsHome(token); });
}

void CRegion_38_2::Step(float, const Pointer& pointer)
{
    Held ? UpdateDrag(pointer) : Grab(pointer);
}

void CRegion_38_2::Grab(const Pointer& pointer)
{
    for (SPathToken& token : Tokens)
    {
        if (pointer.Over(token.HitMesh) && pointer.OfferPress(L"cur_click"))
        {
            Held = &token;
            Hand.Take(token.Slot.GetPlace(), pointer);
        }
    }
}

void CRegion_38_2::UpdateDrag(const Pointer& pointer)
{
    Hand.Step(pointer);
    if (!pointer.Gone)
    {
        Held->Slot.Pull(Hand.Place()); // a quick hand moves and lets go in one frame
        Held->Put(Held->Slot.GetPlace());
    }
    if (!Hand.Holds())
    {
        Held->Slot.Settle();
        Held->FlyTo(Held->Slot.GetPlace(), SnapRate);
        if (Held == &Tokens.back())
        {
            AnswerKeeper(Held->Slot.GetNode());
        }
        Held = nullptr;
    }
}

void CRegion_38_2::AnswerKeeper(int node)
{
    if (node == RowingBoat)
    {
        Comment(*this, L"wrong");
    }
    else if (node == Bed)
    {
        Comment(*this, L"asleep");
    }
}

void CRegion_38_2::DrawPieces(const Anchor&)
{
    for (const SPathToken& token : Tokens)
    {
        if (IsHome(token))
        {
            token.Light.Render();
        }
    }
    std::ranges::for_each(Tokens, &SPiece::Render);
}
