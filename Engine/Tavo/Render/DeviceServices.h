#pragma once

#include "Tavo/Core/Service.h"

#include <cstdint>
#include <string_view>

namespace kvtcore {

// Keeps the screen lit while the player watches and does not touch anything: films and dialogs ask for it.
class CDeviceBackLightWinPC : public kvt::CService<CDeviceBackLightWinPC>
{
public:
    ~CDeviceBackLightWinPC();
    void KeepOn();    // no screen saver for the next 60 s
    void NextFrame(); // the window calls it: lets the screen saver back in when the time is over

private:
    uint64_t Until = 0; // milliseconds of SDL's clock; 0: nobody has asked
};

// How much the machine can do, from 1 to 6: without a graphics card it is slow.
class CDevicePerformance : public kvt::CService<CDevicePerformance>
{
public:
    explicit CDevicePerformance(std::string_view renderer = {}); // as the graphics driver names it
    int GetPerformance() const { return Level; }

private:
    int Level;
};

}

inline kvtcore::CDeviceBackLightWinPC* CGlobalDeviceBackLightGetInstance2()
{
    return kvtcore::CDeviceBackLightWinPC::Get();
}
inline kvtcore::CDevicePerformance* CGlobalDevicePerformanceGetInstance()
{
    return kvtcore::CDevicePerformance::Get();
}
