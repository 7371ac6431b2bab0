#include "Players/PlayerSaver.h"

#include "Support/TestFolder.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

struct PlayerSaver : testing::Test
{
    CTestFolder Folder{"saver"};
    kvtcore::CLogCapture Log;
    CBasePlayers Players{Folder.Get()};
    float Waits = 100; // seconds, a record of the story
    CPlayerSaver Saver{Players, [this] { TempPlayer.GetCurrentProgress().OpenEnds.Waiting = {{.Delay = Waits}}; }};

    PlayerSaver()
    {
        TempPlayer = {.Name = L"Anna"};
        Saver.SaveNow();
    }
    ~PlayerSaver() override { TempPlayer = {}; }

    void Run(float seconds)
    {
        constexpr float dt = 0.05f;
        for (float time = 0; time < seconds; time += dt)
        {
            TempPlayer.TotalTime += dt;
            TempPlayer.HintTimer[0] += dt;
            Waits -= dt;
            Saver.Update(dt);
            Players.FinishWriting();
        }
    }
    SInfoPlayer OnDisk() const // what the next start would find
    {
        CBasePlayers next(Folder.Get());
        next.Load();
        SInfoPlayer info;
        next.FindPlayer(L"Anna", info);
        return info;
    }
};

}

TEST_F(PlayerSaver, WritesAnyGainByItselfAndNothingWhileOnlyTimePasses)
{
    const std::string before = Folder.Read("anna.dat");
    Run(30);
    EXPECT_EQ(Folder.Read("anna.dat"), before);

    const std::function<void()> gains[] = {[] { TempPlayer.AddPredmet(L"Key", 1, 1); },
                                           [] { TempPlayer.AddAchievement(3); },
                                           [] { CurrentLogic().SetLogicValue(L"find", L"Mop", 3); },
                                           [] { TempPlayer.SetBackInt(L"Back_1.xml", L"S_Dial", L"", 2); }};
    for (const auto& gain : gains)
    {
        gain();
        Run(3);
        SInfoPlayer saved = OnDisk();
        EXPECT_NEAR(saved.Progress[0].OpenEnds.Waiting.at(0).Delay, Waits, 3);
        saved.Progress[0].OpenEnds = TempPlayer.Progress[0].OpenEnds;
        EXPECT_TRUE(saved.Progress == TempPlayer.Progress);
        EXPECT_EQ(saved.Achievements, TempPlayer.Achievements);
    }
}

TEST_F(PlayerSaver, AFailedWriteStaysDueAndIsToldOnce)
{
    for (const wchar_t* item : {L"Key", L"Mop"}) // it is told anew when the disk has worked in between
    {
        Folder.Write("anna.tmp.new/in the way", "");
        TempPlayer.AddPredmet(item, 1, 1);
        Run(3);
        EXPECT_TRUE(Saver.TakeFailure());
        Run(10);
        EXPECT_FALSE(Saver.SaveNow());
        EXPECT_FALSE(Saver.TakeFailure());

        std::filesystem::remove_all(Folder.Get() / "anna.tmp.new");
        Run(3);
        EXPECT_TRUE(OnDisk().HasPredmet(item));
    }
}

TEST_F(PlayerSaver, BringsNoDeletedPlayerBack)
{
    TempPlayer.AddPredmet(L"Key", 1, 1);
    Saver.SaveSoon();
    TempPlayer.AddPredmet(L"Mop", 1, 1);
    Saver.Update(1);
    Players.DeletePlayer(L"Anna");
    TempPlayer = {.Name = L"Bob"};
    Run(5);
    EXPECT_EQ(OnDisk().Name, L"");
}
