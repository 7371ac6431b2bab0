#include "Tavo/Gui/GUIInputState.h"

#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"

namespace kvtgame {

namespace {

int GetFrame()
{
    const auto* mouse = CGlobalMouseGetInstance2();
    return mouse ? mouse->GetFrame() : 0;
}

}

bool CGUIInputState::BeginTime()
{
    const bool first = TimeFrame != GetFrame();
    TimeFrame = GetFrame();
    return first || !CGlobalMouseGetInstance2();
}

bool CGUIInputState::BeginInput()
{
    const bool first = InputFrame != GetFrame();
    InputFrame = GetFrame();
    return first && CGlobalMouseGetInstance2();
}

void CGUIInputState::Take(bool over)
{
    const auto* mouse = CGlobalMouseGetInstance2();
    const int frame = mouse->GetFrame();
    const bool isDown = mouse->IsButton(Mouse::Left, Mouse::Down),
               cameUp = mouse->IsButton(Mouse::Left, Mouse::Released);
    over = over && (!mouse->IsTouch() || isDown || cameUp); // a lifted finger points at nothing

    Arrived = over && HoverFrame < frame - 1;
    HoverFrame = over ? frame : HoverFrame;
    Events = over ? Hover : 0;

    // A press is only worth something as long as every frame of it was seen: whoever looks away may miss its release.
    const bool wasPressed = PressFrame == frame - 1;
    if (mouse->IsButton(Mouse::Left, Mouse::Pressed))
    {
        PressFrame = over ? frame : Never;
        Events |= over ? Down | Held : 0;
    }
    else if (wasPressed && isDown)
    {
        PressFrame = frame;
        Events |= Held;
    }
    else if (wasPressed && cameUp && over)
    {
        Events |= Click;
    }
}

void CGUIInputState::KeepPress()
{
    const auto* mouse = CGlobalMouseGetInstance2();
    if (mouse && PressFrame == mouse->GetFrame() - 1 && mouse->IsButton(Mouse::Left, Mouse::Down))
    {
        PressFrame = mouse->GetFrame();
    }
}

void CGUIInputState::KeepOnly(int bits)
{
    Events &= bits;
}

void CGUIInputState::SetHover(bool hover)
{
    Events = hover ? Events | Hover : Events & ~Hover;
}

void CGUIInputState::Clear()
{
    Events = 0;
    PressFrame = Never;
    InputFrame = GetFrame();
}

int CGUIInputState::GetEvents() const
{
    return InputFrame == GetFrame() ? Events : 0;
}

}
