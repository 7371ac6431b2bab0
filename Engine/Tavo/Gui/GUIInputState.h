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
        Down = 0x2,
        Held = 0x4,
        Click = 0x10
    };

    bool BeginTime();          // true once in a frame
    bool BeginInput();         // true once in a frame, and never after Clear in the same frame
    void Take(bool over);      // reads the mouse after BeginInput answered true
    void KeepPress();          // the widget is hidden but looked at: a held press lives on
    int GetEvents() const;     // bits of this frame
    void SetHover(bool hover); // for this frame
    void Clear();

private:
    int TimeFrame = -1, InputFrame = -1;
    int PressFrame = -2; // the last frame in which a press on the widget was seen to be held
    int Events = 0;
};

}
