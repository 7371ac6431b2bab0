#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

namespace ParticleEngine {
class CParticleEffect;
}

// The rules of the jars: how many cups of water each holds.
struct JarAmounts
{
    static constexpr int Small = 0, Large = 1, Wanted = 4, AtOtherMoon = 3;
    static constexpr std::array<int, 2> Capacity{3, 5};

    bool Pour(int from); // into the other, until that is full. False: nothing flows
    bool IsSolved() const { return Cups[Large] == Wanted; }

    std::array<int, 2> Cups{};
};

// Water for the paste. A tall jar and a round one are carried to the tub, to be filled or emptied, or to each other. No
// cup is to be seen: the recipe names a line on the round jar, and only pouring tells how much they hold. Two of its
// lines have a moon, and the wrong one is easily reached.
class CRegion_16_3 : public CRegionPuzzle
{
public:
    CRegion_16_3();

    int RenderOverlay() override;

protected:
    void Start() override;
    void Reset() override { Rearrange({}); }
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Water.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    enum class ELeg // of the way of a jar that was dropped
    {
        None,
        Dipped, // the script shows the jar in the tub
        Tilting,
        Pouring,
        Returning
    };

    struct SJar
    {
        kvtgame::CStaticObject3D *Shadow = nullptr, *Glass = nullptr, *Front = nullptr;
        std::vector<SPiece> Levels; // from one cup up
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        kvtmath::Vec3 Home, Place;
        float Tilt = 0;          // radians, counter-clockwise
        float OverlayAmount = 0; // of its glow
    };

    struct SPour
    {
        kvtmath::Vec3 Place;
        float Tilt = 0;     // radians, counter-clockwise
        float Dripping = 0; // seconds for which the jar waits when the water has run
        ParticleEngine::CParticleEffect* Flow = nullptr;
    };

    void BuildJar(int index);
    void Rearrange(const JarAmounts& water);

    void TakeJar(float dt, const Pointer& pointer);
    void CarryJar(float dt, const Pointer& pointer);
    void DropJar();
    void DipJar();
    void BeginPour(const SPour& pour, const wchar_t* sound);
    void Begin(ELeg leg, const kvtmath::Vec3& to, float seconds);
    void EndLeg();
    void Land();

    bool IsOverTheFrame() const { return Hand.Holds() || Leg == ELeg::Returning; }
    void DrawJar(int index) const;
    float GetPoured() const;

    JarAmounts Water, Before; // before the pour that runs
    std::array<SJar, 2> Jars;
    std::array<SPour, 2> IntoJar, IntoTub; // by the jar that pours
    kvtgame::CTriangleObject3D* Tub = nullptr;
    ParticleEngine::CParticleEffect* Splash = nullptr;
    std::vector<ParticleEngine::CParticleEffect*> Effects;

    Carry Hand{{.Threshold = 2, .Shift = {-30, 0, 30}}};
    int Moved = 0; // the jar that was taken last; it is drawn over the other
    ELeg Leg = ELeg::None;
    SPour Pour;
    Flight Way;
    float TappedFor = 0; // seconds
};
