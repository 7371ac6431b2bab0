#include "Source/Players/PlayersFolder.h"
#include "Tavo/Core/System.h"

#include <gmock/gmock.h>

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;
using namespace std::string_literals;

namespace {

using BasePlayers = CPlayersFolder;

std::wstring Repeat(Str letter, int count)
{
    std::wstring text;
    for (int i = 0; i < count; ++i)
    {
        text += letter;
    }
    return text;
}

// Every cut of a file, and every byte of it flipped.
std::vector<std::string> MakeDamagedForms(const std::string& file)
{
    std::vector<std::string> forms;
    for (size_t i = 0; i < file.size(); ++i)
    {
        forms.push_back(file.substr(0, i));
        forms.emplace_back(file)[i] ^= char(1 << i % 8);
    }
    return forms;
}

}

// ---- The list

TEST_F(BasePlayers, NextStartFindsEveryoneSortedAndInAnySpelling)
{
    CBasePlayers before = Start();
    for (const wchar_t* name : {L"bob", L"Ёжик", L"Cleo", L"anna", L"ANNA"})
    {
        before.SetInfoPlayer(MakeSave(1, name));
    }

    const CBasePlayers players = Start();
    std::vector<std::wstring> names;
    players.GetPlayerNames(names);
    EXPECT_THAT(names, ElementsAre(L"ANNA", L"bob", L"Cleo", L"Ёжик"));
    SInfoPlayer info;
    EXPECT_EQ(players.FindPlayer(L"ёЖИК", info), 3);
    EXPECT_EQ(players.FindPlayer(L"Dora", info), -1);
    EXPECT_EQ(info.Name, L"Ёжик");
    EXPECT_TRUE(players.HasPlayerName(L" \tCLEO "));
    EXPECT_FALSE(players.HasPlayerName(L"Cle"));
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(BasePlayers, NoNameLeavesTheFolderOrSharesAFile)
{
    const std::wstring names[] = {L"..",
                                  L".",
                                  L"../anna",
                                  L"/anna",
                                  L"a/b",
                                  L"a\\b",
                                  L"a_b",
                                  L"a b",
                                  L"\"anna\"",
                                  L"anna",
                                  L"anna ",
                                  L"anna.dat",
                                  L"anna.tmp",
                                  L"%s%n",
                                  L".a",
                                  L"\u02EA",
                                  L"%00002ea",
                                  L"a\nb",
                                  L"last_operation",
                                  L"Con",
                                  L"nul",
                                  L"COM1",
                                  L"Аня",
                                  L"月子",
                                  L"قمر",
                                  Repeat(L"я", 32),
                                  Repeat(L"\U0001F319", 32),
                                  Repeat(L"\U00020BB7", 32)};
    fs::create_directory(Folder.Get() / "saves");
    CBasePlayers players(Folder.Get() / "saves");
    for (Str name : names)
    {
        EXPECT_TRUE(players.SetInfoPlayer(MakeSave(1, name))) << name;
    }

    EXPECT_EQ(GetFiles().size(), 1 + std::size(names));
    for (const fs::path file : GetFiles())
    {
        EXPECT_TRUE(file == "saves" || (file.parent_path() == "saves" && file.extension() == ".dat")) << file;
        EXPECT_EQ(file.stem().extension(), "") << file;
        EXPECT_THAT(file.stem(), testing::Not(testing::AnyOf("con", "nul", "com1"))) << "These are devices on Windows";
    }
    players.Load();
    for (Str name : names)
    {
        SInfoPlayer info;
        players.FindPlayer(name, info);
        EXPECT_EQ(info.Name, name);
        players.DeletePlayer(name);
    }
    EXPECT_THAT(GetFiles(), ElementsAre("saves"));
}

TEST_F(BasePlayers, FilesFollowAChangeOfTheirNames)
{
    CBasePlayers before = Start();
    before.SetInfoPlayer(MakeSave(1, L"\u263E"));
    before.SetInfoPlayer(MakeSave(2, L"\u263E"));
    for (const auto& [today, then] : {std::pair("\u263E.dat", "%00263e.dat"), {"\u263E.olds", "%00263e.olds"}})
    {
        fs::rename(Folder.Get() / kvt::ToPath(today), Folder.Get() / then);
    }
    EXPECT_EQ(StartAndFindSave(L"\u263E"), 2);
    EXPECT_THAT(GetFiles(), ElementsAre("\u263E.dat", "\u263E.olds"));
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(BasePlayers, TypedNameIsTrimmedAndCut)
{
    EXPECT_EQ(CBasePlayers::TidyName(L" \u3000Anna Lee\t"), L"Anna Lee");
    EXPECT_EQ(CBasePlayers::TidyName(L"   "), L"");
    EXPECT_EQ(CBasePlayers::TidyName(L"  " + Repeat(L"\U0001F319", 40)), Repeat(L"\U0001F319", 32));
    EXPECT_EQ(CBasePlayers::TidyName(std::wstring(31, L'a') + L" b"), std::wstring(31, L'a'));
}

TEST_F(BasePlayers, WhatIsReadIsRepaired)
{
    Start().SetInfoPlayer({.Name = L"Anna", .ExtrasReplay = L"BonusPart"});
    SInfoPlayer info;
    ASSERT_EQ(Start().FindPlayer(L"Anna", info), 0);
    EXPECT_EQ(info.ExtrasReplay, L"");
}

TEST_F(BasePlayers, KeptCopyOutlivesLaterSaves)
{
    CBasePlayers players = BeginWithSaves(1);
    const std::string first = Folder.Read("anna.dat");
    players.KeepFile(L"Anna");
    for (int n = 2; n <= 5; ++n)
    {
        players.SetInfoPlayer(MakeSave(n));
    }
    EXPECT_EQ(StartAndFindSave(), 5);
    EXPECT_EQ(Folder.Read("anna.kept"), first);
}

// ---- The folder, and what is deleted

// Systems name the error of a missing file differently, and some delete no file that is open.
TEST_F(BasePlayers, EverySaveAndDeletionIsDoneWithoutAComplaint)
{
    CBasePlayers players = Start();
    for (int n = 1; n <= 4; ++n) // with none to four files in the way
    {
        EXPECT_TRUE(players.SetInfoPlayer(MakeSave(n)));
    }
    EXPECT_THAT(GetFiles(), ElementsAre("anna.dat", "anna.oldr", "anna.olds"));
    players.DeletePlayer(L"Anna");
    EXPECT_THAT(GetFiles(), IsEmpty()) << "a journal that stays would take her namesake's saves, too";
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(BasePlayers, FolderDeletedDuringPlayIsMadeAgain)
{
    CBasePlayers players = BeginWithSaves(3);
    fs::remove_all(Folder.Get());
    EXPECT_TRUE(players.SetInfoPlayer(MakeSave(4)));
    EXPECT_EQ(StartAndFindSave(), 4);
}

TEST_F(BasePlayers, SenselessJournalIsDropped)
{
    BeginWithSaves(1);
    for (const char* line : {"", "anna", "delete ", "delete ./anna"})
    {
        Folder.Write("last_operation.idat", line);
        EXPECT_EQ(StartAndFindSave(), 1) << line;
        EXPECT_THAT(GetFiles(), ElementsAre("anna.dat")) << line;
    }
}

// ---- Files are damaged later

TEST_F(BasePlayers, AnyDamageToAnyCopyGivesTheNewestWholeSave)
{
    const char* const copies[] = {"anna.tmp", "anna.dat", "anna.olds", "anna.oldr"}; // saves 4 to 1
    std::map<std::string, std::string> whole;
    CBasePlayers players = Start();
    for (int n = 1; n <= 4; ++n)
    {
        players.SetInfoPlayer(MakeSave(n));
        whole[copies[4 - n]] = Folder.Read("anna.dat");
    }
    // The damaged copy is the newest that there is; behind the oldest there is nothing.
    for (int damaged = 0; damaged < 4; ++damaged)
    {
        for (const std::string& form : MakeDamagedForms(whole[copies[damaged]]))
        {
            BeginWithSaves(0);
            for (int copy = damaged; copy < 4; ++copy)
            {
                Folder.Write(copies[copy], copy == damaged ? form : whole[copies[copy]]);
            }
            ASSERT_EQ(StartAndFindSave(), 3 - damaged) << copies[damaged] << " with " << form.size() << " bytes";
        }
    }
}

TEST_F(BasePlayers, DamagedSaveIsSetAsideAndNeverPushedOverAGoodOne)
{
    BeginWithSaves(3);
    Folder.Write("anna.dat", "rubbish");
    CBasePlayers players = Start();
    EXPECT_FALSE(players.HasBrokenFiles());
    EXPECT_EQ(Log.CountProblems(), 1);
    EXPECT_EQ(Folder.Read("anna.bad"), "rubbish");

    players.SetInfoPlayer(MakeSave(7));
    Folder.Write("anna.oldr", "rubbish");
    EXPECT_EQ(StartAndFindSave(), 7);
    Folder.Write("anna.dat", "rubbish");
    EXPECT_EQ(StartAndFindSave(), 2);
}

TEST_F(BasePlayers, PlayerWithoutAWholeCopyIsReportedOnceAndHerFileKept)
{
    Folder.Write("anna.dat", "newest");
    Folder.Write("anna.olds", "older");
    Folder.Write("bob.tmp", "never finished");
    CBasePlayers players = Start();
    EXPECT_EQ(players.GetFirstBrokenFile(), L"anna.dat");
    players.DeleteFirstBrokenFile();
    EXPECT_FALSE(players.HasBrokenFiles());
    EXPECT_FALSE(Start().HasBrokenFiles());
    EXPECT_THAT(GetFiles(), ElementsAre("anna.bad"));
    EXPECT_EQ(Folder.Read("anna.bad"), "newest");
}

TEST_F(BasePlayers, FileOfALaterVersionIsNeverTouched)
{
    const std::string later = "PLYR\xE8\3\0\0\1\0\0\0\0\0\0\0\xC6\xF4\xB6\x50"s; // a whole file of version 1000
    BeginWithSaves(2);
    Folder.Write("anna.dat", later);

    CBasePlayers players = Start();
    EXPECT_EQ(players.GetFirstBrokenFile(), L"anna.dat");
    EXPECT_TRUE(players.HasPlayerName(L"Anna"));
    EXPECT_FALSE(players.SetInfoPlayer(MakeSave(1)));
    players.DeletePlayer(L"Anna");
    EXPECT_EQ(StartAndFindSave(), Nobody);
    EXPECT_THAT(GetFiles(), ElementsAre("anna.dat", "anna.olds"));
    EXPECT_EQ(Folder.Read("anna.dat"), later);
}

TEST_F(BasePlayers, SafetyCopyMadeByHandIsNoSecondPlayer)
{
    BeginWithSaves(1);
    Folder.Write("anna (copy).dat", Folder.Read("anna.dat"));
    std::vector<std::wstring> names;
    Start().GetPlayerNames(names);
    EXPECT_THAT(names, ElementsAre(L"Anna"));
    EXPECT_THAT(GetFiles(), ElementsAre("anna (copy).dat", "anna.dat"));
}
