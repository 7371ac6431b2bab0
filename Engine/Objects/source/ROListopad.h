#pragma once

#include "Objects/source/EffectObject.h"

// LISTOPAD: leaves that cross the whole view on a straight way, swinging like a pendulum. Each comes in on the side
// from which the wind blows, and again when it is through. Up to ten models serve any number of them.
class CROListopad : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;

private:
    struct SProperties
    {
        float Scale = 0.7f, AddScale = 0.3f; // 2 is the model's own size
        float R = 100, AddR = 10;            // length of the pendulum
        float Margin = 50;                   // around the design area
        float Razmah = 0.9f;                 // radians of the swing
        float Rot3D = 0;                     // how far a leaf tilts away as it turns
        float Alpha = 1;
        kvtmath::Vec3 Limits[2]; // every velocity lies between them
    };
    struct SLeaf
    {
        kvtgame::CStaticObject3D* Model = nullptr;
        kvtmath::Vec3 Start, Velocity;
        float Scale = 1, Radius = 0;
        float Swing = 0, Turn = 0; // radians to each side
        float Rate = 0;            // of both, radians a second
        float Age = 0, Life = 0;   // seconds
    };

    bool LoadModels(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags);
    void ResetLeaf(SLeaf& leaf, bool randomAge) const;
    void RenderLeaf(const SLeaf& leaf) const;

    SProperties Own;
    std::vector<SLeaf> Leaves;
};
