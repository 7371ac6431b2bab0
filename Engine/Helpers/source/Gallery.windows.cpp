#include "Helpers/source/Gallery.h"

#include <memory>

#include <shlobj.h>
#include <windows.h>

namespace fs = std::filesystem;

namespace {

void SetForWallpapers(const wchar_t* name, const wchar_t (&value)[2])
{
    RegSetKeyValueW(HKEY_CURRENT_USER, L"Control Panel\\Desktop", name, REG_SZ, value, sizeof value);
}

}

fs::path GetDocumentsFolder()
{
    PWSTR path = nullptr;
    SHGetKnownFolderPath(FOLDERID_Documents, KF_FLAG_CREATE, nullptr, &path);
    const std::unique_ptr<wchar_t, decltype(&CoTaskMemFree)> owner(path, CoTaskMemFree);
    return path ? path : L"";
}

bool SetDesktopWallpaper(const fs::path& picture)
{
    std::error_code error;
    std::wstring file = fs::canonical(picture, error).native();
    if (error)
    {
        return false;
    }
    SetForWallpapers(L"TileWallpaper", L"0");
    SetForWallpapers(L"WallpaperStyle", L"2"); // stretched
    return SystemParametersInfoW(SPI_SETDESKWALLPAPER, 0, file.data(), SPIF_UPDATEINIFILE | SPIF_SENDCHANGE);
}
