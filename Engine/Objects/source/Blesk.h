#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

// BLESK: a glint on each point of a set, as on crystal or gold. Each waits, flares up, turns for a while and dies down
// by a clock of its own. One model is drawn for them all.
class CBlesk : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    kvtgame::AABBox3 GetAABBoxPr() const override;

private:
    struct SStage
    {
        RangeValue Time;        // seconds
        RangeValue Speed{1, 1}; // radians a second
        int Scale = 0;          // how the size changes: by its sign
    };
    struct SProperties
    {
        float BaseScale = 0.1f, BaseAlpha = 0; // at rest
        RangeValue Scale{1, 1}, Alpha{1, 1};
        RangeValue Pause; // seconds
        SStage Begin{.Scale = 1}, Center, End;
    };
    struct SChange
    {
        float From = 0, To = 0;
    };
    // In the last tenth of the beginning and the first of the end, the speed changes to that of the next stage.
    enum class EState
    {
        Wait,
        Begin,
        BeginTail,
        Center,
        EndHead,
        End
    };
    struct SBleskGlint
    {
        kvtmath::Vec3 Place;
        EState State = EState::Wait;
        float Timer = 0, Duration = 0; // seconds
        float Alpha = 0, Size = 0, Speed = 0, Angle = 0;
        SChange Fade, Growth, Pace;

        void Enter(EState state, const RangeValue& time);
        void Show(float part); // of the fade and of the growth
        kvtmath::Mat4 GetMatrix() const;
    };

    bool ReadStages(const TiXmlElement* properties);
    void ReadPoint(const TiXmlElement* point);
    void PlaceGlints(const std::vector<kvtmath::Vec3>& points);
    void EndState(SBleskGlint& glint) const;
    void StepState(SBleskGlint& glint) const;

    SProperties Own;
    std::vector<SBleskGlint> Glints;
};
