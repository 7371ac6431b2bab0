// Wallpapers, sketches and tracks as files that the player takes home.
#include "App/Source/AppConfig.h"
#include "App/Source/BaseAppSettings.h"
#include "Helpers/source/Gallery.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <cmath>

namespace {

struct SWallpaperSize
{
    int Width, Height;
};
constexpr SWallpaperSize WallpaperSizes[] = {{1280, 800}, {1280, 960}, {1366, 768}};
const std::wstring WallpaperFolder = L"DataUnpackCE\\Wallpapers\\";

const kvtfile::CFileSystem& Files()
{
    return *CGlobalFileSystemGetInstance2();
}

SWallpaperSize FindSizeForDesktop()
{
    const float desktop = float(BaseAppSettings.DesktopWidth) / float(std::max(1, BaseAppSettings.DesktopHeight));
    return std::ranges::min(WallpaperSizes, {}, [desktop](const SWallpaperSize& size) {
        return std::abs(float(size.Width) / float(size.Height) - desktop);
    });
}

bool HasLocalizedWallpapers()
{
    std::error_code error;
    return !g_CurrentLanguage.empty() &&
           std::filesystem::is_directory(Files().Find(WallpaperFolder + g_CurrentLanguage), error);
}

std::wstring GetGalleryFolder()
{
    return GetAppConfig() && !GetAppConfig()->IsSaveDirEmpty() ? GetAppConfig()->GetSaveDir() : L"";
}

void ShowOutcome(bool done, const wchar_t* success, const wchar_t* failure)
{
    g_pGameMsgWnd->ShowMessage(done ? L"t_gmsgwnd_title_confirm" : L"t_gmsgwnd_title_failed", done ? success : failure);
}

}

// Wallpapers of a language bear the game's name in it; their previews get it as a widget of its own.
void CExtrasMenuExt::ShowWallpaperLogo()
{
    const int shown = Page == Wallpapers && HasLocalizedWallpapers() ? Items[Wallpapers] : 0;
    for (int number = 1; number <= Pages[Wallpapers].Count; ++number)
    {
        ShowWidgets({kvt::Format(L"BgWallpaperLogo%i", number)}, number == shown);
    }
}

std::wstring CExtrasMenuExt::GetFolder() const
{
    if (Page == Wallpapers)
    {
        return HasLocalizedWallpapers() ? WallpaperFolder + g_CurrentLanguage + L"\\" : WallpaperFolder;
    }
    return Page == Music ? L"DataUnpackCE\\Music\\" : L"DataUnpackCE\\Concept\\";
}

std::wstring CExtrasMenuExt::GetFileEnding() const
{
    if (Page == Wallpapers)
    {
        const SWallpaperSize size = FindSizeForDesktop();
        return kvt::Format(L"_%ix%i.jpg", size.Width, size.Height);
    }
    return Page == Music ? L".mp3" : L".jpg";
}

std::wstring CExtrasMenuExt::GetCurrentFilePath() const
{
    const wchar_t* kind = Page == Wallpapers ? L"Wallpaper" : Page == Music ? L"Music" : L"Concept";
    return kvt::Format(L"%s%s_%s_%.2i%s", GetFolder(), Project, kind, Items[Page], GetFileEnding());
}

void CExtrasMenuExt::SetWallpaper()
{
    const std::wstring path = GetCurrentFilePath();
    kvtcore::LogInfo(L"CExtrasMenuExt::SetWallpaper %s", path);
    const bool hung = SetDesktopWallpaper(Files().Find(path));
    SaveFilesToGallery(GetGalleryFolder(), {path});
    ShowOutcome(hung, L"t_gmsgwnd_msg_wallpaper_on_desctop", L"t_gmsgwnd_msg_not_hung");
}

void CExtrasMenuExt::SaveCurrentFile()
{
    const std::wstring path = GetCurrentFilePath();
    kvtcore::LogInfo(L"CExtrasMenuExt::%s %s", Page == Music ? L"SaveAudioFile" : L"SaveConceptFile", path);
    SaveFiles({path});
}

void CExtrasMenuExt::SaveAllFiles()
{
    const std::wstring folder = GetFolder();
    if (Page == Concept)
    {
        kvtcore::LogInfo(L"sConceptSourcePath: %s", folder);
    }
    std::vector<std::wstring> paths = Files().ListFiles(folder, L"*" + GetFileEnding());
    for (std::wstring& path : paths)
    {
        path.insert(0, folder);
    }
    SaveFiles(paths);
}

void CExtrasMenuExt::SaveFiles(const std::vector<std::wstring>& paths) const
{
    const int saved = SaveFilesToGallery(GetGalleryFolder(), paths);
    const bool done = saved > 0 && saved == int(paths.size());
    if (done && g_pGameMsgWnd)
    {
        g_pGameMsgWnd->SetFileToOpen(GetGalleryPath(GetGalleryFolder()));
    }
    ShowOutcome(done, Page == Music ? L"t_gmsgwnd_msg_save_in_mdoc_musik" : L"t_gmsgwnd_msg_save_in_mdoc_suc",
                L"t_gmsgwnd_msg_not_copied");
}
