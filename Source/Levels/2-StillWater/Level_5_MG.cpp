#include "Levels/2-StillWater/Level_5_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_5_MG> Joins{L"Back_5_MG.xml"};

constexpr auto Id = L"B5_MG";
constexpr auto Active = L"B5_MG_is_active";
constexpr auto HeapRim = L"S_Green05_05m", Jib = L"D_Green01_01"; // the anchors

constexpr Vec3 StartPlace{-5, 0, 93}, FinalPlace{24, 0, -9}; // of the magnet
constexpr float GlideSpeed = 1500;                           // units a second
constexpr float PulseTime = 0.5f;                            // seconds

}

int CLevel_5_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_reload_minigame", [this] { Reset(); }},
                     {L"B5_MG_start", [this] { InputOn = MagnetShown = true; }},
                     {L"B5_MG_stop_render", [this] { MagnetShown = false; }},
                     {L"B5_MG_skip", [this] { Skip(); }}});
}

void CLevel_5_MG::Start()
{
    TapCamera(*this);
    SetCustomRender(HeapRim, 1);
    SetCustomRender(Jib, 1);
    BuildPieces();
    WinTimer = 0;
    Dragging = Won = WinDue = false;
    InputOn = MagnetShown = FindValue(Active) == ZoneActive;
}

void CLevel_5_MG::BuildPieces()
{
    for (int i = 0; i < std::ssize(Items); i++)
    {
        Items[i] = {};
        Items[i].Object = i == 0 ? Model(*this, L"F_B5DvernoiMolotochek") : Model(*this, L"A_B5mgGarbage%02i", i);
    }
    Magnet = {};
    Magnet.Object = Model(*this, L"A_B5Magnet");
    Magnet.Knocker = &Knocker();
    Magnet.SetPosition(StartPlace);
    FinalEffect = Effect<ParticleEngine::CParticleEffect>(*this, L"A_effectFin");
}

void CLevel_5_MG::Reset()
{
    if (!Won)
    {
        std::ranges::for_each(Items, &SItem::ReturnHome);
    }
}

void CLevel_5_MG::Skip()
{
    if (Won)
    {
        return;
    }
    Dragging = InputOn = false;
    Magnet.SetPosition(FinalPlace);
    Magnet.Attach(Knocker());
    constexpr float longerThanAnyFlight = 10;
    for (SItem& item : Items) // nothing moves from now on, and nothing shall hang in the air
    {
        item.Update(longerThanAnyFlight, false);
    }
    Win();
}

void CLevel_5_MG::Win()
{
    Won = WinDue = true;
    Complete(Id);
}

void CLevel_5_MG::UpdateLogic(float dt, Cursor cursor)
{
    const Pointer pointer(*this, FreeCursor(*this, cursor));
    if (InputOn)
    {
        UpdateMagnet(dt, pointer);
    }
    else if (!WinDue)
    {
        OfferKnocker(pointer);
    }
    if (std::exchange(WinDue, false))
    {
        Play(L"B5MG_Mini_igra_proidena");
        RunAction(L"B5_MG_comdlete");
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_5_MG::UpdateMagnet(float dt, const Pointer& pointer)
{
    if (!Won && pointer)
    {
        DragMagnet(pointer);
    }
    Magnet.Update(dt);
    for (SItem& item : Items)
    {
        if (item.Update(dt, item.Object && Magnet.IsInCatchArea(item.GetPositionXZ())))
        {
            Magnet.Attach(item);
        }
    }
    if (Knocker().State == SItem::EState::Stuck)
    {
        ShowCatch(dt);
    }
}

void CLevel_5_MG::DragMagnet(const Pointer& pointer)
{
    if (Dragging)
    {
        Dragging = !pointer.DragEnds;
        if (Dragging)
        {
            Magnet.SetPosition(pointer.At + GrabOffset);
        }
    }
    else if (pointer.Inside(Magnet.Object))
    {
        Dragging = pointer.OfferPress(L"cur_click");
        GrabOffset = Magnet.GetPositionXZ() - pointer.At;
    }
}

// The knocker swells once, then the magnet leaves her hand for the middle. One that was let go stays where it is.
void CLevel_5_MG::ShowCatch(float dt)
{
    if (!Won)
    {
        Win();
    }
    WinTimer = std::min(WinTimer + dt, PulseTime);
    Knocker().Pulse(WinTimer / PulseTime);
    if (WinTimer == PulseTime && std::exchange(Dragging, false))
    {
        Magnet.Glide.StartSpeed(Magnet.GetPositionXZ(), FinalPlace, GlideSpeed);
    }
    if (!Dragging && !Magnet.Glide.Running())
    {
        InputOn = false;
        if (FinalEffect)
        {
            FinalEffect->SetPosition3D(Knocker().GetPositionXZ());
            FinalEffect->Start(true);
        }
    }
}

void CLevel_5_MG::OfferKnocker(const Pointer& pointer)
{
    if (Magnet.Holds(Knocker()))
    {
        pointer.Look(L"cur_click");
    }
    if (pointer.PressedAnywhere && Magnet.TakeOff(Knocker()))
    {
        RunAction(L"B5_MG_add_predm");
    }
}

// Both anchors are drawn twice: the second time the jib hides the chain.
void CLevel_5_MG::RenderEntry(SBackObject& entry)
{
    if (kvt::EqualNoCase(entry.NameModel, HeapRim))
    {
        for (const SItem& item : Items)
        {
            if (item.State == SItem::EState::Resting)
            {
                item.RenderShadow(-5, -5, 0.5f);
                item.Render();
            }
        }
        CBaseLevel::RenderEntry(entry);
    }
    else if (kvt::EqualNoCase(entry.NameModel, Jib) && MagnetShown)
    {
        CBaseLevel::RenderEntry(entry);
        Magnet.Render();
    }
    CBaseLevel::RenderEntry(entry);
}
