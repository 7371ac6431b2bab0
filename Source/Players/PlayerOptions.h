#pragma once

// Volumes and display are kept in three places: in the running program, in the current player's record, and in the
// settings file, for starts without a player. The options windows and CGame carry them from one to the other.

void UsePlayerVolumes();   // the player's are heard
void KeepPlayerVolumes();  // those that are heard become the player's
void SaveVolumeSettings(); // those that are heard go to the settings file

void KeepPlayerDisplay(); // the accepted mode becomes the player's; in a window she keeps her size of the full screen

// For the record without a name, whose options the first player takes over: those of the settings file.
void LoadOptionsWithoutPlayer();
