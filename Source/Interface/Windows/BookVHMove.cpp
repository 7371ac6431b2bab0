/*
 * Runs a counted notice and, beside it, a flight of objects from the scene to a corner.
 * StartNotice only counts, while StartFly fills Flyers. UpdateEffects then moves and shrinks them
 * until FlyTime reaches 1, and EndFly clears them. Flying selects the target and tells whether an
 * action is due at the end.
 */
#include "Interface/Windows/BookVHMove.h"

#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/Motion.h"
#include "Interface/Panel/GamePanel.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <utility>

using Collectibles::Pages;
using kvtmath::Vec3;

namespace {

constexpr const wchar_t* DiaryModel = L"S_B1Dnevnik_big";
constexpr Vec3 SatchelPlace{-395, 100, -290}, DiaryPlace{-495, 100, -290}; // in the design area
constexpr float FlightTime = 1.5f;                                         // seconds
constexpr float Narrowing = 1.1f;                                          // it grows thin a little sooner than short

}

CBookVHMove::CBookVHMove()
    : CCountingNotice({.Side = 1,
                       .Line = L"BookVHText",
                       .Count = L"BookVHCount",
                       .Section = L"k_vhbook",
                       .Pictures = {L"ICO"},
                       .SoundsIn = {L"I_BookVHMoveMenu"},
                       .SoundOut = L"I_BookVHMoveMenu_close"})
{}

void CBookVHMove::StartNotice(CBaseEpisod* owner)
{
    Owner = owner;
    CountForEngine(Pages);
}

void CBookVHMove::StartFly(CBaseEpisod* owner, Str formFile, Str modelFile, Str model)
{
    // An earlier flight ends before Owner is replaced, so its closing action still goes to the
    // owner set until now.
    EndFly();
    Owner = owner;
    Flying = model == DiaryModel ? ECargo::Diary : ECargo::Page;
    if (Flying == ECargo::Diary)
    {
        TempPlayer.GetCurrentProgress().DiaryOpened = 1; // now: the game may be left before it has arrived
        RunAction(L"a_paused_HintOpenDiary");
    }

    constexpr unsigned flags = KVT_LM_GEOMETRY | KVT_LM_TEXTURES;
    auto picture = std::make_unique<kvtgame::CStaticObject3D>();
    if (!modelFile.empty() && !model.empty() && picture->LoadModel(modelFile + L".KVTM", model, flags))
    {
        AddFlyer(std::move(picture));
    }
    auto form = std::make_unique<kvtgame::CGUIForm>();
    // If neither file loads, Flyers stays empty but the flight still runs its time, so the diary's
    // closing action comes all the same.
    if (!formFile.empty() && form->Load(formFile + L".xml", flags) >= 0)
    {
        AddFlyer(std::move(form));
    }
}

// It starts where it was seen, and a close-up stands higher than its drawing.
void CBookVHMove::AddFlyer(std::unique_ptr<kvtgame::CBaseGeometryObject> object)
{
    if (const CBaseRegion* closeUp = g_pGamePanel ? g_pGamePanel->GetOpenRegion() : nullptr)
    {
        object->AddPositionZ3D(closeUp->GetViewOffsetY());
    }
    object->SetRender2D(false);
    const Vec3 start = object->GetPosition3D();
    Flyers.push_back({std::move(object), start});
}

int CBookVHMove::Render()
{
    CCountingNotice::Render();
    for (const SFlyer& flyer : Flyers)
    {
        flyer.Object->Render();
    }
    return 0;
}

void CBookVHMove::Hide()
{
    EndFly();
    CCountingNotice::Hide();
}

void CBookVHMove::UpdateEffects(float dt)
{
    if (Flying == ECargo::None)
    {
        return;
    }
    // Tested before the step: the call that passes 1 still sets the last position and a scale of
    // zero, and the next call clears the flyers.
    if (FlyTime >= 1)
    {
        return EndFly();
    }
    FlyTime += dt / FlightTime;
    const Vec3 corner{BaseAppSettings.InterfaceOffsetX, 0, BaseAppSettings.InterfaceOffsetY};
    const Vec3 target = (Flying == ECargo::Diary ? DiaryPlace : SatchelPlace) - corner;
    for (const SFlyer& flyer : Flyers)
    {
        flyer.Object->SetPosition3D(GetArcPosition(flyer.Start, target, FlyTime));
        // Width would fall below zero from about 0.91 on: at 0.95 it is 1 - 1.045, held at 0,
        // while z is still 0.05.
        flyer.Object->SetScale({std::max(0.f, 1 - Narrowing * FlyTime), 1, std::max(0.f, 1 - FlyTime)});
    }
}

void CBookVHMove::EndFly()
{
    Flyers.clear();
    FlyTime = 0;
    // Flying is reset before the action runs, so IsCarryingDiary is already false by then and a
    // second EndFly does not repeat the action.
    if (std::exchange(Flying, ECargo::None) == ECargo::Diary)
    {
        RunAction(L"a_reload_HintOpenDiary");
    }
}
