#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Find.h"

// Type "DEREVO": a tree in the wind. Its models are bones, each a damped spring that turns about its pivot and rides on
// the bone that it grows from. Gusts, a steady pull and pushes on single bones drive them. It runs by itself.
class CDerevo : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void LoadTransformForMesh() override;
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

    // Bones are called as their models. An unknown one has the identity, and is not pushed.
    kvtmath::Mat4 GetBoneMatrix(const std::wstring& name) const;
    // The push grows to its strength, and ends there.
    void PushBone(const std::wstring& name, const kvtmath::Vec3& direction, float strength, float duration);

private:
    struct SWind
    {
        RangeValue Delays, Durations, Strengths; // of gusts; a delay counts from the start of the one before
        float ReverseChance = 0;
        kvtmath::Vec3 Direction;
        float Strength = 0, Duration = 0, TimeLeft = 0; // of the gust that blows
        float UntilGust = 0;

        void Read(const TiXmlElement* element);
        kvtmath::Vec3 Step(float dt); // its force now
    };
    struct SPush
    {
        kvtmath::Vec3 Force;
        float Duration = 0, TimeLeft = 0;

        kvtmath::Vec3 Step(float dt);
    };
    struct SDerevoBone
    {
        kvtgame::CStaticObject3D* Model = nullptr;
        int Parent = kvt::None;
        kvtmath::Vec3 Offset;        // of its pivot from the parent's
        float Length = 0, Width = 0; // the farthest that it reaches from its pivot, in z and x
        float Stiffness = 1;         // 1 lets no force through at all
        float Spring = 1;
        float AcrossWeight = 1, AlongWeight = 1; // of forces along its x and its z
        SPush Push;
        float Angle = 0;
        float Speed = 0;     // radians a second, clockwise
        float TreeSpeed = 0; // with that of all bones below it
    };

    void LoadBone(const std::wstring& file, const TiXmlElement* element, int parent, unsigned flags);
    void UpdateBone(SDerevoBone& bone, float dt, const kvtmath::Vec3& wind);
    void UpdateBoneMatrices();
    int FindBone(const std::wstring& name) const; // or None

    std::vector<SDerevoBone> Bones; // each after its parent
    std::vector<kvtgame::CStaticObject3D*> DrawOrder;
    SWind Wind;
    kvtmath::Vec3 Pull;
    float Resistance = 0;
};
