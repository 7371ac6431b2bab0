#include "Helpers/source/Gallery.h"

#include <cctype>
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
