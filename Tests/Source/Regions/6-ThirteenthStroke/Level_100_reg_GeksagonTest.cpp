#include "Regions/6-ThirteenthStroke/Level_100_reg_Geksagon.h"

#include "Benches/SceneBench.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Math/Angles.h"

#include <gmock/gmock.h>

#include <algorithm>

using kvtmath::QuarterTurn;
using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_100_reg_Geksagon.xml", Won = L"a_win_minigame_B100Geksagon";
constexpr auto Inside = L"open_reg_inside_B100Geksagon", Hand = L"T_B100StrelkaBig";
constexpr auto KnobZone = L"B100R_Geksagon_button", Knob = L"TM_B100R_Geksagon_button";

struct DateStamp : testing::Test
{
    SceneBench<CLevel_100_reg_Geksagon> Stamp{File};
    std::wstring Chosen = L"vec";

    DateStamp()
    {
        Stamp.WithoutOwner();
        Stamp.StartWith(Inside);
    }

    void Choose(const std::wstring& dial)
    {
        Stamp.Set((L"active_" + std::exchange(Chosen, dial) + L"_B100Geks").c_str(), ZoneDone);
        Stamp.Set((L"active_" + dial + L"_B100Geks").c_str(), 1);
        Stamp.Run(L"a_sbros_strelki_B100Geksagon");
    }
    void TurnClockwise(float degrees) { Stamp.Hand().Turn(Hand, L"S_StrelkaBig", -degrees); }
    bool Shows(int number)
    {
        return Stamp.Shows(kvt::Format(L"S_StrelkaNumber1_%.2d", number / 10)) &&
               Stamp.Shows(kvt::Format(L"S_StrelkaNumber2_%.2d", number % 10));
    }
};

TEST_F(DateStamp, CountsClockwiseRoundTheTopAndKeepsItsNumbers)
{
    EXPECT_TRUE(Shows(5));
    TurnClockwise(-56); // six notches and a little
    EXPECT_TRUE(Shows(39));
    Choose(L"mes");
    TurnClockwise(-60);
    EXPECT_TRUE(Shows(12));

    Stamp.Leave();
    Stamp.Start();
    EXPECT_TRUE(Shows(12));
    Choose(L"vec");
    EXPECT_TRUE(Shows(39));
}

TEST_F(DateStamp, TheBigHandPassesBelowTheNumberAndItsFrame)
{
    const std::vector<std::wstring> drawn = Stamp.Drawn();
    const auto find = [&](const wchar_t* model) { return std::ranges::find(drawn, model); };
    EXPECT_LT(find(L"S_StrelkaBig"), find(L"S_NumberFrame"));
    EXPECT_LT(find(L"S_NumberFrame"), find(L"S_StrelkaNumber2_05"));
    EXPECT_NE(find(L"S_StrelkaNumber2_05"), drawn.end());
}

TEST_F(DateStamp, ThePointerKeepsItsLookWhileItTurnsTheHand)
{
    const auto look = [this] {
        std::vector<kvtcore::SDraw> draws;
        CGlobalRenderSystemGetInstance2()->Record(&draws);
        Stamp.Engine().Cursor()->Render();
        CGlobalRenderSystemGetInstance2()->Record(nullptr);
        return draws.at(0).Model;
    };
    CHand hand = Stamp.Hand();
    hand.MoveTo(Hand);
    EXPECT_EQ(look(), L"Cur_click");
    hand.Press();
    hand.MoveTo({70, 70}, 5);
    EXPECT_EQ(look(), L"Cur_click");
}

TEST_F(DateStamp, AQuickMoveTurnsTheHandTheWayThatItWent)
{
    const Vec3 hub = Stamp.Hand().PivotOf(L"S_StrelkaBig");
    Stamp.Drag(hub + Vec3{70, 0, 70}, hub + Vec3{70, 0, -70}, 1);
    EXPECT_TRUE(Shows(15));
}

TEST_F(DateStamp, AResetOfTheHourCanWin)
{
    for (const auto& [dial, degrees] :
         {std::pair(L"vec", 225.f), {L"god", 216.f}, {L"mes", 180.f}, {L"den", 144.f}, {L"min", -72.f}})
    {
        Choose(dial);
        TurnClockwise(degrees);
    }
    Choose(L"chas");
    EXPECT_EQ(Stamp.Ran(Won), 0);
    Stamp.Run(L"a_reload_minigame");
    TurnClockwise(90);
    EXPECT_TRUE(Shows(0));
    EXPECT_EQ(Stamp->GetStaticObject(L"S_StrelkaChas_small")->GetAngleAxisY(), 0);
    EXPECT_EQ(Stamp.Ran(Won), 1);
}

TEST_F(DateStamp, ASkipTakesTheHandFromHerAndShowsTheLoan)
{
    CHand hand = Stamp.Hand();
    hand.MoveTo(Hand);
    hand.Press();
    Stamp.Run(L"a_skip");
    hand.MoveTo({0, 200});
    hand.Release();
    TurnClockwise(90);
    EXPECT_FLOAT_EQ(Stamp->GetStaticObject(L"S_StrelkaVek_small")->GetAngleAxisY(), QuarterTurn);
    EXPECT_EQ(Stamp.Ran(Won), 0);
}

TEST_F(DateStamp, OnePressOfTheKnobIsOneStepOrOneRefusal)
{
    Stamp.Set(Inside, ZoneDone);
    Stamp.Set(L"mouse", KnobZone, 1);
    Stamp.Set(L"click", KnobZone, 1);
    for (const auto& [place, list] : {std::pair(L"Back_2", L"a_teleport_to_B4"),
                                      {L"Back_11", L"a_teleport_to_B4"},
                                      {L"Back_5", L"a_teleport_to_B6"},
                                      {L"Back_6", L"a_teleport_to_B5"},
                                      {L"Back_4", L"a_nelzya_teleport_B100Geks"}, // this episode has no hall
                                      {L"Back_100", L"a_nelzya_teleport_B100Geks"}})
    {
        TempPlayer.GetCurrentProgress().MapLocation = place;
        const int before = Stamp.Ran(list);
        Stamp.Click(Knob);
        EXPECT_EQ(Stamp.Ran(list), before + 1) << kvt::ToUtf8(place);
    }
}

TEST_F(DateStamp, TheFirstClickOnItsCloseButtonOnlyShutsTheLid)
{
    CBaseRegion& closeUp = *Stamp;
    EXPECT_FALSE(closeUp.MayClose());
    EXPECT_EQ(Stamp.Ran(L"a_chk_reg_inside_B100Geksagon"), 1);
    Stamp.Set(Inside, ZoneDone);
    EXPECT_TRUE(closeUp.MayClose());
}

TEST_F(DateStamp, AClickOnItsBoxOrItsCardPressesNothing)
{
    Stamp.Set(Inside, ZoneDone);
    Stamp.Set(L"click", KnobZone, 1);
    TempPlayer.GetCurrentProgress().MapLocation = L"Back_2";
    Stamp.Click(L"TT_Stamp");
    Stamp.Click(L"TT_StampCard");
    EXPECT_EQ(Stamp.Ran(L"a_teleport_to_B4"), 0);
}

TEST(DateStampDamaged, AHandWithoutItsWorksIsOnlyLogged)
{
    DamagedBench<CLevel_100_reg_Geksagon> stamp(
        File, R"(<Object NameModel="S_StrelkaBig"/><Object TriangleModel="T_B100StrelkaBig"/>)");
    stamp.WithoutOwner();
    stamp.StartWith(Inside);
    stamp.Drag(Hand, {200, 200});
    stamp.Run(L"a_skip");
    EXPECT_EQ(stamp.Played(L"B100_Geksagon_Otpuskaem_strelku"), 1);
}

}
