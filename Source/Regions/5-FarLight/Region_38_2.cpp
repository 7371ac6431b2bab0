#include "Regions/5-FarLight/Region_38_2.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_38_2> Joins{L"Back_38_reg_2.xml"};

struct STrack
{
    std::string_view Ways;
    int Start, Goal;
};

// Ferry, moon, keeper, whale: each can rest in every hole through which its slot runs. The whale is at home from the
// start: one who is right must be troubled for the others.
constexpr STrack Tracks[] = {{"DDLLUL", 0, 6}, {"DDDL", 0, 4}, {"DDR", 0, 1}, {"R", 1, 1}};

constexpr int Keeper = 2, Whale = 3;
constexpr int Bed = 0, RowingBoat = 3; // stops of the keeper
constexpr int Indoors = 0;             // a stop of the whale

// What is clicked comes along as well, until the next click.
constexpr CarryRule Sliding{.Threshold = 5, .DropPhase = Mouse::Pressed, .Cancel = CarryRule::No};

constexpr float SnapRate = 4, SkipRate = 2; // in a second
constexpr float SkipHop = 1.5f;
constexpr float NudgeRate = 5, NudgeWidth = 7; // in a second; how far he gives way who is run into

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
    Bumped = nullptr;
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
    std::vector<Vec3> others;
    for (const SPathToken& token : Tokens)
    {
        if (&token != Held)
        {
            others.push_back(token.Slot.GetPlace());
        }
    }
    if (!pointer.Gone)
    {
        const Vec3 wanted = Hand.Place();
        Held->Slot.Pull(wanted, others); // a quick hand moves and lets go in one frame
        Held->Put(Held->Slot.GetPlace());
        Bump(wanted);
    }
    if (!Hand.Holds())
    {
        Held->Slot.Settle(others);
        Held->FlyTo(Held->Slot.GetPlace(), SnapRate);
        if (Tokens.size() == std::size(Tracks))
        {
            Answer();
        }
        Held = nullptr;
    }
}

// Whoever is in the way says so, once for each time that she runs into him.
void CRegion_38_2::Bump(const Vec3& wanted)
{
    const Vec3& place = Held->Slot.GetPlace();
    const auto stopsHer = [&](const SPathToken& token) {
        const Vec3 way = token.Slot.GetPlace() - place;
        const float pull = ((wanted.x - place.x) * way.x + (wanted.z - place.z) * way.z) / TokenSlot::Width;
        return &token != Held && kvtmath::Distance2D(way, {}) < TokenSlot::Width + 1 && pull > TokenSlot::Width / 4;
    };
    const auto found = std::ranges::find_if(Tokens, stopsHer);
    SPathToken* other = found == Tokens.end() ? nullptr : &*found;
    if (other && other != Bumped)
    {
        other->Nudge.Start(NudgeRate);
        other->Pushed = (other->Slot.GetPlace() - place) * (NudgeWidth / TokenSlot::Width);
        PlaySound(L"MG_Stuk");
        Comment(*this, L"bump");
    }
    Bumped = other;
}

// Whoever makes room may lie anywhere. Only when all others are at home is the keeper's stop an answer.
void CRegion_38_2::Answer()
{
    const bool othersAtHome = std::ranges::all_of(Tokens, [this](const SPathToken& token) {
        return &token == &Tokens[Keeper] || token.Slot.GetNode() == token.Goal;
    });
    const int keeper = Tokens[Keeper].Slot.GetNode();
    if (Held == &Tokens[Whale] && Held->Slot.GetNode() == Indoors)
    {
        Comment(*this, L"whale");
    }
    else if (Held != &Tokens[Keeper])
    {
        return; // whoever made room for the others has not been sent there as an answer
    }
    else if (othersAtHome && keeper == RowingBoat)
    {
        Comment(*this, L"wrong");
    }
    else if (othersAtHome && keeper == Bed)
    {
        Comment(*this, L"asleep");
    }
}

void CRegion_38_2::StepAlways(float dt)
{
    for (SPathToken& token : Tokens)
    {
        if (token.Nudge.Running() && !token.IsFlying())
        {
            const bool ends = token.Nudge.Step(dt);
            const float push = ends ? 0 : std::sin(std::numbers::pi_v<float> * token.Nudge.T());
            token.Put(token.Slot.GetPlace() + token.Pushed * push);
        }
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
