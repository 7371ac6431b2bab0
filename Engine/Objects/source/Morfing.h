#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

#include <array>

// Type "MORFING": a fidget, which flits between two shapes until the player catches it. The scene starts what it does
// then; the map shows one as a mark and places the two models itself.
class CMorfing : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override { return RenderModels(); }
    void SetAlpha(float alpha) override;
    void SetRender2D(bool on) override { SetModelsRender2D(on); }
    void LoadTransformForMesh() override; // also ends the found effect, with which a new object begins
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

    void PlayFoundEffect();                              // the shapes blink against each other, then it fades away
    kvtgame::CStaticObject3D* GetModel(int index) const; // 0 or 1; may be null
    kvtmath::Vec3 GetModelPosition3D() const;

private:
    struct SProperties
    {
        RangeValue HoldTimes{3, 4}; // seconds, with the cross-fade
    };

    void StepFound(float dt);
    void StepFlitting(float dt);
    void ShowShapes(float first, float second);

    std::array<kvtgame::CStaticObject3D*, 2> Shapes{};
    SProperties Own;
    float HoldTime = 4, HoldTimer = 0;
    bool ShowsSecond = false;
    bool Found = true;
    float FoundTime = 0; // seconds
};
