#pragma once

#include "Levels/4-StormOnLoan/LongCut.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Gui/GUIForm.h"

#include <array>
#include <vector>

namespace ParticleEngine {
class CParticleEffect;
}

// What is seen and touched on the crossing. Each part finds its own models, and does without those that are missing.
namespace LongCut {

// Walls, water and flotsam, in perspective.
class CChannelView
{
public:
    void Build(const CBaseBack& scene);
    int CountDebrisKinds() const { return int(Debris.size()); }
    void Flow(float dt, float speed); // of the boat, in stretches a second
    void Render(const Race& race) const;
    SPiece GetDebris(int kind) const { return kind < 0 ? SPiece{} : Debris[size_t(kind)]; }

private:
    struct SWater : SPiece
    {
        float Current = 0; // stretches a second
        float Offset = 0;
    };

    std::array<SWater, 2> Waters;
    std::array<SPiece, 3> Walls;
    std::array<SPiece, 2> Shades;
    std::vector<SPiece> Debris;
};

// A porter with his oar. His half of the screen is his button.
class Veslo
{
public:
    void Build(const CBaseBack& scene, ESide side);
    void Rest();                                   // upright, and disabled
    bool Update(float dt, const Pointer& pointer); // true: he is told to pull
    void Shift(const kvtmath::Vec3& way) const;    // from his place in the drawing
    void Render() const;

    ESide Side = Left;
    bool Disabled = true;

private:
    SPiece Lever, Highlight, Oar, Base;
    float Swing = 0; // from 1 down to 0
    bool Lit = false;
};

class SStartButton
{
public:
    void Build(const CBaseBack& scene);
    bool Update(const Pointer& pointer); // true: it was pressed and is let go
    void Render() const;

private:
    SPiece Default, Selected;
    kvtgame::CTriangleObject3D* HitMesh = nullptr;
    kvtgame::CGUIForm* Label = nullptr;
    bool Pressed = false, Hovered = false;
};

// The time that is left, in digits and as a bar. It slides with the panel.
class STimerBoard
{
public:
    void Build(const CBaseBack& scene);
    void Reset() { TimeLeft = Race::Duration; }
    void Tick(float dt);
    void Render() const;

private:
    SPiece Board, Bar;
    std::array<SPiece, 10> Digits;
    float TimeLeft = Race::Duration;
};

// Spray that comes in bursts: the deeper its side of the boat lies, the longer they are.
struct SSplash
{
    void SetIntensity(float intensity);
    void Update(float dt);

    ParticleEngine::CParticleEffect* Effect = nullptr;
    float Period = 0; // seconds
    float Intensity = 0, Timer = 0;
    bool Emitting = false;
};

// After a crash: what she has hit against the dark, then a white flash that clears.
class SCrashFade
{
public:
    void Build(const CBaseBack& scene);
    void Start(const SPiece& hit);
    bool Update(float dt); // true while it runs
    void Render() const;

private:
    SPiece Dark, White, Hit;
    float Timer = 0; // seconds left
};

}
