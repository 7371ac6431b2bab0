#pragma once

#include "Levels/5-FarLight/LensCracks.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

class CROLuchi;
namespace ParticleEngine {
class CParticleEffect;
}

// The great lens, the last puzzle of the story. First the eight panes of its disc are swapped until each is at home;
// then a spark is led along the cracks of the glass, and must reach the wick alight.
class CLevel_42_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    int UpdateAnimations(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    static constexpr int SectorCount = 8;

    // A pane. It is drawn in its own slot, and turns about the middle of the disc.
    struct SSector : SPiece
    {
        int OwnSlot = 0, SettledSlot = 0, TargetSlot = 0;
        bool Selected = false;
        bool Home = false;   // has stopped in its own slot
        bool Locked = false; // is home, and its yellow has given way to green
        bool Fading = false;
        float Angle = 0; // radians, counter-clockwise
        float Glow = 0;

        void MoveTo(int slot);
        void Update(float dt);
        void Select();
        void Deselect();
        void Render() const;

        bool IsSettled() const { return SettledSlot == TargetSlot; }
        float GetTargetAngle() const;
        void Turn(float dt);
    };

    // The panes
    class Part1
    {
    public:
        void Build(const CBaseBack& scene);
        void Scramble();
        void Reset();
        void Skip();
        bool Update(float dt, const Pointer& pointer); // true: solved in this frame
        void Render() const;

        bool IsActive() const { return Active; }

    private:
        void Clear() { *this = {}; }
        void DeselectAll();
        void SendToStart();
        void HandleInput(const Pointer& pointer);
        void Choose(SSector& sector);
        void EndSwap(); // when both have arrived

        std::array<kvtgame::CTriangleObject3D*, SectorCount> SlotMeshes{};
        std::array<SSector, SectorCount> Sectors;
        std::array<SSector*, SectorCount> Slots{};
        SSector *First = nullptr, *Second = nullptr;
        bool Active = false;
        bool Blocked = false; // by a skip
    };

    // The spark
    class Part2
    {
    public:
        void Start(const CBaseBack& scene, bool mayPlay);
        void AllowPlay() { MayPlay = true; }
        void Reset();
        void Skip();
        bool Update(float dt, const Pointer& pointer); // true: solved in this frame
        void UpdateEffects(float dt);
        void Render() const;

    private:
        using Effect3D = ParticleEngine::CParticleEffect;

        struct Spline
        {
            std::vector<kvtmath::Vec3> Points;

            void Load(Str file, Str model);
            kvtmath::Vec3 GetPoint(int index) const; // zero when it is missing
        };
        enum class ESkip
        {
            None,
            Due, // as soon as the crystal stands
            FadesOut,
            FadesIn,
            Travels
        };

        void ReturnToSocket();
        void BuildPaths();
        void HandleInput(const Pointer& pointer);
        void SetOut(const LensCracks::Way& way);
        void StartSegment();
        bool Travel(float dt);
        bool Arrive();
        void UpdateSkip(float dt);

        kvtmath::Vec3 GetPlaceOnSegment() const;
        void Place(const kvtmath::Vec3& place);
        void ShowLight();
        void StopMarkers(int mode);
        void Fade(float all, float crystal);

        LensCracks Cracks;
        Spline Places;
        std::array<LensCracks::Way, LensCracks::MostWays> Paths;
        LensCracks::Way Moving;                  // the points still to come; empty while the crystal stands
        float SegmentTime = 0, SegmentTimer = 0; // seconds: of the whole way to the next point, and of what is left
        bool MayPlay = false;
        ESkip Skipping = ESkip::None;
        float CrystalAlpha = 1;

        std::array<Effect3D*, LensCracks::MostWays> Markers{};
        Effect3D* Light = nullptr;
        SPiece Crystal, SwitchMark, Glass;
    };

    void Start();
    void Skip();
    void Reset();

    Part1 Panes;
    Part2 Spark;
    CROLuchi* Rays = nullptr;
};
