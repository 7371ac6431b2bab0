#include "Levels/6-ThirteenthStroke/Level_28_MG.h"

#include "Levels/SceneKit/Scene.h"

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_28_MG> Joins{L"Back_28_MG.xml"};

constexpr auto Id = L"B28_MG";
constexpr auto Solved = L"complete_b28_mg"; // open or ended
constexpr auto Anchor = L"S_StarMebel";
constexpr auto LetGoSound = L"B28MG_Perfokartu_otpuskaem";

constexpr Vec3 StartPlaces[] = {{-448, 0, -225}, {-482, 0, 312}, {416, 0, 273}, {383, 0, -193}};
constexpr float ViewHeight = 850;
constexpr float SlotReach = 5;
constexpr float FixRate = 2, ReturnRate = 1, SkipRate = 2; // in a second
constexpr GlowRule Glow{2, 2, 1};
constexpr int Merit = 13;
constexpr float SecondsForMerit = 40;

}

void CLevel_28_MG::SKey::SetPosition3D(const Vec3& place)
{
    Place = place;
    PlaceAll(place, Object, InnerShadow.Object, Inner.Object, HitMesh);
}

bool CLevel_28_MG::SKey::Fly(float dt)
{
    const bool arrives = Way.Step(dt);
    SetPosition3D(Way.Place());
    StepGlow(OverlayAmount, false, dt, Glow);
    return arrives;
}

void CLevel_28_MG::SKey::Render() const
{
    SOverlayPiece::Render();
    InnerShadow.Render();
    Inner.Render();
}

int CLevel_28_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { RequestReset(); }}});
}

void CLevel_28_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildPieces();
    SetCustomRender(Anchor, 1);
    if (const int solved = FindValue(Solved); solved == ZoneActive || solved == ZoneDone)
    {
        FixedCards = Cards.size();
        State = EState::Done;
        return;
    }
    ResetKeys();
}

// The script runs the win list when the cards have landed.
void CLevel_28_MG::Skip()
{
    if (IsOver())
    {
        return;
    }
    Complete(Id);
    State = EState::Skipping;
    for (SKey& card : Cards)
    {
        card.Way.Start(card.Place, card.Slot, SkipRate);
    }
}

void CLevel_28_MG::RequestReset()
{
    Play(L"B28MG_Reset");
    ResetWanted = true;
}

// The drawing has the cards in their frames.
void CLevel_28_MG::BuildPieces()
{
    for (int n = 1; SKey & card : Cards)
    {
        card = {};
        card.Object = Model(*this, L"S_B28Key0%dOuter", n);
        card.InnerShadow = {Model(*this, L"S_B28Key0%dInnerSdw", n)};
        card.Inner = {Model(*this, L"S_B28Key0%dInner", n)};
        card.HitMesh = Mesh(*this, L"T_B28Key0%d", n++);
        card.Slot = card.Place = card.HitMesh ? card.HitMesh->GetPosition3D() : card.GetPositionXZ();
    }
}

void CLevel_28_MG::ResetKeys()
{
    for (size_t i = 0; i < Cards.size(); i++)
    {
        Cards[i].SetPosition3D(StartPlaces[i]);
        Cards[i].OverlayAmount = 0;
    }
    FixedCards = 0;
    Hand.Reset();
    State = EState::Idle;
    ResetWanted = false;
    Countdown = SecondsForMerit;
}

void CLevel_28_MG::UpdateLogic(float dt, Cursor cursor)
{
    const Pointer pointer(*this, cursor);
    if (pointer && !IsOver())
    {
        Approach(Countdown, 0, dt);
    }
    if (ResetWanted && (State == EState::Idle || State == EState::Dragging))
    {
        ResetKeys();
    }
    Step(dt, pointer);
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_28_MG::Step(float dt, const Pointer& pointer)
{
    switch (State)
    {
    case EState::Idle:
        UpdateHover(dt, pointer);
        break;
    case EState::Dragging:
        UpdateDrag(dt, pointer);
        break;
    case EState::Fixing:
        UpdateFix(dt);
        break;
    case EState::Straying:
    case EState::Returning:
        UpdateReturn(dt);
        break;
    case EState::Skipping:
        UpdateSkip(dt);
        break;
    case EState::Done:
        break;
    }
}

void CLevel_28_MG::UpdateHover(float dt, const Pointer& pointer)
{
    SKey& card = GetNextCard();
    const bool hovered = pointer.Over(card.HitMesh);
    StepGlow(card.OverlayAmount, hovered, dt, Glow, hovered && pointer.Finger);
    if (hovered && pointer.OfferPress(L"cur_vzat"))
    {
        Play(L"B28MG_Perfokartu_berem");
        card.OverlayAmount = Glow.Cap;
        TappedFor = 0;
        Hand.Take(card.Place, pointer);
        State = EState::Dragging;
    }
}

void CLevel_28_MG::UpdateDrag(float dt, const Pointer& pointer)
{
    SKey& card = GetNextCard();
    const bool tapped = Hand.Hangs() && pointer.Finger;
    const CarryEvent event = Hand.Step(pointer);
    if (!pointer.Finger || Hand.Dragged() || (tapped && (pointer.Down || pointer.Released)))
    {
        card.SetPosition3D(Hand.Place());
    }
    if (tapped)
    {
        card.OverlayAmount = PulseGlow(TappedFor += dt, Glow.Cap);
    }

    if (event == CarryEvent::Drop)
    {
        TryFix(tapped, pointer.At);
    }
    else if (event == CarryEvent::Cancel)
    {
        Play(LetGoSound);
        State = EState::Idle;
        if (kvtmath::Distance2D(card.Place, Hand.Home()) > 0)
        {
            SendTo(Hand.Home(), ReturnRate, EState::Returning);
        }
    }
}

void CLevel_28_MG::TryFix(bool tapped, const Vec3& tap)
{
    const SKey& card = GetNextCard();
    if (kvtmath::Distance2D(card.Place, card.Slot) < SlotReach)
    {
        Play(L"B28MG_Perfokarta_fiksiruetsya");
        return SendTo(card.Slot, FixRate, EState::Fixing);
    }
    Play(LetGoSound);
    State = EState::Idle;
    if (tapped)
    {
        SendTo({tap.x, 0, tap.z}, ReturnRate, EState::Straying);
    }
}

void CLevel_28_MG::SendTo(const Vec3& place, float rate, EState state)
{
    SKey& card = GetNextCard();
    card.Way.Start(card.Place, place, rate, Path::Eased);
    State = state;
}

void CLevel_28_MG::UpdateFix(float dt)
{
    if (GetNextCard().Fly(dt))
    {
        GetNextCard().OverlayAmount = 0;
        FixedCards++;
        State = EState::Idle;
        CheckWin();
    }
}

void CLevel_28_MG::UpdateReturn(float dt)
{
    if (GetNextCard().Fly(dt) && std::exchange(State, EState::Idle) == EState::Straying)
    {
        SendTo(Hand.Home(), ReturnRate, EState::Returning);
    }
}

void CLevel_28_MG::UpdateSkip(float dt)
{
    for (SKey& card : Cards)
    {
        if (card.Fly(dt))
        {
            FixedCards = Cards.size();
            State = EState::Done;
        }
    }
}

void CLevel_28_MG::CheckWin()
{
    if (FixedCards < Cards.size())
    {
        return;
    }
    State = EState::Done;
    Complete(Id);
    if (Countdown > 0)
    {
        TempPlayer.AddAchievement(Merit);
    }
    RunAction(L"a_win_mg_b28_mg");
}

void CLevel_28_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (!kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        return;
    }
    for (size_t i = 0; i < Cards.size(); i++)
    {
        if (i != FixedCards)
        {
            Cards[i].Render();
        }
    }
    if (FixedCards < Cards.size())
    {
        GetNextCard().Render();
    }
}
