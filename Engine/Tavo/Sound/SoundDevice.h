#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include <AL/alc.h>

namespace kvtgame {

// Where the sound goes: the sound card, which plays by itself, or the loopback device, which only works out what
// would be heard, as much as it is asked for.
class CSoundDevice
{
public:
    static std::unique_ptr<CSoundDevice> OpenCard(); // null: there is none
    static std::unique_ptr<CSoundDevice> OpenLoopback();
    static bool IsDefaultNew(); // once, when the game must go by itself to the headphones that were plugged in
    ~CSoundDevice();

    void Use(); // all sounds from now on are its own
    bool IsCard() const { return Card; }
    bool IsConnected() const;        // false: the card was pulled out
    void Mix(std::span<int16_t> to); // loopback only; left and right in turn

private:
    static std::unique_ptr<CSoundDevice> Open(ALCdevice* device, const int* attributes, bool card);
    CSoundDevice(ALCdevice* device, ALCcontext* context, bool card);

    ALCdevice* Device;
    ALCcontext* Context;
    bool Card;
};

}
