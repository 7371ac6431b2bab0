#include "Regions/4-StormOnLoan/Region_34_6.h"

#include "Tavo/Math/Angles.h"

#include <cmath>

using kvtmath::Degree;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_34_6> Joins{L"Back_34_Hog_reg_6.xml"};

// In the order in which they are drawn. The weights come last.
constexpr struct
{
    const wchar_t* Model;
    bool Left;
} PieceTable[] = {{L"S_LeftShasha", true},  {L"S_MebelGiri1", true}, {L"S_MebelGiri", true}, {L"S_RightShasha", false},
                  {L"S_MebelGiri2", false}, {L"S_GSilver", false},   {L"S_GGold", true},     {L"S_PolGiri", true}};

constexpr auto OnlySilver = L"a_only_silver_weight_pushed_h34_back";
constexpr auto OnlyGold = L"a_only_golden_weight_pushed_h34_back";
constexpr auto BothWeights = L"a_golden_and_silver_weights_pushed_h34_back";

constexpr float SwingsASecond = 1.6f, SettlesASecond = 1.3f;
constexpr float OneWeight = 12, HalfTooHeavy = 6, Overshoot = 3; // degrees
constexpr float Rebound = 8.25f;                                 // of a pan, after its overshoot

}

CRegion_34_6::CRegion_34_6() : CRegionPuzzle({{L"F_H34Kluch"}}) {}

void CRegion_34_6::Start()
{
    BuildScale();
    if (IsOpen(L"reopen_hog_34"))
    {
        ResetScale();
        RunAction(L"a_close_reopen_hog_34");
        Step(0, {}); // what lies there already has long come to rest
        while (Move(1))
        {}
    }
    Show(From);
}

void CRegion_34_6::BuildScale()
{
    Beam = {Model(*this, L"S_OsVesov")};
    for (size_t i = 0; i < Pieces.size(); i++)
    {
        Pieces[i].Object = Model(*this, PieceTable[i].Model);
        Pieces[i].Home = Pieces[i].GetPositionXZ();
    }
}

void CRegion_34_6::ResetScale()
{
    SilverOn = GoldOn = HalfOn = SilverCameLast = false;
    State = EState::Resting;
    From = {};
}

// Of several markers in one frame, the last decides where the pans go.
void CRegion_34_6::Step(float, const Pointer&)
{
    constexpr std::pair<const wchar_t*, void (CRegion_34_6::*)()> Markers[] = {
        {L"silver_pushed_h34r6", &CRegion_34_6::PutSilver},
        {L"golden_pushed_h34r6", &CRegion_34_6::PutGold},
        {L"golden_took_h34r6", &CRegion_34_6::TakeGold},
        {L"half_golden_pushed_h34r6", &CRegion_34_6::PutHalf}};
    for (const auto& [marker, change] : Markers)
    {
        if (IsOpen(marker))
        {
            (this->*change)();
        }
    }
}

void CRegion_34_6::PutSilver()
{
    SilverOn = true;
    SilverCameLast |= GoldOn;
    RunAction(L"a_close_silver_pushed_h34r6");
    RunAction(GoldOn ? BothWeights : OnlySilver);
    const Vec3 left = GoldOn ? Vec3{-8, 0, std::abs(From.Left.z) - 9} : Vec3{-2, 0, 50.5f};
    const Vec3 right = GoldOn ? Vec3{2, 0, 10 - std::abs(From.Right.z)} : Vec3{-10, 0, -50.5f};
    Swing(From.Left + left, From.Right + right, -Rebound, Rebound);
}

void CRegion_34_6::PutGold()
{
    GoldOn = true;
    RunAction(L"a_close_golden_pushed_h34r6");
    RunAction(SilverOn ? BothWeights : OnlyGold);
    const Vec3 left = SilverOn ? Vec3{7, 0, -std::abs(From.Left.z) - 34.5f} : Vec3{15, 0, -56.5f};
    const Vec3 right = SilverOn ? Vec3{9, 0, std::abs(From.Right.z) + 34.5f} : Vec3{0, 0, 56.5f};
    Swing(From.Left + left, From.Right + right, Rebound, -Rebound);
}

void CRegion_34_6::TakeGold()
{
    RunAction(OnlySilver);
    GoldOn = false;
    RunAction(L"a_close_golden_took_h34r6");
    Swing({0, 0, 58.5f}, {-5, 0, -54.5f}, -Rebound, Rebound);
}

void CRegion_34_6::PutHalf()
{
    RunAction(L"a_balance_h34_back");
    HalfOn = true;
    RunAction(L"a_close_half_golden_pushed_h34r6");
    Swing({0, 0, -Rebound}, {0, 0, Rebound}, Rebound, -Rebound);
}

// The pans swing to these places and then come back by so much; the beam's way follows from what lies on them.
void CRegion_34_6::Swing(const Vec3& left, const Vec3& right, float leftBack, float rightBack)
{
    Past = {left, right};
    Rest = {left + Vec3{0, 0, leftBack}, right + Vec3{0, 0, rightBack}};
    const auto tilt = [this](float rest, float past) {
        Rest.Degrees = rest;
        Past.Degrees = rest + past;
    };
    if (HalfOn)
    {
        tilt(0, SilverOn && !GoldOn ? Overshoot : 0);
    }
    else if (SilverOn && GoldOn)
    {
        tilt(HalfTooHeavy, SilverCameLast ? -Overshoot : Overshoot);
    }
    else if (SilverOn || GoldOn)
    {
        GoldOn ? tilt(OneWeight, Overshoot) : tilt(-OneWeight, -Overshoot);
    }
    State = EState::Swinging;
    Motion.Start(SwingsASecond);
}

// While it swings, the markers wait.
bool CRegion_34_6::Move(float dt)
{
    if (State == EState::Resting)
    {
        return false;
    }
    const bool arrived = Motion.Step(dt);
    const SPose& to = State == EState::Swinging ? Past : Rest;
    const float t = Motion.T();
    Show({From.Left + (to.Left - From.Left) * t, From.Right + (to.Right - From.Right) * t,
          std::lerp(From.Degrees, to.Degrees, t)});
    if (arrived)
    {
        From = to;
        State = State == EState::Swinging ? EState::Settling : EState::Resting;
        Motion.Start(SettlesASecond);
    }
    return State != EState::Resting;
}

void CRegion_34_6::Show(const SPose& pose) const
{
    Beam.SetAngleAxisY(pose.Degrees * Degree);
    for (size_t i = 0; i < Pieces.size(); i++)
    {
        Pieces[i].SetPosition3D(Pieces[i].Home + (PieceTable[i].Left ? pose.Left : pose.Right));
    }
}

void CRegion_34_6::DrawPieces(const Anchor&)
{
    Beam.Render();
    const bool shown[] = {true, true, true, true, true, SilverOn, GoldOn, HalfOn};
    for (size_t i = 0; i < Pieces.size(); i++)
    {
        if (shown[i])
        {
            Pieces[i].Render();
        }
    }
}
