#include "Levels/4-StormOnLoan/Level_31_MG.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

#include <cmath>

namespace {

constexpr auto File = L"Back_31_MG.xml", Active = L"active_minigame_b31_mg", Won = L"a_complite_minigame_b31_mg";
constexpr kvtmath::Vec3 Flame{6, 0, 82};

std::string GetBeamEnds(const LensRings& rings)
{
    std::string ends;
    for (int beam = 0; beam < LensRings::BeamCount; beam++)
    {
        ends += std::to_string(rings.GetBeamEnd(beam));
    }
    return ends;
}

void Point(LensRings& rings, int ring, int hour, float beside = 0)
{
    rings.SetAngle(ring, rings.GetAngle(ring) + rings.GetWayTo(ring, hour) + beside);
}

TEST(LensRings, ABeamEndsAtTheInnermostLensThatStandsInIt)
{
    LensRings rings(Flame);
    EXPECT_EQ(GetBeamEnds(rings), "120122310210");
    Point(rings, 0, 0);
    Point(rings, 1, 0);
    Point(rings, 2, 0, 0.10f);
    EXPECT_EQ(GetBeamEnds(rings), "201303102121");

    Point(rings, 2, 0, 0.19f);
    EXPECT_EQ(GetBeamEnds(rings), "301303103131");
    EXPECT_TRUE(rings.IsSolved());
    Point(rings, 2, 0, 0.21f);
    EXPECT_FALSE(rings.IsSolved());
}

struct Level_31_MG : testing::Test
{
    SceneBench<CLevel_31_MG> Lamp{File};

    Level_31_MG() { Lamp.StartWith(Active); }
};

TEST_F(Level_31_MG, AfterAResetItsSolutionWins)
{
    Lamp.Hand().Turn({154, 82}, Flame, 70);
    Lamp.Run(L"a_reload_minigame");
    Lamp.Solve();
    EXPECT_EQ(Lamp.Ran(Won), 1);
    EXPECT_THAT(Lamp.Drawn(kvtcore::EDraw::Overlay), testing::IsSupersetOf({L"A_LuchLong1", L"A_LuchLongest4"}));
    EXPECT_EQ(Lamp.CountProblems(), 0);
}

TEST_F(Level_31_MG, ADiscCannotBeTakenWhileTheStoryHoldsTheLampUp)
{
    const auto turns = [this] {
        const float angle = Lamp->GetStaticObject(L"S_Krug1")->GetAngleAxisY();
        Lamp.Hand().Turn({94, 82}, Flame, 70);
        return Lamp->GetStaticObject(L"S_Krug1")->GetAngleAxisY() != angle;
    };
    Lamp.Set(L"pause_MG_B31", 1);
    EXPECT_FALSE(turns());
    Lamp.Set(L"pause_MG_B31", ZoneDone);
    EXPECT_TRUE(turns());
}

TEST_F(Level_31_MG, ASkipEndsTheDragAndLeavesTheWinToTheScript)
{
    CHand hand = Lamp.Hand();
    hand.MoveTo({94, 82});
    hand.Press();
    Lamp.Run(L"a_skip");
    Lamp.Step(1.1f);
    hand.MoveTo({6, 170}, 5);
    hand.Release();
    for (const auto disc : {L"S_Krug1", L"S_Krug2", L"S_Krug3"})
    {
        EXPECT_GT(std::cos(Lamp->GetStaticObject(disc)->GetAngleAxisY()), 0.999f);
    }
    EXPECT_EQ(Lamp.Ran(Won), 0);
}

TEST(Level_31_MGDamaged, ADiscWithoutAModelIsPassedOver)
{
    DamagedBench<CLevel_31_MG> lamp(File, R"(<Object NameModel="Back_1"/><Object TriangleModel="TM_B31Krug1"/>)");
    lamp.StartWith(Active);
    lamp.Click(L"TM_B31Krug1");
    lamp.Run(L"a_skip");
    lamp.Step(1.1f);
    EXPECT_EQ(lamp.Played(L"B31MG_Berem_disk"), 0);
}

}
