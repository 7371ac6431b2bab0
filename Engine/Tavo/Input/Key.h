#pragma once

// Key codes as data files, saved settings and the classes of the game write them. Letters and digits are their
// capital characters: 'A' to 'Z', '0' to '9'.
namespace Key {

enum : int
{
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Escape = 27,
    Space = 32,
    PageUp = 33,
    PageDown = 34,
    End = 35,
    Home = 36,
    Left = 37,
    Up = 38,
    Right = 39,
    Down = 40,
    Delete = 46,
    Numpad0 = 96, // to Numpad9 = 105
    Add = 107,
    Subtract = 109,
    F1 = 112, // to F12 = 123
    Menu = 210
};

}

// False without a keyboard.
bool KeyPressed(int code); // it went down in this frame
bool KeyHeld(int code);    // it is down
