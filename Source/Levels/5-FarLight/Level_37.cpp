#include "Levels/5-FarLight/Level_37.h"

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/Meduza.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_37> Joins{L"Back_37.xml"};

constexpr const wchar_t* HangingNames[] = {L"S_Chasha1",
                                           L"S_Chasha2",
                                           L"S_KamniWhite1",
                                           L"S_KamniWhite2",
                                           L"S_KamenBlackChasha",
                                           L"S_ShopikChasha",
                                           L"S_KamenWhite1",
                                           L"S_KamniBlackPrinosim3",
                                           L"S_KamniBlackLegat",
                                           L"S_KamniBlackPrinosim2",
                                           L"S_Kopie",
                                           L"S_MebChopik",
                                           L"S_BeamGull"};

constexpr Balance37 FirstLoads{.White = 8, .Black = 7};
constexpr float FullTilt = 0.10471976f; // six degrees
constexpr Vec3 HookToDish{0, 0, -450};
constexpr float Waterline = -70; // below it the jellyfish swims behind the beach
constexpr Vec3 OutOfReach{0, 0, -2000};

// The number of the beam's sound, by the tilt before and after: -1, 0, 1.
constexpr int TiltSounds[3][3] = {{0, 5, 1}, {4, 0, 2}, {3, 6, 0}};

float AngleOf(int tilt)
{
    return float(-tilt) * FullTilt;
}

}

int CLevel_37::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_after_teleport_effect_B37", [this] { Arrive(); }},
                     {L"a_look_at_beam_B37", [this] { LookAtBeam(); }},
                     {name.c_str(), [&] { Hear(name); }}});
}

void CLevel_37::Start()
{
    Balance = {};
    if (!IsOpen(L"open_B37_first_time"))
    {
        Balance.Load();
        Balance.Settle();
    }
    Angle = Glide(AngleOf(Balance.Tilt));
    LoadBalance();
    PlaceHanging();
}

void CLevel_37::LoadBalance()
{
    Beams = {Model(*this, L"S_Peremishka"), Model(*this, L"S_Peremishka2")};
    std::ranges::transform(HangingNames, Hanging.begin(), [this](const wchar_t* name) { return Model(*this, name); });
    JellyfishMesh = Mesh(*this, L"TT_Jellyfish");
    PanHitMeshes = {Mesh(*this, L"TR_B37R2"), Mesh(*this, L"TR_B37R3")};
}

void CLevel_37::Arrive()
{
    Balance = FirstLoads;
    Balance.Settle();
    RunAction(L"a_for_del_open_b37_first_time");
    ChooseTilt(0);
}

void CLevel_37::Hear(Str name)
{
    const int before = Balance.Tilt;
    if (Balance.Apply(name))
    {
        ChooseTilt(before);
    }
}

// Loads and tilt are saved together, before the beam has moved: she may leave at any moment.
void CLevel_37::ChooseTilt(int before)
{
    Balance.Save();
    if (Balance.Tilt != before)
    {
        PlaySound(kvt::Format(L"B37_Dvizhenie_vesov%d", TiltSounds[before + 1][Balance.Tilt + 1]).c_str());
        Angle.MoveTo(AngleOf(Balance.Tilt));
    }
}

void CLevel_37::UpdateLogic(float dt, Cursor cursor)
{
    if (const auto* jellyfish = GetPointObject<CMeduza>(L"A_Jelly01"))
    {
        const Vec3 place = jellyfish->GetSwimmer();
        PlaceAll(place.z > Waterline ? place : OutOfReach, JellyfishMesh);
    }
    if (Angle.IsMoving())
    {
        UpdateTilt(dt);
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_37::UpdateTilt(float dt)
{
    Angle.Step(dt);
    PlaceHanging();
    LookAtBeam();
}

void CLevel_37::LookAtBeam()
{
    if (!Angle.IsMoving() && Balance.Tilt == 0)
    {
        RunAction(L"a_beam_level_B37");
    }
}

// What hangs goes round the pivot with the beam, from its place in the drawing, and stays upright.
void CLevel_37::PlaceHanging() const
{
    const float angle = Angle.Get(), cos = std::cos(angle), sin = std::sin(angle);
    for (kvtgame::CStaticObject3D* beam : Beams)
    {
        SPiece{beam}.SetAngleAxisY(angle);
    }
    for (kvtgame::CStaticObject3D* thing : Hanging)
    {
        if (thing && Beams[0])
        {
            const Vec3 pivot = Beams[0]->GetPosition3D(), arm = thing->GetSavePos() - pivot;
            thing->SetPosition3D(pivot + Vec3{arm.x * cos - arm.z * sin, arm.y, arm.x * sin + arm.z * cos});
        }
    }
    for (size_t pan = 0; pan < PanHitMeshes.size(); pan++)
    {
        PlaceAll(Hanging[pan] ? Hanging[pan]->GetPosition3D() + HookToDish : Vec3{}, PanHitMeshes[pan]);
    }
}
