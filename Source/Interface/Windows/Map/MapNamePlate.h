#pragma once

#include "Interface/Windows/Map/MapTools.h"

#include <string>

namespace kvtgame {
class CGUILabel;
}
struct SMapLocation;

// The ribbon with the name of the place under the cursor. It is as long as the name, and stays within the view.
class CMapNamePlate
{
public:
    static const std::wstring& GetName(const SMapLocation& location); // empty: it has no text

    void Load(Str modelFile, kvtgame::CGUILabel* label); // the label may be null, and stays its form's
    void UnLoad(unsigned flags);
    void SetWorldMatrix(const kvtmath::Mat4& world);
    void Render(const SMapLocation& location, kvtmath::Vec3 place, float alpha);

private:
    kvtgame::CGUILabel* Label = nullptr;
    MapModel Centre, Left, Right;
    MapModel LeftMask, RightMask; // cut the centre to length
};
