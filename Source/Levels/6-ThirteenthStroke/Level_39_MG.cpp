#include "Levels/6-ThirteenthStroke/Level_39_MG.h"

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_39_MG> Joins{L"Back_39_MG.xml"};

constexpr auto Id = L"B39_MG";
constexpr auto Wheels = L"A_Simvol22"; // the anchor

constexpr float Reachable = 20; // units from a place within which a wheel slips on
constexpr float ReturnRate = 4; // in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

void CLevel_39_MG::SAxle::Render() const
{
    Taken ? SPiece::Render() : Loose.Render();
}

CLevel_39_MG::CLevel_39_MG() : CLevelPuzzle({{Wheels}}, {.Id = Id, .ResetSound = L"B39MG_Reset"}) {}

void CLevel_39_MG::Start()
{
    Plate = {};
    Hand.Reset();
    for (int i = 0; i < AxlePlate::Count; i++)
    {
        Axles[i] = {CFlyingPiece(Model(*this, L"S_2_%d", i + 1)),
                    {{Model(*this, L"S_1_%d", i + 1)}, Mesh(*this, L"TM_B39MG1_%d", i + 1)}};
        Places[i] = Mesh(*this, L"TM_B39MGKryg%d", i + 1);
    }
    Knobs = {{{Model(*this, L"S_Knoposhka_1")}, {Model(*this, L"S_Knoposhka_2")}}};
}

// The script runs the win list.
void CLevel_39_MG::Skip()
{
    Hand.Reset();
    for (SAxle& axle : Axles)
    {
        axle.Taken = true;
        axle.Put(axle.GetHome());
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
    Play(L"B39MG_Berem_os");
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
        event == CarryEvent::Drop ? Refuse(Carried) : void();
        Play(L"B39MG_Brosaem_os");
        Axles[Carried].FlyTo(Hand.Home(), ReturnRate);
    }
}

bool CLevel_39_MG::PutIn(int axle)
{
    for (int place = 0; place < AxlePlate::Count; place++)
    {
        const Vec3 pin = PlaceOf(Places[place]);
        if (Places[place] && Plate.Accepts(place, axle) && kvtmath::Distance2D(pin, Hand.Place()) < Reachable)
        {
            Play(L"B39MG_Vstavlyaem_os");
            Plate.Put(place, axle);
            Axles[axle].Put(pin);
            return true;
        }
    }
    return false;
}

void CLevel_39_MG::Refuse(int axle)
{
    const int pin = kvt::IndexIf(Places, [&](const auto* place) {
        return place && kvtmath::Distance2D(PlaceOf(place), Hand.Place()) < Reachable;
    });
    if (pin != kvt::None && Plate.IsFree(pin))
    {
        RunAction(AxlePlate::HolesMatch(pin, axle) ? L"a_teeth_B39MG" : L"a_hole_B39MG");
    }
}

// It goes on after that: it is the script that ends the puzzle, by hiding the wheels with their anchor.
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
    return IsObjectVisible(Wheels);
}

void CLevel_39_MG::DrawPieces(const Anchor&)
{
    const auto drawAll = [this](auto belongs) {
        for (int i = AxlePlate::Count - 1; i >= 0; i--)
        {
            if (belongs(i))
            {
                Axles[i].Render();
            }
        }
    };
    drawAll([this](int i) { return !IsInTheAir(i) && !AxlePlate::HasWasher(i); });
    for (const SPiece& knob : Knobs)
    {
        knob.Render();
    }
    drawAll([this](int i) { return !IsInTheAir(i) && AxlePlate::HasWasher(i); });
    drawAll([this](int i) { return IsInTheAir(i); });
}
