#pragma once

#include "Levels/2-StillWater/MothFlight.h"

#include <vector>

// The moths at the torch, in three flocks. One is drawn by the light, and a quiet net catches it. One sits round a
// woollen sock and slips into it when a net comes near: then who takes the sock has them all. One listens to a gull
// that snores, where nobody would swing a net, and looks for the light as soon as he is still.
class MothSwarm
{
public:
    enum EFlock
    {
        OfLight,
        OfWool,
        OfSong,
        FlockCount
    };
    static constexpr int FlockSize = 5, Count = FlockCount * FlockSize;

    struct SMoth : MothFlight
    {
        kvtmath::Vec3 Yard, Seat; // about the torch, and at what it likes better
        EFlock Flock = OfLight;
        float Scale = 1;
        bool Alive = true;
        bool InSock = false;

        bool CanBeSeen() const;
    };
    struct SNight // what goes on around them
    {
        kvtmath::Vec3 Net;
        float FearRadius = 0;
        bool NetLures = false; // it waits, and makes those that fly about curious
        bool GullAwake = false;
    };

    void Gather(); // all new, each at its place
    void LetFly(); // all that were caught; they stay where they are
    void Clear();
    void ForgetSeats() { SeatsForgotten = true; } // until they are let fly again, the light is enough for all
    void Update(float dt, const SNight& night);

    int CatchAround(const kvtmath::Vec3& point); // answers how many
    int CatchInSock();
    bool FliesAround(const kvtmath::Vec3& point) const; // one that a net there would catch

    const std::vector<SMoth>& GetMoths() const { return Moths; }
    bool IsSockFull() const;
    int CountCaught() const { return int(Moths.size()) - CountLeft(); }
    int CountLeft() const;
    int CountLeft(EFlock flock) const;
    int CountFlying() const;     // those that have nothing better to do
    EFlock GetFirstLeft() const; // FlockCount: none

private:
    void SendHome(SMoth& moth, const SNight& night) const;
    template <class Test> int Catch(Test isCaught);

    std::vector<SMoth> Moths; // none before the first gathering
    bool SeatsForgotten = false;
};
