/*
 * Runs the tool with a PATH that holds nothing but one test folder, and checks its messages and
 * whether it succeeds. The fixture fills that folder with links to real programs and with small
 * scripts; each test adds the scripts that decide what the tool meets. Rewriting a script between
 * two runs changes the computer, so the order of the steps in a test matters.
 */
#include "Support/TestFolder.h"
#include "Support/TestVariables.h"
#include "Tools/RunTool.h"

#include <gmock/gmock.h>

namespace fs = std::filesystem;
using testing::EndsWith;
using testing::HasSubstr;

namespace {
// A computer without any of the packages. What would look at it or change it is a stand-in; a test adds its apt-get.
struct InstallPackages : testing::Test
{
    InstallPackages()
    {
        for (const char* program : {"bash", "cat", "env", "grep", "mktemp", "realpath", "rm", "tail"})
            fs::create_symlink(fs::path("/usr/bin") / program, Programs.Get() / program);
        // Failing here means that no package is installed; id claims root, and sleep returns at
        // once so that waiting costs no time.
        AddProgram("dpkg-query", "exit 1");
        AddProgram("id", "echo 0");
        AddProgram("sleep", "");
    }
    void AddProgram(const std::string& name, const std::string& script) const
    {
        Programs.Write(name, "#!/usr/bin/env bash\n" + script + "\n");
        fs::permissions(Programs.Get() / name, fs::perms::owner_all);
    }

    CTestFolder Programs{"programs"};
    // Takes its value from Programs, so it has to stay declared after it.
    CTestVariables Path{{"PATH"}, Programs.Get()};
};

TEST_F(InstallPackages, SaysInTheEndWhatIsNeeded)
{
    const struct
    {
        const char *Complaint, *Advice;
    } cases[] = {
        {"E: Failed to fetch http://deb.debian.org/x.deb  Temporary failure resolving 'deb.debian.org'", "connect"},
        {"E: Unable to locate package libsdl2-dev", "/etc/apt"},
        {"E: Could not get lock /var/lib/dpkg/lock-frontend. It is held by process 7 (apt-get)", "let it finish"},
        {"E: Sub-process /usr/bin/dpkg returned an error code (1)", "above"},
    };
    // Bash counts SECONDS on from an inherited number, so a Bash script starts with 100000 seconds
    // behind it and need not wait for the lock.
    const CTestVariables waitedLong({"SECONDS"}, "100000");
    for (const auto& [complaint, advice] : cases)
    {
        AddProgram("apt-get", "echo \"" + std::string(complaint) + "\" >&2; exit 100");
        const SToolResult result = RunTool({});
        EXPECT_FALSE(result.Success);
        EXPECT_THAT(result.Messages, HasSubstr(complaint));
        // Without a line break rfind gives npos, and npos + 1 is 0, so a single line is taken
        // whole.
        const std::string last = result.Messages.substr(result.Messages.rfind('\n') + 1);
        EXPECT_THAT(last, HasSubstr(advice));
        EXPECT_THAT(last, EndsWith("start again."));
    }
}

TEST_F(InstallPackages, NeedsAptAndTheRightsOfRoot)
{
    EXPECT_THAT(RunTool({}).Messages, EndsWith("no apt-get here: start again on such a system."));
    AddProgram("apt-get", "");
    EXPECT_TRUE(RunTool({}).Success);

    AddProgram("id", "echo 1000");
    const std::string advice = "run " + fs::canonical(TOOL).string() + " as root, then start again.";
    EXPECT_THAT(RunTool({}).Messages, EndsWith(advice)) << "there is no sudo";
    AddProgram("sudo", "exit 1");
    EXPECT_THAT(RunTool({}).Messages, EndsWith(advice)) << "she may not use it";
    // This sudo just runs its arguments, and id still answers 1000 below it.
    AddProgram("sudo", "\"$@\"");
    EXPECT_TRUE(RunTool({}).Success);
}

TEST_F(InstallPackages, WaitsForOthersAndForgivesADeadSource)
{
    // Updating fails each time. The first other call leaves a mark beside the script and fails on
    // the lock; the next one finds the mark and succeeds.
    AddProgram("apt-get", R"(
        case $* in
            *update) echo "E: The repository 'http://old' does not have a Release file." >&2; exit 100 ;;
        esac
        [ -e $0.free ] && exit
        >$0.free
        echo "E: Could not get lock /var/lib/dpkg/lock-frontend." >&2
        exit 100)");
    const SToolResult result = RunTool({});
    EXPECT_TRUE(result.Success) << result.Messages;
    EXPECT_EQ(result.Messages, "");
}
}
