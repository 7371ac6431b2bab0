#pragma once

#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/GUIText.h"

namespace kvtgame {

// A text in a form. Its place is the middle of the text unless the form aligns it left or right.
class CGUILabel : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    int ReInit() override;
    void ReLoadTexts() override;
    AABBox3 GetAABBoxPr() const override;

    void SetText(const std::wstring& text);
    void SetText(int number);
    const std::wstring& GetText() const { return Caption.Get(); } // as set, never shortened
    void SetColorText(float r, float g, float b, float a);
    void GetTextLenght(float& width, float& height) const; // in units, without scale

protected:
    void Draw() override;

    CGUIText Caption;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
};

}
