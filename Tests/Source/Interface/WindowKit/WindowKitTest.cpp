/*
 * Tests the shared building blocks of windows: swinging and turning decorations, fades, the dimmed
 * screen, pop-up and sliding windows, paged grids and page turns. A fixture writes small forms and
 * decoration files into a test engine, and the tests load them, step frames of fixed length and
 * compare positions, angles and alpha with worked values. Two tests use the engine's files no
 * further than a point list or not at all, as they check plain arithmetic. Settings and the sound
 * recorder are global, so the test that changes them puts them back.
 */
#include "App/Source/BaseAppSettings.h"
#include "Engine/Tavo/TestEngine.h"
#include "Interface/WindowKit/OkWindow.h"
#include "Interface/WindowKit/PagedGrid.h"
#include "Interface/WindowKit/SlideNotice.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>

using kvtmath::Degree;

namespace {

// Makes Show callable from a test and sets the point from which the window grows towards the
// origin.
class CMessage : public COkWindow
{
public:
    CMessage() { Tween.from = {100, 0, 50}; }
    void Open() { Show(); }
};

class WindowKit : public testing::Test
{
protected:
    WindowKit()
    {
        Engine.Write(L"Data\\Interface\\BaseWindowAnimation.xml", R"(<BaseWindowAnimation>
            <Element Type="Feather" Name="Feather" Direction="-1" ZeroPower="1"/>
            <Element Type="feather" Name="Still"/>
            <Element Type="Feather" Name="OfAnotherWindow"/>
            <Element Type="Gear" Name="Gear" Speed="2"/></BaseWindowAnimation>)");
        Engine.Write(L"Data\\Interface\\I_Game_panel.KVTM",
                     R"(<Models><Model Name="S_ScreenAlpha" Color="#FF000000" Width="1366" Height="900"/></Models>)");
        Engine.Write(L"Window.xml", R"(<Form><Window>
            <Element Type="Background" Name="Feather" Width="10" Height="60"/>
            <Element Type="Background" Name="Still" Width="10" Height="60"/>
            <Element Type="Background" Name="Gear" Width="60" Height="60"/>
            <Element Type="Button" Name="BOk" PosZ="-100" Width="100" Height="40"/></Window></Form>)");
    }

    // Angles are kept in radians; dividing by Degree gives degrees.
    template <class W> float AngleOf(const W& window, const wchar_t* name)
    {
        return window.GetChild(name)->GetAngleAxisY() / Degree;
    }

    CTestEngine Engine{L"WindowKit"};
};

TEST_F(WindowKit, FeathersAreDrivenAgainstTheirLimitAndSettleAfterwards)
{
    CBaseWindowAnimation window;
    ASSERT_GE(window.Load(L"Window.xml", 9), 0);
    window.SetDecorPhase(CBaseWindowAnimation::DecorOpens);
    Engine.Run(3, [&] { window.Update(CTestEngine::FrameTime, Engine.Cursor()); });
    // Direction is -1, so the limit of 25 degrees is reached on the negative side.
    EXPECT_NEAR(AngleOf(window, L"Feather"), -25, 0.01f);
    EXPECT_EQ(AngleOf(window, L"Still"), 0);

    window.SetDecorPhase(CBaseWindowAnimation::DecorOpened);
    // The largest angle is tracked because the end value alone couldn't tell a swing from a slow
    // return: starting at -25, the feather has to pass above 0 before it settles.
    float highest = 0;
    Engine.Run(20, [&] {
        window.Update(CTestEngine::FrameTime, Engine.Cursor());
        highest = std::max(highest, AngleOf(window, L"Feather"));
    });
    EXPECT_GT(highest, 0); // swings through
    EXPECT_NEAR(AngleOf(window, L"Feather"), 0, 0.5f);
}

TEST_F(WindowKit, WithoutTheFileOfDecorationsTheFormsOwnResultIsReported)
{
    Engine.Write(L"Data\\Interface\\BaseWindowAnimation.xml", "");
    CBaseWindowAnimation window;
    // A plain form loading the same file gives the expected result, so a missing decoration file
    // doesn't alter what the caller sees.
    EXPECT_EQ(window.Load(L"Window.xml", 9), kvtgame::CGUIForm().Load(L"Window.xml", 9));
    EXPECT_LT(window.Load(L"Missing.xml", 9), 0);
    Engine.Log().Clear();
}

// Alpha changes by 3 a second, so 0.1 seconds give 0.3 on the way in and 0.7 on the way out. It
// reaches its end after a third of a second, yet Step still returns false at 0.4 and reports the
// finish at 0.7.
TEST_F(WindowKit, AFadingWindowIsWholeHalfwayInAndGoneHalfwayOut)
{
    CBaseWindowAnimation window;
    ASSERT_GE(window.Load(L"Window.xml", 9), 0);
    WindowFade fade;
    for (const bool opens : {true, false})
    {
        opens ? fade.Open(window) : fade.Close(window);
        EXPECT_FALSE(fade.Step(window, 0.1f));
        EXPECT_NEAR(window.GetAlpha(), opens ? 0.3f : 0.7f, 0.001f);
        EXPECT_FALSE(fade.Step(window, 0.3f));
        EXPECT_EQ(window.GetAlpha(), opens ? 1 : 0);
        EXPECT_TRUE(fade.Step(window, 0.3f));
        EXPECT_FALSE(fade.Running());
    }
}

TEST_F(WindowKit, GearsRunDownByThemselvesAndStopWhenTheWindowCloses)
{
    CBaseWindowAnimation window;
    ASSERT_GE(window.Load(L"Window.xml", 9), 0);
    const CTestEngine::Frame frame = [&] { window.Update(CTestEngine::FrameTime, nullptr); };

    window.SetDecorPhase(CBaseWindowAnimation::DecorOpens);
    Engine.Run(3, frame);
    const float rest = AngleOf(window, L"Gear");
    // Slowing by 0.7 a second, the gear stops after 2 / 0.7 = 2.86 seconds, within the three that
    // were run. Its mean speed is 1, so it turns about 2.86 radians.
    EXPECT_NEAR(rest * Degree, 2 * 0.5f / 0.35f, 0.1f); // slows evenly from 2 radians a second
    Engine.Run(1, frame);
    EXPECT_EQ(AngleOf(window, L"Gear"), rest);

    // Opening again gives the gear new speed. Half a second later it would still be turning, so an
    // unchanged angle after DecorCloses shows that closing stops it at once.
    window.SetDecorPhase(CBaseWindowAnimation::DecorOpens);
    Engine.Run(0.5f, frame);
    const float turned = AngleOf(window, L"Gear");
    EXPECT_GT(turned, rest);
    window.SetDecorPhase(CBaseWindowAnimation::DecorCloses);
    Engine.Run(0.5f, frame);
    EXPECT_EQ(AngleOf(window, L"Gear"), turned);
}

TEST_F(WindowKit, TheScreenIsDimmedWithTheWindowOrWithoutIt)
{
    CBaseWindowAnimation window;
    ASSERT_GE(window.Load(L"Window.xml", 9), 0);
    // Gives the alpha of the dimmer if it is the first thing drawn, otherwise -1. The later check
    // for at most 0 therefore accepts both a dimmer left out and one drawn fully transparent.
    const auto dimmer = [&] {
        const std::vector<kvtcore::SDraw> draws = GetDraws([&] { window.Render(); });
        return draws.empty() || draws.front().Model != L"S_ScreenAlpha" ? -1 : draws.front().Alpha;
    };
    EXPECT_FLOAT_EQ(dimmer(), 0.7f);
    window.SetAlpha(0.5f);
    // The dimmer follows the window: 0.7 * 0.5 = 0.35.
    EXPECT_FLOAT_EQ(dimmer(), 0.35f);
    window.SetAlphaWithDimmer(1, 0);
    EXPECT_LE(dimmer(), 0);
    EXPECT_EQ(window.GetAlpha(), 1);
}

TEST_F(WindowKit, AWindowTakesClicksOnlyWhileItStandsStill)
{
    CMessage window;
    ASSERT_GE(window.Load(L"Window.xml", 9), 0);
    EXPECT_FALSE(window.GetVisible());
    const CTestEngine::Frame frame = [&] { window.Update(CTestEngine::FrameTime, Engine.Cursor()); };

    window.Open();
    EXPECT_EQ(window.GetPosition3D(), (kvtmath::Vec3{100, 0, 50}));
    EXPECT_FLOAT_EQ(window.GetScale().x, 0.2f);
    EXPECT_EQ(window.GetAlpha(), 0);
    // The button lies at z -100. Had this click counted, the window would be closing instead of
    // standing whole at 0.62 seconds.
    Engine.Click({0, 0, -100}, frame); // while it grows
    Engine.Run(0.62f, frame);
    EXPECT_EQ(window.GetPosition3D(), kvtmath::Vec3{});
    EXPECT_EQ(window.GetScale().x, 1);
    EXPECT_EQ(window.GetAlpha(), 1);

    Engine.Click({0, 0, -100}, frame);
    Engine.Run(0.3f, frame);
    EXPECT_TRUE(window.GetVisible());
    // Reopening must win over the closing under way, leaving the window whole again 0.65 seconds
    // later.
    window.Open(); // while it closes
    Engine.Run(0.65f, frame);
    EXPECT_EQ(window.GetAlpha(), 1);

    Engine.Click({0, 0, -100}, frame);
    Engine.Run(0.5f, frame);
    EXPECT_FALSE(window.GetVisible());
}

class CNotice : public CSlideNotice
{
public:
    CNotice() : CSlideNotice(1, {L"Ping", L"Open"}, L"Close") {}
    // The parts are registered after the base class has loaded the form, and Layout comes last so
    // that it covers them. "Missing" has no element in the form and must do no harm.
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override
    {
        const int32_t result = CSlideNotice::LoadProperty(form, flags);
        AddObject(L"Window");
        AddObject(L"Missing");
        AddLabel(L"Text", L"t_text");
        Layout();
        return result;
    }
};

TEST_F(WindowKit, ANoticeSlidesInFromItsEdgeAndLeavesByItselfOrByAClick)
{
    Engine.Write(L"Notice.xml", R"(<Form><Window>
        <Element Type="Background" Name="Window" PosX="412" PosZ="334" Width="200" Height="100"/>
        <Element Type="Label" Name="Text" PosX="400" PosZ="334"/></Window></Form>)");
    BaseAppSettings.InterfaceOffsetX = 171;
    BaseAppSettings.InterfaceOffsetY = 66;
    std::vector<std::wstring> sounds;
    // The recorder keeps a pointer to this local list, so it is detached before the test ends.
    CGlobalGameSoundSystemGetInstance()->Record(&sounds);
    CNotice notice;
    ASSERT_GE(notice.Load(L"Notice.xml", 9), 0);
    const CTestEngine::Frame frame = [&] { notice.Update(CTestEngine::FrameTime, Engine.Cursor()); };
    const auto place = [&] { return notice.GetChild(L"Window")->GetPosition3D(); };

    notice.Start();
    // The notice starts one window width, 200, to the right of its place: 412 + 171 + 200 = 783.
    // The offsets for the larger view apply to both ends of the slide.
    EXPECT_EQ(place(), (kvtmath::Vec3{412 + 171 + 200, 0, 334 + 66}));
    Engine.Run(1.1f, frame);
    EXPECT_EQ(place(), (kvtmath::Vec3{412 + 171, 0, 334 + 66}));
    EXPECT_EQ(notice.GetChild(L"Text")->GetPosition3D().x, 400 + 171);
    EXPECT_EQ(sounds, (std::vector<std::wstring>{L"Ping", L"Open"}));
    Engine.Run(4, frame);
    EXPECT_FALSE(notice.GetVisible());

    notice.Start();
    Engine.Run(1.1f, frame);
    Engine.Click(place(), frame);
    Engine.Run(1.3f, frame);
    EXPECT_FALSE(notice.GetVisible());
    // Two showings with three sounds each, two on arrival and one on leaving, whether it left by
    // itself or by the click.
    EXPECT_EQ(sounds.size(), 6u);

    CGlobalGameSoundSystemGetInstance()->Record(nullptr);
    BaseAppSettings = {};
}

// The list holds eight points, so a page has eight entries and the count rounds up: 21 entries
// need three pages. Even an empty grid has one page.
TEST_F(WindowKit, AGridHasAsManyPagesAsItsEntriesNeed)
{
    Engine.Write(L"Grid.KVTP",
                 R"(<Points><Set Name="P" List="0 0 0 1 0 0 2 0 0 3 0 0 4 0 0 5 0 0 6 0 0 7 0 0"/></Points>)");
    PagedGrid grid;
    EXPECT_EQ(grid.GetPageCount(), 1); // nothing to divide by
    EXPECT_EQ(grid.GetEntry(0), -1);
    ASSERT_TRUE(grid.Load(L"Grid.KVTP", L"P"));
    struct
    {
        int Entries, Pages;
    } const cases[] = {{0, 1}, {8, 1}, {16, 2}, {21, 3}};
    for (const auto& c : cases)
    {
        grid.SetCount(c.Entries);
        EXPECT_EQ(grid.GetPageCount(), c.Pages) << c.Entries;
    }
    // With wrapping on, a step back from page 0 leads to the last page, 2. Its slot 4 is entry 2 *
    // 8 + 4 = 20, the last of 21, so slot 5 is empty and gives -1.
    grid.Turn(-1, true);
    EXPECT_EQ(grid.GetPage(), 2);
    EXPECT_EQ(grid.GetEntry(4), 20);
    EXPECT_EQ(grid.GetEntry(5), -1);
    grid.Turn(1, false);
    EXPECT_EQ(grid.GetPage(), 2);
    grid.Turn(1, true);
    EXPECT_EQ(grid.GetPage(), 0);
    // Entry 9 is on page 9 / 8 = 1, in slot 1.
    grid.ShowEntry(9);
    EXPECT_EQ(grid.GetEntry(1), 9);
}

// Step holds the turn still to be made. Update fades the old page out, changes Page and clears
// Step in the same frame, and returns true for that frame alone, so adding up the results counts
// the changes.
TEST(WindowTools, APageFadesOutBeforeTheNextOneComes)
{
    PageTurn turn;
    turn.Step = -1;
    turn.Page = 5;
    int shown = 0, frames = 0;
    for (; turn.Step != 0; frames++)
    {
        EXPECT_EQ(turn.Page, 5);
        shown += turn.Update(0.016f);
    }
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(turn.Page, 4);
    // Each frame takes 0.016 * 18 = 0.288 off the fade, so three frames leave 0.136 and the fourth
    // reaches 0.
    EXPECT_EQ(frames, 4); // 18 pages a second
    EXPECT_EQ(turn.Fade, 0);
    // A whole second would overshoot many times over, so the fade has to stop at 1.
    turn.Update(1);
    EXPECT_EQ(turn.Fade, 1);
}

}
