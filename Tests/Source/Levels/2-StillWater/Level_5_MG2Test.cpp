#include "Levels/2-StillWater/Level_5_MG2.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Benches/Solution.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <algorithm>

using kvtmath::Distance2D;
using kvtmath::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_5_MG2.xml", Active = L"active_mg_B5_MG2", Won = L"a_win_minigame_B5_MG2";
constexpr auto Lit = L"B5MG2_fakel";

void Fly(MothFlight& moth, float seconds, const Vec3& danger)
{
    constexpr float frame = 0.02f, fearRadius = 250;
    for (float time = 0; time < seconds; time += frame)
    {
        moth.Update(frame, danger, fearRadius);
    }
}

TEST(MothFlight, DartsAwayFromDangerAndComesHomeAgain)
{
    const Vec3 home{100, 0, 0}, danger{140, 0, 0}, nowhere{2048, 0, 2048};
    MothFlight moth(home);
    Fly(moth, 0.6f, danger);
    EXPECT_LT(moth.GetPosition().x, -100);
    Fly(moth, 30, nowhere);
    EXPECT_LT(Distance2D(moth.GetPosition(), home), 150);
}

struct Level_5_MG2 : testing::Test
{
    SceneBench<CLevel_5_MG2> Wall{File};

    Level_5_MG2()
    {
        Wall.Set(Active, 1);
        Wall.StartWith(Lit);
    }

    Vec3 NetPlace() { return Wall.Hand().PivotOf(L"A_Sachok1_01"); }
    long CountMoths() { return std::ranges::count_if(Wall->GetMoths(), &CLevel_5_MG2::SMoth::Alive); }
};

TEST_F(Level_5_MG2, ItsSolutionWinsOnceAndOnlyAQuickOneEarnsTheMerit)
{
    Wall.Step(30);
    Wall.Solve();
    Wall.Step(1);
    EXPECT_EQ(Wall.Ran(Won), 1);
    EXPECT_EQ(Wall.Ran(L"a_sound_butterfly_2_B5_MG"), 1);
    EXPECT_EQ(Wall.Ran(L"a_sound_butterfly_3_B5_MG"), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B5_MG2"));
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
    EXPECT_TRUE(Wall.Shows(L"S_JarMoth15"));
    EXPECT_TRUE(Wall.Shows(L"S_Tally15"));

    Wall.Leave();
    Wall.Start();
    Wall.Step(30);
    Wall.Run(L"a_reload_minigame");
    EXPECT_EQ(CountMoths(), 15);
    EXPECT_FALSE(Wall.Shows(L"S_JarMoth1"));
    Wall.Solve();
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(19));
    EXPECT_EQ(Wall.CountProblems(), 0);
}

// She follows the nearest moth with 300 units a second, slower than any of them darts.
TEST_F(Level_5_MG2, ASlowHandFillsTheJarToo)
{
    CHand hand = Wall.Hand();
    Vec3 at{0, 0, 100};
    hand.MoveTo(at);
    hand.Press();
    for (float time = 0; time < 150 && CountMoths() > 0; time += hand.GetFrameTime())
    {
        const auto farness = [&](const CLevel_5_MG2::SMoth& moth) {
            return std::pair(!moth.Alive, Distance2D(moth.GetPosition(), at));
        };
        const Vec3 nearest = std::ranges::min_element(Wall->GetMoths(), {}, farness)->GetPosition();
        const float way = Distance2D(nearest, at), step = 300 * hand.GetFrameTime();
        at = way > step ? kvtmath::Lerp(at, nearest, step / way) : nearest;
        hand.MoveTo({std::clamp(at.x, -500.f, 500.f), std::clamp(at.z, -120.f, 380.f)});
    }
    EXPECT_EQ(CountMoths(), 0);
}

TEST_F(Level_5_MG2, TheMothsFadeInWhenTheTorchIsLit)
{
    const auto alpha = [this] {
        for (const kvtcore::SDraw& draw : Wall.Draws())
        {
            if (draw.Model.starts_with(L"S_Juk_"))
            {
                return draw.Alpha;
            }
        }
        return 0.f;
    };
    EXPECT_EQ(alpha(), 1) << "It burns already";
    Wall.Leave();
    Wall.StartWith(Lit, 0);
    EXPECT_EQ(alpha(), 0);
    Wall.Run(L"a_StartFly_B5MG2");
    Wall.Step(0.5f);
    EXPECT_NEAR(alpha(), 0.5f, 0.1f);
    Wall.Step(1);
    EXPECT_EQ(alpha(), 1);
}

// A script may give her the net while she stands there.
TEST_F(Level_5_MG2, WithTheNetInHerHandAllMothsAreThereAndTheClockBegins)
{
    Wall.Step(20);
    Wall.Drag({-400, 0}, {400, 0}, 100);
    ASSERT_LT(CountMoths(), 15);
    Wall.Step(20);
    Wall.Run(L"del_push_B5Sachok");
    EXPECT_EQ(CountMoths(), 15);
    EXPECT_FALSE(Wall.Shows(L"S_JarMoth1"));
    Wall.Solve();
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(19));
}

TEST_F(Level_5_MG2, TheNetFollowsAHeldButtonButNotOneThatWentDownOnThePanel)
{
    CHand hand = Wall.Hand();
    hand.MoveTo({-200, 0}, 40);
    hand.Drag({0, -300}, {-200, 0}, 40);
    EXPECT_EQ(NetPlace(), (Vec3{100, 0, 200}));

    hand.Press();
    hand.MoveTo({-200, -300}, 60);
    EXPECT_NEAR(Distance2D(NetPlace(), {-200, 0, -120}), 0, 1);
}

TEST_F(Level_5_MG2, ASkipLeavesTheWinToTheScriptAndCannotBeReset)
{
    Wall.Run(L"a_skip");
    Wall.Run(L"a_reload_minigame");
    Wall.Step(1);
    EXPECT_EQ(CountMoths(), 0);
    EXPECT_EQ(Wall.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B5_MG2"));
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
}

TEST(Level_5_MG2Damaged, ANetBeforeTheFirstStartAndMissingModelsDoNoHarm)
{
    DamagedBench<CLevel_5_MG2> wall(File, R"(<Object NameModel="S_Golova_fakela"/>)");
    wall->OnActionEvent(L"del_push_B5Sachok", RunType::Run);
    wall->Update(0.02f, nullptr);
    EXPECT_EQ(wall.Ran(Won), 0);

    wall.StartWith(Active);
    wall.Solve();
    EXPECT_EQ(wall.Ran(Won), 1);
}

// ---- In the whole program

using WhiteTorch = CPlaceTest;

TEST_F(WhiteTorch, QuickClicksThatGoOnAfterTheLastMothDoNotLeadPastTheEnd)
{
    ASSERT_TRUE(BeginIn(File));
    CHand hand = Hand();
    Solution::Find(File)(hand);
    ASSERT_TRUE(hand.WaitFor([] { return ValueOf(L"find", Active) == ZoneDone; }));
    const auto clickTheWayBack = [&] {
        hand.ClickAtOnce(L"TPO_B5MG2Back");
        hand.Wait(0.2f);
        return GetView() && GetView()->GetLife() == CBaseBack::ELife::Shown;
    };
    for (int i = 0; i < 5; ++i)
    {
        EXPECT_TRUE(clickTheWayBack());
    }
    hand.Wait(1);
    EXPECT_FALSE(clickTheWayBack()) << "Later she means it";
}

}
