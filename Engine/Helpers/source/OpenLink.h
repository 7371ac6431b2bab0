#pragma once

#include <string>

// Opens a page in the player's browser or a folder in the file manager. Takes addresses that begin with "http://" or
// "https://" and folders that exist; anything else is refused, since links come from data. False: nothing has opened.
bool OpenLink(const std::wstring& target);

// For links that a data file gives: pages only, never a folder.
bool IsWebLink(const std::wstring& target);
bool OpenWebLink(const std::wstring& target);
