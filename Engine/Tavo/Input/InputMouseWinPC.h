#pragma once

#include "Tavo/Core/Service.h"
#include "Tavo/Math/Math.h"

#include <array>
#include <deque>

namespace kvtcore {

// The pointer, mouse or finger, as one frame sees it. The window, the automatic play mode and tests feed it; what was
// fed becomes the state of the next frame, so all questions of one frame get the same answer.
class CInputMouseWinPC : public kvt::CService<CInputMouseWinPC>
{
public:
    void Feed(int button, bool down);             // 0 left, 1 right
    void FeedMove(float x, float z, bool inside); // units from the centre of the view, z up
    void FeedWheel(float notches);
    void FeedFinger(bool down);  // each one on the screen, also the one that is the pointer
    void FeedPinch(float away);  // by which fingers have moved away from their middle: 1 is the size of the view
    void SetActive(bool active); // the window has the focus; losing it resets every button
    void SetTouch(bool touch);   // what the next press comes from; never changes between a press and its release
    void NextFrame();
    int GetFrame() const { return Frame; }

    // Buttons and phases have their names in Mouse.h. A press and its release never fall into one frame: when both
    // were fed, the release waits for the next.
    bool IsButton(int button, int phase) const;
    void Drop(int button, int phase); // nobody sees this phase for the rest of the frame
    void Reset(int button);           // forgets the button until it is pressed anew

    bool IsTouch() const { return Touch; }   // the pointer is a finger
    int GetTouchCount() const;               // fingers on the screen; 0 with a mouse
    float GetWheel() const { return Wheel; } // notches, as fed in this frame
    float GetPinch() const { return Pinch; } // likewise

    // The pointer can be used: the window has the focus, and the pointer is inside or was pressed there. True also
    // while the button is up; false ends a drag.
    bool IsPointerActive() const;
    bool IsInside() const { return Inside; }                // the pointer is inside the window
    const kvtmath::Vec3& GetPoint() const { return Point; } // as fed, y = 0

private:
    static constexpr int ButtonCount = 2;
    enum class EEvent
    {
        Button,
        Move,
        Wheel,
        Finger,
        Pinch,
        Active,
        Touch
    };
    struct SEvent
    {
        EEvent Kind;
        int Button = 0;
        bool On = false; // down, inside, active, touch
        float X = 0, Z = 0;
    };

    bool IsAnyDown() const;
    bool PressOrRelease(int button, bool down); // false: nothing to do

    std::deque<SEvent> Events;
    std::array<unsigned char, ButtonCount> Phases{};
    std::array<unsigned char, ButtonCount> Dropped{}; // phases that nobody sees in this frame
    kvtmath::Vec3 Point;
    float Wheel = 0, Pinch = 0;
    int Fingers = 0;
    int Frame = 0;
    bool Active = true;
    bool Inside = false;
    bool Touch = false;
    bool NextTouch = false;
};

}

inline kvtcore::CInputMouseWinPC* CGlobalMouseGetInstance2()
{
    return kvtcore::CInputMouseWinPC::Get();
}
