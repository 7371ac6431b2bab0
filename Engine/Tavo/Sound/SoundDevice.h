#pragma once

#include <cstdint>
#include <memory>
#include <span>

struct ALCcontext_struct;
struct ALCdevice_struct;

namespace kvtgame {

// Where the sound goes: the sound card, which plays by itself, or the loopback device, which only works out what
// would be heard, as much as it is asked for. One at a time.
class CSoundDevice
{
public:
    static std::unique_ptr<CSoundDevice> OpenCard(); // null: there is none
    static std::unique_ptr<CSoundDevice> OpenLoopback();
    ~CSoundDevice();

    bool IsCard() const { return Card; }
    bool IsConnected() const;        // false: the card was pulled out
    void Mix(std::span<int16_t> to); // loopback only; left and right in turn

private:
    static std::unique_ptr<CSoundDevice> Open(ALCdevice_struct* device, const int* attributes, bool card);
    CSoundDevice(ALCdevice_struct* device, ALCcontext_struct* context, bool card);

    ALCdevice_struct* Device;
    ALCcontext_struct* Context;
    bool Card;
};

}
