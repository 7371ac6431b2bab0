/*
 * Checks the folder lock between two Linux processes, and in a folder without the right to write.
 * The first test forks a child that takes the lock and kills it, the second takes two locks where
 * none can be made.
 */
#include "Tavo/Core/FolderLock.h"

#include "Support/DiskFaults.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

using kvtfile::CFolderLock;

namespace {

struct FolderLockOfPrograms : testing::Test
{
    bool IsFree() const { return CFolderLock(Saves).Take(); }

    const CTestFolder Folder;
    const std::filesystem::path Saves = Folder.Get() / "Saves";
    kvtcore::CLogCapture Log;
};

TEST_F(FolderLockOfPrograms, EndsWithTheProgramHoweverThatEnds)
{
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t game = fork();
    // The child takes its lock after the fork, so the parent has no share in it. pause keeps it
    // from running on into the parent's checks.
    if (game == 0)
    {
        CFolderLock lock(Saves);
        const char taken = lock.Take() ? 'y' : 'n';
        EXPECT_EQ(write(ready[1], &taken, 1), 1);
        pause();
    }
    char taken = 0;
    // Blocks until the child has tried the lock, so IsFree does not ask too early.
    EXPECT_EQ(read(ready[0], &taken, 1), 1);
    EXPECT_EQ(taken, 'y');
    EXPECT_FALSE(IsFree());
    kill(game, SIGKILL);
    // SIGKILL runs no destructors, so the system itself must free the lock. Waiting makes sure
    // that the child is gone before the folder is tried again.
    waitpid(game, nullptr, 0);
    EXPECT_TRUE(IsFree());
}

TEST_F(FolderLockOfPrograms, KeepsNobodyFromAFolderThatCannotBeWrittenTo)
{
    std::filesystem::create_directory(Saves);
    const CLimitedRights rights(Saves, std::filesystem::perms(0555));
    CFolderLock first(Saves), second(Saves);
    EXPECT_TRUE(first.Take());
    EXPECT_TRUE(second.Take());
    EXPECT_TRUE(Log.Contains(L"cannot be locked: Permission denied"));
}

}
