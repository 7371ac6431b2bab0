#pragma once

#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/GUIText.h"

namespace kvtgame {

// A frame that grows around its text: thought bubbles, tip boxes, the name beside the cursor, messages. One of its
// edges or corners, or its middle, stands at its place.
class CTextBox : public CGUIBaseObject
{
public:
    enum EAlignH : int // this edge stands at its place
    {
        Left = 0,
        Centre = 1,
        Right = 2
    };
    enum EAlignV : int
    {
        Top = 0,
        Middle = 4,
        Bottom = 8
    };

    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    int ReInit() override;
    void ReLoadTexts() override;
    AABBox3 GetAABBoxPr() const override;

    void SetText(const std::wstring& text, float maxLength); // 0: breaks only at "\n"
    void SetKey(const SInitInfoKeyText& key);                // the text follows the language; an empty key: it does not
    void SetAnchor(EAlignH alignH, EAlignV alignV);
    void Show(float fadeTime); // seconds; 0: at once
    void Hide(float fadeTime);
    bool IsShown() const { return Shown || Fade > 0; } // also while it fades out

protected:
    void Advance(float dt) override;
    void Draw() override;
    virtual Vec3 GetContentSize() const; // x, z; without the margins
    virtual void Layout();               // fits the frame around the content
    AABBox3 GetContentBox() const;       // seen from the box's place
    void DrawFrame(float alpha);

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;

    CGUIText Text;
    float MarginX = 16, MarginZ = 10;
    int AlignH = Centre, AlignV = Middle; // files may have values between
    AABBox3 Box;                          // seen from its place
    bool Shown = false;
    float Fade = 0, FadeSpeed = 0; // 0 to 1; a second
};

}
