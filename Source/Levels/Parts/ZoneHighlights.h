#pragma once

#include <vector>

class CBaseBack;

struct SZoneHighlight
{
    enum EState
    {
        Hidden,
        Appearing,
        Shown,
        Disappearing,
        Ending // its zone is done
    };

    int HlTarget = -1, HlEntry = -1; // the zone's entry, the highlight's entry
    EState HlState = Hidden;
    float HlProgress = 0, HlVisibility = 0; // of appearing: 0 to 1, and as it looks
    float HlPulse = 0, HlPulseValue = 0;    // likewise
    float HlAlpha = 1;                      // of the scene
    bool HlWanted = false;                  // in this frame
    bool HlRising = true;
    int HlPulsesLeft = 0;

    void Update(float dt);
    void Pulse(float dt);
};

// The light on the zone under the cursor: an entry of its own, named like the zone's model with "_sel".
class CZoneHighlights
{
public:
    explicit CZoneHighlights(CBaseBack& scene) : Scene(scene) {}

    void AddZoneHighlight(int target, int highlight);
    void EndZoneHighlight(int target);
    void Clear() { ZoneHighlights.clear(); }

    void RequestZoneHighlight(int target); // in every frame in which it is to shine
    void RequestAllZoneHighlights();
    void RequestZoneHighlightPulses(int target);
    void SetZoneHighlightAlpha(float alpha);
    void UpdateZoneHighlights(float dt);
    bool RenderZoneHighlight(int entry) const; // false: this entry is no light of a zone

private:
    CBaseBack& Scene;
    std::vector<SZoneHighlight> ZoneHighlights;
};
