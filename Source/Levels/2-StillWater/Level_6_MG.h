#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <bitset>

// The rules of the bridge. A node holds one timber: it is a place from post to post, or a spot where a timber is
// stranded. It is lit when it can be reached from the first place over timbers. A timber on no node is on the cart or
// in her hand. Nodes and timbers count from 0, the spots after the places.
class BridgeSite
{
public:
    static constexpr int PlaceCount = 11, NodeCount = 14, TimberCount = 6, None = -1;
    using Nodes = std::bitset<NodeCount>;

    static BridgeSite Finished();

    bool Lay(int timber, int place); // false: the place is not free, or the timber is too short for it
    void Clear(int node) { Lying[size_t(node)] = None; }

    Nodes FindLit() const;
    bool IsFree(int place) const { return GetTimber(place) == None && FindLit()[size_t(place)]; }
    int GetTimber(int node) const { return Lying[size_t(node)]; } // or None
    int FindNode(int timber) const;                               // or None
    bool IsSolved() const;

private:
    std::array<int, NodeCount> Lying{None, None, None, None, None, None, None, None, None, None, None, 3, 4, 5};
};

// The bridge over the Mill Gorge: timbers are carried from the cart, or from where they lie, to the gaps between the
// posts. It is solved when both pennants can be reached at once.
class CLevel_6_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct Precipice // a node
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr; // also tells how a timber lies there
        SPiece PathLine;
        float LitBlend = 0;
    };

    struct STimber : SPiece
    {
        kvtgame::CTriangleObject3D* Slot = nullptr; // its place on the cart
        SPiece SlotShadow;
        kvtmath::Vec3 Place;
        Flight Move;
        float Angle = 0, TargetAngle = 0; // radians from upright
        float Pulse = 0, LooseBlend = 0;  // 0 to 1
        const kvtgame::CTriangleObject3D* RejectedBy = nullptr;
        float RejectTime = 0; // seconds for which it is still seen there, in red

        void SendTo(const kvtgame::CTriangleObject3D* mesh);
        void Arrive();
        void Update(float dt, bool loose, bool pulses);
        bool Rests() const { return !Move.Running() && Angle == TargetAngle; }
        void Render() const;
    };

    void Start();
    void Skip();
    void ResetBridge();
    void BuildBridge();
    void Rearrange(const BridgeSite& site);
    void ShowReach();

    void UpdateBridge(float dt, const Pointer& pointer);
    void TakeTimber(const Pointer& pointer);
    int PickTimber(const Pointer& pointer) const;
    void CarryTimber(const Pointer& pointer);
    int FindFreePlace(const kvtmath::Vec3& at) const;
    void DropTimber(int place);
    void SendHome(int timber);
    void Win();

    void RenderResting() const;
    void RenderMoving() const;

    BridgeSite Site;
    BridgeSite::Nodes Lit; // as it is shown
    std::array<Precipice, BridgeSite::NodeCount> Nodes;
    std::array<STimber, BridgeSite::TimberCount> Timbers;

    Carry Hand{{.Threshold = 5,
                .AtOnce = false,
                .DropPhase = Mouse::Pressed,
                .Cancel = CarryRule::No,
                .Grip = false,
                .Shift = {0, 0, 50}}};
    int Carried = BridgeSite::None;
    bool Tapped = false; // a finger has chosen the carried timber: it pulses where it lies, until the second tap

    bool Shown = false;   // else only the stranded timbers are
    bool Skipped = false; // neither it nor a win lets her play on before the next start
    bool Won = false;
};
