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
    // Whoever clicks wants to go on: to what answers the click, and later to all else, unless it was a double one.
    bool IsOver(float sinceClick) const
    {
        return Shown >= Takes || Shown - sinceClick > (sinceClick < AnswersWithin ? Jitter : JustCome);
    }

private:
    static constexpr float JustCome = 0.7f, Jitter = 0.05f; // seconds

    float Takes = 0, Shown = 0;
};

}
