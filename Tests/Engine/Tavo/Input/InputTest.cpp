/*
 * Feeds mouse and keyboard objects by hand, without an engine or a window, and checks what they
 * report frame by frame; it also checks where the camera puts points of the scene. What is fed
 * waits in order until NextFrame, and the questions asked after that are about this one frame. So
 * each test feeds, calls NextFrame and then looks. The keyboard tests also use KeyPressed, which
 * is given no keyboard and still sees what was fed to the local one.
 */
#include "Tavo/Input/Camera.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gtest/gtest.h>

using kvtcore::CInputKeyboardWinPC;
using kvtcore::CInputMouseWinPC;

namespace {

// Bits of the phases 1, 2 and 4 of a button.
int PhasesOf(const CInputMouseWinPC& mouse, int button = 0)
{
    // 1 holds only in the frame of the press, 2 while the button is down and 4 in the frame of the
    // release. A frame with a press therefore gives 1 + 2.
    return (mouse.IsButton(button, 1) ? 1 : 0) + (mouse.IsButton(button, 2) ? 2 : 0) +
           (mouse.IsButton(button, 4) ? 4 : 0);
}

TEST(Mouse, QuickClicksTakeAFrameForEachPressAndRelease)
{
    CInputMouseWinPC mouse;
    mouse.FeedMove(10, 20, true);
    for (const bool down : {true, false, true, false})
    {
        mouse.Feed(0, down);
        mouse.FeedMove(down ? 30.f : 40.f, 20, true);
    }
    EXPECT_EQ(PhasesOf(mouse), 0); // what is fed waits for the next frame

    // Each frame takes one change of the button together with the place fed before it: press at
    // 10, release at 30, press at 40, release at 30. When no change is left, the last place, 40,
    // is taken.
    const struct
    {
        int Phases;
        float X; // where the pointer was when the button moved
    } frames[] = {{1 + 2, 10}, {4, 30}, {1 + 2, 40}, {4, 30}, {0, 40}};
    for (const auto& expected : frames)
    {
        mouse.NextFrame();
        EXPECT_EQ(PhasesOf(mouse), expected.Phases);
        EXPECT_EQ(mouse.GetPoint().x, expected.X);
    }
}

TEST(Mouse, DroppedReleaseMakesNoClickAndForgottenPressNoRelease)
{
    CInputMouseWinPC mouse;
    mouse.Feed(0, true);
    mouse.NextFrame();
    mouse.Feed(0, false);
    mouse.NextFrame();
    // Takes the release out of this frame, so whoever asks later sees no click.
    mouse.Drop(0, 4);
    EXPECT_EQ(PhasesOf(mouse), 0);

    mouse.Feed(0, true);
    mouse.NextFrame();
    // The press is forgotten while the button is still down. The release that follows has no press
    // to belong to and is not reported, but the next press counts again.
    mouse.Reset(0);
    mouse.Feed(0, false);
    mouse.NextFrame();
    EXPECT_EQ(PhasesOf(mouse), 0);
    mouse.Feed(0, true);
    mouse.NextFrame();
    EXPECT_EQ(PhasesOf(mouse), 1 + 2);
}

TEST(Mouse, DragLivesOutsideOfTheWindowAndEndsWithTheFocus)
{
    CInputMouseWinPC mouse;
    mouse.FeedMove(0, 0, true);
    mouse.NextFrame();
    EXPECT_TRUE(mouse.IsPointerActive()); // also while the button is up

    mouse.Feed(0, true);
    mouse.NextFrame();
    // The last argument says that the pointer is outside of the window. The held button keeps it
    // active all the same.
    mouse.FeedMove(5000, 0, false);
    mouse.NextFrame();
    EXPECT_TRUE(mouse.IsPointerActive());

    mouse.SetActive(false);
    mouse.NextFrame();
    EXPECT_FALSE(mouse.IsPointerActive());
    // Losing the focus ends the drag without a release, so nothing is dropped or clicked by it.
    EXPECT_EQ(PhasesOf(mouse), 0);
}

TEST(Mouse, FingerStaysAFingerUntilItsReleaseIsSeen)
{
    CInputMouseWinPC mouse;
    mouse.SetTouch(true);
    mouse.Feed(0, true);
    mouse.NextFrame();
    EXPECT_TRUE(mouse.IsTouch());
    EXPECT_EQ(mouse.GetTouchCount(), 1);
    // The finger is still down, so this has to wait. The frame with the release still counts as
    // touch, and only the one after it belongs to the mouse.
    mouse.SetTouch(false);
    mouse.NextFrame();
    EXPECT_TRUE(mouse.IsTouch());
    mouse.Feed(0, false);
    mouse.NextFrame();
    EXPECT_TRUE(mouse.IsTouch() && mouse.IsButton(0, 4));
    mouse.NextFrame();
    EXPECT_FALSE(mouse.IsTouch());
}

TEST(Mouse, WheelCountsForOneFrame)
{
    CInputMouseWinPC mouse;
    mouse.FeedWheel(1);
    mouse.FeedWheel(1);
    mouse.NextFrame();
    EXPECT_EQ(mouse.GetWheel(), 2);
    mouse.NextFrame();
    EXPECT_EQ(mouse.GetWheel(), 0);
}

TEST(Keyboard, WhoTakesEscapeKeepsThePauseMenuClosed)
{
    CInputKeyboardWinPC keyboard;
    keyboard.Feed(Key::Escape, true);
    keyboard.NextFrame();
    // Escape raises Menu as well. Asking for Menu first takes nothing away, but asking for Escape
    // uses up the press for both, so the second question about Menu gets no.
    EXPECT_TRUE(KeyPressed(Key::Menu));
    EXPECT_TRUE(KeyPressed(Key::Escape));
    EXPECT_FALSE(KeyPressed(Key::Menu));
    keyboard.NextFrame();
    EXPECT_FALSE(KeyPressed(Key::Escape)); // held, not pressed again
    EXPECT_TRUE(keyboard.IsKey(Key::Menu, 2));
}

TEST(Keyboard, KeepsTheOrderOfQuickKeysAndText)
{
    CInputKeyboardWinPC keyboard;
    keyboard.Feed('A', true);
    keyboard.FeedText(L"a");
    keyboard.Feed('A', false);
    keyboard.FeedText(L"b");
    keyboard.NextFrame();
    EXPECT_TRUE(keyboard.IsKey('A', 1) && keyboard.IsAnyKey());
    // Text waits in the same order as the keys. The release of A ends the first frame, so the b
    // that was typed after it comes with the second.
    EXPECT_EQ(keyboard.GetText(), L"a");
    keyboard.NextFrame();
    EXPECT_TRUE(keyboard.IsKey('A', 4) && !keyboard.IsAnyKey());
    EXPECT_EQ(keyboard.GetText(), L"b");

    keyboard.Feed('A', true);
    keyboard.NextFrame();
    keyboard.Reset();
    keyboard.NextFrame();
    // Reset forgets the held key without reporting a release.
    EXPECT_FALSE(keyboard.IsKey('A', 2) || keyboard.IsKey('A', 4));
}

TEST(Keyboard, UnknownCodesAreHarmless)
{
    CInputKeyboardWinPC keyboard;
    keyboard.Feed(-5, true);
    keyboard.Feed(100000, true);
    keyboard.NextFrame();
    // Codes below and beyond the known keys are ignored when fed and answered with no when asked
    // for.
    EXPECT_FALSE(keyboard.IsKey(-5, 1) || keyboard.IsKey(100000, 1) || keyboard.IsAnyKey());
}

// Where a point of the scene lands: -1 to 1 from left to right, from bottom to top, from near to far.
kvtmath::Vec3 Project(const kvtgame::CCamera& camera, const kvtmath::Vec3& point)
{
    const kvtmath::Mat4 m = camera.View * camera.Projection;
    // Points are rows multiplied from the left, so w comes from the fourth column. Transform gives
    // only x, y and z, and the perspective is right only after the division by w.
    const float w = point.x * m.m[3] + point.y * m.m[7] + point.z * m.m[11] + m.m[15];
    return kvtmath::Transform(point, m) / w;
}

TEST(Camera, ShowsXToTheRightZUpAndGreaterYNearer)
{
    kvtgame::CCamera camera;
    camera.Update();
    const kvtmath::Vec3 corner = Project(camera, {512, 0, 384});
    EXPECT_FLOAT_EQ(corner.x, 1);
    EXPECT_FLOAT_EQ(corner.y, 1);
    // Depth grows away from the viewer, so the greater y has to give the smaller z.
    EXPECT_LT(Project(camera, {0, 1000, 0}).z, Project(camera, {0, -99, 0}).z);
    EXPECT_GE(Project(camera, {0, 1000, 0}).z, -1);
    EXPECT_LE(Project(camera, {0, -99, 0}).z, 1);

    camera.Type = 1;
    camera.Near = 10;
    camera.Update();
    // At the near plane, 10 from the eye, 512 is the right edge. This point is 100 away, so it
    // lands at 10 / 100 = 0.1.
    EXPECT_NEAR(Project(camera, {512, 910, 384}).x, 0.1f, 1e-5f); // ten times as far as the near plane
    EXPECT_GT(Project(camera, {0, 0, 0}).z, Project(camera, {0, 910, 0}).z);
}

}
