#include "Levels/4-StormOnLoan/Level_34_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/ROLuchi.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_34_MG> Joins{L"Back_34_MG.xml"};

constexpr auto Id = L"B34_MG";
constexpr auto Anchor = L"A_Final_effect";

constexpr int SolvedPlaces[] = {6, 13, 8, 1, 4, 14, 2, 5, 16, 7, 9, 15}; // by candle, from 1

constexpr Vec3 DigitOffset{0, 0, -130};

constexpr float EyesApart = 90;
constexpr float BlinkEvery = 2.2f, LidTime = 0.12f, BlinkApart = 0.37f; // seconds; the last from one spot to the next

}

int CLevel_34_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"B34_MG_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_34_MG::Start()
{
    TapCamera(*this);
    SetCustomRender(Anchor, 1);
    LoadPieces();
    Hand.Reset();
    Carried = nullptr;
    Skipped = Won = false;
}

void CLevel_34_MG::LoadPieces()
{
    LoadCandles();
    for (int i = 0; i < PlaceCount; i++)
    {
        kvtgame::CTriangleObject3D* mesh = Mesh(*this, L"TM_Podjech_%.2d", i + 1);
        Places[i] = {mesh, PlaceOf(mesh)};
    }
    for (int n = 0; n < std::ssize(CountDigits); n++)
    {
        CountDigits[n] = {Model(*this, L"S_Cifra_%d", n)};
    }
    DarkDot = {Model(*this, L"S_TochkaKrasnaja")};
    DarkDot.SetAlpha(0.2f);
    ScaleAll(3, DarkDot.Object);
    Eyes = {Model(*this, L"S_DarkEyes")};
    Flame = Effect<CSimpleFrameAnim>(*this, L"O_OgonSvechi_01");
    if (Flame)
    {
        Flame->PlayLoop();
    }
    DrawnCandles.clear();
    DarkCells = {};
    WatchedFrom.clear();
}

// The candles win as they arrive.
void CLevel_34_MG::Skip()
{
    if (Won || std::exchange(Skipped, true))
    {
        return;
    }
    Hand.Reset();
    Carried = nullptr;
    DrawnCandles.clear();
    for (Place& place : Places)
    {
        place.Held = nullptr;
    }
    for (CandleStand& stand : Stands)
    {
        stand.Candles.clear();
    }
    for (int i = 0; i < CandleCount; i++)
    {
        DrawnCandles.push_back(&Candles[i]);
        SetOn(Places[SolvedPlaces[i] - 1], Candles[i]);
    }
    Complete(Id);
}

void CLevel_34_MG::Reset()
{
    if (Won || Skipped)
    {
        return;
    }
    Hand.Reset();
    ReturnCandle(std::exchange(Carried, nullptr));
    for (Place& place : Places)
    {
        ReturnCandle(std::exchange(place.Held, nullptr));
    }
}

void CLevel_34_MG::UpdateLogic(float dt, Cursor cursor)
{
    cursor = FreeCursor(*this, cursor);
    UpdateGame(dt, Pointer(*this, cursor));
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_34_MG::UpdateGame(float dt, const Pointer& pointer)
{
    for (Candle& candle : Candles)
    {
        if (candle.Update(dt))
        {
            Arrive(candle);
        }
    }
    for (const CandleStand& stand : Stands)
    {
        UpdateAll(dt, stand.Candles.empty() ? nullptr : stand.Sparks);
    }
    UpdateAll(dt, Flame);
    if (pointer && !Won && !Skipped)
    {
        Carried ? CarryCandle(pointer) : PickCandle(pointer);
    }
    DarkCells = {};
    for (const Candle* candle : DrawnCandles)
    {
        DarkCells.Light(candle->Position, candle->Radius);
    }
    BlinkTime += dt;
    if (!AreAllSet())
    {
        WatchedFrom.clear();
    }
}

void CLevel_34_MG::Arrive(Candle& candle)
{
    if (candle.Returning)
    {
        Play(L"B34MG_Svecha_vozvratilas_obratno");
        RemoveFromDrawn(candle);
        return;
    }
    Play(L"B34MG_Stavim_svechu");
    CheckLight();
}

void CLevel_34_MG::PickCandle(const Pointer& pointer)
{
    const int stand = PickFirst(Stands, pointer, [this](int one) { return !Stands[one].Candles.empty(); });
    const int place = PickFirst(Places, pointer, [this](int one) { return Places[one].Held; });
    if ((stand != None || place != None) && pointer.OfferPress(L"cur_vzat"))
    {
        Take(stand != None ? *Stands[stand].TakeCandle() : *std::exchange(Places[place].Held, nullptr), pointer);
    }
}

// A flight stops where it is.
void CLevel_34_MG::Take(Candle& candle, const Pointer& pointer)
{
    candle.Way = {};
    RemoveFromDrawn(candle);
    DrawnCandles.push_back(&candle);
    Carried = &candle;
    Hand.Take(candle.Position, pointer);
}

void CLevel_34_MG::CarryCandle(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    const bool tapped = pointer.Finger && !Hand.Dragged() && (Hand.Hangs() || event == CarryEvent::Drop);
    Carried->Highlight = tapped;
    if (!tapped)
    {
        Carried->Position = Hand.Place();
    }
    if (event != CarryEvent::Drop)
    {
        return;
    }
    const auto place =
        std::ranges::find_if(Places, [&](const Place& one) { return Hit(*this, one.HitMesh, Hand.Place()); });
    Candle* candle = std::exchange(Carried, nullptr);
    place == Places.end() ? ReturnCandle(candle) : SetOn(*place, *candle);
}

// What stood there goes home.
void CLevel_34_MG::SetOn(Place& place, Candle& candle)
{
    ReturnCandle(std::exchange(place.Held, &candle));
    candle.StartFlight(place.Position, false);
}

// It counts on its stand at once, and can be taken again before it arrives.
void CLevel_34_MG::ReturnCandle(Candle* candle)
{
    if (candle)
    {
        CandleStand& stand = Stands[candle->Home];
        candle->StartFlight(stand.GetPositionXZ(), true);
        stand.Candles.push_back(candle);
    }
}

bool CLevel_34_MG::AreAllSet() const
{
    return std::ranges::count_if(Places, [](const Place& place) { return place.Held && !place.Held->Way.Running(); }) ==
           CandleCount;
}

// Only candles on places count.
void CLevel_34_MG::CheckLight()
{
    DarkFloor floor;
    for (const Place& place : Places)
    {
        if (place.Held)
        {
            floor.Light(place.Held->Position, place.Held->Radius);
        }
    }
    if (!floor.IsAllLit())
    {
        if (AreAllSet())
        {
            WatchedFrom = floor.PickDarkCells(EyesApart);
            RunAction(L"a_dark_B31Dark");
        }
    }
    else if (!std::exchange(Won, true))
    {
        RunAction(L"a_win_minigame_B34_MG");
        Complete(Id);
    }
}

// The pieces lie under the anchor.
void CLevel_34_MG::RenderEntry(SBackObject& entry)
{
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        RenderDarkness();
        for (const CandleStand& stand : Stands)
        {
            RenderStand(stand);
        }
        for (const Candle* candle : DrawnCandles)
        {
            candle->RenderCandle(Flame);
        }
        std::ranges::for_each(DrawnCandles, &Candle::RenderLight);
        RenderEyes();
    }
    CBaseLevel::RenderEntry(entry);
}

void CLevel_34_MG::RenderDarkness() const
{
    for (int cell = 0; cell < DarkFloor::CellCount; cell++)
    {
        if (DarkCells.IsDark(cell))
        {
            DarkDot.SetPosition3D(DarkFloor::GetPoint(cell));
            DarkDot.Render();
        }
    }
}

// A single spot is small, and no darker than the rug's blue: its blinking shows it.
void CLevel_34_MG::RenderEyes() const
{
    for (const int cell : WatchedFrom)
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

void CLevel_34_MG::RenderStand(const CandleStand& stand) const
{
    if (stand.Candles.empty())
    {
        return;
    }
    stand.Render();
    RenderAll(stand.Sparks);
    DrawCountDigit(stand.GetPositionXZ() + DigitOffset, stand.Candles.size());
}

void CLevel_34_MG::DrawCountDigit(const Vec3& point, size_t n) const
{
    CountDigits[n].SetPosition3D(point);
    CountDigits[n].Render();
}
