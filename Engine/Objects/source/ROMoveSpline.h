#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Objects/source/Playable.h"
#include "Tavo/Objects/Borrowed.h"

// Type "MOVE_SPLINE": a bird, a fish or a leaf that travels along a path of points and may flap through frames on its
// way. After an open path it stays away for a while. It runs by itself; a script can send it along once, and can give
// it another object of the scene to carry.
class CROMoveSpline : public CEffectObject, public CPlayable
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override; // 1: no path
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void SetAlpha(float alpha) override;
    void UpdateTempMatrix() override;
    void LoadTransformForMesh() override;
    kvtgame::AABBox3 GetAABBoxPr() const override;
    bool InRect(const kvtgame::Rect2& rect) const override;
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

    void Play(int mode); // to the end of the path, where it stays; 2: from where it is, else from the first point
    void Stop(int mode) override;                             // 1: always; others only without Infinity
    void SetMovedModel(kvtgame::CBaseGeometryObject* object); // moved and drawn in place of its own models
    void PlayMode(int mode) override { Play(mode); }
    void SetTargetModel(kvtgame::CBaseGeometryObject* target) override { SetMovedModel(target); }

private:
    enum class EState
    {
        Stopped,
        LastPass,
        Running
    };

    struct SProperties
    {
        float FramesTime = 1; // seconds for all frames
        float Alpha = 1;
        bool DepthTest = false;
        float LegTime = 0.2f;       // seconds from point to point
        RangeValue Scales{1, 1};    // at the least and the greatest depth of the path
        RangeValue AwayTimes{1, 1}; // seconds
        bool Closed = false, EitherWay = true, HeadFirst = false, Endless = true;
        int UpFactor = 1;
    };

    std::vector<const kvtgame::CBaseGeometryObject*> GetTargets() const override { return {Carried.Get()}; }
    void LoadFrames(const TiXmlElement* element, const std::wstring& file, const std::wstring& name, unsigned flags);
    void ReadMove(const TiXmlElement* element);
    bool LoadPath(const TiXmlElement* element, std::wstring file, std::wstring name, unsigned flags);

    void BeginPass(int direction);
    void BeginAnyPass();
    void SkipAhead();
    bool IsAway() const { return AwayTime > 0; }
    void StepFrames(float dt);
    void Travel(float dt);
    void PassPoint();
    kvtmath::Vec3 GetLeg() const; // from the point that it has passed to the next
    void Place();
    kvtgame::CStaticObject3D* GetFrame() const;
    kvtgame::CBaseGeometryObject* GetShown() const;

    SProperties Own;

    // What travels: a model for each frame (null: missing), or one model and one of Pictures for each.
    std::vector<kvtgame::CStaticObject3D*> Frames;
    kvtgame::Borrowed<kvtgame::CBaseGeometryObject> Carried;
    float FramePhase = 0;

    std::vector<kvtmath::Vec3> Points; // its way: none, or at least two
    RangeValue Depths;                 // their least and greatest y

    // Where it is.
    EState State = EState::Running;
    int Point = 0, Direction = 1;
    float Progress = 0; // along the leg
    float AwayTime = 0; // seconds left
    float LastLength = 0;
    kvtmath::Vec3 Heading, LastHeading;
};
