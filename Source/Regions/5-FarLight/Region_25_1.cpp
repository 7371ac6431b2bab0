#include "Regions/5-FarLight/Region_25_1.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_25_1> Joins{L"Back_25_reg_1.xml"};

constexpr auto KeysAnchor = L"Reg_1", CallAnchor = L"S_KnopkaDown";
constexpr auto LetUpSound = L"B25_Otzhimaetsya_odin_ili_neskolko_ili_reset";

constexpr std::array Call{0, 2, 4, 6, 1, 3, 5, 7};

constexpr float PressRate = 4, RefusalRate = 4; // in a second
constexpr float SecondsPerFlag = 0.5f;          // of the call
constexpr GlowRule Glow{2, 2, 0.3f};

}

CRegion_25_1::CRegion_25_1()
    : CRegionPuzzle({{KeysAnchor}, {CallAnchor}},
                    {.Active = L"active_mg_b25_reg1", .ResetSound = LetUpSound, .WinLists = {L"a_win_mg_b25_reg1"}})
{}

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
    Reset();
}

void CRegion_25_1::Reset()
{
    Pressed.Clear();
    Sinking = Refusal = Calling = {};
}

void CRegion_25_1::Skip()
{
    Reset();
    for (const int button : Call)
    {
        Pressed.Toggle(button);
    }
}

bool CRegion_25_1::Move(float dt)
{
    if (Refusal.Step(dt))
    {
        PlaySound(LetUpSound);
        Pressed.Clear();
    }
    if (Sinking.Step(dt))
    {
        Pressed.PrefixOk(Call) ? PlaySound(L"B25_Fiksiruetsya") : Refuse();
    }
    Calling.Step(dt);
    return Refusal.Running() || Sinking.Running() || Calling.Running();
}

bool CRegion_25_1::IsSolved() const
{
    return Pressed.SameOrder(Call);
}

void CRegion_25_1::Step(float dt, const Pointer& pointer)
{
    const int hovered = LightNearest(Buttons, pointer, dt, Glow, [this](int button) { return !Pressed.Has(button); });
    const bool overCall = pointer.Over(CallKey.HitMesh);
    StepGlow(CallKey.OverlayAmount, overCall, dt, Glow, pointer.Finger);
    if ((overCall || hovered != None) && pointer.OfferPress(L"cur_click"))
    {
        overCall ? PlayCall() : Press(hovered);
    }
}

void CRegion_25_1::PlayCall()
{
    PlaySound(L"B25_Nazhimaem_knopku_podskazku");
    Pressed.Clear();
    Calling.Start(1 / (SecondsPerFlag * Call.size()));
}

void CRegion_25_1::Refuse()
{
    Refusal.Start(RefusalRate);
    Comment(*this, L"wrong");
}

void CRegion_25_1::Press(int button)
{
    PlaySound(L"B25_Nazhimaem");
    Last = button;
    Pressed.Toggle(button);
    Buttons[button].OverlayAmount = 0;
    Sinking.Start(PressRate);
}

CRegion_25_1::SLooks CRegion_25_1::GetLooks(int button) const
{
    if (!Pressed.Has(button))
    {
        const auto turn = float(std::ranges::find(Call, button) - Call.begin());
        const float lit = Calling.Running() ? std::clamp(Calling.T() * Call.size() - turn, 0.f, 1.f) : 1;
        return {.Ready = lit, .Dark = 1 - lit};
    }
    const float down = button == Last && Sinking.Running() ? Sinking.T() : 1;
    return button == Last && !Pressed.PrefixOk(Call) ? SLooks{.Ready = 1 - down, .Wrong = down}
                                                     : SLooks{.Ready = 1 - down, .Right = down};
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
    if (!IsActive()) // then the script shows the solved picture
    {
        return;
    }
    if (anchor.Is(KeysAnchor))
    {
        for (int i = 0; i < std::ssize(Buttons); i++)
        {
            DrawButton(i);
        }
    }
    else if (!IsOver() && !Calling.Running())
    {
        CallKey.SetAlpha(GetOpenAlpha());
        CallKey.Render();
    }
}
