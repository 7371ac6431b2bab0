#pragma once

// What one mode of the game panel means: a row of the table in GamePanelModes.cpp.
struct SPanelMode
{
    enum EPlay // what she does, and so what the button in the corner is
    {
        Story,  // hint
        Search, // hint for hidden objects
        Solve,  // skip
        Listen  // none; the panel takes no clicks
    };
    enum EBoard
    {
        NoBoard,
        Plain,
        Tray,
        Slate
    };
    enum ERow
    {
        NoRow,
        Inventory,
        PuzzleItem, // of the inventory, only what puzzles use
        Things,     // all that the scene asks for
        Outlines,   // the same, but dark until they are found
        Finds       // what she has found on the way
    };
    enum EWords
    {
        NoWords,
        AllWords,
        FourWords, // beside the row
        CountOnly
    };
    enum ESlide
    {
        Called, // by the pointer, or kept by the lock
        Stays,
        Leaves, // with the corners
        Returns
    };
    enum EFrame // of dialogs
    {
        NoFrame,
        Alone, // in place of the panel; it has the mouse
        Over
    };

    EPlay Play;
    EBoard Board;
    ERow Row;
    EWords Words;
    ESlide Slide;
    EFrame Frame;

    bool ListsThings() const { return Row == Things || Row == Outlines; }
    bool MovesCorners() const { return Slide == Leaves || Slide == Returns; }
};
