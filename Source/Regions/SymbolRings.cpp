#include "Regions/SymbolRings.h"

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvt::None;

void SymbolRings::BuildRings(const CBaseBack& scene)
{
    for (size_t i = 0; i < Rings.size(); i++)
    {
        const int number = int(i) + 1;
        Rings[i] = {Mesh(scene, Rules.Meshes, number), {}};
        for (int picture = 1; picture <= PicturesEach; picture++)
        {
            Rings[i].Pictures.Looks.push_back(Model(scene, Rules.Pictures, number, picture));
        }
    }
    ShowStart();
}

void SymbolRings::Show(const Places& pictures)
{
    Turning = None;
    for (size_t i = 0; i < Rings.size(); i++)
    {
        Rings[i].Pictures.Shown = pictures[i];
    }
}

int SymbolRings::Pick(const Pointer& pointer) const
{
    return PickFirst(Rings, pointer);
}

void SymbolRings::Turn(int ring, int way)
{
    Turning = ring;
    Way = way;
    Progress = 0;
}

bool SymbolRings::Step(float dt)
{
    if (!IsTurning())
    {
        return false;
    }
    LookRing& pictures = Rings[Turning].Pictures;
    Progress += dt / Rules.Seconds;
    if (Progress >= Rules.OddAfter && pictures.Shown % 2 == 0)
    {
        pictures.Turn(Way);
    }
    if (Progress <= 1)
    {
        return false;
    }
    pictures.Turn(Way);
    Turning = None;
    return true;
}

bool SymbolRings::Shows(const Places& pictures) const
{
    return std::ranges::equal(Rings, pictures, {}, [](const SSymbolRing& ring) { return ring.Pictures.Shown; });
}
