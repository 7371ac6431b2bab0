#pragma once

#include "Benches/GameBench.h"

#include <string>

// Ways into the middle of the story that no player has. What they pass over has not happened.

struct SBeginning
{
    std::wstring Replayed; // in the episode of the extras: "B4_MG"
    bool Tutorial = false;
    bool Walk = false; // after the end, for the small things
};

// From the title or the main menu, as the known player or a new one, until the episode's first scene is played. The
// main story goes on from where she has left it.
bool BeginEpisode(CGameBench& game, const std::wstring& episode, const SBeginning& how = {});

std::wstring GetReplayName(const std::wstring& place); // as the extras ask for it: "B4_MG" for "Back_4_MG.xml"

// The first episode that has this scene or close-up; empty: none.
std::wstring FindEpisodeOf(const std::wstring& place);

// Resumes the running game there, as if it had been saved so. A close-up is opened as its owner's script does it.
// Anew: also if she is in that scene.
bool JumpTo(CGameBench& game, const std::wstring& place, bool anew = false);

// As a script of the running episode does it.
void OpenZone(const std::wstring& kind, const std::wstring& name);
void EndZone(const std::wstring& kind, const std::wstring& name);
// As a script of the scene on show does it.
void GiveItem(const std::wstring& item);
