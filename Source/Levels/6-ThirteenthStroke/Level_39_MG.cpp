#include "Levels/6-ThirteenthStroke/Level_39_MG.h"

#include "Levels/SceneKit/Scene.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_39_MG> Joins{L"Back_39_MG.xml"};

constexpr auto Id = L"B39_MG";
constexpr auto Anchor = L"A_Simvol22";

constexpr float Reach = 20;     // units from a place within which a wheel slips on
constexpr float ReturnRate = 4; // in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

int CLevel_39_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_39_MG::Start()
{
    TapCamera(*this);
    LoadAxles();
    SetCustomRender(Anchor, 1);
}

// The drawing has every fitted wheel in its place. The script runs the win list.
void CLevel_39_MG::Skip()
{
    Complete(Id);
    EndCarry();
    Skipped = true;
    for (SAxle& axle : Axles)
    {
        axle.Taken = true;
        axle.Fitted.GoHome();
    }
}

void CLevel_39_MG::Reset()
{
    if (!Skipped)
    {
        Play(L"B39MG_Reset");
        LoadAxles();
    }
}

void CLevel_39_MG::LoadAxles()
{
    Plate = {};
    EndCarry();
    Skipped = false;
    for (int i = 0; i < AxlePlate::Count; i++)
    {
        Axles[i] = {{{Model(*this, L"S_1_%d", i + 1)}, Mesh(*this, L"TM_B39MG1_%d", i + 1)},
                    {Model(*this, L"S_2_%d", i + 1)}};
        Places[i] = Mesh(*this, L"TM_B39MGKryg%d", i + 1);
    }
    Knobs = {{{Model(*this, L"S_Knoposhka_1")}, {Model(*this, L"S_Knoposhka_2")}}};
}

void CLevel_39_MG::EndCarry()
{
    Hand.Reset();
    Returning = {};
    CarriedAxle = None;
}

void CLevel_39_MG::UpdateLogic(float dt, Cursor cursor)
{
    const Pointer pointer(*this, Skipped || !IsObjectVisible(Anchor) ? nullptr : cursor);
    if (Returning.Running())
    {
        UpdateReturn(dt);
    }
    else if (Hand.Holds())
    {
        UpdateCarry(pointer);
    }
    else
    {
        UpdateIdle(dt, pointer);
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_39_MG::UpdateIdle(float dt, const Pointer& pointer)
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
    CarriedAxle = axle;
    Axles[axle].Taken = true;
    Hand.Take(Axles[axle].Loose.GetPositionXZ(), pointer);
    Axles[axle].Fitted.SetPosition3D(Hand.Place());
}

void CLevel_39_MG::UpdateCarry(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    Axles[CarriedAxle].Fitted.SetPosition3D(Hand.Place());
    if (event == CarryEvent::Cancel || (event == CarryEvent::Drop && !PutIn()))
    {
        Play(L"B39MG_Brosaem_os");
        Returning.Start(Hand.Place(), Hand.Home(), ReturnRate);
    }
}

bool CLevel_39_MG::PutIn()
{
    for (int place = 0; place < AxlePlate::Count; place++)
    {
        if (!Places[place] || !Plate.Accepts(place, CarriedAxle))
        {
            continue;
        }
        const Vec3 pin = PlaceOf(Places[place]);
        if (kvtmath::Distance2D(pin, Hand.Place()) < Reach)
        {
            Play(L"B39MG_Vstavlyaem_os");
            Plate.Put(place, CarriedAxle);
            Axles[CarriedAxle].Fitted.SetPosition3D(pin);
            EndCarry();
            CheckAxlesWin();
            return true;
        }
    }
    return false;
}

void CLevel_39_MG::UpdateReturn(float dt)
{
    const bool arrives = Returning.Step(dt);
    Axles[CarriedAxle].Fitted.SetPosition3D(Returning.Place());
    if (arrives)
    {
        Axles[CarriedAxle].Taken = false;
        EndCarry();
    }
}

// Input goes on: it is the script that ends the puzzle, by hiding the wheels with their anchor.
void CLevel_39_MG::CheckAxlesWin()
{
    if (Plate.IsFull())
    {
        Complete(Id);
        RunAction(L"a_win_minigame_B39_MG");
    }
}

void CLevel_39_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        RenderAxles();
    }
}

void CLevel_39_MG::RenderAxles() const
{
    const auto renderLayer = [this](bool raised) {
        for (int i = AxlePlate::Count - 1; i >= 0; i--)
        {
            if (AxlePlate::HasWasher(i) == raised && i != CarriedAxle)
            {
                RenderAxle(i);
            }
        }
    };
    renderLayer(false);
    for (const SPiece& knob : Knobs)
    {
        knob.Render();
    }
    renderLayer(true);
    if (CarriedAxle != None)
    {
        RenderAxle(CarriedAxle);
    }
}

void CLevel_39_MG::RenderAxle(int axle) const
{
    Axles[axle].Taken ? Axles[axle].Fitted.Render() : Axles[axle].Loose.Render();
}
