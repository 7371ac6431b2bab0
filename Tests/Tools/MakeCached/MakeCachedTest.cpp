/*
 * Checks a cache that sits between a build and a maker and hands out a stored result while all
 * that the result is made from stays the same. Each checkout has its own maker script, content and
 * Out folder, but they share one cache and one Runs file. Makes runs the tool once, checks what
 * lies in Out and tells from the growth of Runs whether the maker was started. Steps within a test
 * count on what earlier ones stored, so their order matters.
 */
#include "Support/TestFolder.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

#include <deque>

#include <unistd.h>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {
// Checkouts side by side, with one cache. Their maker copies its source and leaves a mark for each run.
struct MakeCached : testing::Test
{
    MakeCached()
    {
        setenv("CONTENT_CACHE", (Folder.Get() / "Cache").c_str(), 1);
        // A limit set by one test stays in the environment of the process, so it has to go before
        // the next one.
        unsetenv("CONTENT_CACHE_MB");
    }
    void AddCheckout(const std::string& name, const std::string& more = "") const
    {
        // Each run appends a single x, which makes the size of Runs the number of runs. The text
        // in more comes last, so it can make the maker fail.
        Folder.Write(name + "/Maker", "#!/bin/sh\nprintf x >>'" + (Folder.Get() / "Runs").string() +
                                          "'\ncp \"$1\" \"$2/Made\"\n" + more);
        fs::permissions(Folder.Get() / name / "Maker", fs::perms::owner_all);
        Folder.Write(name + "/Content/Yard/Yard.svg", "<svg><use href='Lane.svg#gate'/></svg>");
        Folder.Write(name + "/Content/Lane/Lane.svg", "<svg><g id='gate'/><g id='wall'/></svg>");
    }
    std::vector<std::string> Arguments(const std::string& checkout, const std::string& source) const
    {
        const fs::path root = Folder.Get() / checkout;
        return {root / "Maker", root / "Content" / source, root / "Out", "1.0"};
    }
    // True: the maker had to run.
    bool Makes(const std::string& checkout, const std::string& source = "Yard/Yard.svg") const
    {
        const size_t before = CountRuns();
        const auto result = RunTool(Arguments(checkout, source));
        EXPECT_TRUE(result.Success) << result.Messages;
        EXPECT_EQ(Folder.Read(checkout + "/Out/Made"), Folder.Read(checkout + "/Content/" + source));
        return CountRuns() > before;
    }
    size_t CountRuns() const { return Folder.Read("Runs").size(); }

    CTestFolder Folder{"cache"};
};
}

TEST_F(MakeCached, OnlyAChangeOfWhatItIsMadeFromMakesItAgain)
{
    AddCheckout("A");
    AddCheckout("B");
    EXPECT_TRUE(Makes("A"));
    Folder.Write("B/Out/Stale", "");
    EXPECT_FALSE(Makes("B"));
    EXPECT_FALSE(fs::exists(Folder.Get() / "B/Out/Stale"));
    EXPECT_THAT(Folder.Read("B/Out.d"), HasSubstr("B/Content/Lane/Lane.svg")) << "the build must hear of the lender";

    Folder.Write("B/Content/Lane/Lane.svg", "<svg><g id='gate'/><g id='wall' fill='red'/></svg>");
    EXPECT_FALSE(Makes("B")) << "the wall is not borrowed";
    Folder.Write("B/Content/Lane/Lane.svg", "<svg><g id='gate' fill='red'/></svg>");
    EXPECT_TRUE(Makes("B"));
    Folder.Write("B/Content/Yard/Yard.svg", "<svg/>");
    EXPECT_TRUE(Makes("B"));
    // This also puts the first Yard and Lane back, whose result is stored, so the maker is all
    // that differs.
    AddCheckout("B", "# a newer maker");
    EXPECT_TRUE(Makes("B"));

    Folder.Write("A/Content/Sounds.xml", "<Sounds><Sound Name='Waltz' Notes='Waltz.abc'/></Sounds>");
    // The third round finds the result of the first, so a newer one has not driven it out.
    for (const auto& [notes, isNew] : {std::pair{"CEG", true}, {"DFA", true}, {"CEG", false}})
    {
        Folder.Write("A/Content/Waltz.abc", notes);
        EXPECT_EQ(Makes("A", "Sounds.xml"), isNew) << notes;
    }
}

TEST_F(MakeCached, KeepsNeitherAFailureNorWhatWasEditedMeanwhile)
{
    AddCheckout("A", "echo 'no ink' >&2; exit 1");
    for (const size_t runs : {1, 2})
    {
        const auto result = RunTool(Arguments("A", "Yard/Yard.svg"));
        EXPECT_FALSE(result.Success);
        EXPECT_THAT(result.Messages, HasSubstr("no ink"));
        EXPECT_EQ(CountRuns(), runs);
    }
    EXPECT_FALSE(fs::exists(Folder.Get() / "A/Out.made"));

    for (int round = 0; round < 2; ++round)
    {
        // The maker changes its own source. The second round starts from the same source as the
        // first, so a result kept from the first would be found here and the maker would not run.
        AddCheckout("B", "echo '<svg/>' >\"$1\"; cp \"$1\" \"$2/Made\"");
        EXPECT_TRUE(Makes("B"));
    }
}

TEST_F(MakeCached, CheckoutsAtTheSameMomentShareTheWork)
{
    const std::string names[] = {"A", "B", "C", "D"};
    // Second is written after the pause, so an Out that has it was not filled from a half-finished
    // run.
    for (const std::string& name : names)
        AddCheckout(name, "sleep 0.3; echo last >\"$2/Second\"");
    // A deque does not move its elements when it grows at the end, so the running processes stay
    // where they are.
    std::deque<CChildProcess> builds;
    for (const std::string& name : names)
    {
        std::vector<std::string> command = Arguments(name, "Yard/Yard.svg");
        command.insert(command.begin(), TOOL);
        builds.emplace_back(command);
    }
    for (CChildProcess& build : builds)
        EXPECT_TRUE(build.Finish());

    EXPECT_EQ(CountRuns(), 1);
    for (const std::string& name : names)
        EXPECT_EQ(Folder.Read(name + "/Out/Second"), "last\n");
}

TEST_F(MakeCached, AFullCacheDropsWhatWasNotAskedForTheLongest)
{
    setenv("CONTENT_CACHE_MB", "1", 1);
    AddCheckout("A", "head -c 400000 /dev/zero >\"$2/Large\"; sleep 0.02"); // file times are coarse
    for (const char* name : {"1.svg", "2.svg", "3.svg"})
        Folder.Write(std::string("A/Content/") + name, "<svg/>");

    // Two results of 400000 bytes fit into one megabyte, three do not. Asking for 1.svg again
    // leaves 2.svg as the one not asked for the longest, so 3.svg drives that out. The sources
    // have equal content, yet each name is made for itself.
    EXPECT_TRUE(Makes("A", "1.svg") && Makes("A", "2.svg"));
    usleep(20000);
    EXPECT_FALSE(Makes("A", "1.svg"));
    EXPECT_TRUE(Makes("A", "3.svg"));
    EXPECT_FALSE(Makes("A", "1.svg"));
    EXPECT_TRUE(Makes("A", "2.svg"));
}

TEST_F(MakeCached, WorksWithoutACache)
{
    AddCheckout("A");
    // Maker is a file, so no folder can be made below it, whatever rights the user has.
    setenv("CONTENT_CACHE", (Folder.Get() / "A/Maker/no folder").c_str(), 1);
    EXPECT_TRUE(Makes("A"));
}
