#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/GUIText.h"

namespace kvtgame {

// Lines of text or pictures; a click selects one. The wheel scrolls when they do not fit. The command runs when
// Delete is pressed with a line selected, with the line as argument.
class CGUIListBox : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;

    void Clear();
    int AddLine(const std::wstring& text, int image = kvt::None); // its number
    int GetCountLine() const { return int(Lines.size()); }
    const std::wstring& GetLineStr(int line) const; // empty when out of range
    int GetSelIndex() const { return Selected; }
    void SetSelIndex(int line);                         // or None
    int FindIndexImage(const std::wstring& name) const; // or None

protected:
    void TakeInput(const CMouseCursor& cursor) override;
    void Draw() override;

private:
    struct SLine
    {
        CGUIText Text;
        int Image;
    };

    std::unique_ptr<CGUIBaseObject> Copy() const override;
    void LoadImages(const TiXmlElement* element, unsigned flags);
    int GetVisibleCount() const;
    void ScrollTo(int first);
    void DrawLine(int line, const Vec3& middle);

    std::vector<SLine> Lines;
    std::vector<std::wstring> ImageNames; // their pictures follow the mark of the selected line in Parts
    CGUIText Pattern;                     // font, colour and alignment of all lines
    std::wstring DeleteCommand;
    float LineHeight = 0;
    int Selected = kvt::None, First = 0; // First: the upper line on show
    int Pointed = 0;                     // under the cursor, while it is on the box; perhaps below the last line
};

}
