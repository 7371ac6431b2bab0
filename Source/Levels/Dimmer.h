#pragma once

namespace kvtgame {
class CStaticObject3D;
}

// A dark screen that comes and goes within a quarter of a second: behind a close-up, or over the whole scene when a
// script asks for it. The model belongs to the game panel; without one only the times count.
class CDimmer
{
public:
    enum EState
    {
        Off = 0,
        Coming = 1,
        Shown = 2,
        Going = -1
    };

    void Reset(kvtgame::CStaticObject3D* model); // off
    void Start(float maximum = 1);               // one that comes or is shown goes on as it was
    void End(float delay = 0);                   // seconds until it begins to go
    void Hide() { State = Off; }                 // at once
    void Update(float dt);
    void Render(float factor = 1) const;

    EState GetState() const { return State; }
    bool IsMoving() const { return State == Coming || State == Going; }

private:
    kvtgame::CStaticObject3D* Model = nullptr;
    EState State = Off;
    float Alpha = 0;   // above 1 while it waits to go
    float Maximum = 1; // opacity when it is shown
};
