/*
 * Gives players a default stop through the scene object that they also are, and follows GetTargets
 * from player to player to find out whether a chain reaches this one.
 */
#include "Objects/source/Playable.h"

#include "Tavo/Objects/BaseGeometryObject.h"

#include <algorithm>

void CPlayable::StopMode(int mode)
{
    if (auto* object = dynamic_cast<kvtgame::CBaseObject*>(this))
    {
        object->Stop(mode);
    }
}

bool CPlayable::IsMovedBy(const kvtgame::CBaseGeometryObject* object) const
{
    const auto* player = dynamic_cast<const CPlayable*>(object);
    if (!player)
    {
        return false;
    }
    return player == this || std::ranges::any_of(player->GetTargets(), [this](auto* next) { return IsMovedBy(next); });
}
