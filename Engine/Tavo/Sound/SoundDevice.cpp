#define AL_ALEXT_PROTOTYPES
#include "Tavo/Sound/SoundDevice.h"

#include "Tavo/Sound/MediaReader.h"

#include <AL/alc.h>
#include <AL/alext.h>

namespace kvtgame {

std::unique_ptr<CSoundDevice> CSoundDevice::OpenCard()
{
    return Open(alcOpenDevice(nullptr), nullptr, true);
}

std::unique_ptr<CSoundDevice> CSoundDevice::OpenLoopback()
{
    static constexpr ALCint Attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                                            ALC_STEREO_SOFT,
                                            ALC_FORMAT_TYPE_SOFT,
                                            ALC_SHORT_SOFT,
                                            ALC_FREQUENCY,
                                            CMediaReader::Rate,
                                            ALC_HRTF_SOFT,
                                            ALC_FALSE,
                                            0};
    return Open(alcLoopbackOpenDeviceSOFT(nullptr), Attributes, false);
}

std::unique_ptr<CSoundDevice> CSoundDevice::Open(ALCdevice* device, const int* attributes, bool card)
{
    if (!device)
    {
        return nullptr;
    }
    ALCcontext* context = alcCreateContext(device, attributes);
    if (!context)
    {
        alcCloseDevice(device);
        return nullptr;
    }
    return std::unique_ptr<CSoundDevice>(new CSoundDevice(device, context, card));
}

CSoundDevice::CSoundDevice(ALCdevice* device, ALCcontext* context, bool card)
    : Device(device), Context(context), Card(card)
{}

CSoundDevice::~CSoundDevice()
{
    if (alcGetCurrentContext() == Context)
    {
        alcMakeContextCurrent(nullptr);
    }
    alcDestroyContext(Context);
    alcCloseDevice(Device);
}

void CSoundDevice::Use()
{
    alcMakeContextCurrent(Context);
}

bool CSoundDevice::IsConnected() const
{
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(Device, ALC_CONNECTED, 1, &connected);
    return connected == ALC_TRUE;
}

void CSoundDevice::Mix(std::span<int16_t> to)
{
    if (!Card)
    {
        alcRenderSamplesSOFT(Device, to.data(), ALCsizei(to.size() / 2));
    }
}

}
