#pragma once

#include "Levels/Parts/ZoneLight.h"

#include <memory>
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

    int HlTarget = -1, HlEntry = -1; // the zone's entry; that of a light which the scene has drawn for it, -1: none
    std::shared_ptr<const CZoneLight> HlLight; // without one; from its first moment on
    EState HlState = Hidden;
    float HlProgress = 0, HlVisibility = 0; // of appearing: 0 to 1, and as it looks
    float HlPulse = 0, HlPulseValue = 0;    // likewise
    float HlAlpha = 1;                      // of the scene
    bool HlWanted = false;                  // in this frame
    bool HlRising = true;
    int HlPulsesLeft = 0;

    void Update(float dt);
    void Pulse(float dt);
    float GetStrength() const; // 0 to 1
};

// The light on the zone under the cursor. A scene may draw it: as an entry named like the zone's model, or its mesh,
// with "_sel". All others light up by themselves.
class CZoneHighlights
{
public:
    explicit CZoneHighlights(CBaseBack& scene) : Scene(scene) {}

    void AddZoneHighlight(int target, int highlight); // -1: the scene has drawn none
    void EndZoneHighlight(int target);
    void Clear() { ZoneHighlights.clear(); }

    void RequestZoneHighlight(int target); // in every frame in which it is to shine
    void RequestAllZoneHighlights();
    void RequestZoneHighlightPulses(int target);
    void SetZoneHighlightAlpha(float alpha);
    void UpdateZoneHighlights(float dt);
    bool RenderZoneHighlight(int entry) const; // false: this entry is no light of a zone
    void RenderLights(bool abovePanel) const;  // those that no entry draws

private:
    void FollowLight(SZoneHighlight& highlight) const;

    CBaseBack& Scene;
    std::vector<SZoneHighlight> ZoneHighlights;
};
