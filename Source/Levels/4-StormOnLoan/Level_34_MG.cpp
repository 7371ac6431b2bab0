#include "Levels/4-StormOnLoan/Level_34_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Objects/source/ROLuchi.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_34_MG> Joins{L"Back_34_MG.xml"};

constexpr int ObjectNumbers[CandleSet::Candles] = {8, 13, 6, 4, 1, 14, 16, 5, 2, 19, 15, 7};
constexpr float FlightSpeed = 1500; // units a second

constexpr Vec3 DigitOffset{0, 0, -130};

constexpr int FewDarkCells = 60; // she would look for them long, if they had no eyes
constexpr float EyesApart = 90;
constexpr float BlinkEvery = 2.2f, LidTime = 0.12f, BlinkApart = 0.37f; // seconds; the last from one spot to the next

}

CLevel_34_MG::CLevel_34_MG()
    : CLevelPuzzle(
          {{L"A_Final_effect", Anchor::Before}},
          {.Id = L"B34_MG", .WinLists = {L"a_win_minigame_B34_MG"}, .WinsAfterSkip = true, .SkipName = L"B34_MG_skip"})
{}

void CLevel_34_MG::Start()
{
    LoadStands();
    LoadFloor();
    Burning.clear();
    Hand.Reset();
    Held = None;
    Highlighted = false;
}

void CLevel_34_MG::LoadStands()
{
    for (int i = 0; i < std::ssize(Stands); i++)
    {
        Stands[i] = {{Model(*this, L"S_Svecha_%.2d", i + 1)},
                     Mesh(*this, L"TM_Svecha_%.2d", i + 1),
                     Effect<ParticleEngine::CParticleEffect>(*this, L"A_effect_svechka%d", i + 1)};
        if (Stands[i].Sparks)
        {
            Stands[i].Sparks->Start(true);
        }
    }
    for (int i = 0; i < std::ssize(Candles); i++)
    {
        Candles[i] = {Model(*this, L"S_Zajennaja_%.2d", ObjectNumbers[i]),
                      Model(*this, L"S_Krug_%.2d", ObjectNumbers[i]),
                      Effect<CROLuchi>(*this, L"S_Overlay_%.2d", ObjectNumbers[i]),
                      Stands[CandleSet::GetHome(i)].GetPositionXZ()};
    }
    for (int n = 0; n < std::ssize(CountDigits); n++)
    {
        CountDigits[n] = {Model(*this, L"S_Cifra_%d", n)};
    }
}

void CLevel_34_MG::LoadFloor()
{
    std::array<Vec3, CandleSet::Places> spots;
    for (int i = 0; i < std::ssize(Places); i++)
    {
        Places[i] = {Mesh(*this, L"TM_Podjech_%.2d", i + 1)};
        spots[i] = PlaceOf(Places[i].HitMesh);
    }
    Rules = CandleSet(spots);
    Floor = {};
    DarkDot = {Model(*this, L"S_TochkaKrasnaja")};
    DarkDot.SetAlpha(0.2f);
    ScaleAll(3, DarkDot.Object);
    Eyes = {Model(*this, L"S_DarkEyes")};
    Flame = Effect<CSimpleFrameAnim>(*this, L"O_OgonSvechi_01");
    if (Flame)
    {
        Flame->PlayLoop();
    }
}

void CLevel_34_MG::Reset()
{
    Hand.Reset();
    if (Held != None)
    {
        SendHome(std::exchange(Held, None));
    }
    for (int place = 0; place < CandleSet::Places; place++)
    {
        if (const int candle = Rules.TakeFromPlace(place); candle != None)
        {
            SendHome(candle);
        }
    }
}

void CLevel_34_MG::Skip()
{
    Hand.Reset();
    Held = None;
    Burning.resize(CandleSet::Candles);
    std::iota(Burning.begin(), Burning.end(), 0);
    Rules.Solve();
    for (int place = 0; place < CandleSet::Places; place++)
    {
        if (const int candle = Rules.GetSet(place); candle != None)
        {
            Candles[candle].FlyTo(Rules.GetPlace(place), false);
        }
    }
}

// ---- A frame

// She may take the next candle while others fly, and one of these too. Only a skip is waited for.
bool CLevel_34_MG::Move(float dt)
{
    bool fly = false, set = false;
    for (int i = 0; i < std::ssize(Candles); i++)
    {
        SCandle& candle = Candles[i];
        if (candle.Move(dt))
        {
            PlaySound(candle.Returning ? L"B34MG_Svecha_vozvratilas_obratno" : L"B34MG_Stavim_svechu");
            std::erase(Burning, candle.Returning ? i : None);
            set |= !candle.Returning;
        }
        fly |= candle.Way.Running();
    }
    if (set && !fly && Rules.AreAllSet() != IsSolved())
    {
        RunAction(IsSolved() ? L"a_spare_B31Dark" : L"a_dark_B31Dark");
    }
    return fly && IsOver();
}

bool CLevel_34_MG::IsSolved() const
{
    const bool rests =
        Held == None && std::ranges::none_of(Candles, [](const SCandle& one) { return one.Way.Running(); });
    return rests && Rules.GetFloor().IsAllLit();
}

void CLevel_34_MG::Step(float /*dt*/, const Pointer& pointer)
{
    Held == None ? Reach(pointer) : CarryCandle(pointer);
}

void CLevel_34_MG::Reach(const Pointer& pointer)
{
    const int stand = PickFirst(Stands, pointer, [this](int one) { return !Rules.GetWaiting(one).empty(); });
    const int place = PickFirst(Places, pointer, [this](int one) { return Rules.GetSet(one) != None; });
    if ((stand != None || place != None) && pointer.OfferPress(L"cur_vzat"))
    {
        Take(stand != None ? Rules.TakeFromStand(stand) : Rules.TakeFromPlace(place), pointer);
    }
}

void CLevel_34_MG::Take(int candle, const Pointer& pointer)
{
    std::erase(Burning, candle);
    Burning.push_back(candle);
    Held = candle;
    Candles[candle].Way = {};
    Hand.Take(Candles[candle].Position, pointer);
}

void CLevel_34_MG::CarryCandle(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    Highlighted = pointer.Finger && Hand.Hangs();
    const bool tapped = pointer.Finger && !Hand.Dragged() && (Hand.Hangs() || event == CarryEvent::Drop);
    if (!tapped)
    {
        Candles[Held].Position = Hand.Place();
    }
    if (event == CarryEvent::Drop)
    {
        const auto isUnderIt = [this](const SPlace& place) { return Hit(*this, place.HitMesh, Hand.Place()); };
        const int place = kvt::IndexIf(Places, isUnderIt);
        const int candle = std::exchange(Held, None);
        place == None ? SendHome(candle) : SetOn(place, candle);
    }
}

void CLevel_34_MG::SetOn(int place, int candle)
{
    if (const int former = Rules.SetOn(place, candle); former != None)
    {
        FlyHome(former);
    }
    Candles[candle].FlyTo(Rules.GetPlace(place), false);
}

void CLevel_34_MG::SendHome(int candle)
{
    Rules.SendHome(candle);
    FlyHome(candle);
}

void CLevel_34_MG::FlyHome(int candle)
{
    Candles[candle].FlyTo(Stands[CandleSet::GetHome(candle)].GetPositionXZ(), true);
}

void CLevel_34_MG::StepAlways(float dt)
{
    for (int i = 0; i < std::ssize(Candles); i++)
    {
        UpdateAll(dt, Candles[i].Light);
        StepFlare(Candles[i].Glow, i == Held && Highlighted, dt);
    }
    for (int i = 0; i < std::ssize(Stands); i++)
    {
        UpdateAll(dt, Rules.GetWaiting(i).empty() ? nullptr : Stands[i].Sparks);
    }
    UpdateAll(dt, Flame);
    Floor = {};
    for (const int candle : Burning)
    {
        Floor.Light(Candles[candle].Position, CandleSet::GetRadius(candle));
    }
    BlinkTime += dt;
}

// ---- A candle

void CLevel_34_MG::SCandle::FlyTo(const Vec3& target, bool returning)
{
    Returning = returning;
    Way.StartSpeed(Position, target, FlightSpeed);
}

bool CLevel_34_MG::SCandle::Move(float dt)
{
    if (!Way.Running())
    {
        return false;
    }
    const bool arrives = Way.Step(dt);
    Position = Way.Place();
    return arrives;
}

// On its way home it swells, as if it were lifted towards the eye.
void CLevel_34_MG::SCandle::RenderCandle(CSimpleFrameAnim* flame) const
{
    PlaceAll(Position, Lit, flame);
    ScaleAll(Returning && Way.Running() ? 1 + 3 * std::sin(kvtmath::HalfTurn * Way.T()) : 1, Lit);
    DrawGlowing(Lit, Glow);
    RenderAll(flame);
}

void CLevel_34_MG::SCandle::RenderLight() const
{
    PlaceAll(Position, Light ? Light->GetModel() : nullptr, Circle);
    RenderAll(Light);
    DrawGlowing(Circle, Glow);
}

// ---- The picture

void CLevel_34_MG::DrawPieces(const Anchor&)
{
    RenderDarkness();
    for (int stand = 0; stand < CandleSet::Stands; stand++)
    {
        RenderStand(stand);
    }
    for (const int candle : Burning)
    {
        Candles[candle].RenderCandle(Flame);
    }
    for (const int candle : Burning)
    {
        Candles[candle].RenderLight();
    }
    RenderEyes();
}

void CLevel_34_MG::RenderDarkness() const
{
    for (int cell = 0; cell < DarkFloor::CellCount; cell++)
    {
        if (Floor.IsDark(cell))
        {
            DarkDot.SetPosition3D(DarkFloor::GetPoint(cell));
            DarkDot.Render();
        }
    }
}

// What is left of the darkness looks at her.
void CLevel_34_MG::RenderEyes() const
{
    if (Floor.CountDark() > FewDarkCells)
    {
        return;
    }
    for (const int cell : Floor.PickDarkCells(EyesApart))
    {
        const float sinceBlink = std::fmod(BlinkTime + BlinkApart * float(cell), BlinkEvery);
        if (Eyes.Object)
        {
            Eyes.Object->SetScale({1, 1, std::min(std::abs(sinceBlink - LidTime) / LidTime, 1.f)});
        }
        Eyes.SetPosition3D(DarkFloor::GetPoint(cell));
        Eyes.Render();
    }
}

void CLevel_34_MG::RenderStand(int stand) const
{
    const size_t count = Rules.GetWaiting(stand).size();
    if (count == 0)
    {
        return;
    }
    Stands[stand].Render();
    RenderAll(Stands[stand].Sparks);
    CountDigits[count].SetPosition3D(Stands[stand].GetPositionXZ() + DigitOffset);
    CountDigits[count].Render();
}
