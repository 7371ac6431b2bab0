#include "Helpers/source/OpenLink.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"

#include <chrono>
#include <gtest/gtest.h>
#include <thread>

namespace {

// A desktop whose opener notes what it gets. It runs beside the game, as the real one does.
class OpenLinkTest : public testing::Test
{
protected:
    OpenLinkTest()
    {
        Folder.Write("xdg-open", "#!/bin/sh\necho \"$1\" >> '" + (Folder.Get() / "opened").string() + "'\n");
        std::filesystem::permissions(Folder.Get() / "xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", Folder.Get().c_str(), 1);
    }

    std::string WaitForOpened()
    {
        for (int i = 0; i < 500 && !Folder.Read("opened").ends_with('\n'); ++i)
        {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        const std::string opened = Folder.Read("opened");
        std::filesystem::remove(Folder.Get() / "opened");
        return opened;
    }

    CTestFolder Folder;
    kvtcore::CLogCapture Log;
};

TEST_F(OpenLinkTest, OpensPagesAndFolders)
{
    const std::string folder = std::filesystem::canonical(Folder.Get()).string();
    for (const std::string& target :
         {std::string("https://example.org/guide?a=1&b=2"), std::string("HTTP://a.org"), folder})
    {
        EXPECT_TRUE(OpenLink(kvt::FromUtf8(target)));
        EXPECT_EQ(target + "\n", WaitForOpened());
    }
}

TEST_F(OpenLinkTest, RefusesEverythingElse)
{
    const std::string program = (Folder.Get() / "xdg-open").string();
    for (const std::string& target : {program, program + "/missing", std::string("file:///etc"),
                                      std::string("javascript:alert(1)"), std::string("--help"), std::string()})
    {
        EXPECT_FALSE(OpenLink(kvt::FromUtf8(target))) << target;
    }
    EXPECT_FALSE(OpenWebLink(Folder.Get().wstring())) << "A link from a data file opens no folder";
}

}
