#pragma once

#include "Levels/BaseLevel.h"

#include <array>
#include <memory>

// Hide-and-seek: four attic rooms against the porters' count. The scripts play the rooms; the class keeps the clock,
// lets the porters be heard, and sends her back to the first room when the time is up. Each room has an object and a
// clock of its own, and they hand the time on through the player's record.
class CLevel_14_MG2_1 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    int UpdateAnimations(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SClock
    {
        int Start = 0, Left = 0; // seconds
        bool Running = false;

        SClock();
        void SetStartTime(); // by the player's difficulty
        void Restart();
        void Tick();
        void Set(int minutes, int seconds); // as far as the face can show it
        int GetMinutes() const { return Left / 60; }
        int GetSeconds() const { return Left % 60; }
    };

    // The luggage label. All rooms load it from the drawing of the first; what is missing there is null.
    struct SClockFace
    {
        using Picture = std::unique_ptr<kvtgame::CStaticObject3D>;

        Picture Backing, Colon;
        std::array<Picture, 3> Bars; // green, yellow, red
        std::array<Picture, 10> Digits;
        std::array<std::unique_ptr<kvtgame::CTriangleObject3D>, 5> Locators; // of "01:20", from the left

        void Render(const SClock& clock, float lift) const;
    };

    void Start();
    void LoadClock();
    void Skip();
    void StepClock();
    void Rewind(); // to the start time, where it stands until a room starts
    void StoreTime() const;
    void TakeStoredTime();
    void ShowRandomGuardHelp() const;

    SClock Clock;
    SClockFace Face;
    float TickTimer = 0; // seconds since the last step of the clock
    float DoorTimer = 0; // seconds until a porter is heard again
};
