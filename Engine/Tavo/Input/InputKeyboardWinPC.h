#pragma once

#include "Tavo/Core/Service.h"
#include "Tavo/Input/Key.h"

#include <array>
#include <deque>
#include <string>

namespace kvtcore {

// The keyboard as one frame sees it. The window, the automatic play mode and tests feed it; what was fed becomes the
// state of the next frame, so all questions of one frame get the same answer.
class CInputKeyboardWinPC : public kvt::CService<CInputKeyboardWinPC>
{
public:
    void Feed(int code, bool down);
    void FeedText(const std::wstring& text);
    void Reset(); // the window has lost the focus: every key counts as up, and nothing was released
    void NextFrame();
    void TakeLetters() { LettersTaken = true; } // they were typed: for the rest of the frame they are no keys

    // Phases: 1 went down, 2 is down, 4 came up, each in this frame. Escape answers as Key::Escape and as Key::Menu;
    // once somebody has got true for the first, the second is false until the next frame: a window that takes Escape
    // does not open the pause menu as well.
    bool IsKey(int code, int phase) const;
    bool IsAnyKey() const;                               // some key went down
    const std::wstring& GetText() const { return Text; } // typed in this frame, for edit boxes

private:
    static constexpr int CodeCount = 256;
    struct SEvent
    {
        int Code; // negative: Text
        bool Down;
        std::wstring Text;
    };

    std::deque<SEvent> Events;
    std::array<unsigned char, CodeCount> Phases{};
    std::wstring Text;
    bool LettersTaken = false;
    mutable bool EscapeTaken = false;
};

}

inline kvtcore::CInputKeyboardWinPC* CGlobalKeyboardGetInstance2()
{
    return kvtcore::CInputKeyboardWinPC::Get();
}
