#pragma once

#include "Tavo/Math/Math.h"

namespace kvtgame {
class CGUIForm;
}

// How windows come and go. A window holds one of these, opens and closes through it, and steps it from its
// AnimateOpenClose; CMenuWindow does all that for the menus.

// Flies in, growing and becoming opaque, and out again.
struct WindowTween
{
    kvtmath::Vec3 from, to;                    // comes from here, leaves to there; zero: stays in its place
    float startScale = 0.2f, endScale = 0.2f;  // 1: only the alpha changes
    kvtmath::Vec3 rest;                        // place while open
    const wchar_t* opens = L"I_Otkrytie_okna"; // sounds; null: none
    const wchar_t* closes = L"I_Zakrytie_okna";
    int state = 0;   // 1 opening, 0 rests, -1 closing
    float phase = 0; // radians, up to pi

    bool Running() const { return state != 0; }
    void Open(kvtgame::CGUIForm& window); // shows it; one that is still closing opens anew
    void Close(kvtgame::CGUIForm& window);
    void Rest(kvtgame::CGUIForm& window);           // open at once, without way and sound
    bool Step(kvtgame::CGUIForm& window, float dt); // true in the step that ends the way

private:
    void Begin(kvtgame::CGUIForm& window, int direction);
    void Pose(kvtgame::CGUIForm& window) const;
};

// Stays where it is and only fades: windows with lists, whose entries follow Alpha.
struct WindowFade
{
    int state = 0;      // as above
    float progress = 0; // 0 closed, 1 open

    bool Running() const { return state != 0; }
    // Of the window: whole after the first half of the opening, gone before the last of the closing.
    float Alpha() const;
    void Open(kvtgame::CGUIForm& window);
    void Close(kvtgame::CGUIForm& window);
    bool Step(kvtgame::CGUIForm& window, float dt);
};
