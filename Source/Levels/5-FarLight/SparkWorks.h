#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <array>
#include <vector>

// The order numbers of the brackets that the spark has visited in a row.
class SparkRoute
{
public:
    void PutOn(int order);  // by hand, with its carrier
    bool PassTo(int order); // by another crystal. True: it has gone all the way round

private:
    std::vector<int> Visited;
};

// The works in Barnaby's chest. Four brackets spin and take crosses, four swing and take single arms. The spark rides
// in a socket of one crystal, until a socket of another sweeps by and takes it on. Crystals and brackets count from 0;
// crystal n belongs on bracket n. Angles are radians, counter-clockwise.
class SparkWorks
{
public:
    static constexpr int Count = 8;

    static kvtmath::Vec3 GetHome(int crystal);

    bool CanMount(int crystal, int bracket) const; // it fits, and the bracket is free
    void Mount(int crystal, int bracket, const kvtmath::Vec3& centre);
    void Lift(int crystal) { Crystals[crystal].Bracket = kvt::None; }
    bool Step(float dt);                          // true: the spark has gone all the way round
    SparkWorks GetShown() const;                  // as they stand between two of their own steps
    void Settle(float share) { Settled = share; } // 0 to 1: all turns back to rest, the short way

    bool IsMounted(int crystal) const { return Crystals[crystal].Bracket != kvt::None; }
    bool IsSolved() const; // each bracket has its own crystal
    float GetBracketAngle(int bracket) const;
    float GetRestAngle(int crystal) const; // these two of a mounted one
    float GetCrystalAngle(int crystal) const;

    int GetCarrier() const { return Carrier; }
    kvtmath::Vec3 GetSparkPlace() const; // while its carrier is mounted
    kvtmath::Vec3 GetSparkArm() const;   // while it is loose: from its pivot to the spark, unturned

private:
    struct SBracket
    {
        float Phase = 0;   // 0 to 1, of a turn or half a swing
        float From = 0;    // degrees at which the phase began
        bool Back = false; // it swings clockwise
        float Angle = 0;
    };
    struct SCrystal
    {
        int Bracket = kvt::None;
        kvtmath::Vec3 Centre;
        float Turn = 0; // of its bracket, when it last followed it
    };

    bool StepOnce();
    void StepBracket(int index, float dt);
    bool HandSparkOn();
    float Eased(float angle) const;
    int GetOrder(int crystal) const;
    kvtmath::Vec3 GetSocket(int crystal, int socket) const;

    float Owed = 0; // seconds since the last step
    std::array<SBracket, Count> Brackets;
    std::array<SCrystal, Count> Crystals;
    SparkRoute Route;
    int Carrier = Count - 1, Socket = 0;
    float Settled = 0;
};
