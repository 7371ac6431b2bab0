#pragma once

#include "Players/BasePlayers.h"

#include <functional>

// Brings the game of TempPlayer to disk, and nobody has to ask for it: it sees by itself when her record has changed.
// That may be in the middle of a step of the story, so each time the open ends of the story are noted with it. What it
// has taken is due until it is written. CGame makes it, and steps it during play.
class CPlayerSaver
{
public:
    static constexpr float LookEvery = 0.25f; // seconds
    static constexpr float WriteEvery = 2;    // seconds; no more often than this

    CPlayerSaver(CBasePlayers& players, std::function<void()> noteOpenEnds);

    void Update(float dt);
    void SaveSoon(); // begins at once, and the game goes on meanwhile
    bool SaveNow();  // true: her record is on the disk

    bool TakeFailure(); // true once when writing has begun to fail: the player must be told

private:
    void Look();
    void StartWriting();
    void NoteResult(bool written);

    CBasePlayers& Players;
    std::function<void()> NoteOpenEnds;
    SInfoPlayer Kept;
    bool Due = false, Writing = false;
    bool Failing = false, FailureIsNew = false;
    float SinceLook = 0, SinceWrite = 0; // seconds
};

inline CPlayerSaver* g_pSaver = nullptr; // CGame owns it

// For menus, which change options and players. False: there is no player, or writing failed (logged).
bool SavePlayerInfo();
