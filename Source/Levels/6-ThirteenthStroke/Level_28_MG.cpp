#include "Levels/6-ThirteenthStroke/Level_28_MG.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_28_MG> Joins{L"Back_28_MG.xml"};

constexpr auto Solved = L"complete_b28_mg"; // open or ended
constexpr auto LetGoSound = L"B28MG_Perfokartu_otpuskaem";

constexpr Vec3 StartPlaces[] = {{-448, 0, -225}, {-482, 0, 312}, {416, 0, 273}, {383, 0, -193}};
constexpr float SlotReach = 5;   // of a card that is let go from its place on the pins
constexpr float FrameReach = 45; // within it a card seems to lie in a frame; they stand 120 apart
constexpr float FixRate = 2, ReturnRate = 1, SkipRate = 2; // in a second
constexpr Vec3 Shrug{12, 0, 8};                            // of a card that is not taken yet
constexpr float ShrugRate = 8, LongestShrug = 15;
constexpr GlowRule Glow{2, 2, 1};
constexpr int Merit = 13;
constexpr float SecondsForMerit = 40;

// A card whose middle lies within can be seen and taken on every screen: below is the panel.
constexpr float HalfTableWidth = 530, TableTop = 400, TableBottom = -230;

}

CLevel_28_MG::CLevel_28_MG()
    : CLevelPuzzle({{L"S_StarMebel"}}, {.Id = L"B28_MG",
                                        .ResetSound = L"B28MG_Reset",
                                        .ResetWaits = true,
                                        .WinLists = {L"a_win_mg_b28_mg"},
                                        .ViewHeight = 850})
{}

bool CLevel_28_MG::IsActive() const
{
    const int solved = FindValue(Solved);
    return solved != ZoneActive && solved != ZoneDone;
}

// ---- The cards

void CLevel_28_MG::SCard::Render() const
{
    SOverlayPiece::Render();
    InnerShadow.Render();
    Inner.Render();
}

Vec3 CLevel_28_MG::SCard::GetMiddle(const Vec3& place) const
{
    if (!HitMesh)
    {
        return place;
    }
    const kvtmath::AABBox3 box = HitMesh->GetAABBox(kvtgame::ESpace::Own); // about its pivot
    return place + (box.min + box.max) * 0.5f;
}

bool CLevel_28_MG::SCard::IsInView() const
{
    const Vec3 middle = GetMiddle(GetPlace());
    return std::abs(middle.x) < HalfTableWidth && TableBottom < middle.z && middle.z < TableTop;
}

// The drawing has them in their frames.
void CLevel_28_MG::BuildCards()
{
    for (int n = 1; SCard & card : Cards)
    {
        const SPiece shadow{Model(*this, L"S_B28Key0%dInnerSdw", n)}, inner{Model(*this, L"S_B28Key0%dInner", n)};
        card = {CFlyingPiece(Model(*this, L"S_B28Key0%dOuter", n), Mesh(*this, L"T_B28Key0%d", n),
                             {shadow.Object, inner.Object}),
                shadow, inner};
        n++;
    }
}

void CLevel_28_MG::Start()
{
    BuildCards();
    Hand.Reset();
    TappedFor = 0;
    Countdown = SecondsForMerit;
    FixedCards = IsActive() ? 0 : Cards.size();
    for (size_t i = FixedCards; i < Cards.size(); i++)
    {
        Cards[i].Resting = StartPlaces[i];
        Cards[i].Put(StartPlaces[i]);
    }
    RunAction(L"a_b28_mg_begins");
}

// The script runs the win list when the cards have landed.
void CLevel_28_MG::Skip()
{
    Hand.Reset();
    FixedCards = Cards.size();
    for (SCard& card : Cards)
    {
        card.FlyTo(card.GetHome(), SkipRate);
    }
}

// A loose card goes back from wherever it was sent, as from a finger's tap beside its frame.
bool CLevel_28_MG::Move(float dt)
{
    return FlyAll(Cards, dt, [this](SCard& card) {
        if (const float off = kvtmath::Distance2D(card.GetPlace(), card.Resting); IsLoose(card) && off > 0)
        {
            card.FlyTo(card.Resting, off < LongestShrug ? ShrugRate : ReturnRate, 0, Path::Eased);
        }
    });
}

void CLevel_28_MG::OnWin()
{
    if (Countdown > 0)
    {
        TempPlayer.AddAchievement(Merit);
    }
}

// ---- Her hand

void CLevel_28_MG::StepAlways(float dt)
{
    if (IsSceneFree())
    {
        Approach(Countdown, 0, dt);
    }
}

void CLevel_28_MG::Step(float dt, const Pointer& pointer)
{
    SCard* next = GetNextCard();
    const bool hovered = next && (Hand.Holds() || pointer.Over(next->HitMesh));
    for (SCard& card : Cards)
    {
        StepGlow(card.OverlayAmount, hovered && &card == next, dt, Glow);
    }
    if (Hand.Holds())
    {
        TappedFor = Hand.Hangs() && pointer.Finger ? TappedFor + dt : 0;
        next->OverlayAmount = TappedFor > 0 ? PulseGlow(TappedFor, Glow.Cap) : next->OverlayAmount;
        UpdateCarry(*next, pointer);
    }
    else if (hovered)
    {
        Take(*next, pointer);
    }
    else
    {
        Refuse(pointer);
    }
}

void CLevel_28_MG::Take(const SCard& card, const Pointer& pointer)
{
    if (pointer.OfferPress(L"cur_vzat"))
    {
        PlaySound(L"B28MG_Perfokartu_berem");
        Hand.Take(card.GetPlace(), pointer);
    }
}

void CLevel_28_MG::Refuse(const Pointer& pointer)
{
    const int early = PickFirst(Cards, pointer, [this](int card) { return IsLoose(Cards[card]); });
    if (early != kvt::None && pointer.OfferPress(L"cur_click"))
    {
        Cards[early].FlyTo(Cards[early].Resting + Shrug, ShrugRate);
        RunAction(LiesOnPins(*GetNextCard()) ? L"a_b28_mg_one_is_wrong" : L"a_b28_mg_not_yet");
    }
}

void CLevel_28_MG::UpdateCarry(SCard& card, const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    const bool tapped = pointer.Finger && !Hand.Dragged();
    card.Put(tapped ? card.Resting : Hand.Place());
    if (event == CarryEvent::Drop)
    {
        LetGo(card, tapped);
    }
    else if (event == CarryEvent::Cancel)
    {
        PlaySound(LetGoSound);
        if (card.GetPlace() != card.Resting)
        {
            card.FlyTo(card.Resting, ReturnRate, 0, Path::Eased);
        }
    }
}

// It has to lie on its pins exactly. Elsewhere it stays where it was let go, if it can be seen there.
void CLevel_28_MG::LetGo(SCard& card, bool tapped)
{
    const float miss = kvtmath::Distance2D(Hand.Place(), card.GetHome());
    if (miss < SlotReach)
    {
        PlaySound(L"B28MG_Perfokarta_fiksiruetsya");
        card.FlyTo(card.GetHome(), FixRate, 0, Path::Eased);
        FixedCards++;
        RunAction(kvt::Format(L"a_b28_mg_plays_%d", int(FixedCards)));
        return;
    }
    PlaySound(LetGoSound);
    if (tapped || !card.IsInView())
    {
        card.FlyTo(tapped ? Hand.Place() : card.Resting, ReturnRate, 0, Path::Eased);
        return;
    }
    card.Resting = Hand.Place();
    if (LiesOnPins(card))
    {
        RunAction(miss < FrameReach ? L"a_b28_mg_nearly" : L"a_b28_mg_covered");
    }
}

bool CLevel_28_MG::LiesOnPins(const SCard& card) const
{
    const Vec3 middle = card.GetMiddle(card.Resting);
    return std::ranges::any_of(Cards, [&](const SCard& one) {
        return IsLoose(one) && kvtmath::Distance2D(one.GetMiddle(one.GetHome()), middle) < FrameReach;
    });
}

void CLevel_28_MG::DrawPieces(const Anchor&)
{
    const SCard* next = GetNextCard();
    for (const SCard& card : Cards)
    {
        if (&card != next)
        {
            card.Render();
        }
    }
    if (next)
    {
        next->Render();
    }
}
