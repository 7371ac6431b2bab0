#include "Tavo/Sound/GameSoundSystem.h"

#include "Tavo/Core/Result.h"

namespace kvtgame {

class CSoundDevice
{};
class CSoundStore
{};
struct CGameSoundSystem::SSound
{};
struct CGameSoundSystem::SPlaying
{};

CGameSoundSystem::CGameSoundSystem() = default;
CGameSoundSystem::~CGameSoundSystem() = default;
int32_t CGameSoundSystem::Init()
{
    return KVT_FAIL;
}
int32_t CGameSoundSystem::InitForTest()
{
    return KVT_FAIL;
}
std::vector<int16_t> CGameSoundSystem::Mix(float)
{
    return {};
}
bool CGameSoundSystem::IsDevice() const
{
    return false;
}
int32_t CGameSoundSystem::LoadSounds(const std::wstring&)
{
    return 0;
}
void CGameSoundSystem::Update(float) {}
void CGameSoundSystem::SetActive(bool) {}
void CGameSoundSystem::Play(const std::wstring& name)
{
    if (Names)
    {
        Names->push_back(name);
    }
}
void CGameSoundSystem::PlayLoop(const std::wstring& name)
{
    Play(name);
}
void CGameSoundSystem::Stop(const std::wstring&, float) {}
void CGameSoundSystem::Pause(const std::wstring&) {}
void CGameSoundSystem::UnPause(const std::wstring&) {}
void CGameSoundSystem::SetVolume(const std::wstring&, float) {}
int CGameSoundSystem::GetState(const std::wstring&) const
{
    return 4;
}
bool CGameSoundSystem::IsSound(const std::wstring&) const
{
    return false;
}
float CGameSoundSystem::GetTime(const std::wstring&) const
{
    return -1;
}
void CGameSoundSystem::SetChannelVolume(int, float) {}
void CGameSoundSystem::Record(std::vector<std::wstring>* names)
{
    Names = names;
}
void CGameSoundSystem::Play(const std::wstring& name, const SManaged&)
{
    Play(name);
}
void CGameSoundSystem::Stop(const std::wstring&, float, const void*) {}
bool CGameSoundSystem::IsPlaying(const std::wstring&, const void*) const
{
    return false;
}
void CGameSoundSystem::StopAll(const void*, float) {}
void CGameSoundSystem::PauseAll(const void*, bool) {}
void CGameSoundSystem::CountDelays(const void*) {}

}
