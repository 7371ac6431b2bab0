/*
 * Plays the built game with a guide written for the tests, goes through the pause menu to the
 * guide window, presses its widgets by name and reads back the page label, the texts and what is
 * visible. SetUp leaves each test with the window open and at rest. While the guide is closed, the
 * page last read stays in TempPlayer.GuidePage, and opening it again starts from there.
 */
#include "Interface/Windows/GuideWnd.h"

#include "Benches/MenuBench.h"
#include "Interface/Menus/EscMenu.h"
#include "Tavo/Sound/GameSoundSystem.h"

namespace {

// The built game with a guide of five pages: the third has no text, the second a picture, the fourth five.
class Guide : public CMenuBench
{
protected:
    void SetUp() override
    {
        // Pages 3 and 5 name t_none, which the texts below lack, so turning skips them. Page 2
        // names no key, but there is a text under the key 2, its ID.
        Data.Write("DataCE/Interface/FullGuidePage.xml", R"(<Form><Component>
            <Chapter1/><Page ID="1" Text="t_one"/><Page ID="2" scr1="7"/><!--Chapter2--><Page ID="3" Text="t_none"/>
            <Page ID="4" Text="t_one" scr1="7" scr2="7" scr3="7" scr4="7" scr5="7"/>
            <Chapter3/><Page ID="5" Text="t_none"/></Component></Form>)");
        Data.Write("Data/Localisation/en/TestGuide.xml", R"(<Texts><Section Name="k_guide">
            <Text Key="t_one">Knock.\n\nWait.</Text><Text Key="2">Enter.</Text></Section></Texts>)");
        Restart(Data.Get());
        BecomePlayer(L"Anna");
        PlayAndPause();
        OpenFromPause();
    }
    void OpenFromPause()
    {
        Press(g_pEscMenu, L"BStrategy");
        ASSERT_TRUE(Until([] { return g_pGuideWnd->GetVisible() && !g_pGuideWnd->IsMoving(); }));
    }
    void Use(const wchar_t* widget) { Press(g_pGuideWnd, widget); }
    static std::wstring Page() { return GetText(g_pGuideWnd, L"Guide_LPage"); }
    // The strict comparisons let neighbours touch: 0 to 10 beside 10 to 20 is no overlap. A
    // picture with an area also meets itself, so only a count of 2 or more means another one.
    static bool DoPicturesOverlap()
    {
        std::vector<kvtmath::Rect2> shown;
        for (int i = 1; i <= CGuidePages::MostShots; ++i)
        {
            if (const auto& mount = Part(kvt::Format(L"Guide_LSmallPic%d", i).c_str()); mount.GetVisible())
            {
                shown.push_back(mount.GetRectRender());
            }
        }
        return std::ranges::any_of(shown, [&](const kvtmath::Rect2& a) {
            return std::ranges::count_if(shown, [&](const kvtmath::Rect2& b) {
                       return a.x1 < b.x2 && b.x1 < a.x2 && a.y1 < b.y2 && b.y1 < a.y2;
                   }) > 1; // each with itself
        });
    }
    static kvtgame::CGUIBaseObject& Part(const wchar_t* name) { return *g_pGuideWnd->GetChild(name); }

    CAlteredGame Data;
};

}

TEST_F(Guide, TurnsOverWrittenPagesAndOpensAgainWhereSheRead)
{
    EXPECT_FALSE(Part(L"Guide_BtChapter2").GetEnable());
    Use(L"Guide_BtChapter0");
    EXPECT_EQ(GetText(g_pGuideWnd, L"Guide_LGuideText"), L"•\u00A0Knock.\n•\u00A0Wait.");
    // Page 1 has nothing before it, so turning back stays there. Forward from 2 skips 3, and
    // forward from 4 finds only the unwritten 5 and stays. The contents show no page number.
    const std::pair<const wchar_t*, const wchar_t*> moves[] = {
        {L"Guide_BtPrevImg", L"1"}, {L"Guide_BtNextImg", L"2"}, {L"Guide_BtNextImg", L"4"},
        {L"Guide_BtNextImg", L"4"}, {L"Guide_BtPrevImg", L"2"}, {L"Guide_BtOpenContent", L""},
        {L"Guide_BtChapter1", L"4"}};
    for (const auto& [button, page] : moves)
    {
        Use(button);
        EXPECT_EQ(Page(), page) << button;
    }
    EXPECT_TRUE(Part(L"Guide_LGuideTextSmall").GetVisible());
    EXPECT_TRUE(Part(L"Guide_LSmallPic5").GetVisible());
    EXPECT_FALSE(Part(L"Guide_LSmallPic6").GetVisible());
    EXPECT_FALSE(DoPicturesOverlap());

    // The page is swapped while the window is closed, and 4 must have been stored by then. 99 is
    // beyond the five pages, so the label stays empty, as in the contents.
    for (const auto& [saved, page] : {std::pair{4, L"4"}, {99, L""}})
    {
        Use(L"Guide_BtMenu");
        ASSERT_TRUE(Until([] { return !g_pGuideWnd->GetVisible() && !g_pEscMenu->IsMoving(); }));
        EXPECT_EQ(std::exchange(TempPlayer.GuidePage, saved), 4);
        OpenFromPause();
        EXPECT_EQ(Page(), page);
    }
}

TEST_F(Guide, AnEnlargedPictureTakesTheNextClickAndNeverOutlastsItsPage)
{
    Use(L"Guide_BtChapter0");
    Use(L"Guide_BtNextImg");
    Use(L"Guide_LSmallPic1");
    Wait(0.5f);
    EXPECT_EQ(Part(L"Guide_BkgBlackModel").GetAlpha(), 1);
    // The click only puts the enlarged picture away; the page stays at 2.
    Use(L"Guide_BtPrevImg");
    Wait(0.5f);
    EXPECT_EQ(Page(), L"2");
    EXPECT_FALSE(Part(L"Guide_LCloseBigPic").GetVisible());

    Use(L"Guide_LSmallPic1");
    Wait(0.5f);
    Game->Key(Key::Escape);
    Wait(1);
    EXPECT_TRUE(g_pGuideWnd->GetVisible());
    EXPECT_FALSE(Part(L"Guide_LCloseBigPic").GetVisible());

    Use(L"Guide_LSmallPic1");
    // Opening again without a wait must drop the enlarged picture, or it would take the next click
    // and the page would stay at 2.
    g_pGuideWnd->Open();
    Wait(1);
    Use(L"Guide_BtPrevImg");
    EXPECT_EQ(Page(), L"1");
}

TEST_F(Guide, ComesSilently)
{
    std::vector<std::wstring> sounds;
    CGlobalGameSoundSystemGetInstance()->Record(&sounds);
    g_pGuideWnd->Open();
    // Recording ends before the vector it writes to goes out of scope.
    CGlobalGameSoundSystemGetInstance()->Record(nullptr);
    EXPECT_THAT(sounds, testing::IsEmpty());
}
