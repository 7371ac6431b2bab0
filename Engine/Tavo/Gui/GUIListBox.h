#pragma once

#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/GUIText.h"

#include <vector>

namespace kvtgame {

// Lines of text or pictures; a click selects one. The wheel scrolls when they do not fit. The command runs when
// Delete is pressed with a line selected, with the line as argument.
class CGUIListBox : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    int ReInit() override;
    int UnLoad(unsigned flags) override;
    void UpdateTempMatrix() override;
    AABBox3 GetAABBoxPr() const override;

    void Clear();
    int AddLine(const std::wstring& text, int image = -1); // its number
    int GetCountLine() const { return int(Lines.size()); }
    const std::wstring& GetLineStr(int line) const; // empty when out of range
    int GetSelIndex() const { return Selected; }
    void SetSelIndex(int line);                         // -1: none
    int FindIndexImage(const std::wstring& name) const; // -1: none

protected:
    void TakeInput(const CMouseCursor& cursor) override;
    void Draw() override;

private:
    struct SLine
    {
        CGUIText Text;
        int Image;
    };
    struct SImage
    {
        std::wstring Name;
        CGUIPicture Picture;
    };

    std::unique_ptr<CGUIBaseObject> Copy() const override;
    int GetVisibleCount() const;
    void Scroll(int lines);
    Vec3 GetLinePlace(int line) const; // middle of the line, in the widget's frame

    std::vector<SLine> Lines;
    std::vector<SImage> Images;
    CGUIPicture SelectedLine;
    CGUIText Pattern; // font, colour and alignment of all lines
    float Width = 0, Height = 0, LineHeight = 0;
    int Selected = -1, First = 0;
};

}
