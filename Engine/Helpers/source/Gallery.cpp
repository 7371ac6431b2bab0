#include "Helpers/source/Gallery.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <spawn.h>
#include <string_view>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

std::string GetVariable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

// The desktop keeps the player's folders in a file with lines such as XDG_DOCUMENTS_DIR="$HOME/Documents".
fs::path GetDocumentsFolder()
{
    const fs::path home = GetVariable("HOME");
    const std::string config = GetVariable("XDG_CONFIG_HOME");
    std::ifstream file((config.empty() ? home / ".config" : fs::path(config)) / "user-dirs.dirs");

    constexpr std::string_view key = "XDG_DOCUMENTS_DIR=\"", fromHome = "$HOME/";
    for (std::string line; std::getline(file, line);)
    {
        if (line.starts_with(key))
        {
            const std::string folder = line.substr(key.size(), line.find('"', key.size()) - key.size());
            return folder.starts_with(fromHome) ? home / folder.substr(fromHome.size()) : fs::path(folder);
        }
    }
    return home / "Documents";
}

fs::path GetGalleryFolder(const std::wstring& subFolder)
{
    const fs::path documents = GetDocumentsFolder();
    const fs::path gallery = documents / kvt::ToUtf8(subFolder);
    std::error_code error;
    fs::create_directories(gallery, error);
    return error ? documents : gallery;
}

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
        name.replace_filename(wanted.stem().string() + " (" + std::to_string(number) + ")" +
                              wanted.extension().string());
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
        fs::rename(part, to, error);
    }
    if (error)
    {
        std::error_code ignored;
        fs::remove(part, ignored);
    }
    return !error;
}

int SaveFiles(const fs::path& folder, const std::vector<std::wstring>& paths)
{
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
        kvtcore::LogError(L"Copy %s to %s", path, kvt::FromUtf8(folder.string()));
    }
    return count;
}

// Without a shell, so no character of a path means anything special.
bool RunProgram(std::vector<std::string> words)
{
    std::vector<char*> arguments;
    for (std::string& word : words)
    {
        arguments.push_back(word.data());
    }
    arguments.push_back(nullptr);

    pid_t process = 0;
    int status = 0;
    return posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0 &&
           waitpid(process, &status, 0) == process && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

std::string ToFileAddress(const fs::path& path)
{
    constexpr std::string_view plain = "/-_.~";
    constexpr char digits[] = "0123456789ABCDEF";
    std::string address = "file://";
    for (const char c : path.string())
    {
        const auto code = static_cast<unsigned char>(c);
        if (code < 0x80 && (std::isalnum(code) || plain.find(c) != plain.npos))
        {
            address += c;
        }
        else
        {
            address += {'%', digits[code >> 4], digits[code & 15]};
        }
    }
    return address;
}

bool SetGnomeWallpaper(const fs::path& picture)
{
    const std::string desktop = "org.gnome.desktop.background";
    const std::string address = ToFileAddress(picture);
    RunProgram({"gsettings", "set", desktop, "picture-options", "stretched"});
    RunProgram({"gsettings", "set", desktop, "picture-uri-dark", address}); // unknown to older desktops
    return RunProgram({"gsettings", "set", desktop, "picture-uri", address});
}

}

fs::path GetImageGalleryPath(const std::wstring& subFolder)
{
    return GetGalleryFolder(subFolder);
}

fs::path GetAudioGalleryPath(const std::wstring& subFolder)
{
    return GetGalleryFolder(subFolder);
}

int SaveFilesToImageGallery(const std::wstring& subFolder, const std::vector<std::wstring>& paths)
{
    return SaveFiles(GetImageGalleryPath(subFolder), paths);
}

int SaveFilesToAudioGallery(const std::wstring& subFolder, const std::vector<std::wstring>& paths)
{
    return SaveFiles(GetAudioGalleryPath(subFolder), paths);
}

bool SetDesktopWallpaper(const fs::path& picture)
{
    std::error_code error;
    const fs::path file = fs::canonical(picture, error);
    if (error)
    {
        return false;
    }
    const bool plasma = GetVariable("XDG_CURRENT_DESKTOP").find("KDE") != std::string::npos;
    return plasma ? RunProgram({"plasma-apply-wallpaperimage", file.string()}) : SetGnomeWallpaper(file);
}
