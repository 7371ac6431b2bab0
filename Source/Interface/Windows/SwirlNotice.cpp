/*
 * Adds a swirl of dust in the scene to the counting notice. StartOverlay sets the place, the thing
 * and the clock; UpdateEffects runs the clock, and RenderOverlay draws dust and thing until the
 * time is over. Hide, Release and the end of the swirl all go through ResetOverlay, so the
 * borrowed thing is let go together with the flag and the clock.
 */
#include "Interface/Windows/SwirlNotice.h"

#include "Interface/Menus/BeyondMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Log.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float SwirlTime = 3, FadeIn = 0.3f, FadeOut = 0.5f; // seconds
constexpr float Light = 0.5f, Shadow = 0.1f;                  // at full strength
constexpr kvtmath::Vec3 ShadowColor{0.3f, 0.3f, 1};

}

int32_t CSwirlNotice::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CCountingNotice::LoadProperty(form, flags);
    // A model that cannot be loaded is logged and does not change the result, which is the base's.
    if (!OverlayModel.LoadModel(L"morfing_effect.KVTM", L"A_morfEffectOverlay", flags))
    {
        kvtcore::LogError(L"Load Morf Model Back Anim");
    }
    OverlayModel.SetRender2D(false);
    return result;
}

int CSwirlNotice::UnLoad(unsigned flags)
{
    OverlayModel.UnLoad(flags);
    return CCountingNotice::UnLoad(flags);
}

void CSwirlNotice::Release()
{
    ResetOverlay();
    OverlayModel.Release();
    CCountingNotice::Release();
}

bool CSwirlNotice::IsWaiting() const
{
    return IsShown(g_pBeyondMenu);
}

void CSwirlNotice::StartOverlay(const kvtmath::Vec3& position, kvtgame::CBaseGeometryObject* thing)
{
    OverlayTarget = thing;
    OverlayActive = true;
    OverlayTime = 0;
    OverlayModel.SetPosition3D(position);
}

void CSwirlNotice::UpdateEffects(float dt)
{
    // The clock runs only while the overlay is active, as the addition comes after that test.
    if (OverlayActive && (OverlayTime += dt) > SwirlTime)
    {
        ResetOverlay();
    }
}

void CSwirlNotice::Hide()
{
    ResetOverlay();
    CCountingNotice::Hide();
}

void CSwirlNotice::ResetOverlay()
{
    OverlayTarget = nullptr;
    OverlayActive = false;
    OverlayTime = 0;
}

bool CSwirlNotice::RenderOverlay(const kvtmath::Mat4& world)
{
    if (!OverlayActive)
    {
        return false;
    }
    if (OverlayTarget && Thing == EThing::BelowDust)
    {
        OverlayTarget->Render();
    }
    RenderDust(world);
    if (OverlayTarget && Thing == EThing::AboveDust)
    {
        OverlayTarget->Render();
    }
    return true;
}

// One ring twice, turning against itself at a radian a second.
void CSwirlNotice::RenderDust(const kvtmath::Mat4& world)
{
    // The lowest of three ramps: at 0.15 s it is 0.15 / 0.3 = 0.5, later 1, and at 2.75 s 0.25 /
    // 0.5 = 0.5. It does not fall below 0, because UpdateEffects ends the swirl once the time
    // exceeds 3.
    const float strength = std::min({OverlayTime / FadeIn, 1.f, (SwirlTime - OverlayTime) / FadeOut});
    OverlayModel.SetWorldMatrix3D(world);
    for (const float angle : {OverlayTime, -OverlayTime})
    {
        OverlayModel.SetDirection3D({std::cos(angle), 0, std::sin(angle)});
        OverlayModel.RenderShadow(0, 0, Shadow * strength, ShadowColor);
        OverlayModel.RenderAsOverlay(Light * strength);
    }
}
