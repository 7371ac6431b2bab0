#pragma once

#include "Tavo/Gui/GUIBaseObject.h"

namespace kvtgame {

// Widgets that are owned, moved, faded and drawn together: a form, or one row of a list.
class CGUIGroup : public CGUIBaseObject
{
public:
    CGUIGroup() = default;
    CGUIGroup(const CGUIGroup&) = delete;
    CGUIGroup& operator=(const CGUIGroup&) = delete;

    using CGUIBaseObject::Load;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    void ReLoadTexts() override;
    void ClearState() override;          // of all widgets
    void SetAlpha(float alpha) override; // of every widget
    void SetRender2D(bool on) override;
    void UpdateTempMatrix() override;
    void LoadTransformForMesh() override;
    AABBox3 GetAABBoxPr() const override; // around all visible widgets

protected:
    bool HitTest(const Vec3& point) const override;
    void AddWidget(std::unique_ptr<CGUIBaseObject> widget); // drawn in the order in which they come

private:
    std::vector<std::unique_ptr<CGUIBaseObject>> Widgets;
};

}
