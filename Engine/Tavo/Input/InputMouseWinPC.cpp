/*
 * Queues whatever happens to the pointer and replays it in NextFrame, which stops after the first
 * event that really changes a button. Everything the getters report is therefore settled once per
 * frame, apart from Drop and Reset, which act at once. Drop masks a phase for the queries, while
 * Reset wipes the button's own state.
 */
#include "Tavo/Input/InputMouseWinPC.h"

#include "Tavo/Input/Mouse.h"

#include <algorithm>

namespace kvtcore {

void CInputMouseWinPC::Feed(int button, bool down)
{
    if (button >= 0 && button < ButtonCount)
    {
        Events.push_back({.Kind = EEvent::Button, .Button = button, .On = down});
    }
}

void CInputMouseWinPC::FeedMove(float x, float z, bool inside)
{
    Events.push_back({.Kind = EEvent::Move, .On = inside, .X = x, .Z = z});
}

void CInputMouseWinPC::FeedWheel(float notches)
{
    Events.push_back({.Kind = EEvent::Wheel, .X = notches});
}

void CInputMouseWinPC::FeedFinger(bool down)
{
    Events.push_back({.Kind = EEvent::Finger, .On = down});
}

void CInputMouseWinPC::FeedPinch(float away)
{
    Events.push_back({.Kind = EEvent::Pinch, .X = away});
}

void CInputMouseWinPC::SetActive(bool active)
{
    Events.push_back({.Kind = EEvent::Active, .On = active});
}

void CInputMouseWinPC::SetTouch(bool touch)
{
    Events.push_back({.Kind = EEvent::Touch, .On = touch});
}

// What follows a press or a release waits for the next frame, moves too: so each of them is seen where it happened.
void CInputMouseWinPC::NextFrame()
{
    ++Frame;
    Wheel = Pinch = 0;
    Dropped.fill(0);
    for (unsigned char& phases : Phases)
    {
        phases &= Mouse::Down;
    }
    // In the frame of a release the pointer still counts as what made the press; a waiting change
    // takes effect here, one frame later.
    if (!IsAnyDown())
    {
        Touch = NextTouch;
    }
    // The step of the loop removes the event that ended it. Move to A, press, move to B, release:
    // the first frame ends pressed at A, the second released at B.
    for (bool buttonMoved = false; !Events.empty() && !buttonMoved; Events.pop_front())
    {
        const SEvent& event = Events.front();
        switch (event.Kind)
        {
        case EEvent::Button:
            buttonMoved = PressOrRelease(event.Button, event.On);
            break;
        case EEvent::Move:
            Point = {event.X, 0, event.Z};
            Inside = event.On;
            break;
        case EEvent::Wheel:
            Wheel += event.X;
            break;
        case EEvent::Finger:
            // Lifts that arrive after the focus was lost and the count reset would take it below
            // 0.
            Fingers = std::max(0, Fingers + (event.On ? 1 : -1));
            break;
        case EEvent::Pinch:
            Pinch += event.X;
            break;
        case EEvent::Active:
            Active = event.On;
            if (!Active)
            {
                // The buttons go up without a Released phase; a release fed later finds them up
                // and is ignored.
                Phases.fill(0);
                Fingers = 0;
            }
            break;
        case EEvent::Touch:
            NextTouch = event.On;
            if (!IsAnyDown())
            {
                Touch = NextTouch;
            }
            break;
        }
    }
}

bool CInputMouseWinPC::PressOrRelease(int button, bool down)
{
    unsigned char& phases = Phases[button];
    if (bool(phases & Mouse::Down) == down)
    {
        return false; // the release of a press that was forgotten
    }
    phases = down ? Mouse::Pressed | Mouse::Down : Mouse::Released;
    return true;
}

bool CInputMouseWinPC::IsButton(int button, int phase) const
{
    // With phases 3 and Pressed dropped, 3 & ~1 leaves 2: the button is still down, but its press
    // is no longer seen.
    return button >= 0 && button < ButtonCount && (Phases[button] & ~Dropped[button] & phase);
}

void CInputMouseWinPC::Drop(int button, int phase)
{
    if (button >= 0 && button < ButtonCount)
    {
        Dropped[button] |= phase;
    }
}

void CInputMouseWinPC::Reset(int button)
{
    if (button >= 0 && button < ButtonCount)
    {
        Phases[button] = 0;
    }
}

bool CInputMouseWinPC::IsAnyDown() const
{
    // Reads the raw phases, so a dropped Down still keeps a drag and the kind of pointer alive.
    return std::ranges::any_of(Phases, [](unsigned char phases) { return phases & Mouse::Down; });
}

int CInputMouseWinPC::GetTouchCount() const
{
    // A press counts as one finger even if FeedFinger was not called for it.
    return Touch && IsAnyDown() ? std::max(1, Fingers) : 0;
}

bool CInputMouseWinPC::IsPointerActive() const
{
    return Active && (Inside || IsAnyDown());
}

}
