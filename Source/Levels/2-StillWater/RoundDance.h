#pragma once

#include "Helpers/source/Motion.h"

#include <array>

// The rules of the music box. Each figurine has one place in the ring, and fits just as well straight across from it,
// the other way round. Hands that meet take hold; it is solved when no hand is free. Figurines count from 0.
class RoundDance
{
public:
    static constexpr int Count = 9;
    static constexpr int Nobody = -1;

    struct SFigurine
    {
        kvtmath::Vec3 Position;
        kvtmath::Vec3 Home, SolvedPos;
        kvtmath::Vec3 HandA, HandB;         // from its position
        int LinkA = Nobody, LinkB = Nobody; // who holds them
        bool Flipped = false;               // across the ring, where hand A leads in place of hand B
        bool Placed = false;                // in the ring, or on its way there
        bool Raised = false;                // taken, and not yet dropped
        bool Settling = false;              // dropped, and not yet down
        float Lift = 0;                     // 0 to 1
        Flight Move;
        Timer Refusal; // she shakes her head, and then goes home

        bool Rests() const { return !Raised && !Settling; }
        kvtmath::Vec3 GetHand(bool leading) const { return leading == Flipped ? HandA : HandB; }
        int& LinkOf(bool leading) { return leading == Flipped ? LinkA : LinkB; }
        float GetLean() const; // radians, while she refuses
        bool LeadsSomebody() const { return (Flipped ? LinkA : LinkB) != Nobody; }
    };

    void InitFigurine(int figurine, const kvtmath::Vec3& solved, const kvtmath::Vec3& home);

    void UnlinkFigurine(int figurine); // raises it
    void SetFigurinePosition(int figurine, const kvtmath::Vec3& place) { Figurines[figurine].Position = place; }
    void PlaceFigurine(int figurine, const kvtmath::Vec3& drop); // far from both its places it refuses
    bool SendAllHome();                                          // false: none was in the ring
    void SendAllToTheirPlaces();
    int Step(float dt); // answers how many have arrived

    bool IsMoving() const; // one is on its way, or not yet down
    bool IsSolved() const;
    const SFigurine& operator[](int figurine) const { return Figurines[figurine]; }

private:
    void SendHome(int figurine);
    void Refuse(int figurine);
    void StartMove(int figurine, const kvtmath::Vec3& target);
    void LinkFigurine(int figurine);
    int FindHandAt(const kvtmath::Vec3& place, bool leading, int except) const;

    std::array<SFigurine, Count> Figurines;
};
