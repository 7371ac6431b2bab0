// What no player can do on purpose: the machine stops, the disk fails or is full, rights are missing.

#include "Source/Players/PlayersFolder.h"
#include "Support/DiskFaults.h"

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

class BasePlayersFaults : public CPlayersFolder
{
protected:
    static bool IsStoppedAfter(int calls, const std::function<void()>& work)
    {
        return WasKilled(StartProcess([&] {
            g_Fault = {calls, EFault::MachineStops};
            work();
        }));
    }
};

}

// ---- Writing is broken off

TEST_F(BasePlayersFaults, StopAtEveryStepOfASaveAndOfTheRepairAfterIt)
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

TEST_F(BasePlayersFaults, FailingStepIsLoggedAndTheNextSaveTriesAgain)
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

TEST_F(BasePlayersFaults, KilledAtAnyMomentNoConfirmedSaveIsLost)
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

TEST_F(BasePlayersFaults, FullDiskKeepsTheOldSaveAndStillLetsAPlayerBeDeleted)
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

TEST_F(BasePlayersFaults, FolderWithoutWriteRightsKeepsTheOldSave)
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

// ---- Deleting is broken off

TEST_F(BasePlayersFaults, StopAtEveryStepOfADeletionLeavesAllOrNothing)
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

TEST_F(BasePlayersFaults, FailedDeletionDoesNotCatchUpWithANamesake)
{
    CBasePlayers players = BeginWithSaves(3);
    g_Fault = {4, EFault::CallFails}; // between her files
    players.DeletePlayer(L"Anna");
    ASSERT_THAT(GetFiles(), testing::Contains("last_operation.idat"));
    players.SetInfoPlayer(MakeSave(1));
    EXPECT_EQ(StartAndFindSave(), 1);
}

// ---- Reading

TEST_F(BasePlayersFaults, FileThatCannotBeReadTodayIsNotTakenForDamaged)
{
    BeginWithSaves(3);
    fs::permissions(Folder.Get(), fs::perms::all);
    {
        const CLimitedRights rights(Folder.Get() / "anna.dat", fs::perms::none);
        EXPECT_TRUE(Start().HasPlayerName(L"Anna"));
    }
    EXPECT_EQ(StartAndFindSave(), 3);
}
