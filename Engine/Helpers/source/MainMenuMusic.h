#pragma once

// What is heard behind the main menu and the windows that lie over it.
void PlayMainMenuMusic();
void StopMainMenuMusic(float fade); // seconds; the intro film's sound too
