#pragma once

#include <cstdio>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <system_error>

// What every operating system does in a way of its own: System.linux.cpp and System.windows.cpp.
namespace kvt {

void PrepareProcess();    // the first step of every program that runs the game or parts of it
void ReleaseFreeMemory(); // gives the system back what lies free between used blocks

// Always by way of these: what std::filesystem makes of a plain char depends on the system and its language.
std::filesystem::path ToPath(std::string_view utf8);
std::wstring FromPath(const std::filesystem::path& path);

std::FILE* OpenFile(const std::filesystem::path& path, const char* mode); // fopen for every path
bool FlushToDisk(std::FILE* file);
void FlushToDisk(const std::filesystem::path& folder); // renames reach the disk with the folder, not with the files

// As in std::filesystem. On Windows they wait for virus scanners, which hold every new file for a moment.
void Rename(const std::filesystem::path& from, const std::filesystem::path& to, std::error_code& error);
void Remove(const std::filesystem::path& file, std::error_code& error);

// A whole file in the address space, of which only those parts are read that somebody looks at.
class CFileView
{
public:
    explicit CFileView(const std::filesystem::path& path);
    ~CFileView();
    CFileView(const CFileView&) = delete;
    CFileView& operator=(const CFileView&) = delete;

    std::span<const char> Get() const { return Bytes; } // empty: no such file

private:
    std::span<const char> Bytes;
};

}
