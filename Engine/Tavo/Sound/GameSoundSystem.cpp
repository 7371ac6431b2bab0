#include "Tavo/Sound/GameSoundSystem.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Sound/MediaReader.h"
#include "Tavo/Sound/SoundDevice.h"
#include "Tavo/Sound/SoundStore.h"
#include "Tavo/Sound/SoundVoice.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

namespace kvtgame {

namespace {

constexpr int MaxCopies = 8;                           // of one sound at once; more are only noise
constexpr float SameMoment = 0.02f;                    // seconds
constexpr size_t MixStep = CMediaReader::Rate / 5 * 2; // samples; less than the voices have in hand

}

struct CGameSoundSystem::SSound
{
    std::wstring File;
    int Channel = 0;
    float ListVolume = 1;
    float Volume = 1;
    bool Missing = false; // or damaged: it will never play
};

struct CGameSoundSystem::SPlaying
{
    SPlaying(SSound& sound, const SManaged& how, std::unique_ptr<CSoundSamples> samples)
        : Sound(&sound), How(how), Voice(std::move(samples), how.Loop), Fade(how.FadeIn > 0 ? 0.0f : 1.0f),
          FadeSpeed(how.FadeIn > 0 ? 1 / how.FadeIn : 0)
    {}

    // One that nobody hears yet is gone at once.
    void Stop(float fade)
    {
        Stopping = true;
        FadeOut(fade);
    }
    void Rest(float fade)
    {
        Resting = true;
        FadeOut(fade);
    }
    void GoOn(float fadeIn)
    {
        Resting = false;
        FadeSpeed = 1 / std::max(fadeIn, 0.001f);
    }
    void FadeOut(float fade)
    {
        FadeSpeed = -Fade / std::max(fade, 0.001f);
        Fade = fade > 0 && !Paused && !IsWaiting() ? Fade : 0;
    }
    bool IsWaiting() const { return How.Delay > 0; }
    bool IsOver() const { return Voice.IsOver() || (Stopping && Fade <= 0); }

    SSound* Sound;
    SManaged How;
    CSoundVoice Voice;
    float Fade;      // 0 to 1
    float FadeSpeed; // a second
    bool Paused = false;
    bool Stopping = false; // fades out: it no longer counts as playing
    bool Resting = false;  // likewise, but it stays
};

CGameSoundSystem::CGameSoundSystem() : Store(std::make_unique<CSoundStore>()) {}

CGameSoundSystem::~CGameSoundSystem()
{
    Playing.clear(); // before the device
}

int32_t CGameSoundSystem::Init()
{
    UseDevice(CSoundDevice::OpenCard());
    if (!Audible)
    {
        kvtcore::LogWarning(kvtcore::ELog::Sound, L"No sound device");
    }
    return Audible ? 0 : KVT_FAIL;
}

int32_t CGameSoundSystem::InitForTest()
{
    UseDevice(CSoundDevice::OpenLoopback());
    return Audible ? 0 : KVT_FAIL;
}

// All that plays goes on with the new device, or in silence without one.
void CGameSoundSystem::UseDevice(std::unique_ptr<CSoundDevice> device)
{
    std::ranges::for_each(Playing, [](const auto& playing) { playing->Voice.Close(); });
    Audible = device != nullptr;
    Device = Audible ? std::move(device) : CSoundDevice::OpenLoopback();
    if (Device)
    {
        Device->Use();
    }
    for (const auto& playing : Playing)
    {
        playing->Voice.Open();
        Prepare(*playing);
    }
}

// Cards are pulled out, headphones plugged in, and sound servers start anew.
void CGameSoundSystem::FollowCard(float dt)
{
    constexpr float searchEvery = 2; // seconds
    const bool lost = Device && Device->IsCard() && !Device->IsConnected();
    UntilSearch = CSoundDevice::IsDefaultNew() || lost ? 0 : UntilSearch - dt;
    if (UntilSearch > 0)
    {
        return;
    }
    std::unique_ptr<CSoundDevice> card = CSoundDevice::OpenCard();
    UntilSearch = card ? NoSearch : searchEvery;
    if (card || lost)
    {
        kvtcore::LogInfo(kvtcore::ELog::Sound, card ? L"Another sound device" : L"The sound device is gone");
        UseDevice(std::move(card));
    }
}

bool CGameSoundSystem::IsDevice() const
{
    return Audible;
}

std::vector<int16_t> CGameSoundSystem::Mix(float seconds)
{
    std::vector<int16_t> mixed(size_t(std::lround(seconds * CMediaReader::Rate)) * 2);
    for (size_t place = 0; Device && place < mixed.size(); place += MixStep)
    {
        Device->Mix(std::span(mixed).subspan(place, std::min(MixStep, mixed.size() - place)));
        UpdateVoices();
    }
    return mixed;
}

int32_t CGameSoundSystem::LoadSounds(const std::wstring& file)
{
    TiXmlDocument document;
    const TiXmlElement* root = kvt::LoadXml(document, file) ? document.RootElement() : nullptr;
    if (!root)
    {
        kvtcore::LogError(kvtcore::ELog::Sound, L"Load sounds %s", file);
        return KVT_FAIL;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Sound"))
    {
        std::wstring name;
        if (!kvt::Read(element, "Name", name) || name.empty())
        {
            kvtcore::LogError(kvtcore::ELog::Sound, L"Sound without name in %s", file);
            continue;
        }
        std::unique_ptr<SSound>& sound = Sounds[name];
        if (sound)
        {
            kvtcore::LogError(kvtcore::ELog::Sound, L"Sound %s is there twice, the second time in %s", name, file);
            continue;
        }
        sound = std::make_unique<SSound>();
        sound->File = name + L".ogg";
        kvt::Read(element, "File", sound->File);
        kvt::Read(element, "Channel", sound->Channel);
        kvt::Read(element, "Volume", sound->ListVolume);
        sound->Channel = std::clamp(sound->Channel, 0, int(std::size(ChannelVolumes)) - 1);
        const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
        sound->Missing = !files || !files->Exists(sound->File);
    }
    return 0;
}

void CGameSoundSystem::Update(float dt)
{
    FrameTime = dt;
    if (!Active)
    {
        return;
    }
    FollowCard(dt);
    if (!Audible)
    {
        Mix(dt); // sounds pass although nobody hears them
    }
    for (const auto& playing : Playing)
    {
        playing->Fade = std::clamp(playing->Fade + playing->FadeSpeed * dt, 0.0f, 1.0f);
        Prepare(*playing);
    }
    UpdateVoices();
}

void CGameSoundSystem::UpdateVoices()
{
    for (const auto& playing : Playing)
    {
        playing->Voice.Update();
    }
    RemoveOver();
}

void CGameSoundSystem::SetActive(bool active)
{
    Active = active;
    std::ranges::for_each(Playing, [this](const auto& playing) { Prepare(*playing); });
}

void CGameSoundSystem::Prepare(SPlaying& playing)
{
    playing.Voice.SetVolume(GetVolume(playing));
    playing.Voice.Run(IsRunning(playing));
}

float CGameSoundSystem::GetVolume(const SPlaying& playing) const
{
    const SSound& sound = *playing.Sound;
    const float fade = playing.Fade * playing.Fade; // even to the ear: of two tunes that change over one is always ahead
    return sound.ListVolume * ChannelVolumes[sound.Channel] * sound.Volume * playing.How.Volume * fade;
}

bool CGameSoundSystem::IsRunning(const SPlaying& playing) const
{
    return Active && !playing.Paused && !playing.IsWaiting() && !(playing.Resting && playing.Fade <= 0);
}

const CGameSoundSystem::SSound* CGameSoundSystem::Find(const std::wstring& name) const
{
    const auto* sound = kvt::Lookup(Sounds, name);
    return sound ? sound->get() : nullptr;
}

CGameSoundSystem::SSound* CGameSoundSystem::FindToPlay(const std::wstring& name)
{
    if (Names)
    {
        Names->push_back(name);
    }
    if (const auto* sound = kvt::Lookup(Sounds, name))
    {
        return sound->get();
    }
    if (Unknown.insert(name).second)
    {
        kvtcore::LogInfo(kvtcore::ELog::Sound, L"No sound %s in the lists", name);
    }
    return nullptr;
}

void CGameSoundSystem::Play(const std::wstring& name)
{
    Play(name, SManaged{});
}

void CGameSoundSystem::PlayLoop(const std::wstring& name, float fadeIn)
{
    bool loops = false;
    if (const SSound* sound = Find(name))
    {
        ForEachAlsoResting(sound, nullptr, [&](SPlaying& playing) {
            loops |= playing.How.Loop;
            if (playing.Resting)
            {
                playing.GoOn(fadeIn);
            }
        });
    }
    if (!loops)
    {
        Play(name, {.FadeIn = fadeIn, .Loop = true});
    }
}

void CGameSoundSystem::Play(const std::wstring& name, const SManaged& how)
{
    if (SSound* sound = FindToPlay(name))
    {
        Start(*sound, how);
    }
}

void CGameSoundSystem::Start(SSound& sound, const SManaged& how)
{
    const auto copies = std::ranges::count(Playing, &sound, [](const auto& playing) { return playing->Sound; });
    bool isEcho = false; // of one that has just begun: three pieces put down at once would only be three times as loud
    ForEach(&sound, nullptr, [&](const SPlaying& playing) {
        isEcho |=
            playing.How.Owner == how.Owner && playing.How.Delay == how.Delay && playing.Voice.GetTime() < SameMoment;
    });
    if (copies >= MaxCopies || isEcho)
    {
        return;
    }
    if (!Device)
    {
        UseDevice(nullptr);
    }
    std::unique_ptr<CSoundSamples> samples = Device ? Store->Open(sound.File) : nullptr;
    sound.Missing = !samples;
    if (samples)
    {
        Playing.push_back(std::make_unique<SPlaying>(sound, how, std::move(samples)));
        Prepare(*Playing.back());
    }
}

template <class F> void CGameSoundSystem::ForEach(const SSound* sound, const void* owner, F action) const
{
    ForEachAlsoResting(sound, owner, [&](SPlaying& playing) {
        if (!playing.Resting)
        {
            action(playing);
        }
    });
}

template <class F> void CGameSoundSystem::ForEachAlsoResting(const SSound* sound, const void* owner, F action) const
{
    for (const auto& playing : Playing)
    {
        const bool meant = (!sound || playing->Sound == sound) && (!owner || playing->How.Owner == owner);
        if (meant && !playing->Stopping)
        {
            action(*playing);
        }
    }
}

void CGameSoundSystem::Stop(const std::wstring& name, float fade)
{
    Stop(name, fade, nullptr);
}

void CGameSoundSystem::Stop(const std::wstring& name, float fade, const void* owner)
{
    if (const SSound* sound = Find(name))
    {
        ForEachAlsoResting(sound, owner, [&](SPlaying& playing) { playing.Stop(fade); });
        RemoveOver();
    }
}

void CGameSoundSystem::Rest(const std::wstring& name, float fade)
{
    if (const SSound* sound = Find(name))
    {
        ForEach(sound, nullptr, [&](SPlaying& playing) { playing.Rest(fade); });
    }
}

void CGameSoundSystem::StopAll(const void* owner, float fade)
{
    ForEach(nullptr, owner, [&](SPlaying& playing) { playing.Stop(fade); });
    RemoveOver();
}

void CGameSoundSystem::RemoveOver()
{
    std::erase_if(Playing, [](const auto& playing) { return playing->IsOver(); });
}

void CGameSoundSystem::Pause(const std::wstring& name)
{
    Pause(name, true);
}

void CGameSoundSystem::UnPause(const std::wstring& name)
{
    Pause(name, false);
}

void CGameSoundSystem::Pause(const std::wstring& name, bool pause)
{
    if (const SSound* sound = Find(name))
    {
        ForEach(sound, nullptr, [&](SPlaying& playing) {
            playing.Paused = pause;
            Prepare(playing);
        });
    }
}

void CGameSoundSystem::PauseAll(const void* owner, bool pause)
{
    ForEach(nullptr, owner, [&](SPlaying& playing) {
        playing.Paused = pause;
        Prepare(playing);
    });
}

void CGameSoundSystem::CountDelays(const void* owner)
{
    ForEach(nullptr, owner, [&](SPlaying& playing) {
        if (playing.IsWaiting() && !playing.Paused)
        {
            playing.How.Delay -= FrameTime;
            Prepare(playing);
        }
    });
}

void CGameSoundSystem::SetVolume(const std::wstring& name, float volume)
{
    if (const auto* sound = kvt::Lookup(Sounds, name))
    {
        (*sound)->Volume = std::max(volume, 0.0f);
        ForEach(sound->get(), nullptr, [&](SPlaying& playing) { Prepare(playing); });
    }
}

void CGameSoundSystem::SetChannelVolume(int channel, float volume)
{
    if (channel >= 0 && channel < int(std::size(ChannelVolumes)))
    {
        ChannelVolumes[channel] = std::max(volume, 0.0f);
        std::ranges::for_each(Playing, [this](const auto& playing) { Prepare(*playing); });
    }
}

CGameSoundSystem::EState CGameSoundSystem::GetState(const std::wstring& name) const
{
    const SSound* sound = Find(name);
    if (!sound || sound->Missing)
    {
        return Never;
    }
    EState state = Silent;
    ForEach(sound, nullptr, [&](const SPlaying& playing) {
        state = std::min(state, playing.Paused || playing.IsWaiting() ? Held : Sounding);
    });
    return state;
}

bool CGameSoundSystem::IsSound(const std::wstring& name) const
{
    return Find(name) != nullptr;
}

bool CGameSoundSystem::IsPlaying(const std::wstring& name, const void* owner) const
{
    bool plays = false;
    if (const SSound* sound = Find(name))
    {
        ForEach(sound, owner, [&](const SPlaying&) { plays = true; });
    }
    return plays;
}

float CGameSoundSystem::GetTime(const std::wstring& name) const
{
    float time = -1; // of the copy that began last
    if (const SSound* sound = Find(name))
    {
        ForEach(sound, nullptr, [&](const SPlaying& playing) { time = playing.Voice.GetTime(); });
    }
    return time;
}

void CGameSoundSystem::Record(std::vector<std::wstring>* names)
{
    Names = names;
}

std::vector<CGameSoundSystem::SHeard> CGameSoundSystem::GetHeard() const
{
    std::vector<SHeard> heard;
    for (const auto& playing : Playing)
    {
        if (const float volume = GetVolume(*playing); volume > 0 && IsRunning(*playing))
        {
            heard.push_back({playing->Sound->File, playing->Sound->Channel, volume});
        }
    }
    return heard;
}

}
