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
    void ReLoadTexts() override;
    AABBox3 GetAABBoxPr() const override;

    void SetText(const std::wstring& text);
    void SetText(int number);
    void SetTextKey(const std::wstring& name);                        // of the form's section; empty: no text
    const std::wstring& GetText() const { return Caption.GetText(); } // as set, never shortened
    void SetMaxLength(float length) { Caption.SetMaxLength(length); } // where lines break; 0: only at "\n"
    void SetColorText(float r, float g, float b, float a);
    void GetTextLenght(float& width, float& height) const; // in units, without scale

protected:
    void Draw() override;

    CGUIText Caption;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
};

}
