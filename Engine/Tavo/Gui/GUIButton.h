#pragma once

#include "Tavo/Gui/GUILabel.h"

#include <array>

namespace kvtgame {

// A picture for each state, with or without a caption. States without a picture of their own are made from the
// resting one: brighter under the cursor, a little lower when pressed, darker when disabled.
class CGUIButton : public CGUILabel
{
public:
    using CGUILabel::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    bool SetTexture(const std::wstring& file) override; // for all states
    void UpdateTempMatrix() override;
    AABBox3 GetAABBoxPr() const override;

protected:
    enum ELook
    {
        LookOver,
        LookDown,
        LookDisabled,
        LookCheck,
        LookCount
    };

    void Draw() override;
    void DrawCaption();
    virtual ELook GetLook() const; // LookCount: at rest

    std::array<CGUIPicture, LookCount> Looks;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;

    Vec3 CaptionPlace;
};

}
