#pragma once

namespace GameState {
enum : int
{
    // Screens
    MainMenu = 0,
    Options = 2,
    Credits = 4,
    Players = 5,
    NewNameCreate = 6, // from the player list
    NewNamePlay = 7,   // from Play, without a player
    InGame = 8,        // asked for, it starts the story
    Quit = 9,
    PauseMenu = 10,
    PlayerDelete = 13,
    PlayerExists = 14,
    Title = 16,
    KeepMode = 23,
    NewNameChange = 27, // from the name tag, without a player
    TooManyPlayers = 28,
    Difficulty = 103,

    // Requests that are never on themselves: CGame does something and goes on to a screen.
    ApplyMode = 22,       // the display takes VideoPending; KeepMode follows
    OldMode = 24,         // the display takes Video again; g_ReturnGameState follows
    PauseMenuAtOnce = 20, // it does not fly in
    LeaveGame = 95,       // the story fades out; it asks for the main menu afterwards
    Resume = 96,          // the paused story goes on
    ResumeSilently = 97,  // back to the story, which is not told
    MenuAfterTitle = 99,
    Guide = 102 // it opens over the story
};
}

// Which screen is on. Windows ask for another one by writing the request; CGame enters it at the end of its draw.
inline int g_GameState = GameState::MainMenu;
inline int g_NextGameState = GameState::MainMenu;
inline int g_WindowExitState = GameState::MainMenu; // what a closing window asks for when its animation ends
inline int g_ReturnGameState = GameState::MainMenu; // PauseMenu for a window that was opened from there
