#pragma once

#include "Tavo/Gui/GUIButton.h"

namespace kvtgame {

// A button with a tick; each click sets or takes it. Its caption stands to the right of the box unless the form puts
// it elsewhere, and can be clicked too.
class CGUICheckBox : public CGUIButton
{
public:
    using CGUIButton::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    AABBox3 GetAABBoxPr() const override;

    void SetCheck(bool on) { Checked = on; }
    bool GetCheck() const { return Checked; }

protected:
    void TakeInput(const CMouseCursor& cursor) override;
    void Draw() override;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;

    CGUIText Tick; // for boxes without a drawn one
    bool Checked = false;
};

}
