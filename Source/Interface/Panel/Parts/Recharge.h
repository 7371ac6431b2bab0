#pragma once

// The wait between two hints or skips. The time that has passed is in the player's record, so that leaving the game
// neither shortens nor renews it; how long it takes comes from her difficulty.
class CRecharge
{
public:
    enum ETimer : int // of the player's record
    {
        Hint = 0,
        HogHint = 1,
        Skip = 2
    };

    explicit CRecharge(ETimer timer) : Timer(timer) {}

    float GetLength() const { return Length; } // seconds, as the next ones
    void SetLength(float length);
    void Rescale(float length); // as full as before
    float GetTime() const;
    void SetTime(float time);

    bool IsReady() const { return GetTime() > Length; }
    bool Park();              // of a ready one, in every frame. True: it has only just become ready
    float GetMissing() const; // for the bar: 1 just used, 0.05 nearly ready

private:
    ETimer Timer;
    float Length = 60;
};
