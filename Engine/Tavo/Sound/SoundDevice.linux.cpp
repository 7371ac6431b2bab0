#include "Tavo/Sound/SoundDevice.h"

namespace kvtgame {

bool CSoundDevice::IsDefaultNew()
{
    return false; // the sound server moves what plays, and no program needs to know
}

}
