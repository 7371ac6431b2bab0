#include "Levels/6-ThirteenthStroke/Level_39_MG.h"

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_39_MG> Joins{L"Back_39_MG.xml"};

constexpr auto Id = L"B39_MG";
constexpr auto Dust = L"A_Simvol22"; // the anchor
constexpr auto Won = L"B39Won";      // its value ends with the win

constexpr float Reachable = 20; // units from a place within which a wheel slips on
constexpr float ReturnRate = 4; // in a second
constexpr GlowRule Glow{4, 4, 0.4f};
constexpr float DriverRate = 0.4f; // radians in a second

}

void CLevel_39_MG::SAxle::Render() const
{
    Taken ? SPiece::Render() : Loose.Render();
}

CLevel_39_MG::CLevel_39_MG() : CLevelPuzzle({{Dust}}, {.Id = Id, .ResetSound = L"B39MG_Reset"}) {}

void CLevel_39_MG::Start()
{
    Hand.Reset();
    AxlePlate::Spots spots;
    for (int i = 0; i < AxlePlate::Count; i++)
    {
        Axles[i] = {CFlyingPiece(Model(*this, L"S_2_%d", i + 1)),
                    {{Model(*this, L"S_1_%d", i + 1)}, Mesh(*this, L"TM_B39MG1_%d", i + 1)}};
        Places[i] = Mesh(*this, L"TM_B39MGKryg%d", i + 1);
        spots[i] = PlaceOf(Places[i]);
    }
    for (int i = 0; i < AxlePlate::FixedCount; i++)
    {
        Fixed[i] = {Model(*this, L"S_Green%d", i + 1)};
        spots[AxlePlate::Count + i] = Fixed[i].GetPositionXZ();
    }
    Plate = AxlePlate(spots);
    Knobs = {{{Model(*this, L"S_Knoposhka_1")}, {Model(*this, L"S_Knoposhka_2")}}};
}

// The script runs the win list.
void CLevel_39_MG::Skip()
{
    Hand.Reset();
    for (int i = 0; i < AxlePlate::Count; i++)
    {
        Axles[i].Taken = true;
        Axles[i].Put(Axles[i].GetHome());
        if (const int pin = FindPin(Axles[i].GetHome()); pin != kvt::None)
        {
            Plate.Put(pin, i);
        }
    }
}

bool CLevel_39_MG::Move(float dt)
{
    return FlyAll(Axles, dt, [](SAxle& axle) { axle.Taken = false; });
}

void CLevel_39_MG::Step(float dt, const Pointer& pointer)
{
    Hand.Holds() ? UpdateCarry(pointer) : Reach(dt, pointer);
}

void CLevel_39_MG::Reach(float dt, const Pointer& pointer)
{
    for (int i = 0; i < AxlePlate::Count; i++)
    {
        SOverlayPiece& loose = Axles[i].Loose;
        const bool hovered = !Axles[i].Taken && pointer.Over(loose.HitMesh);
        StepGlow(loose.OverlayAmount, hovered, dt, Glow);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            return Take(i, pointer);
        }
    }
    for (int place = 0; place < AxlePlate::Count; place++)
    {
        if (!Plate.IsFree(place) && pointer.Over(Places[place]) && pointer.OfferPress(L"cur_click"))
        {
            return Take(Plate.TakeOut(place), pointer);
        }
    }
}

void CLevel_39_MG::Take(int axle, const Pointer& pointer)
{
    PlaySound(L"B39MG_Berem_os");
    Carried = axle;
    Axles[axle].Taken = true;
    Hand.Take(Axles[axle].Loose.GetPositionXZ(), pointer);
    Axles[axle].Put(Hand.Place());
}

void CLevel_39_MG::UpdateCarry(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    Axles[Carried].Put(Hand.Place());
    if (event == CarryEvent::Drop && PutIn(Carried))
    {
        CheckWin();
    }
    else if (!Hand.Holds())
    {
        PlaySound(L"B39MG_Brosaem_os");
        Axles[Carried].FlyTo(Hand.Home(), ReturnRate);
    }
}

int CLevel_39_MG::FindPin(const Vec3& place) const
{
    return kvt::IndexIf(Places,
                        [&](const auto* pin) { return pin && kvtmath::Distance2D(PlaceOf(pin), place) < Reachable; });
}

bool CLevel_39_MG::PutIn(int axle)
{
    const int pin = FindPin(Hand.Place());
    if (pin == kvt::None || !Plate.IsFree(pin))
    {
        return false;
    }
    if (!AxlePlate::Fits(pin, axle))
    {
        RunAction(L"a_refused_B39MG");
        return false;
    }
    PlaySound(L"B39MG_Vstavlyaem_os");
    Plate.Put(pin, axle);
    Axles[axle].Put(PlaceOf(Places[pin]));
    return true;
}

// It goes on after that: it is the script that ends the puzzle, with its value.
void CLevel_39_MG::CheckWin()
{
    if (Plate.IsFull())
    {
        Complete(Id);
        RunAction(L"a_win_minigame_B39_MG");
    }
}

bool CLevel_39_MG::IsActive() const
{
    return FindValue(Won) != ZoneDone;
}

void CLevel_39_MG::StepAlways(float dt)
{
    Driven += DriverRate * dt;
    for (int spot = 0; spot < AxlePlate::SpotCount; spot++)
    {
        const SPiece* wheel = spot >= AxlePlate::Count ? &Fixed[spot - AxlePlate::Count]
                              : Plate.IsFree(spot)     ? nullptr
                                                       : &Axles[Plate.GetAxle(spot)];
        if (wheel && Plate.GetTurn(spot) != 0)
        {
            wheel->SetAngleAxisY(Driven * Plate.GetTurn(spot));
        }
    }
}

void CLevel_39_MG::DrawPieces(const Anchor&)
{
    for (const SPiece& wheel : Fixed)
    {
        wheel.Render();
    }
    for (const SPiece& knob : Knobs)
    {
        knob.Render();
    }
    for (const bool inTheAir : {false, true})
    {
        for (int i = AxlePlate::Count - 1; i >= 0; i--)
        {
            if (IsInTheAir(i) == inTheAir)
            {
                Axles[i].Render();
            }
        }
    }
}
