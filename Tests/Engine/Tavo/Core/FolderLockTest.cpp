#include "Tavo/Core/FolderLock.h"

#include "Support/DiskFaults.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <future>

#include <gtest/gtest.h>
#include <sys/wait.h>

using namespace std::chrono_literals;
using kvtfile::CFolderLock;

namespace {

struct FolderLock : testing::Test
{
    bool IsFree() const { return CFolderLock(Saves).Take(); }

    const CTestFolder Folder;
    const std::filesystem::path Saves = Folder.Get() / "Saves";
    kvtcore::CLogCapture Log;
};

TEST_F(FolderLock, EndsWithTheProgramHoweverThatEnds)
{
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t game = fork();
    if (game == 0)
    {
        CFolderLock lock(Saves);
        const char taken = lock.Take() ? 'y' : 'n';
        EXPECT_EQ(write(ready[1], &taken, 1), 1);
        pause();
    }
    char taken = 0;
    EXPECT_EQ(read(ready[0], &taken, 1), 1);
    EXPECT_EQ(taken, 'y');
    EXPECT_FALSE(IsFree());
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    EXPECT_TRUE(IsFree());
}

TEST_F(FolderLock, WaitsForAGameThatIsJustClosing)
{
    std::optional<CFolderLock> closing(Saves);
    ASSERT_TRUE(closing->Take());
    std::future<bool> next = std::async(std::launch::async, [this] { return CFolderLock(Saves).Take(20s); });
    EXPECT_EQ(next.wait_for(100ms), std::future_status::timeout);
    closing.reset();
    EXPECT_TRUE(next.get());
}

TEST_F(FolderLock, HoldsTheFolderAlsoWhenThatHasBeenDeletedMeanwhile)
{
    CFolderLock lock(Saves);
    ASSERT_TRUE(lock.Take());
    std::filesystem::remove_all(Saves);
    EXPECT_TRUE(lock.Take());
    EXPECT_FALSE(IsFree());
}

TEST_F(FolderLock, KeepsNobodyFromAFolderThatCannotBeWrittenTo)
{
    std::filesystem::create_directory(Saves);
    const CLimitedRights rights(Saves, std::filesystem::perms(0555));
    CFolderLock first(Saves), second(Saves);
    EXPECT_TRUE(first.Take());
    EXPECT_TRUE(second.Take());
    EXPECT_TRUE(Log.Contains(L"cannot be locked"));
}

}
