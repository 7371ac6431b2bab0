#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What players take home from the extras: pictures and music, copied to a folder of their own documents, and a new
// wallpaper for their desktop. Windows look at the answers before they announce anything.

// The documents folder with this folder in it, made when missing; the documents folder itself when that fails.
std::filesystem::path GetGalleryPath(const std::wstring& subFolder);

// Data files, each under its own name. Nothing is overwritten: if another file has the name, the copy gets a number.
// How many are there afterwards.
int SaveFilesToGallery(const std::wstring& subFolder, const std::vector<std::wstring>& paths);

// Gallery.linux.cpp and Gallery.windows.cpp
std::filesystem::path GetDocumentsFolder();
bool SetDesktopWallpaper(const std::filesystem::path& picture);
