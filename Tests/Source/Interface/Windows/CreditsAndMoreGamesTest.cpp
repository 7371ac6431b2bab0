/*
 * Plays the credits and the card carousel as a player would: it opens them from the menus, clicks,
 * drags and presses Esc, then looks at what is drawn, enabled or visible. Tests on other content
 * first alter the data, restart the game with it and open the window after that. The carousel's
 * fixture turns raw mouse input into drags, lets each one settle and tells from scale and opacity
 * which card is in front.
 */
#include "Benches/MenuBench.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Windows/CreditsMenu.h"
#include "Interface/Windows/MoreGames.h"
#include "Tavo/Input/InputMouseWinPC.h"

using kvtmath::Vec3;
using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

constexpr const char* CreditsForm = "Data/Interface/CreditsMenu.xml";
constexpr const char* CardsForm = "Data/Interface/MoreGames.xml";

using Credits = CMenuBenchWithAnna;

struct MoreGames : CMenuBench
{
    static constexpr Vec3 RightCard{375, 0, 50}, RightPile{495, 0, 150}, RightArrow{166, 0, -290};

    void Open() { Press(g_pMainMenu, L"B_moregames"); }
    // Feeds one press at the start and one release at the end, with a frame after each so that the
    // game sees both. With two equal points it is a plain click.
    void Drag(const Vec3& from, const Vec3& to)
    {
        for (const bool down : {true, false})
        {
            Game->Move(down ? from : to);
            CGlobalMouseGetInstance2()->Feed(0, down);
            Game->Step();
        }
        Settle();
    }
    // Scale and opacity must be exactly 1, so a card that is still growing or fading in does not
    // count. Call it once the turn has settled.
    static int GetCardInCentre() // from 1; 0: none
    {
        for (int card = 1; card <= 5; ++card)
        {
            const std::wstring number = std::to_wstring(card);
            if (g_pMoreGames->GetChild(L"BPage" + number)->GetScale().x == 1 &&
                g_pMoreGames->GetChild(L"ActivPoint" + number)->GetAlpha() == 1)
            {
                return card;
            }
        }
        return 0;
    }
};

}

TEST_F(Credits, TurnRoundInBothDirectionsAndLeadBackToWhereTheyWereOpened)
{
    Press(g_pMainMenu, L"B_credits");
    EXPECT_THAT(Drawn(), AllOf(Contains(L"S_Logo"), Contains(L"S_Line"), Not(Contains(L"Who was there"))));
    Press(g_pCreditsMenu, L"BLeft");
    EXPECT_THAT(Drawn(), AllOf(Contains(L"Borrowed for the making"), Not(Contains(L"S_Logo"))));
    // Two steps from the last page: the first wraps to the opening page, the second reaches the
    // one after it.
    Press(g_pCreditsMenu, L"BRight", 2);
    EXPECT_THAT(Drawn(), Contains(L"Who was there"));
    Escape();
    ASSERT_TRUE(Reaches(GameState::MainMenu));

    PlayAndPause();
    Press(g_pEscMenu, L"BOptions");
    Press(g_pOptionsMenu, L"BCredits");
    ASSERT_TRUE(Reaches(GameState::Credits));
    EXPECT_THAT(Drawn(), Contains(L"S_Logo")) << "They begin at their first page";
    Press(g_pCreditsMenu, L"BOk");
    EXPECT_TRUE(Reaches(GameState::PauseMenu));
}

TEST_F(Credits, LeaveOutOtherLanguagesAndTheEntryThatAPublisherReplaces)
{
    const CAlteredGame data;
    data.Write("Data/XML/PublisherCredits.xml", "<Credits/>");
    data.Replace(CreditsForm, "<Page><Language>\n", "<Page><Language Value='de'>");
    // The call above has already changed its match, so the same search now lands on another page.
    // One is for 'de', the other for 'EN' in capitals.
    data.Replace(CreditsForm, "<Page><Language>\n", "<Page><Language Value='EN'>");
    Restart(data.Get());
    Press(g_pMainMenu, L"B_credits");
    EXPECT_THAT(Drawn(), AllOf(Contains(L"S_Logo"), Not(Contains(HasSubstr(L"were made for this game")))));
    Press(g_pCreditsMenu, L"BRight");
    // The page turned to must survive a reload of the texts, so it is read only afterwards.
    g_pCreditsMenu->ReLoadTexts();
    EXPECT_THAT(Drawn(), Contains(L"Borrowed, with thanks"));
}

TEST_F(Credits, WithoutPagesAreAnEmptySheet)
{
    const CAlteredGame data;
    // Puts an empty list in front of the full one.
    data.Replace(CreditsForm, "<Pages>", "<Pages/><Pages>");
    Restart(data.Get());
    Press(g_pMainMenu, L"B_credits");
    Press(g_pCreditsMenu, L"BLeft");
    EXPECT_THAT(Drawn(), AllOf(Contains(L"Credits"), Not(Contains(L"S_Logo"))));
}

TEST_F(MoreGames, ArrowsDragsAndClicksTurnTheCardsAsFarAsTheyGo)
{
    Open();
    EXPECT_FALSE(g_pMoreGames->GetChild(L"BLeft")->GetEnable());
    Drag({}, {60, 0, 0});
    EXPECT_EQ(1, GetCardInCentre());
    // Four units are still a click and leave card 1 in place; the seven below turn to card 2.
    Drag({}, {-4, 0, 0});
    EXPECT_EQ(1, GetCardInCentre()) << "That was a click";
    Drag({}, {-7, 0, 0});
    EXPECT_EQ(2, GetCardInCentre());
    // A click on the outer pile skips a card, from 2 to 4.
    Drag(RightPile, RightPile);
    EXPECT_EQ(4, GetCardInCentre());
    Press(g_pMoreGames, L"BRight", 2);
    EXPECT_EQ(5, GetCardInCentre());
    EXPECT_FALSE(g_pMoreGames->GetChild(L"BRight")->GetEnable());

    Drag(Vec3{}, RightArrow);
    EXPECT_EQ(4, GetCardInCentre());
    Escape();
    EXPECT_FALSE(g_pMoreGames->GetVisible()) << "A drag that ends over a button is over too";
}

TEST_F(MoreGames, ClosedWhileTheyTurnTheyOpenAtTheFirstCardAndStayThere)
{
    Open();
    Game->Click(RightPile);
    Wait(0.2f);
    Game->Key(Key::Escape);
    ASSERT_TRUE(g_pMoreGames->IsMoving());
    // The close button is clicked while the window still reports movement, so the turn has no
    // chance to finish first.
    Game->Click(g_pMoreGames, L"BClose");
    ASSERT_TRUE(Until([] { return !g_pMoreGames->GetVisible(); }));
    Open();
    EXPECT_EQ(1, GetCardInCentre());
}

TEST_F(MoreGames, OnlyTheCardInTheCentreFollowsItsLinkAndOnlyIntoTheWeb)
{
    const CAlteredGame data;
    // Card 2 gets a link that is no web address; 6 and 0 lie outside the five cards.
    data.Replace("Data/Localisation/en/MoreGamesURL.xml", "<URL/>",
                 "<URL><Link Button='2' String='/'/><Link Button='6' String='/'/><Link Button='0' String='/'/></URL>");
    Restart(data.Get());
    Open();
    // From the side, the click merely brings card 2 to the centre. The next click, in the centre,
    // follows its link, and the log shows the refusal.
    Drag(RightCard, RightCard);
    EXPECT_FALSE(Game->Log().Contains(L"Refused to open /"));
    Drag({}, {});
    EXPECT_TRUE(Game->Log().Contains(L"Refused to open /"));
}

TEST_F(MoreGames, AnyDescriptionOfTheCarouselIsSafe)
{
    const struct
    {
        const char* Component;
        // The card expected after one drag to the left. With a count of 1 or -3 there is no second
        // card to turn to, so it stays 1.
        int AfterATurn;
    } cases[] = {{"<Page Default='1' Count='1'/>", 1},
                 {"<Page Default='1' Count='-3'/>", 1},
                 {"<Page Default='1' Count='2000000000'/>", 2},
                 {"<Page Button='BPage1' ActivPointName='ActivPoint1' Place='1'/><Page Place='99' Render='-7'/>"
                  "<Page Button='BPage2' ActivPointName='ActivPoint2' Place='2'/><RenderList Number='40'/>"
                  "<Place ScaleX='.5' PosX='-300'/><Place Active='1'/><Place ScaleX='.5' PosX='300'/>",
                  2}};
    for (const auto& [component, afterATurn] : cases)
    {
        const CAlteredGame data;
        data.Replace(CardsForm, R"(<Page Default="1" Count="5"/>)", component);
        Restart(data.Get());
        Open();
        Drag({}, {-60, 0, 0});
        EXPECT_EQ(afterATurn, GetCardInCentre()) << component;
        EXPECT_THAT(Drawn(), Contains(HasSubstr(L"B_Card" + std::to_wstring(afterATurn)))) << component;
    }
}
