#pragma once

#include "Tavo/Gui/GUIButton.h"

namespace kvtgame {

// A button with a tick; each click sets or takes it.
class CGUICheckBox : public CGUIButton
{
public:
    using CGUIButton::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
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
