/*
 * Drives PanZoom with a simulated pointer, wheel and touch screen, and checks its scale, its pan
 * and whether a press still counts as a click. The fixture steps the view once per engine frame
 * and gathers clicks in Clicked. The touch test sends SDL events through a real window, so it also
 * covers the way from the finger to the view.
 */
#include "Helpers/source/PanZoom.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/Window.h"

#include <SDL.h>

#include <gtest/gtest.h>

using kvtmath::Vec3;

namespace {

class PanZooms : public testing::Test
{
protected:
    // The view steps before the button is asked, so Clicked tells what is left of a press once the
    // view has dealt with it.
    void Step()
    {
        View.Step(Engine.Cursor(), true);
        Clicked |= CGlobalMouseGetInstance2()->IsButton(0, 4);
    }
    void Wheel(float notches)
    {
        CGlobalMouseGetInstance2()->FeedWheel(notches);
        Engine.Step();
        Step();
    }
    // Handed to Move, Press and Release to step the view along with the engine. Without it they
    // leave the view alone, as the last test needs.
    CTestEngine::Frame Frame = [this] { Step(); };

    CTestEngine Engine{L"PanZoom"};
    PanZoom View;
    bool Clicked = false;
};

}

TEST_F(PanZooms, WheelZoomsAboutThePointer)
{
    Engine.Move({100, 0, -50}, Frame);
    Wheel(1);
    EXPECT_FLOAT_EQ(View.Scale, 1.2f);
    // The view was not yet moved or scaled, so the point under the pointer must be mapped onto
    // itself.
    const Vec3 before = Transform({100, 0, -50}, View.GetMatrix());
    EXPECT_NEAR(before.x, 100, 1e-3);

    Engine.Move({-200, 0, 20}, Frame);
    // The place in the picture that lies under the pointer now; after zooming it must still be
    // there.
    const Vec3 under = Transform({-200, 0, 20}, kvtmath::InverseMatrix4x4(View.GetMatrix()));
    Wheel(9);
    // Ten notches of 1.2 would make about 6.2, so the scale is held at its upper limit.
    EXPECT_EQ(View.Scale, 2);
    const Vec3 after = Transform(under, View.GetMatrix());
    EXPECT_NEAR(after.x, -200, 1e-3);
    EXPECT_NEAR(after.z, 20, 1e-3);
}

TEST_F(PanZooms, ADragMovesThePictureAndDoesNotClick)
{
    Engine.Move({0, 0, 0}, Frame);
    Engine.Press(Frame);
    Engine.Move({30, 0, 0}, Frame);
    Engine.Release(Frame);
    EXPECT_EQ(View.Pan, (Vec3{30, 0, 0}));
    EXPECT_TRUE(Clicked); // a hand is never quite still

    Clicked = false;
    Engine.Press(Frame);
    Engine.Move({30, 0, -50}, Frame);
    Engine.Release(Frame);
    // The second drag adds (0, 0, -50) to the pan of 30 left by the first. A way of 30 still
    // clicked and one of 50 does not, so the tolerance lies between them.
    EXPECT_EQ(View.Pan, (Vec3{30, 0, -50}));
    EXPECT_FALSE(Clicked);
}

// As the window tells of a touch screen: the first finger is a mouse too, and the pinch comes with its middle.
TEST_F(PanZooms, TwoFingersZoomAboutTheirMiddleAndDragNothing)
{
    kvtcore::CWindow window;
    ASSERT_EQ(window.Open(L"Fingers", {}), 0);
    const auto happen = [&](SDL_Event event) {
        SDL_PushEvent(&event);
        window.PumpEvents();
        Engine.Step();
        Step();
    };
    const auto first = [](Uint32 type, int x) {
        SDL_Event event{.type = type};
        (type == SDL_MOUSEMOTION ? event.motion.which : event.button.which) = SDL_TOUCH_MOUSEID;
        (type == SDL_MOUSEMOTION ? event.motion.x : event.button.x) = 512 + x;
        (type == SDL_MOUSEMOTION ? event.motion.y : event.button.y) = 384;
        // Button and motion events share memory in the union, so for a motion this zero falls on
        // its button state.
        event.button.button = type == SDL_MOUSEMOTION ? 0 : SDL_BUTTON_LEFT;
        return event;
    };
    SDL_WarpMouseInWindow(window.Get(), 512 + 100, 384);
    happen(first(SDL_MOUSEBUTTONDOWN, 100));
    happen({.type = SDL_FINGERDOWN});
    happen({.type = SDL_FINGERDOWN});
    happen({.mgesture = {.type = SDL_MULTIGESTURE, .dDist = 0.1f, .x = 0.5f, .y = 0.5f, .numFingers = 2}});
    EXPECT_FLOAT_EQ(View.Scale, 1.4f);
    happen({.type = SDL_FINGERUP});
    EXPECT_EQ(View.Pan, Vec3{}) << "The pointer has only gone to the middle and back";
    // The finger that stays drags on from 100, where it was before the pinch: 120 - 100 = 20.
    happen(first(SDL_MOUSEMOTION, 120));
    EXPECT_EQ(View.Pan, (Vec3{20, 0, 0}));
    happen(first(SDL_MOUSEBUTTONUP, 120));
    // A way of 20 alone would still click, as 30 did above; it is the pinch that takes the click
    // away.
    EXPECT_FALSE(Clicked);
}

TEST_F(PanZooms, NothingMovesWithoutAPointer)
{
    EXPECT_FALSE(View.Step(nullptr, true));
    Engine.Press();
    View.Step(Engine.Cursor(), false);
    Engine.Move({99, 0, 0});
    EXPECT_FALSE(View.Step(Engine.Cursor(), false));
    EXPECT_EQ(View.Pan, Vec3{});
}
