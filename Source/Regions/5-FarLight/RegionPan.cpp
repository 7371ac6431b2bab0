#include "Regions/5-FarLight/RegionPan.h"

namespace {

constexpr float Lift = 20; // units from the middle level to the high one

}

void CRegionPan::Start()
{
    Balance.Load();
    Balance.Settle();
    Level = Glide(GetLevel());
    BuildPan();
    PlacePan();
}

void CRegionPan::BuildPan()
{
    PanObjects.clear();
    for (const wchar_t* name : Own.Models)
    {
        PanObjects.push_back(Model(*this, name));
    }
    for (const wchar_t* name : Own.Meshes)
    {
        PanObjects.push_back(Mesh(*this, name));
    }
    std::erase(PanObjects, nullptr);
}

void CRegionPan::Event(Str name)
{
    const int before = Balance.Tilt;
    if (IsOpen(Own.Gate) && Balance.Apply(name) && Balance.Tilt != before)
    {
        Level.MoveTo(GetLevel());
    }
}

void CRegionPan::Step(float dt, const Pointer&)
{
    if (Level.IsMoving())
    {
        Level.Step(dt);
        PlacePan();
    }
}

void CRegionPan::PlacePan() const
{
    for (kvtgame::CBaseGeometryObject* object : PanObjects)
    {
        object->SetPositionZ3D(object->GetSavePosZ() + Lift * Level.Get());
    }
}
