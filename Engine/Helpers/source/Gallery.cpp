#include "Helpers/source/Gallery.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <fstream>

namespace fs = std::filesystem;

namespace {

bool IsTaken(const fs::path& name) // also by a link that leads nowhere
{
    std::error_code error;
    return fs::exists(fs::symlink_status(name, error));
}

bool IsCopyOf(const fs::path& original, const fs::path& file)
{
    std::error_code error;
    if (fs::file_size(original, error) != fs::file_size(file, error) || error)
    {
        return false;
    }
    std::ifstream first(original, std::ios::binary), second(file, std::ios::binary);
    using Bytes = std::istreambuf_iterator<char>;
    return std::equal(Bytes(first), Bytes(), Bytes(second), Bytes());
}

// The first of "Quay.jpg", "Quay (2).jpg" and so on that is free, or holds a copy of the original already.
fs::path FindNameForCopy(const fs::path& original, const fs::path& wanted)
{
    fs::path name = wanted;
    for (int number = 2; IsTaken(name) && !IsCopyOf(original, name); ++number)
    {
        name = wanted.parent_path() / wanted.stem();
        name += " (" + std::to_string(number) + ")";
        name += wanted.extension();
    }
    return name;
}

// A copy that breaks off (a full disk) must not pass for the file, so it gets its name only when it is whole.
bool CopyWhole(const fs::path& from, const fs::path& wanted)
{
    const fs::path to = FindNameForCopy(from, wanted);
    if (IsTaken(to))
    {
        return true;
    }
    fs::path part = to;
    do
    {
        part += ".part";
    } while (IsTaken(part));

    std::error_code error;
    if (fs::copy_file(from, part, error))
    {
        kvt::Rename(part, to, error);
    }
    if (error)
    {
        std::error_code ignored;
        kvt::Remove(part, ignored);
    }
    return !error;
}

}

fs::path GetGalleryPath(const std::wstring& subFolder)
{
    const fs::path documents = GetDocumentsFolder();
    const fs::path gallery = documents / kvt::ToPath(kvt::ToUtf8(subFolder));
    std::error_code error;
    fs::create_directories(gallery, error);
    return error ? documents : gallery;
}

int SaveFilesToGallery(const std::wstring& subFolder, const std::vector<std::wstring>& paths)
{
    const fs::path folder = GetGalleryPath(subFolder);
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    int count = 0;
    for (const std::wstring& path : paths)
    {
        const fs::path from = files ? files->Find(path) : fs::path();
        if (!from.empty() && CopyWhole(from, folder / from.filename()))
        {
            ++count;
            continue;
        }
        kvtcore::LogError(L"Copy %s to %s", path, kvt::FromPath(folder));
    }
    return count;
}
