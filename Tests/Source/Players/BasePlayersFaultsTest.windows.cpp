#include "Source/Players/PlayersFolder.h"

#include <thread>

#include <windows.h>

namespace {

struct BasePlayersFaults : CPlayersFolder
{
    // As virus scanners do: others may read and write the file, but neither rename nor delete it.
    std::jthread HoldForAMoment(const char* file, int milliseconds = 300) const
    {
        const HANDLE held = CreateFileW((Folder.Get() / file).c_str(), GENERIC_READ, FILE_SHARE_READ | FILE_SHARE_WRITE,
                                        nullptr, OPEN_EXISTING, 0, nullptr);
        EXPECT_NE(held, INVALID_HANDLE_VALUE);
        return std::jthread([held, milliseconds] {
            Sleep(DWORD(milliseconds));
            CloseHandle(held);
        });
    }
};

TEST_F(BasePlayersFaults, AScannerThatHoldsASaveKeepsNobodyFromSavingOrDeleting)
{
    CBasePlayers players = BeginWithSaves(3);
    std::jthread scanner = HoldForAMoment("anna.dat");
    EXPECT_TRUE(players.SetInfoPlayer(MakeSave(4)));
    EXPECT_EQ(StartAndFindSave(), 4);

    scanner = HoldForAMoment("anna.dat");
    players.DeletePlayer(L"Anna");
    EXPECT_EQ(GetFiles().size(), 0u);
    EXPECT_EQ(Log.CountProblems(), 0);
}

TEST_F(BasePlayersFaults, AFileThatStaysHeldStopsTheGameOnce)
{
    CBasePlayers players = BeginWithSaves(3);
    const std::jthread holder = HoldForAMoment("anna.dat", 4000);
    EXPECT_FALSE(players.SetInfoPlayer(MakeSave(4)));
    const ULONGLONG start = GetTickCount64();
    EXPECT_FALSE(players.SetInfoPlayer(MakeSave(5)));
    EXPECT_LT(GetTickCount64() - start, 1000u);
}

}
