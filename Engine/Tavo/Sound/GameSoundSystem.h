#pragma once

#include "Tavo/Core/Service.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace kvtgame {

class CSoundDevice;
class CSoundStore;

// All that is heard: clicks, voices, music. Everybody plays, fades and asks by the names of the sound lists. Without
// a sound card, and without Init, nothing is heard and all else goes on: sounds then last as long as their files, by
// the time that Update is given. So tests need no device.
class CGameSoundSystem : public kvt::CService<CGameSoundSystem>
{
public:
    CGameSoundSystem();
    ~CGameSoundSystem();

    int32_t Init();                          // negative: no device; everything stays silent and works
    int32_t InitForTest();                   // OpenAL's loopback device
    std::vector<int16_t> Mix(float seconds); // the loopback device: what would be heard, left and right in turn
    bool IsDevice() const;

    int32_t LoadSounds(const std::wstring& file); // a sound list; adds to those loaded
    void Update(float dt);                        // fades, streams
    void SetActive(bool active);                  // false halts all sound where it is: the window has lost the focus

    void Play(const std::wstring& name);                       // once; may overlap itself
    void PlayLoop(const std::wstring& name, float fadeIn = 0); // nothing when it already loops
    void Rest(const std::wstring& name, float fade);           // a loop fades out, and waits for PlayLoop to go on
    void Stop(const std::wstring& name, float fade = 0);
    void Pause(const std::wstring& name);
    void UnPause(const std::wstring& name);
    void SetVolume(const std::wstring& name, float volume); // one volume for each name, 1 at first

    enum EState : int // in this order: the state of a name is the least of its copies
    {
        Sounding = 0,
        Held = 1,   // paused, or about to start
        Silent = 2, // also while it fades out after Stop
        Never = 4   // there is nothing to play
    };
    EState GetState(const std::wstring& name) const;
    bool IsSound(const std::wstring& name) const;     // the name is in a list
    float GetTime(const std::wstring& name) const;    // seconds heard of it; -1: not playing
    void SetChannelVolume(int channel, float volume); // 0 sound, 1 music, 2 effects, 3 voice-over

    void Record(std::vector<std::wstring>* names); // tests: notes every name that is played; null ends it
    struct SHeard
    {
        std::wstring File;
        int Channel;
        float Volume; // 1: as loud as its file
    };
    std::vector<SHeard> GetHeard() const; // for measuring: all that sounds now, also what fades out

    // For the managers of scenes: each knows its sounds again by itself as their owner.
    struct SManaged
    {
        const void* Owner = nullptr;
        float Volume = 1;
        float Delay = 0; // seconds before it starts; CountDelays counts them
        float FadeIn = 0;
        bool Loop = false;
    };
    void Play(const std::wstring& name, const SManaged& how);
    void Stop(const std::wstring& name, float fade, const void* owner);
    bool IsPlaying(const std::wstring& name, const void* owner) const; // also paused or about to start
    void StopAll(const void* owner, float fade);
    void PauseAll(const void* owner, bool pause);
    void CountDelays(const void* owner); // one frame has passed for its sounds that wait

private:
    struct SSound;   // an entry of a sound list
    struct SPlaying; // a copy of it that plays
    static constexpr float NoSearch = std::numeric_limits<float>::infinity();

    void UseDevice(std::unique_ptr<CSoundDevice> device);
    void FollowCard(float dt);
    const SSound* Find(const std::wstring& name) const;
    SSound* FindToPlay(const std::wstring& name);
    void Start(SSound& sound, const SManaged& how);
    void Prepare(SPlaying& playing); // hands its volume and whether it runs on to the device
    float GetVolume(const SPlaying& playing) const;
    bool IsRunning(const SPlaying& playing) const;
    void Pause(const std::wstring& name, bool pause);
    void RemoveOver();
    void UpdateVoices();
    // Calls `action` for all copies that play: of one sound or of all (null), of one owner or of all (null).
    template <class F> void ForEach(const SSound* sound, const void* owner, F action) const;
    template <class F> void ForEachAlsoResting(const SSound* sound, const void* owner, F action) const;

    std::unordered_map<std::wstring, std::unique_ptr<SSound>> Sounds;
    std::unordered_set<std::wstring> Unknown; // names that were logged
    std::unique_ptr<CSoundDevice> Device;
    std::unique_ptr<CSoundStore> Store;
    std::vector<std::unique_ptr<SPlaying>> Playing;
    float ChannelVolumes[4] = {1, 1, 1, 1};
    float FrameTime = 0;
    bool Active = true;
    bool Audible = false;         // somebody hears it, or a test
    float UntilSearch = NoSearch; // seconds; for another card when one was lost
    std::vector<std::wstring>* Names = nullptr;
};

}

inline kvtgame::CGameSoundSystem* CGlobalGameSoundSystemGetInstance()
{
    return kvtgame::CGameSoundSystem::Get();
}
