/*
 * Fades a light in on a zone while it is asked for, lets it breathe, and fades it out afterwards.
 * The requests only set a flag; the update uses it up, steps each highlight through its states,
 * and then shows the entry that the scene has drawn or makes a light from the zone's mesh. Drawing
 * reads the strength found there and changes no highlight. Requests have to be repeated before
 * each update, and a target must stay a valid entry as long as its highlight is in the list.
 */
#include "Levels/Parts/ZoneHighlights.h"

#include "Levels/BaseBack.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <utility>

using kvtmath::QuarterTurn;

namespace {

constexpr int FlareCount = 3;
constexpr float LeastBrightness = 0.6f; // of a highlight that breathes

float Ease(float t) // quick at first, then slow
{
    // Halfway through, the result is already about 0.71. The clamp lets callers overshoot by a
    // step.
    return std::sin(std::clamp(t, 0.f, 1.f) * QuarterTurn);
}

}

void CZoneHighlights::AddZoneHighlight(int target, int highlight)
{
    if (Scene.GetEntry(target))
    {
        // A zone may be opened again while its last light still fades.
        std::erase_if(ZoneHighlights, [&](const SZoneHighlight& last) { return last.HlTarget == target; });
        ZoneHighlights.push_back({.HlTarget = target, .HlEntry = highlight});
    }
}

void CZoneHighlights::EndZoneHighlight(int target)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        // A light that is Ending no longer answers requests. One that was Hidden has no progress
        // left, so the next update removes it.
        if (highlight.HlTarget == target && highlight.HlState != SZoneHighlight::Ending)
        {
            // Fades out from where it stands.
            highlight.HlProgress = highlight.HlState == SZoneHighlight::Shown ? 1 : highlight.HlProgress;
            highlight.HlState = SZoneHighlight::Ending;
        }
    }
}

void CZoneHighlights::RequestZoneHighlight(int target)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        if (highlight.HlTarget == target)
        {
            highlight.HlWanted = true;
        }
    }
}

void CZoneHighlights::RequestAllZoneHighlights()
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        highlight.HlWanted = true;
    }
}

void CZoneHighlights::RequestZoneHighlightPulses(int target)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        if (highlight.HlTarget == target)
        {
            highlight.HlWanted = true;
            highlight.HlPulsesLeft = FlareCount;
        }
    }
}

void CZoneHighlights::SetZoneHighlightAlpha(float alpha)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        // Reaches only the highlights that exist now; one added later begins with 1.
        highlight.HlAlpha = alpha;
    }
}

void CZoneHighlights::UpdateZoneHighlights(float dt)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        highlight.Update(dt);
        FollowLight(highlight);
    }
    std::erase_if(ZoneHighlights, [this](const SZoneHighlight& highlight) {
        // FollowLight has just made the entry visible once more, since Ending is not Hidden. After
        // the removal it is not followed any longer, so it must be switched off here.
        const bool over = highlight.HlState == SZoneHighlight::Ending && highlight.HlProgress <= 0;
        if (SBackObject* entry = over ? Scene.GetEntry(highlight.HlEntry) : nullptr)
        {
            entry->Visible = 0;
            entry->LayerMark = LayerBelow;
        }
        return over;
    });
}

void CZoneHighlights::FollowLight(SZoneHighlight& highlight) const
{
    const SBackObject& target = *Scene.GetEntry(highlight.HlTarget);
    const bool shines = highlight.HlState != SZoneHighlight::Hidden;
    if (SBackObject* entry = Scene.GetEntry(highlight.HlEntry))
    {
        entry->LayerMark = target.IsAbovePanel() ? LayerHighlightAbove : LayerHighlightBelow;
        entry->Visible = shines;
    }
    else if (shines && !highlight.HlLight && target.Triangle)
    {
        // Built once, when it first shines, and kept when the highlight starts again.
        highlight.HlLight = std::make_shared<CZoneLight>(target.Triangle->GetMesh());
    }
}

// Only stays while it is asked for in every frame.
void SZoneHighlight::Update(float dt)
{
    constexpr float speed = 3; // appears in a third of a second
    const bool wanted = std::exchange(HlWanted, false);
    switch (HlState)
    {
    case Hidden:
        if (wanted)
        {
            *this = {
                .HlTarget = HlTarget, .HlEntry = HlEntry, .HlLight = HlLight, .HlState = Appearing, .HlAlpha = HlAlpha};
        }
        return;
    case Appearing:
        // Requests do not count here: once begun, it appears in full, and Shown decides what comes
        // next. With a dt of 0.1 progress goes 0.3, 0.6, 0.9, 1.2, and the fourth step ends it.
        HlProgress += speed * dt;
        if (HlProgress >= 1)
        {
            HlState = Shown;
            Pulse(dt);
        }
        break;
    case Shown:
        if (wanted)
        {
            Pulse(dt);
        }
        else
        {
            HlState = Disappearing;
        }
        // Takes back the overshoot, such as 1.2, so that fading out begins at once.
        HlProgress = 1;
        break;
    case Disappearing:
    case Ending:
        // Turns round at the progress it has reached, without a jump.
        if (wanted && HlState == Disappearing)
        {
            HlState = Appearing;
            break;
        }
        HlProgress -= speed * dt;
        // Ending keeps its state at 0, by which UpdateZoneHighlights knows that it can go.
        if (HlProgress <= 0 && HlState == Disappearing)
        {
            HlState = Hidden;
        }
        break;
    }
    HlVisibility = Ease(HlProgress);
}

void SZoneHighlight::Pulse(float dt)
{
    HlPulse += 2 * dt; // half a second up, half a second down
    if (HlPulse >= 1)
    {
        // The rest is carried over: 0.95 with a dt of 0.05 gives 1.05, and the other direction
        // begins at 0.05.
        HlPulse -= 1;
        HlRising = !HlRising;
        // Rising again means that a whole up and down is over; only then is one flare used up.
        if (HlRising && HlPulsesLeft > 0)
        {
            HlPulsesLeft--;
        }
    }
    HlPulseValue = HlRising ? Ease(HlPulse) : 1 - Ease(HlPulse);
}

// The light breathes.
float SZoneHighlight::GetStrength() const
{
    // While it appears from Hidden the pulse value is 0, so the light climbs to 0.6 and breathes
    // on from there. A value of 0.5 gives 0.8.
    return HlVisibility * HlAlpha * std::lerp(LeastBrightness, 1.f, HlPulseValue);
}

void CZoneHighlights::RenderLights(bool abovePanel) const
{
    for (const SZoneHighlight& highlight : ZoneHighlights)
    {
        const SBackObject& target = *Scene.GetEntry(highlight.HlTarget);
        if (highlight.HlLight && highlight.HlState != SZoneHighlight::Hidden && target.IsAbovePanel() == abovePanel)
        {
            highlight.HlLight->Render(target.Triangle->GetTempMatrix3D(), highlight.GetStrength());
        }
    }
}

// While a pulse is left it flares up.
bool CZoneHighlights::RenderZoneHighlight(int entry) const
{
    // Expects the index of an existing entry, as -1 stands for lights without one.
    const SZoneHighlight* highlight = kvt::Find(ZoneHighlights, entry, &SZoneHighlight::HlEntry);
    if (!highlight)
    {
        return false;
    }
    if (auto* model = dynamic_cast<kvtgame::CStaticObject3D*>(Scene.GetEntry(entry)->Object.get()))
    {
        model->SetAlpha(highlight->GetStrength());
        model->Render();
        if (highlight->HlPulsesLeft > 0)
        {
            // Swings between nothing and full, without the floor that GetStrength keeps.
            model->RenderAsOverlay(highlight->HlVisibility * highlight->HlAlpha * highlight->HlPulseValue);
        }
    }
    return true;
}
