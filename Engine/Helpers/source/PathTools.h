#pragma once

#include <string>

// Paths as texts, the way data files write them. Only the file system opens files.

struct SPathParts
{
    std::wstring Folder;    // with its last separator
    std::wstring Name;      // without extension
    std::wstring Extension; // from the last "." behind the last separator, with it; may be empty
};
SPathParts SplitPath(const std::wstring& path);

// Exactly one separator between path and part; an empty path becomes the part.
void AppendPath(std::wstring& path, const std::wstring& part, wchar_t separator = L'\\');
// One kind of separator, never repeated (but for a leading pair and the one after a drive's colon), no blanks around.
void NormalizePath(std::wstring& path, wchar_t from, wchar_t to);
void NormalizePathLower(std::wstring& path, wchar_t from, wchar_t to); // and in small letters
