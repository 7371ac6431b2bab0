#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Math/Math.h"

#include <memory>

class TiXmlElement;

namespace kvtgame {
class CBaseGeometryObject;
}

// The arrow of a tip box, which bobs towards what the tip speaks of. It is a model or a model animation that is drawn
// pointing down, with its pivot at the tip. CHintMenu owns and drives it.
class CHintArrow
{
public:
    // The element Arrow. Null: it names nothing that can be loaded, and the tips do without.
    static std::unique_ptr<CHintArrow> Load(const TiXmlElement* element, Str modelFile);
    ~CHintArrow();

    float GetLength() const { return Length; } // the room that it needs between its tip and the box
    void PointAt(const kvtmath::Vec3& tip, const kvtmath::Vec3& direction);
    kvtmath::AABBox3 GetAABBox() const; // in the view
    void SetAlpha(float alpha);
    void Update(float dt);
    void Render();
    void ReInit();

private:
    CHintArrow();

    std::unique_ptr<kvtgame::CBaseGeometryObject> Object;
    float Length = 0;
    float Delta = 0, Speed = 0; // how far it draws back, units; swings a second
    kvtmath::Vec3 Tip, Direction;
    float Phase = 0; // 0 to 1
};
