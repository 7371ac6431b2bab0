#pragma once

// Black over the whole view, between two scenes or between the main menu and the story. When it has come, its
// owner changes the picture in the same frame and lets it go again.
class CBlackout
{
public:
    explicit CBlackout(float seconds) : Speed(1 / seconds) {}

    void Reset() { Alpha = Wanted = 0; }
    void Come();           // from the black that is there now
    void Go();             // from full black
    bool Update(float dt); // true: it still moves
    void Render() const;   // with the panel's dark screen; without a panel only the times count

private:
    float Speed; // alpha per second
    float Alpha = 0, Wanted = 0;
};
