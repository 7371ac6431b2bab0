#pragma once

// The words in which scenes, episode and windows speak to the game panel.

enum class ECursorKind // what a click would do
{
    Plain, // the engine's cursor is left alone
    Gears, // an item is used here
    Take,
    Click,
    Look,
    Magnifier,
    Portal // an arrow that points the way
};

enum class EPutBack // how an item leaves the cursor. The numbers stand in scripts
{
    AtOnce = 0,
    Flying = 1,
    UsedUp = 2 // only its other pieces go back
};

// Places that count as interface for some callers and as scene for others.
namespace PanelArea {
enum : int
{
    Board = 1, // with the strip at the lower edge that calls it
    HintButton = 2,
    All = Board | HintButton
};
}

inline int PanelHeight = 85; // how far the board slides out of view, units
