#pragma once

#include "Tavo/Gui/MouseCursor.h"

#include <utility>

// While the story plays by itself, a pointer that nobody moves would only lie over the picture.
class CRestingPointer
{
public:
    void Reset() { Rest = 0; }
    void Update(float dt, kvtgame::CMouseCursor& cursor)
    {
        constexpr float longEnough = 1.2f; // seconds
        const kvtmath::Vec3 place = cursor.GetPosition3D();
        Rest = std::exchange(Place, place) == place ? Rest + dt : 0;
        if (Rest > longEnough)
        {
            cursor.SetVisible(false);
        }
    }

private:
    kvtmath::Vec3 Place;
    float Rest = 0; // seconds since it moved
};
