#pragma once

// What is heard behind the main menu and the windows that lie over it.
void PlayMainMenuMusic();
void PlayMainMenuSea();             // only that: the title, which waits for the first click
void StopMainMenuMusic(float fade); // seconds; the intro film's sound too
