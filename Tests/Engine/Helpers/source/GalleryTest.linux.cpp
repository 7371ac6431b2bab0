/*
 * Checks how pictures are copied to the player's documents and how one is hung on the desktop. The
 * fixture makes a home in a test folder and points the environment there. AddProgram puts small
 * scripts in place of the desktop's programs; they append their name and arguments to one notes
 * file, which the tests then read.
 */
#include "Helpers/source/Gallery.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>
#include <optional>

namespace fs = std::filesystem;

namespace {

// A player's home in which the documents folder has a name of its own, and desktop programs that note how they are
// called.
class GalleryTest : public testing::Test
{
protected:
    GalleryTest()
    {
        setenv("HOME", Folder.Get().c_str(), 1);
        // If it were set, the settings of the documents folder could be looked for outside this
        // home.
        unsetenv("XDG_CONFIG_HOME");
        Folder.Write(".config/user-dirs.dirs", "# comment\nXDG_DOCUMENTS_DIR=\"$HOME/Papers\"\n");
        Folder.Write("game/DataUnpack/Wallpapers/Quay.jpg", "quay");
        Folder.Write("game/DataUnpack/Wallpapers/Hall.jpg", "hall");
        // It is optional so that it can be made here, once the environment and the files are
        // ready.
        Files.emplace(Folder.Get() / "game");
    }

    void AddProgram(const std::string& name)
    {
        const std::string program = "bin/" + name, notes = (Folder.Get() / "notes").string();
        // printf repeats its format for each argument, so every argument ends in a bar, and a path
        // split at its spaces would show.
        Folder.Write(program, "#!/bin/sh\nprintf '%s|' " + name + " \"$@\" >> '" + notes + "'\n");
        fs::permissions(Folder.Get() / program, fs::perms::owner_all);
        // Nothing else is on the path, so no real desktop program can be called. The script names
        // its shell by the full path.
        setenv("PATH", (Folder.Get() / "bin").c_str(), 1);
    }

    CTestFolder Folder;
    std::optional<kvtfile::CFileSystem> Files;
};

TEST_F(GalleryTest, CopiesLieInTheDocumentsAndNothingIsOverwritten)
{
    // The first name differs from the file in case; the copy gets the name that the file has on
    // disk.
    const std::vector<std::wstring> pictures{L"DataUnpack\\Wallpapers\\quay.jpg", L"DataUnpack\\Wallpapers\\Hall.jpg"};
    Folder.Write("Papers/Overdue/Hall.jpg", "drawn over by the player");

    // Hall.jpg counts too, though the player's own version stays.
    EXPECT_EQ(2, SaveFilesToGallery(L"Overdue", pictures));
    EXPECT_EQ("quay", Folder.Read("Papers/Overdue/Quay.jpg"));
    EXPECT_EQ("drawn over by the player", Folder.Read("Papers/Overdue/Hall.jpg"));
}

TEST_F(GalleryTest, CountsOnlyWhatIsThere)
{
    kvtcore::CLogCapture log;
    EXPECT_EQ(1, SaveFilesToGallery(L"Overdue", {L"DataUnpack\\Missing.mp3", L"DataUnpack\\Wallpapers\\Hall.jpg"}));
    EXPECT_EQ(1, log.CountProblems());
}

TEST_F(GalleryTest, UsesTheDocumentsFolderWhenNoFolderCanBeMadeInIt)
{
    Folder.Write("Papers/Overdue", "a file is in the way");
    EXPECT_EQ(Folder.Get() / "Papers", GetGalleryPath(L"Overdue"));
}

TEST_F(GalleryTest, WallpaperReachesTheDesktopAsOneArgument)
{
    Folder.Write("it's; a $(moon).jpg", "picture");
    const fs::path picture = Folder.Get() / "it's; a $(moon).jpg";
    AddProgram("plasma-apply-wallpaperimage");
    // Both programs are there, so only the name of the desktop decides which one is called.
    AddProgram("gsettings");

    setenv("XDG_CURRENT_DESKTOP", "KDE", 1);
    EXPECT_TRUE(SetDesktopWallpaper(picture));
    EXPECT_EQ("plasma-apply-wallpaperimage|" + picture.string() + "|", Folder.Read("notes"));

    setenv("XDG_CURRENT_DESKTOP", "ubuntu:GNOME", 1);
    EXPECT_TRUE(SetDesktopWallpaper(picture));
    // It is searched for, as the notes still begin with the call from KDE. In the address a space
    // becomes %20 and a quote %27.
    EXPECT_NE(std::string::npos, Folder.Read("notes").find("picture-uri|file://" + Folder.Get().string() +
                                                           "/it%27s%3B%20a%20%24%28moon%29.jpg|"));
}

TEST_F(GalleryTest, SaysWhenThereIsNoPictureOrNoDesktop)
{
    setenv("PATH", Folder.Get().c_str(), 1);
    EXPECT_FALSE(SetDesktopWallpaper(Folder.Get() / "game/DataUnpack/Wallpapers/Quay.jpg"));
    // This also sets the path to the scripts, so now only the picture is missing.
    AddProgram("gsettings");
    EXPECT_FALSE(SetDesktopWallpaper(Folder.Get() / "missing.jpg"));
}

}
