#pragma once

#include "Tavo/Gui/GUIBaseObject.h"
#include "Tavo/Gui/GUIText.h"

namespace kvtcore {
class CInputKeyboardWinPC;
}

namespace kvtgame {

// One line that the player types. It takes the keyboard's text while it has the focus; a click on it gives the focus,
// a click elsewhere takes it. Enter runs its command.
class CGUIEditBox : public CGUIBaseObject
{
public:
    using CGUIBaseObject::Load;
    int32_t Load(const TiXmlElement* element, unsigned flags) override;

    void SetText(const std::wstring& text);
    const std::wstring& GetText() const { return Text.GetText(); }
    void SetFocus(bool on);
    bool GetFocus() const { return Focus; }
    void SetEnabledOnlySymbolFileSystem(bool on) { OnlyFileNames = on; } // what may stand in the name of a file

protected:
    void Advance(float dt) override;
    void TakeInput(const CMouseCursor& cursor) override;
    void Draw() override;

private:
    std::unique_ptr<CGUIBaseObject> Copy() const override;
    void Type(const std::wstring& typed);
    void PressKeys(const kvtcore::CInputKeyboardWinPC& keyboard);
    void Change(std::u32string letters, size_t caret);
    bool Accepts(char32_t letter) const;
    float GetWidthBefore(size_t letter) const; // units

    CGUIText Text, Caret;
    std::wstring CommandEnter;
    size_t CaretPlace = 0; // letters before it
    int MaxLength = 32;
    float BlinkTime = 0, RepeatTime = 0; // seconds
    bool Focus = false, OnlyFileNames = false;
};

}
