/*
 * Brings windows in and out over several frames, by flight, scale and alpha (WindowTween) or by
 * alpha alone (WindowFade). Open and Close set the direction in state; Step then advances until it
 * returns true once and state is back at 0. A finished closing leaves the window visible at alpha
 * 0, so hiding it is up to the caller.
 */
#include "Interface/WindowKit/WindowTween.h"

#include "Helpers/source/Motion.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>

using kvtmath::HalfTurn;

namespace {

constexpr float OpeningRate = 5, ClosingRate = 7; // radians a second
constexpr float FadeRate = 1.5f;                  // of the whole way, a second

void SetDecorations(kvtgame::CGUIForm& form, CBaseWindowAnimation::EDecorPhase phase)
{
    if (auto* window = dynamic_cast<CBaseWindowAnimation*>(&form))
    {
        window->SetDecorPhase(phase);
    }
}

}

void WindowTween::Open(kvtgame::CGUIForm& window)
{
    Begin(window, 1);
    PlaySound(opens);
    window.SetVisible(true);
    SetDecorations(window, CBaseWindowAnimation::DecorOpens);
    Pose(window);
}

void WindowTween::Close(kvtgame::CGUIForm& window)
{
    Begin(window, -1);
    PlaySound(closes);
    SetDecorations(window, CBaseWindowAnimation::DecorCloses);
}

void WindowTween::Rest(kvtgame::CGUIForm& window)
{
    Begin(window, 1);
    // With the phase at its end, a Step of no time poses the window at rest and finishes the
    // opening as usual. Visibility is left as it is.
    phase = HalfTurn;
    Step(window, 0);
}

void WindowTween::Begin(kvtgame::CGUIForm& window, int direction)
{
    window.ClearState();
    window.SetRender2D(false);
    state = direction;
    phase = 0;
}

bool WindowTween::Step(kvtgame::CGUIForm& window, float dt)
{
    if (!Running())
    {
        return false;
    }
    // An opening takes pi / 5, about 0.63 s, and a closing pi / 7, about 0.45 s. State is cleared
    // last because Pose takes the direction from it.
    phase = std::min(HalfTurn, phase + dt * (state > 0 ? OpeningRate : ClosingRate));
    Pose(window);
    if (phase < HalfTurn)
    {
        return false;
    }
    window.SetRender2D(true);
    if (state > 0)
    {
        SetDecorations(window, CBaseWindowAnimation::DecorOpened);
    }
    state = 0;
    return true;
}

void WindowTween::Pose(kvtgame::CGUIForm& window) const
{
    const float e = EaseCos(phase / HalfTurn);
    const bool opening = state > 0;
    // With both scales at 0.2, e = 0.5 gives 0.6 either way: 0.2 + 0.8 * 0.5 and 1 - 0.8 * 0.5.
    const float scale = opening ? startScale + (1 - startScale) * e : 1 + (endScale - 1) * e;
    window.SetPosition3D(opening ? kvtmath::Lerp(from, rest, e) : kvtmath::Lerp(rest, to, e));
    window.SetScale({scale, 1, scale});
    window.SetAlpha(opening ? e : 1 - e);
}

float WindowFade::Alpha() const
{
    // Opening, progress 0.25 gives 0.5 and anything from 0.5 on gives 1. Closing, 0.75 gives 0.5
    // and anything from 0.5 down gives 0.
    return std::clamp(state < 0 ? 2 * progress - 1 : 2 * progress, 0.f, 1.f);
}

void WindowFade::Open(kvtgame::CGUIForm& window)
{
    window.ClearState();
    window.SetVisible(true);
    SetDecorations(window, CBaseWindowAnimation::DecorOpens);
    state = 1;
    progress = 0;
    window.SetAlpha(0);
}

void WindowFade::Close(kvtgame::CGUIForm& window)
{
    window.ClearState();
    SetDecorations(window, CBaseWindowAnimation::DecorCloses);
    // Progress is kept, so a window closed during its opening goes back from where it was.
    state = -1;
}

bool WindowFade::Step(kvtgame::CGUIForm& window, float dt)
{
    if (!Running())
    {
        return false;
    }
    progress = std::clamp(progress + FadeRate * dt * float(state), 0.f, 1.f);
    window.SetAlpha(Alpha());
    if (progress > 0 && progress < 1)
    {
        return false;
    }
    if (state > 0)
    {
        SetDecorations(window, CBaseWindowAnimation::DecorOpened);
    }
    state = 0;
    return true;
}
