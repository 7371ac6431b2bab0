#include "Tavo/Sound/GManagerAmbientSound.h"

namespace kvtgame {

CGManagerAmbientSound::~CGManagerAmbientSound() = default;
void CGManagerAmbientSound::AddSound(const std::wstring&, float, float, int, float, float) {}
void CGManagerAmbientSound::DelSound(const std::wstring&, float) {}
void CGManagerAmbientSound::StartSounds() {}
void CGManagerAmbientSound::UpdateSounds(float) {}
void CGManagerAmbientSound::StopSounds(float) {}
void CGManagerAmbientSound::PauseSounds() {}
void CGManagerAmbientSound::UnPauseSounds() {}
void CGManagerAmbientSound::Clear() {}

}
