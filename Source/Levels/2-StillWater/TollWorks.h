#pragma once

// The rules of the toll machine. A knob joins one or two pairs of places; half a turn takes a coin that lies on one of
// them to the other place of that pair. Two of the places are pipes, down which the coin falls back into the funnel.
// Knobs count from 0.
class TollWorks
{
public:
    static constexpr int KnobCount = 20;

    bool CanTurn(int knob) const; // the coin lies on one of its places
    void Turn(int knob);          // one that cannot be turned does nothing
    bool FallBack();              // true: the coin lay over a pipe, and is in the funnel again

    bool IsSolved() const { return CoinPlace == Slot; }
    int GetClicks() const { return Clicks; } // all of them: a fall takes none back

private:
    static constexpr int Funnel = 4, Slot = 12;

    int CoinPlace = Funnel;
    int Clicks = 0;
};
