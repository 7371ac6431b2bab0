#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

namespace kvtgame {

// A knob on a rail that is filled up to it. It follows the mouse from the press on, also beside the rail.
class CGUISlider : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    AABBox3 GetAABBoxPr() const override; // rail and knob

    void SetPos(float t); // 0 to 1
    float GetPos() const { return Pos; }

protected:
    void TakeInput(const CMouseCursor& cursor) override;
    void Draw() override;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
    Vec3 GetKnobPlace() const; // in the widget's frame

    float Pos = 0;
};

}
