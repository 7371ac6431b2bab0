#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <string>
#include <vector>

class CMaxAnim;
namespace ParticleEngine {
class CParticleEffect;
}

// What is seen of Hettie's balance. These know where they are and how they move, and nothing of the rules. An object
// that is missing takes no part.

// The show of one powder being poured: the jar that tips, the stream, the heap and its sparks. Its keyframes are
// measured from the cup. At its end only the heap is left, so it also serves as the powder of a full cup.
class CPowderShow
{
public:
    CPowderShow() = default;
    CPowderShow(const CBaseBack& scene, const wchar_t* colour);

    void Start();
    void Finish(); // the cup is full at once
    void Clear();  // and empty
    void Update(float dt);
    bool IsOver() const;

    void Render(const kvtmath::Vec3& cup, float scale) const;

private:
    void StopSparks();

    std::vector<CMaxAnim*> Animations;
    ParticleEngine::CParticleEffect* Sparks = nullptr;
    float Timer = 0; // seconds
    bool Playing = false;
};

// A cup, a weight or a jar.
class CBalancePiece
{
public:
    enum ELook
    {
        Light,  // an empty cup at home, a full jar
        Lifted, // a cup or a weight in the air or on a pan
        Settled // a full cup or a weight at home, an empty jar
    };

    CBalancePiece() = default;
    static CBalancePiece MakeCup(const CBaseBack& scene, int number, const wchar_t* colour);
    static CBalancePiece MakeWeight(const CBaseBack& scene, int number);
    static CBalancePiece MakeJar(const CBaseBack& scene, const wchar_t* colour);

    void Put(const kvtmath::Vec3& place); // ends a flight
    void Arrive();                        // at once
    void Sway(const kvtmath::Vec3& seat); // the pan that it stands on, or flies to, has moved
    void FlyToPan(const kvtmath::Vec3& place) { Fly(place, L"_na_vesy"); }
    void FlyHome() { Fly(Home, L"_na_stol"); }
    void PlayPickSound() const;
    void Move(float dt);
    void StepGlow(float dt, bool pulses);

    const kvtmath::Vec3& GetPlace() const { return Place; }
    bool IsFlying() const { return Way.Running(); }
    bool IsUnder(const Pointer& pointer) const { return pointer.Over(HitMesh); } // its home is
    bool IsTouchedOnPan(const Pointer& pointer) const;

    void Render(ELook look, bool withShadow, float scale) const;

    CPowderShow Powder; // of a cup

private:
    struct SLook
    {
        // Of a cup the body is only its inside; the front covers the powder.
        kvtgame::CStaticObject3D *Shadow = nullptr, *Body = nullptr, *Front = nullptr;
    };

    CBalancePiece(kvtgame::CTriangleObject3D* mesh, const wchar_t* soundKey);
    void Fly(const kvtmath::Vec3& to, const wchar_t* arrival);
    void Draw(kvtgame::CStaticObject3D* model, float scale, float glow) const;

    std::array<SLook, 3> Looks;
    kvtgame::CTriangleObject3D* HitMesh = nullptr;
    std::wstring SoundKey, ArrivalSound; // a jar has neither
    kvtmath::Vec3 Home, Place;
    kvtmath::Vec3 From, To, Arc; // of its flight
    Timer Way;
    float Pulse = 0; // of its glow
};

// The beam, which swings like a spring between two stops, and the pans that hang from it.
class CBalanceBeam
{
public:
    struct SPan
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        SPiece Dish, Lip;     // behind its loads, and in front of them
        kvtmath::Vec3 Place;  // where the first load stands
        kvtmath::Vec3 Offset; // from the pivot, when the beam is level
    };

    CBalanceBeam() = default;
    explicit CBalanceBeam(const CBaseBack& scene);

    void Update(float dt, int lean); // 1: to the left, -1: to the right
    const SPan& GetPan(int pan) const { return Pans[size_t(pan)]; }

private:
    SPiece Beam;
    std::array<SPan, 2> Pans;
    float Angle = 0, Velocity = 0; // radians, counter-clockwise
};
