#pragma once

#include "Interface/Panel/Parts/PanelTools.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <array>
#include <optional>

class CBaseBack;

// What a hint looks like: two comets fly from the hint button to a place and circle round it. There are two markers, so
// that a hint can show a thing and then where it belongs. In automatic play a marker also says where to click.
class CHintMarkers
{
public:
    static constexpr int MarkerCount = 2;

    struct SHintMarker
    {
        bool Active = false;
        kvtmath::Vec3 Position;
        float Time = 0;                   // seconds
        const CBaseBack* Owner = nullptr; // whose camera places it; null: a point of the screen
        bool AutoPlayReport = false;      // automatic play has not been told yet
        std::array<ParticleEngine::CParticleEffect, 2> Effects;
    };

    void Load(float circleRadius, float targetLift);
    void SetAnchor(const kvtmath::Vec3& anchor) { SlideAnchor = anchor; } // where the comets start

    // The target, the arrow of an exit, is shown faintly at its place. It may be missing.
    void Show(int index, const kvtmath::Vec3& point, const CBaseBack* owner,
              std::optional<kvtgame::CStaticObject3D> target);
    void ShowOnPanel(const kvtmath::Vec3& point); // waits until the panel has come into view
    void Hide();
    void StopParticles();
    void Forget(const CBaseBack* scene);
    void Reset();

    const SHintMarker& GetMarker(int index) const { return Markers[size_t(index)]; }
    bool IsItemHintPending() const { return ItemHintTime.has_value(); }
    bool HasAutoPlayReport() const;
    void ReportToAutoPlay();

    void Update(float dt);
    void RenderEffects();
    bool RenderTarget(); // false: no marker is active

private:
    void Start(SHintMarker& marker, const kvtmath::Vec3& point, const CBaseBack* owner);
    static void End(SHintMarker& marker);
    void Fly(SHintMarker& marker, float dt);
    kvtmath::Mat4 GetSceneMatrix(const SHintMarker& marker) const;

    std::array<SHintMarker, MarkerCount> Markers;
    std::optional<kvtgame::CStaticObject3D> HintTarget; // a copy: its scene may be gone before the marker ends
    kvtmath::Vec3 HintTargetPosition;
    std::optional<float> ItemHintTime; // seconds since the hint on an item of the panel
    kvtmath::Vec3 SlideAnchor;
    float HintCircleRadius = 0, TargetLift = 0;
};
