/*
 * Copies a picture to the real documents folder, hangs it on the desktop and asks Windows what it
 * now shows.
 */
#include "Helpers/source/Gallery.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"

#include <gtest/gtest.h>
#include <windows.h>

namespace fs = std::filesystem;

namespace {

TEST(Gallery, CopiesLieInTheDocumentsAndHangOnTheDesktop)
{
    const CTestFolder folder;
    folder.Write("DataUnpack/Wallpapers/Quay.jpg", "quay");
    const kvtfile::CFileSystem files(folder.Get());
    const fs::path copy = GetDocumentsFolder() / "Overdue Test" / "Quay.jpg";
    EXPECT_EQ(1, SaveFilesToGallery(L"Overdue Test", {L"DataUnpack\\Wallpapers\\quay.jpg"}));
    EXPECT_TRUE(fs::exists(copy)) << copy;

    wchar_t shown[MAX_PATH] = L"";
    EXPECT_FALSE(SetDesktopWallpaper(folder.Get() / "missing.jpg"));
    EXPECT_TRUE(SetDesktopWallpaper(copy));
    SystemParametersInfoW(SPI_GETDESKWALLPAPER, MAX_PATH, shown, 0);
    // The two paths may be spelt differently, so it is asked whether they lead to the same file.
    EXPECT_TRUE(fs::equivalent(shown, copy)) << fs::path(shown);
    // The copy lies outside the test folder, so it has to be removed here.
    fs::remove_all(copy.parent_path());

    wchar_t style[8] = L"";
    // The size is in bytes, not letters, as RegGetValueW expects.
    DWORD size = sizeof style;
    RegGetValueW(HKEY_CURRENT_USER, L"Control Panel\\Desktop", L"WallpaperStyle", RRF_RT_REG_SZ, nullptr, style, &size);
    EXPECT_STREQ(style, L"2") << "It is stretched";
}

}
