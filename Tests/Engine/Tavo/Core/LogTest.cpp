/*
 * Checks the HTML log files and the captures that tests use in their place. Entries made before
 * OpenLogs are kept until there is a folder, equal entries in a row become one with a count, and
 * the file can be read before CloseLogs. A CLogCapture takes the entries for as long as it lives.
 */
#include "Tavo/Core/Log.h"
#include "Support/TestFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

TEST(Log, WritesEarlyEntriesEscapesTextsAndCountsRepeats)
{
    const CTestFolder folder;
    // The logging call must stay on the very next line, because its line number is looked for in
    // the log.
    const int line = __LINE__ + 1;
    kvtcore::LogError(L"Load rolik %s", L"<b>&");
    kvtcore::OpenLogs(folder.Get());
    for (int i = 0; i < 1000; ++i)
    {
        kvtcore::LogWarning(L"No picture %s", L"spark.tga");
    }
    kvtcore::LogInfo(kvtcore::ELog::Sound, L"No device");
    const std::string log = folder.Read("log.html"); // readable while the program runs: it may crash

    EXPECT_THAT(log, HasSubstr("Load rolik &lt;b&gt;&amp;"));
    EXPECT_THAT(log, HasSubstr("LogTest.cpp:" + std::to_string(line)));
    // The count stands at the very end because the entry about sound goes to a file of its own;
    // find and rfind agree when the text was written once.
    EXPECT_THAT(log, EndsWith("1000 times\n"));
    EXPECT_EQ(log.find("spark.tga"), log.rfind("spark.tga"));
    EXPECT_THAT(log, Not(HasSubstr("No device")));
    EXPECT_THAT(folder.Read("soundlog.html"), HasSubstr("No device"));

    kvtcore::LogWarning(L"No picture %s", L"rain.tga");
    // The next entry must be added behind the count and not overwrite it.
    EXPECT_THAT(folder.Read("log.html"), HasSubstr("1000 times\n"));
    kvtcore::CloseLogs();
}

TEST(Log, AFolderThatCannotBeWrittenStopsNothing)
{
    kvtcore::OpenLogs("/no such folder");
    kvtcore::LogError(L"first");
    // The repeat takes the path that counts, which must also manage without a file.
    kvtcore::LogError(L"first");
    kvtcore::CloseLogs();
}

TEST(Log, CapturesMayBeNested)
{
    kvtcore::CLogCapture outer;
    kvtcore::LogError(L"one");
    {
        kvtcore::CLogCapture inner;
        kvtcore::LogWarning(L"two");
        kvtcore::LogWarning(L"two");
        kvtcore::LogInfo(L"three");
        // Two equal warnings are one problem with a count of 2, and information is not a problem.
        EXPECT_EQ(inner.CountProblems(), 1);
        EXPECT_EQ(inner.GetEntries()[0].Count, 2);
        EXPECT_TRUE(inner.Contains(L"hre"));
    }
    kvtcore::LogError(L"four");
    // The outer capture gets nothing while the inner one lives and takes over again afterwards.
    EXPECT_EQ(outer.GetEntries().size(), 2u);
    EXPECT_FALSE(outer.Contains(L"two"));
}

}
