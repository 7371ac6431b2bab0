#pragma once

namespace kvtgame {

// What the mouse does to one widget. Windows update single buttons and then the whole form, skip updates while they
// move, and hide widgets between a press and its release; the rules that make one click out of all that stand here.
class CGUIInputState
{
public:
    enum : int
    {
        Hover = 0x1,
        Down = 0x2,  // pressed in this frame
        Held = 0x4,  // pressed and not yet released, wherever the pointer is
        Click = 0x10 // released in this frame, where it was pressed
    };

    bool BeginTime();          // true once in a frame
    bool BeginInput();         // true once in a frame, and not after Clear
    void Take(bool over);      // reads the mouse, after BeginInput has answered true
    void KeepPress();          // the widget cannot be clicked now, but a held press lives on
    void KeepOnly(int bits);   // of this frame
    void SetHover(bool hover); // for the rest of the frame
    void Clear();

    int GetEvents() const; // bits of this frame; 0 when nobody took the input in it
    bool HasArrived() const { return Arrived; }

private:
    static constexpr int Never = -2; // older than the frame before the first one

    int TimeFrame = Never, InputFrame = Never;
    int HoverFrame = Never; // the last frame with the pointer over the widget
    int PressFrame = Never; // the last frame in which a press on the widget was seen to be held
    int Events = 0;
    bool Arrived = false;
};

}
