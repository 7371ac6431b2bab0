#pragma once

#include "Tavo/Core/Service.h"

#include <cstddef>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace kvtfile {

// Finds data files. Paths are written with \ or / in any letter case; a name without a folder is looked up in an
// index of all files below the four data folders. What leads outside of them (absolute paths, drive letters, "..")
// finds nothing. Strings keep the caller's spelling; only this class translates them.
class CFileSystem : public kvt::CService<CFileSystem>
{
public:
    // root: the folder that holds Data, DataCE, DataUnpack and DataUnpackCE.
    explicit CFileSystem(const std::filesystem::path& root);
    ~CFileSystem();

    // Files below Data\Localisation\<code> and its DataCE twin are found by their bare names only for this language,
    // and then before all others.
    void SetLanguage(const std::wstring& code);
    const std::wstring& GetLanguage() const;

    std::filesystem::path Find(const std::wstring& path) const; // the real file or folder; empty: there is none
    bool Exists(const std::wstring& path) const;
    // Names, sorted; the mask may have a *.
    std::vector<std::wstring> ListFiles(const std::wstring& folder, const std::wstring& mask) const;

    void SetUserFolder(const std::filesystem::path& folder); // saves, settings, logs
    const std::filesystem::path& GetUserFolder() const;

private:
    struct SIndex;
    std::unique_ptr<SIndex> Index;
    std::filesystem::path UserFolder;
};

// Reads one data file.
class CFileWinPC
{
public:
    bool OpenFS(const std::wstring& path);
    size_t Read(void* to, size_t size, size_t count); // whole items read
    size_t GetSize() const;
    void Close();

private:
    struct SCloser
    {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };
    std::unique_ptr<std::FILE, SCloser> File;
    size_t Size = 0;
};

// Writes a new file, flushes it to the disk and renames it over the old one: after a crash or on a full disk the old
// content is still there. False: nothing has changed.
bool ReplaceFile(const std::filesystem::path& file, std::span<const std::byte> content);

}

inline kvtfile::CFileSystem* CGlobalFileSystemGetInstance2()
{
    return kvtfile::CFileSystem::Get();
}
