#pragma once

// The rules of the toll machine. A knob joins one or two pairs of places; half a turn takes a coin that lies on one of
// them to the other place of that pair, and stands it on its head. Two of the places are pipes, down which the coin
// falls back into the funnel. On a third one stands a little moon, which fits the one in the coin: it holds the coin
// that comes upright, and sends any other back to where it came from. Knobs count from 0.
class TollWorks
{
public:
    static constexpr int KnobCount = 20;
    enum class EFall
    {
        None,
        DownAPipe,
        OffTheMoon
    };

    bool CanTurn(int knob) const; // the coin lies on one of its places
    void Turn(int knob);          // one that cannot be turned does nothing
    EFall FallBack();             // where the coin cannot stay: it leaves the place, and is upright again

    bool IsSolved() const { return CoinPlace == Slot; }
    bool IsUpsideDown() const { return UpsideDown; } // the coin
    int GetClicks() const { return Clicks; }         // all of them: a fall takes none back

private:
    static constexpr int Funnel = 4, Slot = 12;

    int CoinPlace = Funnel, LastPlace = Funnel;
    bool UpsideDown = false;
    int Clicks = 0;
};
