/*
 * Checks how game paths are turned into files: which spellings are found, which of several files
 * wins, and that nothing outside the data folders can be reached. Each test fills a temporary
 * folder, and most build a CFileSystem on it before they read through CFileWinPC, which follows
 * that file system and its language. The last test covers ReplaceFile, which works on plain paths.
 */
#include "Tavo/Core/FileSystem.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

class FileSystem : public testing::Test
{
protected:
    // Returns "no file" when the file does not open, so a test can compare the outcome in one
    // line; a short read is reported as a failure here.
    std::string ReadThrough(const std::wstring& path)
    {
        kvtfile::CFileWinPC file;
        if (!file.OpenFS(path))
        {
            return "no file";
        }
        std::string content(file.GetSize(), ' ');
        EXPECT_EQ(file.Read(content.data(), 1, content.size()), content.size());
        return content;
    }

    CTestFolder Folder;
    kvtcore::CLogCapture Log;
};

TEST_F(FileSystem, FindsFilesInAnySpellingButNothingOutside)
{
    Folder.Write("Data/Level/Back_1.xml", "scene");
    Folder.Write("secret.txt", "secret");
    const kvtfile::CFileSystem files(Folder.Get());

    // Slashes of both kinds, doubled ones and any mix of capitals lead to the same file, and so
    // does its bare name without folders.
    for (const wchar_t* path : {L"Data\\Level\\Back_1.xml", L"data/LEVEL/back_1.XML", L"Data\\Level\\\\Back_1.xml",
                                L"back_1.xml", L"BACK_1.xml"})
    {
        EXPECT_EQ(ReadThrough(path), "scene") << Folder.Get();
    }
    const std::wstring absolute = (Folder.Get() / "Data/Level/Back_1.xml").wstring();
    // Refused are absolute paths, steps upwards, a drive, a file beside the data folders, a path
    // that leaves out "Data" and an empty one.
    for (const std::wstring& path : {absolute, L"\\" + absolute, std::wstring(L"Data\\..\\secret.txt"),
                                     std::wstring(L"..\\secret.txt"), std::wstring(L"C:\\secret.txt"),
                                     std::wstring(L"secret.txt"), std::wstring(L"Level/Back_1.xml"), std::wstring()})
    {
        EXPECT_FALSE(files.Exists(path)) << Folder.Get();
    }
    // A folder exists, but it cannot be opened as a file.
    EXPECT_TRUE(files.Exists(L"Data\\Level\\"));
    EXPECT_EQ(ReadThrough(L"Data\\Level\\"), "no file");
}

TEST_F(FileSystem, TheFirstDataFolderHoldsForABareNameAndTheLogSaysSoOnce)
{
    // The folder in DataCE is written first and its name sorts first, so only the rank of Data
    // before DataCE can decide for the bare name.
    Folder.Write("DataCE/A/panel.xml", "second");
    Folder.Write("Data/Z/panel.xml", "first");
    const kvtfile::CFileSystem files(Folder.Get());

    EXPECT_EQ(ReadThrough(L"DataCE\\A\\panel.xml"), "second");
    // A full path is unambiguous and logs nothing.
    EXPECT_EQ(Log.CountProblems(), 0);
    EXPECT_EQ(ReadThrough(L"panel.xml"), "first");
    EXPECT_EQ(ReadThrough(L"panel.xml"), "first");
    EXPECT_EQ(Log.CountProblems(), 1);
    // A repeated message would raise Count to 2, so 1 shows that the second read did not log
    // again.
    EXPECT_EQ(Log.GetEntries()[0].Count, 1);
}

TEST_F(FileSystem, PicturesWithWordsFollowTheLanguage)
{
    Folder.Write("Data/Interface/sign.png", "any");
    Folder.Write("Data/Localisation/ru/sign.png", "ru");
    Folder.Write("DataCE/Localisation/ru/Map/only.png", "ru");
    kvtfile::CFileSystem files(Folder.Get());

    // Without a language the localised folders are left out of the search for bare names, so
    // only.png is not found although it exists.
    EXPECT_EQ(ReadThrough(L"sign.png"), "any");
    EXPECT_FALSE(files.Exists(L"only.png"));
    files.SetLanguage(L"RU");
    EXPECT_EQ(ReadThrough(L"sign.png"), "ru");
    EXPECT_EQ(ReadThrough(L"only.png"), "ru");
    files.SetLanguage(L"en");
    // There is no folder for "en", so the common picture is used again. A picture that exists both
    // localised and common is no duplicate to be logged.
    EXPECT_EQ(ReadThrough(L"sign.png"), "any");
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(FileSystem, ListsTheFilesOfAFolderSorted)
{
    for (const char* name : {"b.xml", "A.XML", "c.txt", "sub/d.xml"})
    {
        Folder.Write(std::filesystem::path("Data/Note") / name, "");
    }
    const kvtfile::CFileSystem files(Folder.Get());

    using Names = std::vector<std::wstring>;
    // The pattern ignores case, d.xml in the subfolder is left out, and names come back without
    // their folder. A missing folder or one outside gives an empty list.
    EXPECT_EQ(files.ListFiles(L"data\\note", L"*.xml"), (Names{L"A.XML", L"b.xml"}));
    EXPECT_EQ(files.ListFiles(L"Data\\Note\\", L"*"), (Names{L"A.XML", L"b.xml", L"c.txt"}));
    EXPECT_EQ(files.ListFiles(L"Data\\Nothing", L"*"), Names());
    EXPECT_EQ(files.ListFiles(L"..", L"*"), Names());
}

TEST_F(FileSystem, AFileIsReplacedWholeOrNotAtAll)
{
    const auto replace = [this](const char* file, std::string_view content) {
        return kvtfile::ReplaceFile(Folder.Get() / file, std::as_bytes(std::span(content)));
    };
    EXPECT_TRUE(replace("save.dat", "a longer old content"));
    // The new content is shorter than the old, so a file merely overwritten from its start would
    // keep a tail of the old text.
    EXPECT_TRUE(replace("save.dat", "new"));
    EXPECT_EQ(Folder.Read("save.dat"), "new");

    EXPECT_FALSE(replace("no folder/save.dat", "x"));
    // The subfolder keeps "taken" from being empty, and it must survive the failed attempt.
    std::filesystem::create_directories(Folder.Get() / "taken/sub");
    EXPECT_FALSE(replace("taken", "x")); // written, but cannot take the place of a folder
    EXPECT_TRUE(std::filesystem::is_directory(Folder.Get() / "taken/sub"));
    const auto left = std::distance(std::filesystem::directory_iterator(Folder.Get()), {});
    // The two are save.dat and taken; a forgotten temporary file or a newly made "no folder" would
    // be a third.
    EXPECT_EQ(left, 2) << "temporary files stay behind";
}

}
