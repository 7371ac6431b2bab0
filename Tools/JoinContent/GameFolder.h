#pragma once

#include "Sources/Mistakes.h"

#include <filesystem>
#include <map>

// The data folders of the game. First told all that they shall hold, then made equal to that in one go: what is
// right already is left alone, and nothing stale stays.
class CGameFolder
{
public:
    explicit CGameFolder(CMistakes& mistakes) : Mistakes(mistakes) {}

    // `where` is the source that answers for the file.
    void Put(const std::filesystem::path& file, std::string content, const std::string& where);
    void Copy(const std::filesystem::path& file, const std::filesystem::path& source);
    void Link(const std::filesystem::path& file, const std::filesystem::path& result, const std::string& where);

    void Write(const std::filesystem::path& game) const;

private:
    struct SFile
    {
        std::string Content;
        std::filesystem::path Result; // linked, which takes neither time nor room on the disk
    };

    void Add(const std::filesystem::path& file, SFile what, const std::string& where);
    static void Write(const std::filesystem::path& path, const SFile& file);

    CMistakes& Mistakes;
    std::map<std::filesystem::path, SFile> Files;
};
