#include "Regions/6-ThirteenthStroke/Level_100_reg_Geksagon.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::FullTurn;

namespace {

constexpr auto File = L"Back_100_reg_Geksagon.xml";
const SceneClass<CLevel_100_reg_Geksagon> Joins{File};

constexpr auto BigHandName = L"S_StrelkaBig", NumberFrame = L"S_NumberFrame"; // the hand passes below the number
constexpr auto LidIsOpen = L"open_reg_inside_B100Geksagon";

constexpr float TickEvery = FullTurn / 50;
constexpr int TickSounds = 10;
constexpr GlowRule Glow{2, 2, 0.3f};

struct SDialRule
{
    const wchar_t *Active, *Hand, *Shadow;
    int Count, Start, Target; // as numbers that it shows
};

constexpr int Month = 2;
constexpr SDialRule DialRules[CLevel_100_reg_Geksagon::DialCount] = {
    {L"active_vec_B100Geks", L"S_StrelkaVek_small", L"S_StrelkaVek_small_ten", 40, 5, 30},
    {L"active_god_B100Geks", L"S_StrelkaGod_small", L"S_StrelkaGod_ten", 100, 28, 88},
    {L"active_mes_B100Geks", L"S_StrelkaMesjac_small", L"S_StrelkaMesjac_small_ten", 12, 2, 8},
    {L"active_den_B100Geks", L"S_StrelkaDen_small", L"S_StrelkaDen_small_ten", 30, 11, 23},
    {L"active_chas_B100Geks", L"S_StrelkaChas_small", L"S_StrelkaChas_small_ten", 24, 10, 0},
    {L"active_min_B100Geks", L"S_StrelkaMinut_small", L"S_StrelkaMinut_small_ten", 60, 32, 20},
};

std::wstring GetSavedName(int dial)
{
    return kvt::Format(L"S_OsShesternja_%.2d", dial + 1);
}

}

float DateDial::GetAngle() const
{
    return FullTurn * float(Position) / float(Count);
}

void DateDial::SnapTo(float angle)
{
    const int steps = int(std::lround(angle / FullTurn * float(Count)));
    Position = (steps % Count + Count) % Count;
}

// ---- The close-up

CLevel_100_reg_Geksagon::CLevel_100_reg_Geksagon()
    : CRegionPuzzle({{BigHandName}, {NumberFrame}, {L"S_Zatenjayka", Anchor::Alone}})
{}

void CLevel_100_reg_Geksagon::Start()
{
    BigHand = {{Model(*this, BigHandName)}, Mesh(*this, L"T_B100StrelkaBig")};
    BigShadows = {{{Model(*this, L"S_StrelkaBig_ten_01")}, {Model(*this, L"S_StrelkaBig_ten_02")}}};
    for (int i = 0; i < DialCount; i++)
    {
        SmallHands[i] = {{Model(*this, DialRules[i].Hand)}, Model(*this, DialRules[i].Shadow)};
    }
    for (int i = 0; i < std::ssize(Gears); i++)
    {
        Gears[i] = {{Model(*this, L"S_Shesternja_%.2d", i + 1)}, Model(*this, L"S_Shesternja_ten_%.2d", i + 1)};
    }
    for (int digit = 0; digit < std::ssize(Tens); digit++)
    {
        Tens[digit] = {Model(*this, L"S_StrelkaNumber1_%.2d", digit)};
        Units[digit] = {Model(*this, L"S_StrelkaNumber2_%.2d", digit)};
    }
    FindKnob();
    SetUpDial();
}

// Only the picture, and no more input: the script runs the win list.
void CLevel_100_reg_Geksagon::Skip()
{
    PlaySound(L"B100_Geksagon_Skip");
    Hand.Reset();
    Won = true;
    BigHand.OverlayAmount = 0;
    for (int i = 0; i < DialCount; i++)
    {
        SmallHands[i].SetAngleAxisY(DateDial::Showing(DialRules[i].Target, DialRules[i].Count).GetAngle());
    }
}

// Only the dial that is being set goes back to nought.
void CLevel_100_reg_Geksagon::Reset()
{
    if (Won)
    {
        return;
    }
    if (BigAngle != 0)
    {
        PlaySound(L"B100_Geksagon_Reset");
    }
    Dials[Active].Position = 0;
    LetGo();
}

void CLevel_100_reg_Geksagon::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"a_chk_state_B100Geksagon"))
    {
        ChooseKnobState();
    }
    else if (IsOpened() && kvt::EqualNoCase(name, L"a_sbros_strelki_B100Geksagon"))
    {
        SetUpDial();
    }
}

void CLevel_100_reg_Geksagon::Step(float dt, const Pointer& pointer)
{
    if (!IsOpen(LidIsOpen))
    {
        KnobStep(pointer);
    }
    else if (!Won)
    {
        TurnStep(dt, pointer);
    }
}

void CLevel_100_reg_Geksagon::DrawPieces(const Anchor& anchor)
{
    if (anchor.Pieces == Anchor::Alone || !BigHand.Object)
    {
        return;
    }
    if (anchor.Is(NumberFrame))
    {
        const int number = GetShownNumber();
        for (const SPiece& digit : {Tens[number / 10], Units[number % 10]})
        {
            digit.Render();
        }
    }
    else if (BigHand.OverlayAmount > 0)
    {
        BigHand.Object->RenderAsOverlay(BigHand.OverlayAmount);
    }
}

// The first click only shuts the lid.
bool CLevel_100_reg_Geksagon::MayClose()
{
    if (IsOpen(LidIsOpen))
    {
        RunAction(L"a_chk_reg_inside_B100Geksagon");
        return false;
    }
    return CRegionPuzzle::MayClose();
}

// ---- Under the lid

void CLevel_100_reg_Geksagon::SetUpDial()
{
    Won = false;
    Hand.Reset();
    Active = 0;
    for (int i = 0; i < DialCount; i++)
    {
        const SDialRule& rule = DialRules[i];
        DateDial& dial = Dials[i] = DateDial::Showing(rule.Start, rule.Count);
        TempPlayer.GetBackInt(File, GetSavedName(i), {}, dial.Position);
        dial.Position = std::clamp(dial.Position, 0, dial.Count - 1); // it comes from a file
        SmallHands[i].SetAngleAxisY(dial.GetAngle());
        if (IsOpen(rule.Active))
        {
            Active = i;
        }
    }
    SetBigHand(Dials[Active].GetAngle());
}

void CLevel_100_reg_Geksagon::TurnStep(float dt, const Pointer& pointer)
{
    const int under = pointer.Over(BigHand.HitMesh) ? 0 : None;
    const TurnEvent event = Hand.Step(pointer, under, BigHand.GetPositionXZ(), L"cur_click");
    StepGlow(BigHand.OverlayAmount, Hand.Piece() != None, dt, Glow);
    if (event == TurnEvent::Taken)
    {
        PlaySound(L"B100_Geksagon_Berem_strelku");
    }
    else if (event == TurnEvent::Turned)
    {
        SetBigHand(std::remainder(BigAngle + Hand.Turn(), FullTurn));
        TurnGears(Hand.Turn());
        Dials[Active].SnapTo(BigAngle);
    }
    else if (event == TurnEvent::LetGo)
    {
        PlaySound(L"B100_Geksagon_Otpuskaem_strelku");
        LetGo();
        // The script knows what the slip can be misread as.
        RunAction(kvt::Format(L"a_dial_%d_shows_%d_B100Geks", Active + 1, GetShownNumber()));
    }
}

// Neighbours turn against each other.
void CLevel_100_reg_Geksagon::TurnGears(float by)
{
    float turn = -by;
    for (const SPiecePair& gear : Gears)
    {
        if (gear.Object)
        {
            gear.SetAngleAxisY(gear.Object->GetAngleAxisY() + turn);
        }
        turn = -turn;
    }
    SinceLastTick += std::abs(by);
    if (SinceLastTick > TickEvery)
    {
        SinceLastTick = 0;
        PlaySound(kvt::Format(L"B100_Geksagon_Shesterenki_%d", kvt::PickRandom(TickSounds) + 1).c_str());
    }
}

// The big hand falls into its notch, and the small one follows it.
void CLevel_100_reg_Geksagon::LetGo()
{
    Hand.Reset();
    SetBigHand(Dials[Active].GetAngle());
    SmallHands[Active].SetAngleAxisY(BigAngle);
    for (int i = 0; i < DialCount; i++)
    {
        TempPlayer.SetBackInt(File, GetSavedName(i), {}, Dials[i].Position);
    }
    Won = std::ranges::equal(Dials, DialRules, {}, &DateDial::GetNumber, &SDialRule::Target);
    if (Won)
    {
        BigHand.OverlayAmount = 0;
        RunAction(L"a_win_minigame_B100Geksagon");
    }
}

void CLevel_100_reg_Geksagon::SetBigHand(float angle)
{
    BigAngle = angle;
    SPiecePair{{BigHand.Object}, BigHand.HitMesh}.SetAngleAxisY(angle);
    for (const SPiece& shadow : BigShadows)
    {
        shadow.SetAngleAxisY(angle);
    }
}

// There is no month nought.
int CLevel_100_reg_Geksagon::GetShownNumber() const
{
    const DateDial& dial = Dials[Active];
    return Active == Month && dial.Position == 0 ? dial.Count : dial.GetNumber();
}
