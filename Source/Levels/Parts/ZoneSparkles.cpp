/*
 * Makes entries of a scene glint in turn, each through an emitter of its own in the second of two
 * lent particle systems. TakeSparkles has to come before AddZoneSparkle, which does nothing
 * without that second system. UpdateZoneSparkles then runs one timer for each sparkle and switches
 * its emitter on and off, while UpdateParticles and RenderSparkles serve both systems. GiveBack
 * drops the list together with the systems, since an emitter id means nothing without the system
 * that gave it.
 */
#include "Levels/Parts/ZoneSparkles.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/BackZones.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Particles/ParticleSystem.h"

#include <algorithm>

namespace {

constexpr const wchar_t* SparkleEffect = L"part_find_sel";

// Seconds. A sparkle pauses for the least time and a part of the longest by chance; that grows with their number.
constexpr float LeastPause = 2, LongestPauseAlone = 3, LongestPauseEach = 2, LongestPause = 14;
constexpr float SparkleTime = 3; // or up to twice as long

}

void CZoneSparkles::TakeSparkles(kvtgame::CParticleSystem* a, kvtgame::CParticleSystem* b)
{
    SparklesA = a;
    SparklesB = b;
    for (kvtgame::CParticleSystem* system : {a, b})
    {
        if (system)
        {
            system->Clear();
            system->SetWorldMatrix3D({});
        }
    }
}

void CZoneSparkles::GiveBack()
{
    ZoneSparkles.clear();
    SparklesA = SparklesB = nullptr;
}

void CZoneSparkles::AddZoneSparkle(int index, SZoneSparkle::EKind kind)
{
    const SBackObject* entry = Scene.GetEntry(index);
    const bool known = kvt::Find(ZoneSparkles, index, &SZoneSparkle::Entry);
    if (!SparklesB || !entry || !entry->Triangle || known)
    {
        return;
    }
    // A negative id is a refusal, and then nothing is listed, so the entry can be tried again
    // later.
    const int emiter = SparklesB->AddEmiter(SparkleEffect, *entry->Triangle);
    if (emiter >= 0)
    {
        ZoneSparkles.push_back({.Entry = index, .Kind = kind, .EmiterId = emiter});
    }
}

void CZoneSparkles::RemoveZoneSparkle(int index)
{
    // The predicate runs once for each element, so it can delete the emitter on the way.
    std::erase_if(ZoneSparkles, [&](const SZoneSparkle& sparkle) {
        if (sparkle.Entry == index && SparklesB)
        {
            SparklesB->DelEmiter(sparkle.EmiterId);
        }
        return sparkle.Entry == index;
    });
}

// Each sparkles now and then, and the more there are, the longer are the pauses: the scene glints, it does not blink.
void CZoneSparkles::UpdateZoneSparkles(float dt)
{
    const float count = float(ZoneSparkles.size());
    // One sparkle pauses 2 to 5 seconds, three pause 2 to 8, and from seven on the cap of 14 makes
    // it 2 to 16.
    const float longestPause = count == 1 ? LongestPauseAlone : std::min(count * LongestPauseEach, LongestPause);
    for (SZoneSparkle& sparkle : ZoneSparkles)
    {
        sparkle.Timer -= dt;
        if (sparkle.Timer > 0)
        {
            continue;
        }
        // A new sparkle starts idle with its timer at 0, so its first step begins a pause and not
        // a glint. Shown leaves the timer run out, so Idle lasts only until the next update.
        switch (sparkle.State)
        {
        case SZoneSparkle::Idle:
            sparkle.State = SZoneSparkle::Waiting;
            sparkle.Timer = LeastPause + kvt::RandomUnit() * longestPause;
            break;
        case SZoneSparkle::Waiting:
            sparkle.State = SZoneSparkle::Shown;
            sparkle.Timer = SparkleTime * (sparkle.Kind == SZoneSparkle::VaryingTime ? 1 + kvt::RandomUnit() : 1);
            // While TempPlayer.Hog is off, an entry of a Hog zone takes its turn with the emitter
            // left dark.
            SparklesB->SetEmiterState(sparkle.EmiterId,
                                      TempPlayer.Hog ||
                                          Scene.GetZones().FindClickedZone(sparkle.Entry).Kind != EZoneKind::Hog);
            break;
        case SZoneSparkle::Shown:
            sparkle.State = SZoneSparkle::Idle;
            SparklesB->SetEmiterState(sparkle.EmiterId, false);
            break;
        }
    }
}

void CZoneSparkles::UpdateParticles(float dt)
{
    for (kvtgame::CParticleSystem* sparkles : {SparklesA, SparklesB})
    {
        if (sparkles)
        {
            sparkles->Update(dt, nullptr);
        }
    }
}

void CZoneSparkles::RenderSparkles() const
{
    if (!TempPlayer.ActiveZones || (g_pGamePanel && g_pGamePanel->Shows().Row == SPanelMode::Outlines))
    {
        return;
    }
    // The second system is drawn first, so the first one lies over the glints of the zones.
    for (kvtgame::CParticleSystem* system : {SparklesB, SparklesA})
    {
        if (system)
        {
            system->Render();
        }
    }
}
