#include "Players/PlayerOptions.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/SettingsFile.h"
#include "Players/InfoPlayer.h"

#include <algorithm>

namespace {

struct SVolume
{
    EChannel Channel;
    float SInfoPlayer::*OfPlayer;
    const wchar_t* Key; // in the settings file
};

constexpr auto Section = L"Game";
constexpr SVolume Volumes[] = {
    {ChannelSound, &SInfoPlayer::SoundVolume, L"SoundVolume"},
    {ChannelMusic, &SInfoPlayer::MusicVolume, L"MusikVolume"},
    {ChannelEffects, &SInfoPlayer::EffectVolume, L"EffectVolume"},
    {ChannelVoiceover, &SInfoPlayer::VoiceoverVolume, L"VoiceoverVolume"},
};

}

void UsePlayerVolumes()
{
    for (const SVolume& volume : Volumes)
    {
        SetVolume(volume.Channel, TempPlayer.*volume.OfPlayer);
    }
}

void KeepPlayerVolumes()
{
    for (const SVolume& volume : Volumes)
    {
        TempPlayer.*volume.OfPlayer = g_Volumes[volume.Channel];
    }
}

void SaveVolumeSettings()
{
    SettingsFile settings;
    for (const SVolume& volume : Volumes)
    {
        settings.SetFloat(Section, volume.Key, g_Volumes[volume.Channel]);
    }
}

void KeepPlayerDisplay()
{
    const kvtcore::SVideoMode& video = BaseAppSettings.Video;
    TempPlayer.FullScreen = video.FullScreen;
    if (video.FullScreen)
    {
        TempPlayer.Width = video.Width;
        TempPlayer.Height = video.Height;
    }
}

void LoadOptionsWithoutPlayer()
{
    const SettingsFile settings;
    for (const SVolume& volume : Volumes)
    {
        float& value = TempPlayer.*volume.OfPlayer;
        value = std::clamp(settings.GetFloat(Section, volume.Key, value), 0.f, 1.f);
    }
    KeepPlayerDisplay();
}
