#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"

#include <string>
#include <vector>

namespace kvtgame {

class CStaticObject3D;

// A figure that moves: a cat that stretches, a crane that swings. It stands where its first model stands in the
// container, and shows its models one after the other. Scene objects and the arrow of the tips own such animations.
class CModelAnimation3D : public CBaseGeometryObject
{
public:
    CModelAnimation3D();
    ~CModelAnimation3D() override;

    bool LoadAnimation(const std::wstring& name, unsigned flags); // of any registered file
    using CBaseGeometryObject::Load;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void RenderAsOverlay(float k);
    void Release() override;

    void Play(); // from the first model; holds the last one
    void PlayLoop();
    void Stop(int mode) override; // holds the model on show
    int IsState() const;          // 0 plays, 2 finished or never started

    void SetRenderSettings(const std::wstring& name);
    void SetAlpha(float alpha) override;
    void SetRender2D(bool on) override;
    kvtmath::AABBox3 GetAABBoxPr() const override; // around all models

private:
    CStaticObject3D* GetShown(); // null: nothing is loaded
    void Begin(bool loop);

    std::vector<CStaticObject3D> Models;
    kvtmath::Vec3 FirstPlace; // place of the first model in the container
    float Speed = 12;         // models a second
    float Time = 0;
    bool Playing = false;
    bool Loop = false;
};

}
