/*
 * Stores settings through one SettingsFile and reads them through another, so that a value has to
 * reach gameini.xml in the test's folder to be found.
 */
#include "App/Source/SettingsFile.h"

#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

struct SettingsFileTest : testing::Test
{
    SettingsFileTest() { Files.SetUserFolder(Folder.Get()); }

    CTestFolder Folder;
    kvtfile::CFileSystem Files{Folder.Get()};
    kvtcore::CLogCapture Log;
};

TEST_F(SettingsFileTest, RemembersEverythingForTheNextStart)
{
    SettingsFile settings;
    settings.SetFloat(L"Game", L"SoundVolume", 0.35f);
    settings.SetInt(L"Video", L"Width", 1366);
    settings.SetString(L"Game", L"PlayerName", L"\"Аня\" <&> 100%");
    // Names match whatever their case, so this replaces the 0.35 above.
    settings.SetFloat(L"game", L"SOUNDVOLUME", 0.5f);

    // The first object is still alive, so saving must not wait for its destructor.
    const SettingsFile next;
    EXPECT_FLOAT_EQ(next.GetFloat(L"Game", L"SoundVolume", 0.8f), 0.5f);
    EXPECT_EQ(next.GetInt(L"Video", L"Width", 0), 1366);
    EXPECT_EQ(next.GetString(L"Game", L"PlayerName"), L"\"Аня\" <&> 100%");
    EXPECT_FLOAT_EQ(next.GetFloat(L"Game", L"MusikVolume", 0.8f), 0.8f);
}

TEST_F(SettingsFileTest, ADamagedFileCountsAsEmptyAndIsMadeAnew)
{
    // The file breaks off inside a value. The 13 must not be used, so the default of 7 comes back.
    Folder.Write("gameini.xml", "<Config><Video><Width Value=\"13");
    SettingsFile settings;
    EXPECT_EQ(settings.GetInt(L"Video", L"Width", 7), 7);
    EXPECT_EQ(Log.CountProblems(), 1);

    settings.SetInt(L"Video", L"Width", 1024);
    EXPECT_EQ(SettingsFile().GetInt(L"Video", L"Width", 7), 1024);
}

}
