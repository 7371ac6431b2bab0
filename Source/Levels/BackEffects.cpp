/*
 * Steps and draws the passing effects of a scene: fades of single objects, sparkles on hit meshes,
 * the overlays of two windows, and the light on zones. The records name their entries by index, so
 * the order of Entries must hold while records live. The update methods advance their records by
 * dt in seconds. Fades and ended highlights leave their lists there, while sparkles stay until
 * they are removed. A highlight has to be requested before UpdateZoneHighlights in the same frame,
 * because that step uses the request up.
 */
#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace {

constexpr const wchar_t* SparkleEffect = L"part_find_sel";

// Seconds. A sparkle pauses for the least time and a part of the longest by chance; that grows with their number.
constexpr float LeastPause = 2, LongestPauseAlone = 3, LongestPauseEach = 2, LongestPause = 14;
constexpr float SparkleTime = 3; // or up to twice as long

constexpr int FlareCount = 3;
constexpr float LeastBrightness = 0.6f; // of a highlight that breathes

// A quarter of a sine wave: 0 gives 0, 0.5 gives about 0.71 and 1 gives 1. Input outside 0 to 1 is
// clamped, so a progress that overshoots does no harm to the result.
float Ease(float t) // quick at first, then slow
{
    return std::sin(std::clamp(t, 0.f, 1.f) * std::numbers::pi_v<float> / 2);
}

}

// ---- Objects that come and go

void CBaseBack::StartAlphaFade(int entry, EFade direction, float seconds)
{
    SBackObject* object = GetEntry(entry);
    if (!object)
    {
        return;
    }
    // One fade per entry, or two would write its alpha in the same frame. The new fade starts from
    // its own beginning, not from the alpha the old one had reached.
    std::erase_if(AlphaFades, [&](const SAlphaFade& running) { return running.Entry == entry; });
    AlphaFades.push_back({entry, direction, 0, seconds});
    if (direction == EFade::In)
    {
        // Shown at once but with alpha 0, so that no frame draws it at full strength before the
        // first step of the fade.
        object->Visible = 1;
        if (object->Object)
        {
            object->Object->SetAlpha(0);
        }
    }
}

// The factor is the alpha of the whole scene: close-ups fade themselves.
void CBaseBack::UpdateAlphaFades(float dt, float factor)
{
    // The predicate steps the fade as well as telling whether it may go.
    std::erase_if(AlphaFades, [&](SAlphaFade& fade) {
        SBackObject* entry = GetEntry(fade.Entry);
        if (!entry)
        {
            return true;
        }
        fade.Time += dt;
        const bool over = fade.Time >= fade.Duration;
        const bool gone = over && fade.Direction == EFade::Out;
        // Being over is tested first, so a duration of 0 is not divided by. With a duration of 2
        // seconds, 0.5 seconds give 0.25: fading in shows a quarter of the factor, fading out
        // three quarters.
        const float part = over ? 1 : fade.Time / fade.Duration;
        entry->Visible = gone ? 0 : entry->Visible;
        if (entry->Object)
        {
            // After a fade out the entry is hidden and its alpha is back at 1, so that it is
            // opaque when somebody shows it again through Visible alone.
            entry->Object->SetAlpha(gone ? 1 : factor * (fade.Direction == EFade::In ? part : 1 - part));
        }
        return over;
    });
}

// ---- Sparkles over what is worth a look

void CBaseBack::AddZoneSparkle(int index, SZoneSparkle::EKind kind)
{
    const SBackObject* entry = GetEntry(index);
    // An entry has one sparkle at most; adding it again keeps the first with its kind and its
    // timer.
    const bool known = std::ranges::find(ZoneSparkles, index, &SZoneSparkle::Entry) != ZoneSparkles.end();
    if (!SparklesB || !entry || !entry->Triangle || known)
    {
        return;
    }
    const int emiter = SparklesB->AddEmiter(SparkleEffect, *entry->Triangle);
    // A negative id leaves no record, so a later call can try the same entry again.
    if (emiter >= 0)
    {
        ZoneSparkles.push_back({.Entry = index, .Kind = kind, .EmiterId = emiter});
    }
}

void CBaseBack::RemoveZoneSparkle(int index)
{
    std::erase_if(ZoneSparkles, [&](const SZoneSparkle& sparkle) {
        if (sparkle.Entry == index && SparklesB)
        {
            // The emitter has to go with its record, which holds the id needed to delete it.
            SparklesB->DelEmiter(sparkle.EmiterId);
        }
        return sparkle.Entry == index;
    });
}

// Each sparkles now and then, and the more there are, the longer are the pauses: the scene glints, it does not blink.
void CBaseBack::UpdateZoneSparkles(float dt)
{
    const float count = float(ZoneSparkles.size());
    // One sparkle gives 3, two give 4, five give 10, and seven or more stay at 14. With the least
    // pause added, a lone one waits 2 to 5 seconds and one of seven waits 2 to 16.
    const float longestPause = count == 1 ? LongestPauseAlone : std::min(count * LongestPauseEach, LongestPause);
    for (SZoneSparkle& sparkle : ZoneSparkles)
    {
        // A new record has a timer of 0, so its first step takes it from Idle to Waiting and draws
        // a pause. After a show the timer has run out as well, and Idle lasts for one step.
        sparkle.Timer -= dt;
        if (sparkle.Timer > 0)
        {
            continue;
        }
        switch (sparkle.State)
        {
        case SZoneSparkle::Idle:
            sparkle.State = SZoneSparkle::Waiting;
            sparkle.Timer = LeastPause + kvt::RandomUnit() * longestPause;
            break;
        case SZoneSparkle::Waiting:
            sparkle.State = SZoneSparkle::Shown;
            // 3 seconds for FixedTime, 3 to 6 for VaryingTime.
            sparkle.Timer = SparkleTime * (sparkle.Kind == SZoneSparkle::VaryingTime ? 1 + kvt::RandomUnit() : 1);
            // An entry whose clicked zone is of the kind "hog" stays dark unless TempPlayer.Hog is
            // set. Its states and timers run on all the same, so it joins in at its next turn.
            SparklesB->SetEmiterState(sparkle.EmiterId,
                                      TempPlayer.Hog || FindClickedZone(sparkle.Entry).Kind != L"hog");
            break;
        case SZoneSparkle::Shown:
            sparkle.State = SZoneSparkle::Idle;
            SparklesB->SetEmiterState(sparkle.EmiterId, false);
            break;
        }
    }
}

// The panel lends its systems to the scene that starts.
void CBaseBack::TakeSparkles(kvtgame::CParticleSystem* a, kvtgame::CParticleSystem* b)
{
    SparklesA = a;
    SparklesB = b;
    // Either system may be null. Without SparklesB no sparkle can be added.
    for (kvtgame::CParticleSystem* system : {a, b})
    {
        if (system)
        {
            system->Clear();
            system->SetWorldMatrix3D({});
        }
    }
}

void CBaseBack::RenderSparkles() const
{
    if (!TempPlayer.ActiveZones || (g_pGamePanel && g_pGamePanel->Shows().Row == SPanelMode::Outlines))
    {
        return;
    }
    for (kvtgame::CParticleSystem* system : {SparklesB, SparklesA})
    {
        if (system)
        {
            system->Render();
        }
    }
}

void CBaseBack::RenderSwirls()
{
    // Each flag stays set while its window exists and still has something to draw. The first false
    // ends the effect: the window is not asked again until the flag is set anew.
    MorphEffect = MorphEffect && g_pGhostObjectMove && g_pGhostObjectMove->RenderOverlay(WorldMatrix);
    CollectionEffect = CollectionEffect && g_pCollectionMove && g_pCollectionMove->RenderOverlay(WorldMatrix);
}

// ---- Highlights under the cursor

void CBaseBack::AddZoneHighlight(int target, int highlight)
{
    // Both indices are checked here because the update and the drawing index Entries with them
    // directly.
    if (GetEntry(target) && GetEntry(highlight))
    {
        // A zone may be opened again while its last light still fades.
        std::erase_if(ZoneHighlights, [&](const SZoneHighlight& last) { return last.HlTarget == target; });
        ZoneHighlights.push_back({.HlTarget = target, .HlEntry = highlight});
    }
}

void CBaseBack::EndZoneHighlight(int target)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        // One that has just become Shown may stand a little above 1 until its next step, hence the
        // 1 for that state. One that is Hidden stands at 0 or below and is removed by the next
        // update.
        if (highlight.HlTarget == target && highlight.HlState != SZoneHighlight::Ending)
        {
            // Fades out from where it stands.
            highlight.HlProgress = highlight.HlState == SZoneHighlight::Shown ? 1 : highlight.HlProgress;
            highlight.HlState = SZoneHighlight::Ending;
        }
    }
}

void CBaseBack::RequestZoneHighlight(int target)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        if (highlight.HlTarget == target)
        {
            // Holds for one update; to keep the light on, the caller has to ask again in the next
            // frame.
            highlight.HlWanted = true;
        }
    }
}

void CBaseBack::RequestAllZoneHighlights()
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        highlight.HlWanted = true;
    }
}

void CBaseBack::RequestZoneHighlightPulses(int target)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        if (highlight.HlTarget == target)
        {
            highlight.HlWanted = true;
            // Pulse counts this down, by one at the start of each rise.
            highlight.HlPulsesLeft = FlareCount;
        }
    }
}

void CBaseBack::SetZoneHighlightAlpha(float alpha)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        highlight.HlAlpha = alpha;
    }
}

void CBaseBack::UpdateZoneHighlights(float dt)
{
    for (SZoneHighlight& highlight : ZoneHighlights)
    {
        // The step comes first, so that visibility follows the new state. The layer is set anew
        // each time because it depends on the target's present place relative to the panel.
        highlight.Update(dt);
        SBackObject& entry = Entries[size_t(highlight.HlEntry)];
        entry.LayerMark =
            Entries[size_t(highlight.HlTarget)].IsAbovePanel() ? LayerHighlightAbove : LayerHighlightBelow;
        entry.Visible = highlight.HlState != SZoneHighlight::Hidden;
    }
    std::erase_if(ZoneHighlights, [this](const SZoneHighlight& highlight) {
        // Hidden highlights stay in the list and wait for the next request; those that are Ending
        // leave it, and their entry goes back to the lower layer.
        const bool over = highlight.HlState == SZoneHighlight::Ending && highlight.HlProgress <= 0;
        if (over)
        {
            SBackObject& entry = Entries[size_t(highlight.HlEntry)];
            entry.Visible = 0;
            entry.LayerMark = LayerBelow;
        }
        return over;
    });
}

// Only stays while it is asked for in every frame.
void SZoneHighlight::Update(float dt)
{
    constexpr float speed = 3; // appears in a third of a second
    // Reads the request and clears it in one go.
    const bool wanted = std::exchange(HlWanted, false);
    switch (HlState)
    {
    case Hidden:
        // Everything but the target, the entry and the scene's alpha starts afresh. The visibility
        // is 0 here, so returning early leaves nothing stale.
        if (wanted)
        {
            *this = {.HlTarget = HlTarget, .HlEntry = HlEntry, .HlState = Appearing, .HlAlpha = HlAlpha};
        }
        return;
    case Appearing:
        // Does not look at the request: a light once begun comes up fully, and Shown then decides
        // whether it stays.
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
        // Cuts off what Appearing overshot, so that the way down starts from exactly 1.
        HlProgress = 1;
        break;
    case Disappearing:
    case Ending:
        // Asked for again, it turns round from where it stands. An Ending one goes on down,
        // whatever is asked.
        if (wanted && HlState == Disappearing)
        {
            HlState = Appearing;
            break;
        }
        HlProgress -= speed * dt;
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
        // Keeps the remainder, 1.04 becoming 0.04, so that the rhythm does not depend on the frame
        // rate.
        HlPulse -= 1;
        HlRising = !HlRising;
        if (HlRising && HlPulsesLeft > 0)
        {
            HlPulsesLeft--;
        }
    }
    // Half way through, a rise stands at about 0.71 and a fall at about 0.29. Both meet at 0 and
    // 1, so the light does not jump when it turns.
    HlPulseValue = HlRising ? Ease(HlPulse) : 1 - Ease(HlPulse);
}

// The light breathes; while a pulse is left it flares up.
void CBaseBack::RenderZoneHighlight(const SZoneHighlight& highlight) const
{
    // The cast gives null for an entry without an object as well as for another type of object;
    // neither is drawn.
    auto* model = dynamic_cast<kvtgame::CStaticObject3D*>(Entries[size_t(highlight.HlEntry)].Object.get());
    if (!model)
    {
        return;
    }
    const float strength = highlight.HlVisibility * highlight.HlAlpha;
    // With a strength of 0.5 the alpha moves between 0.3 and 0.5.
    model->SetAlpha(strength * std::lerp(LeastBrightness, 1.f, highlight.HlPulseValue));
    model->Render();
    if (highlight.HlPulsesLeft > 0)
    {
        model->RenderAsOverlay(strength * highlight.HlPulseValue);
    }
}
