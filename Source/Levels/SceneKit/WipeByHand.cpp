#include "Levels/SceneKit/WipeByHand.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <cmath>

using kvtmath::Vec3;

namespace {

constexpr float EnoughLeft = 0.15f;
constexpr float ScrubSwing = 0.2f; // radians
constexpr int ScrubSwings = 3;

}

void WipeByHand::Start(DustCoat dust, const SPiece& tool, ParticleEngine::CParticleEffect* cloud)
{
    Dust = std::move(dust);
    Tool = tool;
    Cloud = cloud;
    ToolPlace = {};
    IsClean = false;
    Scrubbing = {};
}

bool WipeByHand::Wipe(const Pointer& pointer)
{
    if (pointer.Pressed || !ToolPlace)
    {
        const Vec3 patch = FindPatch(pointer.At);
        Dust.Wipe(patch, patch, Rule.PatchRadius);
        Scrub();
    }
    else if (kvtmath::Distance2D(*ToolPlace, pointer.At) > 0)
    {
        Dust.Wipe(*ToolPlace, pointer.At, Rule.Radius);
        Scrub();
    }
    ToolPlace = pointer.At;
    PlaceAll(*ToolPlace, Tool.Object, Cloud);
    const bool wasClean = IsClean;
    IsClean |= Dust.GetLeft() < EnoughLeft;
    return IsClean && !wasClean;
}

void WipeByHand::Step(float dt)
{
    Scrubbing.Step(dt);
    Tool.SetAngleAxisY(ScrubSwing * std::sin(Scrubbing.T() * ScrubSwings * kvtmath::FullTurn));
    Dust.Step(dt);
}

// Whoever only clicks gets on as well, even in one place: where all is clean, the tool goes on to the nearest dust.
Vec3 WipeByHand::FindPatch(const Vec3& place) const
{
    const Vec3 way = Dust.FindNearest(place) - place;
    const float length = kvtmath::Distance2D(way, {});
    return length < Rule.Radius ? place : place + way * (1 + Rule.PatchRadius / 2 / length);
}

void WipeByHand::Scrub()
{
    if (Scrubbing.Running())
    {
        return;
    }
    Scrubbing.Start(1 / Rule.SoundTime);
    PlaySound(Rule.Sound);
    if (Cloud)
    {
        Cloud->Start(false);
    }
}
