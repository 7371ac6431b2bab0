#include "Players/BasePlayers.h"

#include "Support/DiskFaults.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <csignal>

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;

// ---- Faults are put in beneath the game: these stand in for the C library's calls that change the disk.

namespace {

enum class EFault
{
    MachineStops,
    CallFails
};

struct SDiskFault
{
    int CallsLeft = -1; // before it strikes; negative: never
    EFault Kind = EFault::CallFails;
} g_Fault;

bool FaultStrikes()
{
    if (g_Fault.CallsLeft < 0 || g_Fault.CallsLeft-- > 0)
    {
        return false;
    }
    if (g_Fault.Kind == EFault::MachineStops)
    {
        raise(SIGKILL);
    }
    errno = EIO;
    return true;
}

}

extern "C" int rename(const char* from, const char* to) noexcept
{
    return FaultStrikes() ? -1 : renameat(AT_FDCWD, from, AT_FDCWD, to);
}

extern "C" int remove(const char* path) noexcept
{
    if (FaultStrikes())
    {
        return -1;
    }
    const int result = unlink(path);
    return result != 0 && errno == EISDIR ? rmdir(path) : result;
}

extern "C" int fsync(int file)
{
    return FaultStrikes() ? -1 : int(syscall(SYS_fsync, file));
}

namespace {

// The nth save of a player. It says n at its beginning and at its end, and has a length of its own.
SInfoPlayer MakeSave(int n, Str name = L"Anna")
{
    SInfoPlayer info{.Name = name, .MapOpenCount = n};
    info.Progress[0].StepName = std::to_wstring(n) + std::wstring(size_t(n % 5), L'.');
    return info;
}

pid_t StartProcess(const std::function<void()>& work)
{
    const pid_t child = fork();
    if (child == 0)
    {
        work();
        _exit(0);
    }
    return child;
}

bool WasKilled(pid_t child)
{
    int status = 0;
    waitpid(child, &status, 0);
    return WIFSIGNALED(status);
}

class BasePlayers : public testing::Test
{
protected:
    static constexpr int Nobody = 0, Mixed = -1;

    CBasePlayers Start() const
    {
        CBasePlayers players(Folder.Get());
        players.Load();
        return players;
    }

    int StartAndFindSave(Str name = L"Anna") const
    {
        SInfoPlayer info;
        if (Start().FindPlayer(name, info) < 0)
        {
            return Nobody;
        }
        return info == MakeSave(info.MapOpenCount, name) ? info.MapOpenCount : Mixed;
    }

    // An empty folder in which Anna then saves that often.
    CBasePlayers BeginWithSaves(int count) const
    {
        for (const std::string& file : GetFiles())
        {
            fs::remove(Folder.Get() / file);
        }
        CBasePlayers players = Start();
        for (int n = 1; n <= count; ++n)
        {
            EXPECT_TRUE(players.SetInfoPlayer(MakeSave(n)));
        }
        return players;
    }

    std::set<std::string> GetFiles() const
    {
        std::set<std::string> files;
        for (const auto& file : fs::recursive_directory_iterator(Folder.Get()))
        {
            files.insert(file.path().lexically_relative(Folder.Get()));
        }
        return files;
    }

    static bool IsStoppedAfter(int calls, const std::function<void()>& work)
    {
        return WasKilled(StartProcess([&] {
            g_Fault = {calls, EFault::MachineStops};
            work();
        }));
    }

    CTestFolder Folder{"Players"};
    kvtcore::CLogCapture Log;
};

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
                                  L"Аня",
                                  L"月子",
                                  L"قمر",
                                  std::wstring(32, L'/'),
                                  std::wstring(32, L'\U0001F319'),
                                  std::wstring(32, L'\U00020BB7')};
    fs::create_directory(Folder.Get() / "saves");
    CBasePlayers players(Folder.Get() / "saves");
    for (Str name : names)
    {
        EXPECT_TRUE(players.SetInfoPlayer(MakeSave(1, name))) << name;
    }

    EXPECT_EQ(GetFiles().size(), 1 + std::size(names));
    EXPECT_THAT(GetFiles(), testing::Each(testing::MatchesRegex("saves(/[^/.]+\\.dat)?")));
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

TEST_F(BasePlayers, TypedNameIsTrimmedAndCut)
{
    EXPECT_EQ(CBasePlayers::TidyName(L" \u3000Anna Lee\t"), L"Anna Lee");
    EXPECT_EQ(CBasePlayers::TidyName(L"   "), L"");
    EXPECT_EQ(CBasePlayers::TidyName(L"  " + std::wstring(40, L'я')), std::wstring(32, L'я'));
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

// ---- Writing is broken off

TEST_F(BasePlayers, StopAtEveryStepOfASaveAndOfTheRepairAfterIt)
{
    constexpr int callsUntilWhole = 2; // the new file is flushed and has got its name
    for (const int saves : {0, 1, 3})
    {
        int calls = 0;
        for (bool stopped = true; stopped; ++calls)
        {
            bool repairStopped = true;
            for (int repairCalls = 0; repairStopped; ++repairCalls)
            {
                SCOPED_TRACE(testing::Message() << saves << " saves, " << calls << " and " << repairCalls << " calls");
                CBasePlayers players = BeginWithSaves(saves);
                stopped = IsStoppedAfter(calls, [&] { players.SetInfoPlayer(MakeSave(saves + 1)); });
                repairStopped = IsStoppedAfter(repairCalls, [&] { Start(); });

                EXPECT_EQ(StartAndFindSave(), calls < callsUntilWhole ? saves : saves + 1);
                EXPECT_THAT(GetFiles(), testing::IsSubsetOf({"anna.dat", "anna.oldr", "anna.olds"}));
            }
        }
        EXPECT_GT(calls, callsUntilWhole + 2) << "the faults have not been put in";
    }
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(BasePlayers, FailingStepIsLoggedAndTheNextSaveTriesAgain)
{
    for (int calls = 0; calls < 5; ++calls) // a flush and four renames
    {
        SCOPED_TRACE(calls);
        CBasePlayers players = BeginWithSaves(3);
        Log.Clear();
        g_Fault = {calls, EFault::CallFails};
        EXPECT_FALSE(players.SetInfoPlayer(MakeSave(4)));
        EXPECT_EQ(Log.CountProblems(), 1);
        EXPECT_TRUE(players.SetInfoPlayer(MakeSave(5)));
        EXPECT_EQ(StartAndFindSave(), 5);
    }
}

TEST_F(BasePlayers, KilledAtAnyMomentNoConfirmedSaveIsLost)
{
    int newest = 0;
    for (useconds_t delay = 0; delay < 3000; delay += 30)
    {
        int confirmations[2];
        ASSERT_EQ(pipe(confirmations), 0);
        const pid_t game = StartProcess([&] {
            CBasePlayers players = Start();
            while (players.SetInfoPlayer(MakeSave(++newest)) && write(confirmations[1], &newest, sizeof newest) > 0)
            {}
        });
        close(confirmations[1]);
        int confirmed = 0;
        EXPECT_GT(read(confirmations[0], &confirmed, sizeof confirmed), 0);
        usleep(delay);
        kill(game, SIGKILL);
        ASSERT_TRUE(WasKilled(game));
        while (read(confirmations[0], &confirmed, sizeof confirmed) > 0)
        {}
        close(confirmations[0]);

        newest = StartAndFindSave();
        ASSERT_THAT(newest, testing::AnyOf(confirmed, confirmed + 1));
    }
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(BasePlayers, FullDiskKeepsTheOldSaveAndStillLetsAPlayerBeDeleted)
{
    CBasePlayers players = BeginWithSaves(3);
    bool saved = true;
    {
        const CFullDisk disk(100);
        saved = players.SetInfoPlayer(MakeSave(4));
    }
    EXPECT_FALSE(saved);
    EXPECT_EQ(Log.CountProblems(), 1);
    EXPECT_TRUE(Log.Contains(L"The game of Anna is not saved"));
    EXPECT_THAT(GetFiles(), ElementsAre("anna.dat", "anna.oldr", "anna.olds"));
    EXPECT_EQ(StartAndFindSave(), 3);
    {
        const CFullDisk disk(0);
        players.DeletePlayer(L"Anna");
    }
    EXPECT_THAT(GetFiles(), IsEmpty());
}

TEST_F(BasePlayers, FolderWithoutWriteRightsKeepsTheOldSave)
{
    BeginWithSaves(3);
    for (const std::string& file : GetFiles())
    {
        fs::permissions(Folder.Get() / file, fs::perms(0644));
    }
    const CLimitedRights rights(Folder.Get(), fs::perms(0555));
    EXPECT_FALSE(Start().SetInfoPlayer(MakeSave(4)));
    EXPECT_EQ(Log.CountProblems(), 1);
    EXPECT_TRUE(Log.Contains(L"The game of Anna is not saved"));
    EXPECT_EQ(StartAndFindSave(), 3);
}

TEST_F(BasePlayers, FolderDeletedDuringPlayIsMadeAgain)
{
    CBasePlayers players = BeginWithSaves(3);
    fs::remove_all(Folder.Get());
    EXPECT_TRUE(players.SetInfoPlayer(MakeSave(4)));
    EXPECT_EQ(StartAndFindSave(), 4);
}

// ---- Deleting is broken off

TEST_F(BasePlayers, StopAtEveryStepOfADeletionLeavesAllOrNothing)
{
    constexpr int callsUntilDecided = 2; // the journal is flushed and has got its name
    bool stopped = true;
    for (int calls = 0; stopped; ++calls)
    {
        SCOPED_TRACE(calls);
        CBasePlayers players = BeginWithSaves(3);
        players.SetInfoPlayer(MakeSave(1, L"Bob"));
        stopped = IsStoppedAfter(calls, [&] { players.DeletePlayer(L"ANNA"); });

        EXPECT_EQ(StartAndFindSave(), calls < callsUntilDecided ? 3 : Nobody);
        if (calls >= callsUntilDecided)
        {
            EXPECT_THAT(GetFiles(), ElementsAre("bob.dat"));
        }
    }
}

TEST_F(BasePlayers, FailedDeletionDoesNotCatchUpWithANamesake)
{
    CBasePlayers players = BeginWithSaves(3);
    g_Fault = {4, EFault::CallFails}; // between her files
    players.DeletePlayer(L"Anna");
    ASSERT_THAT(GetFiles(), testing::Contains("last_operation.idat"));
    players.SetInfoPlayer(MakeSave(1));
    EXPECT_EQ(StartAndFindSave(), 1);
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
    using namespace std::string_literals;
    const std::string later = "PLYR\3\0\0\0\1\0\0\0\0\0\0\0\x21\x35\x53\xF0"s; // a whole file of version 3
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

TEST_F(BasePlayers, FileThatCannotBeReadTodayIsNotTakenForDamaged)
{
    BeginWithSaves(3);
    fs::permissions(Folder.Get(), fs::perms::all);
    {
        const CLimitedRights rights(Folder.Get() / "anna.dat", fs::perms::none);
        EXPECT_TRUE(Start().HasPlayerName(L"Anna"));
    }
    EXPECT_EQ(StartAndFindSave(), 3);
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
