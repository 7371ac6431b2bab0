#include "Regions/5-FarLight/Region_25_1.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_25_1> Joins{L"Back_25_reg_1.xml"};

constexpr auto Active = L"active_mg_b25_reg1";
constexpr auto KeysAnchor = L"Reg_1", CallAnchor = L"S_KnopkaDown";

constexpr std::array Call{0, 2, 4, 6, 1, 3, 5, 7};

constexpr float PressRate = 4;                   // in a second
constexpr float SecondsPerFlag = 0.8f, Rise = 3; // of the call: each lamp is up after a third of its time
constexpr GlowRule Glow{2, 2, 0.3f};

}

CRegion_25_1::CRegion_25_1() : CRegionPuzzle({{KeysAnchor}, {CallAnchor}}) {}

void CRegion_25_1::Start()
{
    for (int number = 1; SOrderButton & button : Buttons)
    {
        button = {{{Model(*this, L"S_GreenUp%d", number)}, Mesh(*this, L"S_Knopka%d_T", number)},
                  {Model(*this, L"S_GreenDown%d", number)},
                  {Model(*this, L"S_RedDown%d", number)},
                  {Model(*this, L"S_GrayUp%d", number)}};
        number++;
    }
    CallKey = {{Model(*this, L"S_KnopkaUp")}, Mesh(*this, L"TM_B25R1KnopkaUp")};
    Pressed.Clear();
    Progress = {};
    State = FindValue(Active) == ZoneDone ? EState::Won : EState::Waits;
}

void CRegion_25_1::Skip()
{
    Progress = {};
    State = EState::Won;
}

void CRegion_25_1::Reset()
{
    if (State != EState::Won)
    {
        LetAllUp();
    }
}

void CRegion_25_1::LetAllUp()
{
    Play(L"B25_Otzhimaetsya_odin_ili_neskolko_ili_reset");
    Pressed.Clear();
    Progress = {};
    State = EState::Waits;
}

void CRegion_25_1::Begin(EState state, float rate)
{
    State = state;
    Progress.Start({}, {}, rate);
}

void CRegion_25_1::Step(float dt, const Pointer& pointer)
{
    if (Progress.Running() && Progress.Step(State == EState::Sinks ? Hurry(dt, pointer) : dt))
    {
        EndState();
    }
    if (State == EState::Waits && FindValue(Active) == ZoneActive)
    {
        UpdateInput(dt, pointer);
    }
}

void CRegion_25_1::UpdateInput(float dt, const Pointer& pointer)
{
    const bool overCall = pointer.Over(CallKey.HitMesh);
    const int selected =
        LightNearest(Buttons, pointer, dt, Glow, [&](int button) { return !overCall && !Pressed.Has(button); });
    StepGlow(CallKey.OverlayAmount, overCall, dt, Glow, pointer.Finger);
    if ((!overCall && selected == None) || !pointer.OfferPress(L"cur_click"))
    {
        return;
    }
    if (overCall)
    {
        Play(L"B25_Nazhimaem_knopku_podskazku");
        Pressed.Clear();
        Begin(EState::Calls, 1 / (SecondsPerFlag * Call.size()));
    }
    else
    {
        Play(L"B25_Nazhimaem");
        Last = selected;
        Pressed.Toggle(Last);
        Buttons[Last].OverlayAmount = 0;
        Begin(EState::Sinks, PressRate);
    }
}

void CRegion_25_1::EndState()
{
    const EState ended = std::exchange(State, EState::Waits);
    if (ended == EState::Refuses)
    {
        LetAllUp();
    }
    else if (ended == EState::Sinks && !Pressed.PrefixOk(Call))
    {
        Begin(EState::Refuses, PressRate);
    }
    else if (ended == EState::Sinks)
    {
        if (Pressed.SameOrder(Call))
        {
            State = EState::Won;
            RunAction(L"a_win_mg_b25_reg1");
        }
        Play(L"B25_Fiksiruetsya");
    }
}

CRegion_25_1::SLooks CRegion_25_1::GetLooks(int button) const
{
    if (State == EState::Calls)
    {
        const auto turn = float(std::ranges::find(Call, button) - Call.begin());
        const float lit = std::clamp(Rise * (Progress.T() * Call.size() - turn), 0.f, 1.f);
        return {.Ready = lit, .Dark = 1 - lit};
    }
    if (button == Last && (State == EState::Sinks || State == EState::Refuses))
    {
        const float down = State == EState::Sinks ? Progress.T() : 1;
        return Pressed.PrefixOk(Call) ? SLooks{.Ready = 1 - down, .Right = down}
                                      : SLooks{.Ready = 1 - down, .Wrong = down};
    }
    return State == EState::Won || Pressed.Has(button) ? SLooks{.Right = 1} : SLooks{.Ready = 1};
}

void CRegion_25_1::DrawButton(int button) const
{
    const auto draw = [this](const auto& piece, float amount) {
        if (amount > 0)
        {
            piece.SetAlpha(amount * GetOpenAlpha());
            piece.Render();
        }
    };
    const SOrderButton& key = Buttons[button];
    const SLooks looks = GetLooks(button);
    draw(key, looks.Ready);
    draw(key.Right, looks.Right);
    draw(key.Wrong, looks.Wrong);
    draw(key.Dark, looks.Dark);
}

void CRegion_25_1::DrawPieces(const Anchor& anchor)
{
    if (kvt::EqualNoCase(anchor.Name, CallAnchor))
    {
        if (State != EState::Calls && State != EState::Won)
        {
            CallKey.Render();
        }
        return;
    }
    for (int i = 0; FindValue(Active) == ZoneActive && i < std::ssize(Buttons);
         i++) // then the script shows the solved picture
    {
        DrawButton(i);
    }
}
