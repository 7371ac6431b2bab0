#pragma once

// The rules of the toll machine. A knob joins one or two pairs of places; half a turn takes a coin that lies on one of
// them to the other place of that pair. Knobs count from 0.
class TollWorks
{
public:
    static constexpr int KnobCount = 20;

    bool CanTurn(int knob) const; // the coin lies on one of its places
    void Turn(int knob);          // one that cannot be turned does nothing

    bool IsSolved() const { return CoinPlace == Slot; }
    int GetClicks() const { return Clicks; }

private:
    static constexpr int Funnel = 4, Slot = 12;

    int CoinPlace = Funnel;
    int Clicks = 0;
};
