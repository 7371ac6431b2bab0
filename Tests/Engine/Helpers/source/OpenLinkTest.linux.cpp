/*
 * Checks which targets OpenLink passes to the desktop's opener. A script named xdg-open lies in
 * the only folder on PATH and writes its argument into a named pipe, from which the test reads it
 * back. Web pages and folders get through; files, other schemes and options do not.
 */
#include "Helpers/source/OpenLink.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

namespace {

// A desktop whose opener tells what it gets. It runs beside the game, as the real one does.
class OpenLinkTest : public testing::Test
{
protected:
    OpenLinkTest()
    {
        // The pipe must exist before the script runs, or the redirection would create a plain file
        // and reading would no longer wait for the opener.
        EXPECT_EQ(mkfifo(Opened.c_str(), 0600), 0);
        Folder.Write("xdg-open", "#!/bin/sh\necho \"$1\" > '" + Opened.string() + "'\n");
        std::filesystem::permissions(Folder.Get() / "xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", Folder.Get().c_str(), 1);
    }

    CTestFolder Folder;
    const std::filesystem::path Opened = Folder.Get() / "opened"; // a pipe: whoever reads it waits for the opener
    kvtcore::CLogCapture Log;
};

TEST_F(OpenLinkTest, OpensPagesAndFolders)
{
    // The text is compared exactly below, so symbolic links in the path are resolved beforehand.
    const std::string folder = std::filesystem::canonical(Folder.Get()).string();
    for (const std::string& target :
         {std::string("https://example.org/guide?a=1&b=2"), std::string("HTTP://a.org"), folder})
    {
        EXPECT_TRUE(OpenLink(kvt::FromUtf8(target)));
        EXPECT_EQ(target + "\n", Folder.Read(Opened));
    }
}

TEST_F(OpenLinkTest, RefusesEverythingElse)
{
    // An existing, executable file: to be there is not enough, the target must be a folder.
    const std::string program = (Folder.Get() / "xdg-open").string();
    for (const std::string& target : {program, program + "/missing", std::string("file:///etc"),
                                      std::string("javascript:alert(1)"), std::string("--help"), std::string()})
    {
        EXPECT_FALSE(OpenLink(kvt::FromUtf8(target))) << target;
    }
    EXPECT_FALSE(OpenWebLink(Folder.Get().wstring())) << "A link from a data file opens no folder";
}

}
