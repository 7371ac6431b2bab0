#pragma once

#include <vector>

class CBaseBack;

enum class EFade
{
    In,
    Out
};

// The objects of one scene that are coming or going softly.
class CEntryFades
{
public:
    explicit CEntryFades(CBaseBack& scene) : Scene(scene) {}

    void StartAlphaFade(int entry, EFade direction, float seconds); // replaces a running one
    void UpdateAlphaFades(float dt, float factor);
    bool Cancel(int entry); // false: it was not fading
    void Clear() { AlphaFades.clear(); }
    bool IsFading(int entry) const;
    bool IsAnyFading() const { return !AlphaFades.empty(); }

private:
    struct SAlphaFade
    {
        int Entry = -1;
        EFade Direction = EFade::In;
        float Time = 0, Duration = 0; // seconds
    };

    CBaseBack& Scene;
    std::vector<SAlphaFade> AlphaFades;
};
