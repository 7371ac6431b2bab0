#pragma once

// Which screen is on. Windows ask for another one by writing the request; CGame enters it at the end of its draw.
inline int g_GameState = 0;
inline int g_NextGameState = 0;
inline int g_WindowExitState = 0; // what a closing window asks for when its animation ends
inline int g_ReturnGameState = 0; // 10 when a window was opened from the pause menu, else 0

namespace GameState {
enum : int
{
    MainMenu = 0,
    Options = 2,
    Credits = 4,
    Players = 5,
    NewNameCreate = 6,
    NewNamePlay = 7,
    InGame = 8,
    Quit = 9,
    PauseMenu = 10,
    DisplayChange = 11,
    PlayerDelete = 13,
    PlayerExists = 14,
    Title = 16,
    ApplyMode = 22,
    KeepMode = 23,
    OldMode = 24,
    OldModeDone = 25,
    NewNameChange = 27,
    TooManyPlayers = 28,
    LeaveGame = 95,
    Resume = 96,
    ResumeSilently = 97,
    MenuAfterTitle = 99,
    Guide = 102,
    Difficulty = 103
};
}
