#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/WipeByHand.h"

#include <memory>

// The Lamp Room. Its great lens is black with soot, and she wipes it herself.
class CLevel_42 : public CBaseLevel
{
public:
    CLevel_42();

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    void FindCloth();

    WipeByHand Wiping;
    std::unique_ptr<kvtgame::CStaticObject3D> Soot, Cloth;
    kvtgame::CTriangleObject3D* Lens = nullptr;
};
