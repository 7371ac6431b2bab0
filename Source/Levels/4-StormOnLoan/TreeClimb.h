#pragma once

#include "Tavo/Math/Math.h"

#include <array>
#include <bitset>
#include <vector>

// The rules of the climb: two mittens and two boots on a loop of rope are put from branch to branch. All places are
// those on the tree, however far the view has followed. Limbs and zones count from 0.
class TreeClimb
{
public:
    enum ELimb
    {
        LeftHand,
        RightHand,
        LeftFoot,
        RightFoot,
        LimbCount
    };
    static constexpr int ZoneCount = 37;
    static constexpr int RottenZones[] = {10, 18, 25}; // they break under the first limb
    using Pose = std::array<kvtmath::Vec3, LimbCount>;

    struct SLink // a side of the loop. Its picture begins at the anchor
    {
        int AnchorLimb, FarLimb;

        bool Holds(int limb) const { return limb == AnchorLimb || limb == FarLimb; }
        kvtmath::Vec3 GetSpan(const Pose& pose) const { return pose[FarLimb] - pose[AnchorLimb]; }
        float GetLength(const Pose& pose) const { return kvtmath::Distance2D(pose[FarLimb], pose[AnchorLimb]); }
    };
    static constexpr SLink Links[] = {
        {LeftHand, RightHand}, {LeftFoot, RightFoot}, {LeftHand, LeftFoot}, {RightHand, RightFoot}};

    using RopeSides = std::bitset<std::size(Links)>;

    struct SZone
    {
        kvtmath::Vec3 Place;
        std::vector<kvtmath::Vec3> GripPoints; // one for each limb that it can hold
        bool Broken = false;
    };

    enum class EFault // what keeps a limb from a place. The script knows them by their numbers
    {
        None,
        BootAboveMitten,
        BootsSwapped,
        RopesCross,
        RopeTooShort,
        NoRoom
    };
    enum class EOutcome
    {
        Holds,
        Refused,
        Breaks
    };
    struct SMove
    {
        EOutcome Outcome;
        Pose Target;                 // a limb that is there already makes room
        EFault Fault = EFault::None; // none also when it is refused because there is no branch
        RopeSides TooShort;          // which sides of the rope keep it back, as Links has them
    };

    TreeClimb() = default;
    TreeClimb(const Pose& start, const std::array<kvtmath::Vec3, ZoneCount>& zones,
              const std::vector<kvtmath::Vec3>& gripPoints); // in the start pose the rope is taut

    // What comes of letting a limb go here: over this zone, or beside all of them (kvt::None).
    SMove Try(int limb, const kvtmath::Vec3& at, int zone) const;
    // Lets it go. Only a move that holds changes the pose. Boots that are high enough then take the view a step higher.
    SMove Put(int limb, const kvtmath::Vec3& at, int zone);
    void GoToTop();

    bool IsAtTop() const;
    float GetHeight() const { return Height; } // of the view
    int CountRises() const { return ScrollIndex; }
    const Pose& GetPose() const { return Now; }
    const Pose& GetStartPose() const { return Start; }
    const SZone& GetZone(int zone) const { return Zones[zone]; }
    bool HasRoom(int zone, int limb) const; // none on a branch that is broken

private:
    EFault Judge(const Pose& pose, int movedLimb) const;
    bool IsOverstretched(const Pose& pose, int limb) const;
    RopeSides FindOverstretched(const Pose& pose) const;
    SMove Refuse(EFault fault, const Pose& pose) const;
    bool Reach(int firstLimb, int zone) const;
    Pose Grip(int limb, const kvtmath::Vec3& at, int zone) const;
    void Rise();

    Pose Start, Now;
    std::array<int, LimbCount> ZoneOf{-1, -1, -1, -1};
    std::array<SZone, ZoneCount> Zones;
    int ScrollIndex = 0;
    float Height = 0;
};
