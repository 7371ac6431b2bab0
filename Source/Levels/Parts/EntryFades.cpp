#include "Levels/Parts/EntryFades.h"

#include "Levels/BaseBack.h"
#include "Tavo/Core/Find.h"

void CEntryFades::StartAlphaFade(int entry, EFade direction, float seconds)
{
    SBackObject* object = Scene.GetEntry(entry);
    if (!object)
    {
        return;
    }
    Cancel(entry);
    AlphaFades.push_back({entry, direction, 0, seconds});
    if (direction == EFade::In)
    {
        object->Visible = 1;
        if (object->Object)
        {
            object->Object->SetAlpha(0);
        }
    }
}

// The factor is the alpha of the whole scene: close-ups fade themselves.
void CEntryFades::UpdateAlphaFades(float dt, float factor)
{
    std::erase_if(AlphaFades, [&](SAlphaFade& fade) {
        SBackObject* entry = Scene.GetEntry(fade.Entry);
        if (!entry)
        {
            return true;
        }
        fade.Time += dt;
        const bool over = fade.Time >= fade.Duration;
        const bool gone = over && fade.Direction == EFade::Out;
        const float part = over ? 1 : fade.Time / fade.Duration;
        entry->Visible = gone ? 0 : entry->Visible;
        if (entry->Object)
        {
            entry->Object->SetAlpha(gone ? 1 : factor * (fade.Direction == EFade::In ? part : 1 - part));
        }
        return over;
    });
}

bool CEntryFades::Cancel(int entry)
{
    return std::erase_if(AlphaFades, [&](const SAlphaFade& running) { return running.Entry == entry; }) > 0;
}

bool CEntryFades::IsFading(int entry) const
{
    return kvt::Find(AlphaFades, entry, &SAlphaFade::Entry);
}
