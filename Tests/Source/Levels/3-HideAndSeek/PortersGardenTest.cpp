// The garden and its three puzzles in the whole program: their scripts, and what the garden shows of them.

#include "Benches/PlaceTest.h"
#include "Benches/Solution.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr auto Garden = L"Back_23.xml";

struct PortersGarden : CPlaceTest
{
    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(Garden));
        GiveItem(L"B23Verhushka");
    }
    bool Go(const wchar_t* door, const wchar_t* place)
    {
        Hand().Click(door);
        return Game->WaitFor([=] { return IsIn(place); }, 5) && CStoryPlayer(*Game, EPace::Patient).WaitForHerTurn();
    }
    void PlayToTheEnd(EPace pace)
    {
        const auto hasAll = [] {
            return TempPlayer.HasPredmet(L"B23Caps") && TempPlayer.HasPredmet(L"B21Slippers") && GetView()->CanPick();
        };
        ASSERT_TRUE(PlayUntil(hasAll, pace));
        if (!IsIn(Garden)) // from the greenhouse she goes when she likes
        {
            ASSERT_TRUE(Go(L"TPO_B23MGBack", Garden));
        }
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B23Caps"), 1);
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B21Slippers"), 1);
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B23Verhushka") || TempPlayer.HasPredmet(L"B23Key"));
        for (const auto& [after, before] :
             {std::pair{L"S_Proud", L"S_Hatted"}, {L"S_DoorOpen", L"S_Door"}, {L"S_Hung11", L"S_Washing"}})
        {
            EXPECT_TRUE(GetView()->IsObjectVisible(after)) << after;
            EXPECT_FALSE(GetView()->IsObjectVisible(before)) << before;
        }
        EXPECT_FALSE(GetView()->IsObjectVisible(L"S_GlowCaps")) << "She has picked them all";
    }
};

TEST_F(PortersGarden, TheHintsLeadThroughItAndTheSolutionsBringCapsAndSlippers)
{
    PlayToTheEnd(EPace::Patient);
}

TEST_F(PortersGarden, AllOfItCanBeSkipped)
{
    PlayToTheEnd(EPace::Hurried);
}

TEST_F(PortersGarden, TheWashingHangsThereAsSheHasSortedIt)
{
    ASSERT_TRUE(Go(L"TH_B23Rail", L"Back_21_MG.xml"));
    const auto swap = [this](const wchar_t* garment, const wchar_t* other) {
        Hand().Drag(garment, other);
        Game->Run(1.1f);
    };
    swap(L"TM_B21MGShspka1", L"TM_B21MGShspka5"); // Bolt and the clerk change places
    CHand hand = Hand();
    Solution::Find(L"Back_21_MG.xml")(hand);
    swap(L"TM_B21MGVerx4", L"TM_B21MGVerx2");
    swap(L"TM_B21MGShtanu1", L"TM_B21MGShtanu4");
    swap(L"TM_B21MGSapogi5", L"TM_B21MGSapogi3");
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(Garden); }, 10));

    std::vector<std::wstring> hung;
    for (const int owner : {1, 2, 3, 5})
    {
        for (int column = 1; column <= 5; column++)
        {
            const std::wstring washing = kvt::Format(L"S_Hung%d%d", owner, column);
            if (GetView()->IsObjectVisible(washing))
            {
                hung.push_back(washing);
            }
        }
    }
    EXPECT_THAT(hung, ElementsAre(L"S_Hung15", L"S_Hung22", L"S_Hung33", L"S_Hung51"));
}

TEST_F(PortersGarden, AFindTakesNoClickFromWhatSheLooksAtNext)
{
    TempPlayer.Tutorial = TempPlayer.TutorialFeatures = 0;
    Hand().Click(L"TCO_B23Glove");
    Game->Run(1);
    Hand().Click(L"TH_B23Rail");
    Game->Run(2);
    EXPECT_FALSE(IsIn(Garden));
}

TEST_F(PortersGarden, AProgramThatEndsWithTheHatOnLosesNoFeathers)
{
    ASSERT_TRUE(PlayUntil([] { return !TempPlayer.HasPredmet(L"B23Verhushka"); }));
    Restart();
    ASSERT_TRUE(JumpTo(*Game, L"Back_23_reg_6.xml"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Alfa"));
    PlayToTheEnd(EPace::Patient);
}

TEST_F(PortersGarden, SheMayStayInTheGreenhouseAndComeBackAndTakesTheCapsOnce)
{
    constexpr auto greenhouse = L"Back_23_MG.xml";
    EndZone(L"push", L"B23Key");
    ASSERT_TRUE(JumpTo(*Game, greenhouse));
    GetView()->RunAction(L"a_skip");
    Game->Run(20);
    ASSERT_TRUE(IsIn(greenhouse));
    Restart();
    for (int visit = 0; visit < 2; visit++)
    {
        ASSERT_TRUE(Go(L"TPO_B23MGBack", Garden));
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B23Caps"), 1);
        ASSERT_TRUE(Go(L"TT_Greenhouse", greenhouse));
        EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Korzina")) << "She has the basket";
    }
}

TEST_F(PortersGarden, WhoLeavesRightAfterASkipGetsHerPrizeAllTheSame)
{
    for (const auto& [place, back, prize] : {std::tuple{L"Back_21_MG.xml", L"TPO_B21MGBack", L"B21Slippers"},
                                             {L"Back_23_MG.xml", L"TPO_B23MGBack", L"B23Caps"}})
    {
        ASSERT_TRUE(JumpTo(*Game, place));
        GetView()->RunAction(L"a_skip");
        Hand().Click(back);
        Game->Run(8);
        EXPECT_EQ(TempPlayer.GetPredmetCount(prize), 1) << place;
        EXPECT_EQ(GetView()->GetName(), Garden);
    }
}

}
