/*
 * Checks what an episode makes of a player who has been through it, or through part of it, before.
 * The finds must be set before Play, because the yard's start list opens their zones at once:
 * those already owned come out as done, the others as active. The second test ends one episode,
 * enters it again and ends it once more, and expects both endings in the count.
 */
#include "Benches/EpisodBench.h"

using SecondGame = EpisodBench;

// Their models stay hidden, so the player would be hinted at nothing, and count them twice.
TEST_F(SecondGame, DoesNotOfferWhatWasCollectedInTheFirst)
{
    TempPlayer.FoundMorphs = {L"Teapot"};
    TempPlayer.FoundCollectionItems = {L"Kite"};
    Slot().BonusParts = {L"p001"};
    Play({.Yard = R"(<Action Name="a_back_start">
        <Open Type="Sadanie_simple" par1="morph" par2="Teapot"/>
        <Open Type="Sadanie_simple" par1="collection" par2="Kite"/>
        <Open Type="Sadanie_simple" par1="collection" par2="Glove"/>
        <Open Type="Sadanie_simple" par1="find" par2="p001"/>
        <Open Type="Sadanie_simple" par1="find" par2="p002"/></Action>)"});
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"morph", L"Teapot"), ZoneDone);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"collection", L"Kite"), ZoneDone);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"collection", L"Glove"), ZoneActive);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"p001"), ZoneDone);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"p002"), ZoneActive);
}

TEST_F(SecondGame, CountsAsFinishedTwice)
{
    Play({.Episode = R"(<Action Name="end"><Run Type="End"/></Action>)"});
    Do(L"end", 3);
    Enter();
    Do(L"end", 3);
    EXPECT_EQ(Slot().FinishCount, 2);
}
