#include "Logic/ActionSounds.h"

#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"
#include "Tavo/Sound/GameSoundSystem.h"

namespace {

float GetVolume(const SBackAction& action) // par_i1: percent
{
    return action.par_i1 >= 1 ? float(action.par_i1) / 100 : 1;
}

}

void AddSoundOf(const SBackAction& action, kvtgame::CGManagerSound& manager)
{
    manager.AddSound(action.par1, GetVolume(action), action.par_f1, action.par_i2 == 1);
}

void AddAmbientOf(const SBackAction& action, kvtgame::CGManagerAmbientSound& manager)
{
    manager.AddSound(action.par1, GetVolume(action), action.par_f1, action.par_i2, action.par_f2, action.par_f3);
}

bool PlaySteps()
{
    kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    constexpr int variants = 5;
    for (int i = 1; sound && i <= variants; i++)
    {
        const std::wstring name = kvt::Format(L"I_Perehod_na_bek_%.2i", i);
        if (sound->IsSound(name))
        {
            sound->Play(name);
            return true;
        }
    }
    return false;
}
