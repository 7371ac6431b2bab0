#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/5-FarLight/SparkWorks.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

// The last spark: eight crystals are carried onto brackets that never stand still. It is won when each sits on its own,
// and comes to rest when they have handed the spark once round.
class CLevel_29_MG : public CBaseLevel
{
public:
    CLevel_29_MG();

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    enum class EState
    {
        Idle,
        Lifts, // these five are about the taken crystal
        Carries,
        Strays, // to where a finger has sent it in vain
        TurnsBack,
        Returns,
        Skips,
        Settles,
        Solved
    };
    struct SPose
    {
        kvtmath::Vec3 Place;
        float Angle = 0; // radians
    };
    struct Crystal : SPiecePair
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        kvtmath::Vec3 SolvedPlace;
        SPose Now, From, To;     // From and To: of its part in the running state
        float OverlayAmount = 0; // of its glow

        void Show(const SPose& pose);
        void Aim(const SPose& pose); // it will turn the short way
        void Glide(float share);
    };

    void Start();
    void LoadPieces();
    void Reset();
    void ResetPuzzle();
    void Skip();
    void Begin(EState state, float rate);

    void UpdateHover(float dt, const Pointer& pointer);
    void Take(int crystal, const Pointer& pointer);
    void UpdateDrag(float dt, const Pointer& pointer);
    bool MountCrystal(); // false: there is no free bracket of its kind
    void Stray(const kvtmath::Vec3& tap);
    void TurnBack();
    void Animate(float dt);
    void EndState();
    void Win();
    void BeginFinal();
    void RestSpark();
    void ShowWorks();

    void RenderCrystals(bool mounted) const;

    SparkWorks Works;
    std::array<Crystal, SparkWorks::Count> Crystals;
    std::array<SPiece, SparkWorks::Count> Brackets;
    SPiecePair Spark; // with its light
    kvtmath::Vec3 SparkSolvedPlace;
    Carry Hand;
    EState State = EState::Idle;
    Flight Progress; // of the state; in a skip it carries the spark
    int Taken = kvt::None;
    float TappedFor = 0; // seconds
    bool Won = false;    // no more input, but the works run on
    bool SparkRests = false;
    Flight SparkWay; // from then on
};
