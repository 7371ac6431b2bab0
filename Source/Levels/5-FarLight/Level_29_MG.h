#pragma once

#include "Levels/5-FarLight/SparkCrystal.h"
#include "Levels/5-FarLight/SparkWorks.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

// The last spark: eight crystals are carried onto brackets that never stand still. It is won when each sits on its own,
// and comes to rest when they have handed the spark once round.
class CLevel_29_MG : public CLevelPuzzle
{
public:
    CLevel_29_MG();

protected:
    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override { return FlyAll(Crystals, dt); }
    bool IsSolved() const override { return Works.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;

private:
    void Take(int crystal, const Pointer& pointer);
    void UpdateDrag(float dt, const Pointer& pointer);
    bool Mount(int crystal); // false: there is no free bracket of its kind below its hole
    void SendHome(int crystal, const kvtmath::Vec3& over);
    void DropAll();

    void EndRound();
    void BringToRest();
    void SendSpark(const kvtmath::Vec3& to);
    void ShowWorks();
    kvtmath::Vec3 GetSparkPlace(const SparkWorks& shown) const;

    SparkWorks Works;
    bool WorksRun = true;
    Timer Settling; // once they have stopped
    std::array<CSparkCrystal, SparkWorks::Count> Crystals;
    std::array<SPiece, SparkWorks::Count> Brackets;

    Carry Hand;
    int Taken = kvt::None;
    float RestAngle = 0; // to which the taken crystal turns in her hand
    float TappedFor = 0; // seconds

    SPiecePair Spark; // with its light
    kvtmath::Vec3 SparkOwnPlace;
    bool SparkIsFree = false; // it has left the works
    Flight SparkWay;          // from then on
};
