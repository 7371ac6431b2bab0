#include "Levels/5-FarLight/Level_42.h"

#include "Levels/SceneKit/Scene.h"

namespace {

const SceneClass<CLevel_42> Joins{L"Back_42.xml"};

constexpr auto Container = L"LensSoot.KVTM", SootOnLens = L"S_Soot";
constexpr WipeRule Polishing{.Radius = 40, .PatchRadius = 70, .Sound = L"B42_Wipes", .SoundTime = 1.6f};

bool IsOnGlass(const kvtmath::Vec3& place) // the lens is egg-shaped, and its soot reaches over the brass
{
    const float x = place.x / 120, z = (place.z - 130) / 165;
    return x * x + z * z < 1;
}

bool IsWiping()
{
    return IsOpen(L"hint", L"B42Soot");
}

}

CLevel_42::CLevel_42() : Wiping(Polishing) {}

int CLevel_42::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type, {{L"a_back_start", [this] { FindCloth(); }}});
}

void CLevel_42::FindCloth()
{
    Soot = OwnModel(Container, L"Soot");
    Cloth = OwnModel(Container, L"Cloth");
    Lens = Mesh(*this, L"TT_Lens");
    Wiping.Start({Soot.get(), IsOnGlass}, {Cloth.get()});
    SetCustomRender(SootOnLens, Soot ? 1 : 0);
}

void CLevel_42::UpdateLogic(float dt, Cursor cursor)
{
    const Pointer pointer(*this, FreeCursor(*this, cursor));
    if (IsWiping() && pointer.Over(Lens) && Wiping.Wipe(pointer))
    {
        RunAction(L"a_soot_gone_B42");
    }
    Wiping.Step(dt);
    CBaseLevel::UpdateLogic(dt, cursor);
}

// The soot of the drawing is all one piece. What she wipes lies in its place, and fades with it.
void CLevel_42::RenderEntry(SBackObject& entry)
{
    if (!kvt::EqualNoCase(entry.NameModel, SootOnLens) || !entry.Object || !Soot)
    {
        return CBaseLevel::RenderEntry(entry);
    }
    Soot->SetAlpha(entry.Object->GetAlpha());
    Soot->Render();
    if (IsWiping() && Cloth)
    {
        Cloth->Render();
    }
}
