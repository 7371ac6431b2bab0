#pragma once

#include <string>

namespace kvtgame {

// Words that have come up, until she can have read them.
class CReading
{
public:
    static constexpr float AnswersWithin = 0.4f; // seconds: so soon comes what answers a click

    CReading() = default; // no words
    explicit CReading(const std::wstring& words);

    void Step(float dt) { Shown += dt; }
    float GetTime() const { return Takes; } // seconds, for all of it
    bool HasJustBegun() const { return Shown <= JustCome; }
    // Whoever clicks wants to go on: to what answers the click, and later to all else, unless it was a double one. What
    // is long due does not even wait for words that only answer the click.
    bool IsOver(float sinceClick, bool isLongDue) const
    {
        const float since = isLongDue ? -AnswersWithin : sinceClick < AnswersWithin ? Jitter : JustCome;
        return Shown >= Takes || Shown - sinceClick > since;
    }

private:
    static constexpr float JustCome = 0.7f, Jitter = 0.05f; // seconds

    float Takes = 0, Shown = 0;
};

}
