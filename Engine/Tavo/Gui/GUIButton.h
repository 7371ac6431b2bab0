#pragma once

#include "Tavo/Gui/GUILabel.h"

namespace kvtgame {

// A picture for each state, with or without a caption. States without a picture of their own are made from the
// resting one: brighter under the cursor, a little lower when pressed, darker when disabled.
class CGUIButton : public CGUILabel
{
public:
    using CGUILabel::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    bool SetTexture(const std::wstring& file) override; // for all states
    AABBox3 GetAABBoxPr() const override;

protected:
    enum ELook // numbers of Parts
    {
        LookOver,
        LookDown,
        LookDisabled,
        LookCheck,
        LookCount,
        LookRest = LookCount
    };

    void Draw() override;
    ELook GetLook() const;
    void DrawLook(); // the picture of its state

    Vec3 CaptionPlace; // seen from the button's place

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
};

}
