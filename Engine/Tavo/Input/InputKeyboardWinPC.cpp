/*
 * Turns queued key events into one state per frame. Feed and FeedText only append to the queue;
 * NextFrame replays it into a byte of phase bits per key, which the queries then read. Reset is
 * the exception: it empties queue and state at once. Two flags, cleared by NextFrame, hide letters
 * or the menu key from later questions.
 */
#include "Tavo/Input/InputKeyboardWinPC.h"

#include <algorithm>

namespace {

constexpr unsigned char WentDown = 1, IsDown = 2, CameUp = 4;

}

namespace kvtcore {

void CInputKeyboardWinPC::Feed(int code, bool down)
{
    if (code >= 0 && code < CodeCount)
    {
        Events.push_back({code, down, {}});
    }
}

void CInputKeyboardWinPC::FeedText(const std::wstring& text)
{
    Events.push_back({-1, false, text});
}

void CInputKeyboardWinPC::Reset()
{
    Events.clear();
    Phases.fill(0);
}

void CInputKeyboardWinPC::NextFrame()
{
    EscapeTaken = LettersTaken = false;
    Text.clear();
    for (unsigned char& phases : Phases)
    {
        // The down bit carries over; the other two last a single frame.
        phases &= IsDown;
    }
    while (!Events.empty())
    {
        SEvent& event = Events.front();
        if (event.Code < 0)
        {
            Text += event.Text;
        }
        else
        {
            unsigned char& phases = Phases[event.Code];
            if (phases & (WentDown | CameUp))
            {
                // Press, release and press of one key, fed together, take three frames: the byte
                // reads 3, then 4, then 3. Text queued behind waits too.
                break; // this key has already moved in this frame: the rest waits for the next
            }
            // A repeated press of a held key changes nothing and is dropped.
            if (bool(phases & IsDown) != event.Down)
            {
                phases = event.Down ? WentDown | IsDown : CameUp;
            }
        }
        Events.pop_front();
    }
}

bool CInputKeyboardWinPC::IsKey(int code, int phase) const
{
    if (code == Key::Menu)
    {
        // Tested before the table: 210 is a valid index too, but Menu has to read the byte of
        // Escape.
        return !EscapeTaken && (Phases[Key::Escape] & phase);
    }
    if (code < 0 || code >= CodeCount || !(Phases[code] & phase) || (LettersTaken && code >= 'A' && code <= 'Z'))
    {
        return false;
    }
    if (code == Key::Escape)
    {
        EscapeTaken = true;
    }
    return true;
}

bool CInputKeyboardWinPC::IsAnyKey() const
{
    return std::ranges::any_of(Phases, [](unsigned char phases) { return phases & WentDown; });
}

}

bool KeyPressed(int code)
{
    const kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    return keyboard && keyboard->IsKey(code, WentDown);
}

bool KeyHeld(int code)
{
    const kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    return keyboard && keyboard->IsKey(code, IsDown);
}
