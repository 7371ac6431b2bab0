#include "Regions/4-StormOnLoan/Region_34_6.h"

#include "Benches/SceneBench.h"
#include "Tavo/Math/Angles.h"

#include <gtest/gtest.h>

#include <cmath>

using kvtmath::Degree;

namespace {

constexpr auto File = L"Back_34_Hog_reg_6.xml";
constexpr auto Silver = L"silver_pushed_h34r6", Gold = L"golden_pushed_h34r6", GoldOff = L"golden_took_h34r6",
               Half = L"half_golden_pushed_h34r6";

struct Region_34_6 : testing::Test
{
    SceneBench<CRegion_34_6> Scale{File};

    void Mark(const wchar_t* marker)
    {
        Scale.Set(marker, 1);
        Scale.Step(0.1f);
        Scale.Set(marker, ZoneDone);
        Scale.Step(1.6f);
    }
    float Degrees()
    {
        const float angle = Scale->GetStaticObject(L"S_OsVesov")->GetAngleAxisY();
        return std::remainder(angle / Degree, 360.f);
    }
};

TEST_F(Region_34_6, EachChangeOfWeightsHasItsRest)
{
    const struct
    {
        const wchar_t *Marker, *Action;
        float Degrees, LeftZ, RightZ;
        bool ShowsGold;
    } steps[] = {{Gold, L"a_only_golden_weight_pushed_h34_back", 12, -48.25f, 48.25f, true},
                 {Silver, L"a_golden_and_silver_weights_pushed_h34_back", 6, -17.25f, 18.25f, true},
                 {GoldOff, L"a_only_silver_weight_pushed_h34_back", -12, 50.25f, -46.25f, false},
                 {Half, L"a_balance_h34_back", 0, 0, 0, false}};
    Scale.Start();
    const float left = Scale.PlaceOf(L"S_LeftShasha").z, right = Scale.PlaceOf(L"S_RightShasha").z;
    for (const auto& step : steps)
    {
        SCOPED_TRACE(step.Marker);
        Mark(step.Marker);
        EXPECT_NEAR(Degrees(), step.Degrees, 0.1f);
        EXPECT_NEAR(Scale.PlaceOf(L"S_LeftShasha").z - left, step.LeftZ, 0.1f);
        EXPECT_NEAR(Scale.PlaceOf(L"S_RightShasha").z - right, step.RightZ, 0.1f);
        EXPECT_EQ(Scale.Shows(L"S_GGold"), step.ShowsGold);
        EXPECT_EQ(Scale.Ran(step.Action), 1);
    }
    EXPECT_EQ(Scale.CountProblems(), 0);
}

TEST_F(Region_34_6, ItStandsAsItWasLeftUnlessItIsToldToReopen)
{
    Scale.Start();
    Mark(Silver);
    Scale.Leave();
    Scale.Start();
    EXPECT_NEAR(Degrees(), -12, 0.1f);
    EXPECT_TRUE(Scale.Shows(L"S_GSilver"));

    Scale.Leave();
    Scale.StartWith(L"reopen_hog_34");
    EXPECT_NEAR(Degrees(), 0, 0.1f);
    EXPECT_FALSE(Scale.Shows(L"S_GSilver"));
}

TEST_F(Region_34_6, WhatLiesOnItIsThereFromTheFirstFrameOn)
{
    Scale.Set(Silver, 1);
    Scale.StartWith(L"reopen_hog_34");
    EXPECT_NEAR(Degrees(), -12, 0.1f);
    EXPECT_TRUE(Scale.Shows(L"S_GSilver"));
}

TEST(Region_34_6Damaged, ItSwingsWithoutBeamAndPans)
{
    DamagedBench<CRegion_34_6> scale(File,
                                     R"(<Object NameModel="F_H34Kluch"/><Object NameModel="S_GSilver" Visible="0"/>)");
    scale.StartWith(Silver);
    scale.Step(2);
    EXPECT_TRUE(scale.Shows(L"S_GSilver"));
}

}
