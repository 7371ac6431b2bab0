/*
 * Checks that a folder of saved games can be held by one CFolderLock at a time, also when another
 * is waiting or the folder is deleted.
 */
#include "Tavo/Core/FolderLock.h"

#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <future>

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using kvtfile::CFolderLock;

namespace {

struct FolderLock : testing::Test
{
    // The temporary lock is destroyed at the end of the statement, so asking does not keep the
    // folder taken.
    bool IsFree() const { return CFolderLock(Saves).Take(); }

    const CTestFolder Folder;
    const std::filesystem::path Saves = Folder.Get() / "Saves";
    kvtcore::CLogCapture Log;
};

TEST_F(FolderLock, WaitsForAGameThatIsJustClosing)
{
    // The optional allows the lock to be given up in the middle of the test. The timeout after 100
    // ms shows that the other thread really waits, and it must get the lock well within its 20 s.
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
    std::error_code refused; // on Windows
    std::filesystem::remove_all(Saves, refused);
    EXPECT_TRUE(lock.Take());
    EXPECT_FALSE(IsFree());
}

}
