#pragma once

#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/GUIText.h"

namespace kvtgame {

// One line that the player types. It takes the keyboard's text while it has the focus; a click on it gives the focus,
// a click elsewhere takes it. Enter runs its command.
class CGUIEditBox : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;
    int ReInit() override;

    void SetText(const std::wstring& text);
    const std::wstring& GetText() const { return Text.Get(); }
    void SetFocus(bool on);
    bool GetFocus() const { return Focus; }
    void SetEnabledOnlySymbolFileSystem(bool on) { OnlyFileNames = on; } // no / \ : * ? " < > | and the like

protected:
    void Advance(float dt) override;
    void TakeInput(const CMouseCursor& cursor) override;
    void Draw() override;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
    void Type();
    bool Accepts(wchar_t letter, size_t place) const;

    CGUIText Text;
    std::wstring CommandEnter;
    size_t Caret = 0;
    int MaxLength = 32;
    float BlinkTime = 0;
    bool Focus = false, OnlyFileNames = false;
};

}
