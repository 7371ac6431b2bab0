#include "Tavo/Gui/GUIEditBox.h"

#include "Tavo/Core/Letters.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"

#include <algorithm>
#include <cmath>
#include <cwchar>
#include <cwctype>

namespace kvtgame {

namespace {

constexpr float BlinkPeriod = 1;                          // seconds; the caret shows in the first half
constexpr float EdgeX = 10;                               // units between the box's edge and the text
constexpr float RepeatDelay = 0.4f, RepeatPeriod = 0.04f; // seconds: a held key begins to repeat, and does it again
constexpr std::u32string_view NotInFileNames = U"/\\:*?\"<>|";

}

int32_t CGUIEditBox::Load(const TiXmlElement* element, unsigned flags)
{
    CGUIBaseObject::Load(element, flags);
    kvt::Read(element, "MaxLength", MaxLength);
    kvt::Read(element, "CommandEnter", CommandEnter);
    Text.Load(element, GetDefaults());
    Caret = Text;
    Caret.SetText(L"|");
    Caret.SetAlign(1);
    CaretPlace = kvt::ToLetters(GetText()).size();
    return 0;
}

void CGUIEditBox::SetText(const std::wstring& text)
{
    Text.SetText(text);
    CaretPlace = kvt::ToLetters(text).size();
}

void CGUIEditBox::SetFocus(bool on)
{
    Focus = on;
    BlinkTime = 0;
}

void CGUIEditBox::Advance(float dt)
{
    BlinkTime = std::fmod(BlinkTime + dt, BlinkPeriod);
    RepeatTime += dt;
}

void CGUIEditBox::TakeInput(const CMouseCursor&)
{
    if (CGlobalMouseGetInstance2()->IsButton(Mouse::Left, Mouse::Pressed))
    {
        SetFocus((GetEvent() & EventDown) != 0);
    }
    const auto* keyboard = CGlobalKeyboardGetInstance2();
    if (Focus && keyboard)
    {
        Type(keyboard->GetText());
        PressKeys(*keyboard);
    }
}

void CGUIEditBox::Type(const std::wstring& typed)
{
    for (const char32_t letter : kvt::ToLetters(typed))
    {
        std::u32string text = kvt::ToLetters(GetText());
        if (Accepts(letter) && text.size() < size_t(std::max(MaxLength, 0)))
        {
            text.insert(CaretPlace, 1, letter);
            Change(text, CaretPlace + 1);
        }
    }
}

bool CGUIEditBox::Accepts(char32_t letter) const
{
    const bool isControl = letter <= WCHAR_MAX && std::iswcntrl(wint_t(letter));
    return !isControl && !(OnlyFileNames && NotInFileNames.find(letter) != NotInFileNames.npos);
}

void CGUIEditBox::PressKeys(const kvtcore::CInputKeyboardWinPC& keyboard)
{
    RepeatTime = keyboard.IsAnyKey() ? -RepeatDelay : RepeatTime;
    const bool repeat = RepeatTime > 0;
    RepeatTime -= repeat ? RepeatPeriod : 0;
    const auto isPressed = [repeat](int code) { return repeat ? KeyHeld(code) : KeyPressed(code); };

    std::u32string text = kvt::ToLetters(GetText());
    size_t caret = CaretPlace;
    if (isPressed(Key::Backspace) && caret > 0)
    {
        text.erase(--caret, 1);
    }
    if (isPressed(Key::Delete) && caret < text.size())
    {
        text.erase(caret, 1);
    }
    caret -= isPressed(Key::Left) && caret > 0 ? 1 : 0;
    caret += isPressed(Key::Right) && caret < text.size() ? 1 : 0;
    caret = isPressed(Key::Home) ? 0 : isPressed(Key::End) ? text.size() : caret;
    Change(text, caret);
    if (KeyPressed(Key::Enter))
    {
        RunCommand(CommandEnter);
    }
}

void CGUIEditBox::Change(std::u32string letters, size_t caret)
{
    // A file's name must not begin with a point or a blank, however that came about.
    const size_t first = OnlyFileNames ? std::min(letters.find_first_not_of(U". "), letters.size()) : 0;
    caret = caret > first ? caret - first : 0;
    const std::wstring text = kvt::FromLetters(letters.substr(first));
    if (text != GetText() || caret != CaretPlace)
    {
        Text.SetText(text);
        CaretPlace = caret;
        BlinkTime = 0;
    }
}

float CGUIEditBox::GetWidthBefore(size_t letter) const
{
    // Blanks at the end of a line have no width of their own, so something stands behind them.
    CGUIText before = Text;
    before.SetText(kvt::FromLetters(kvt::ToLetters(GetText()).substr(0, letter)) + L"|");
    return before.GetSize().x - Caret.GetSize().x;
}

void CGUIEditBox::Draw()
{
    CGUIBaseObject::Draw();
    const float width = Picture.GetWidth() - 2 * EdgeX;
    const float edge = width / 2 * float(Text.GetAlign() - 1); // of the text's side
    const AABBox3 box = Picture.GetBox();
    const Vec3 place{(box.min.x + box.max.x) / 2 + edge, 0, (box.min.z + box.max.z) / 2};
    Text.Render(GetTempMatrix3D(), GetAlpha(), place, width);
    if (Focus && BlinkTime < BlinkPeriod / 2)
    {
        const float length = Text.GetSize().x;
        const float k = length > width ? width / length : 1;
        const float x = (Text.GetBox().min.x + GetWidthBefore(CaretPlace)) * k;
        Caret.Render(GetTempMatrix3D(), GetAlpha(), place + Vec3{x, 0, 0});
    }
}

std::unique_ptr<CGUIBaseObject> CGUIEditBox::Copy() const
{
    return std::make_unique<CGUIEditBox>(*this);
}

}
