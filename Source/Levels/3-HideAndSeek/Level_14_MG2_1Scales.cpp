#include "Levels/3-HideAndSeek/Level_14_MG2_1Scales.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace {

const SceneClass<CLevel_14_MG2_1Scales> Joins{L"Back_14_MG2_1.xml"};

constexpr struct
{
    int Spots; // which also name it
    float Width;
} Weights[] = {{2, 46}, {3, 48}, {4, 50}, {6, 54}, {7, 58}};
constexpr int DoorSpots = 16, PanSpots = 2;
constexpr auto Onward = L"B14Room2"; // the door's portal

constexpr float Level = 13 * kvtmath::Degree, Raised = 31 * kvtmath::Degree;
constexpr float Arm = 225;         // of the beam, from its middle to an end
constexpr float NeedleGear = 2.8f; // a mark of the dial is two spots wide
constexpr float Spring = 70, Friction = 8, LongestStep = 0.05f;
constexpr float ShuffleSpeed = 150; // a second
constexpr float StandsLevel = 1.2f; // seconds, before a finger lifts the door the rest of the way

int CountSpots()
{
    int spots = PanSpots;
    for (const auto& weight : Weights)
    {
        const std::wstring zone = kvt::Format(L"B14Back%d", weight.Spots);
        spots += IsOpen(L"mouse", zone) ? weight.Spots : 0;
    }
    return spots;
}

}

int CLevel_14_MG2_1Scales::OnActionEvent(Str name, int type)
{
    RunEvent(name, type, {{L"a_back_start", [this] { HangUp(); }}, {L"a_weigh_B14Room1", [this] { Weigh(); }}});
    return CLevel_14_MG2_1::OnActionEvent(name, type);
}

void CLevel_14_MG2_1Scales::HangUp()
{
    Beam = {Model(*this, L"S_Beam")};
    Needle = {Model(*this, L"S_Needle")};
    Door = {Model(*this, L"S_Door")};
    Pan = {{Model(*this, L"S_Pan")}, Mesh(*this, L"TT_Pan")};
    Loads.clear();
    for (const auto& weight : Weights)
    {
        Loads.push_back({kvt::Format(L"S_OnPan%d", weight.Spots), Model(*this, L"S_OnPan%d", weight.Spots),
                         Mesh(*this, L"TM_B14Back%d", weight.Spots), weight.Width});
    }
    Shuffle(Arm);
    OpenFor = StandsLevel;
    Angle = GetRest();
    Velocity = 0;
    Place();
}

void CLevel_14_MG2_1Scales::Weigh()
{
    const int spots = CountSpots();
    if (spots == DoorSpots)
    {
        OpenFor = 0;
        RunAction(L"a_lift_B14Room1");
    }
    else if (spots == DoorSpots + PanSpots) // who forgets the pan's own
    {
        RunAction(L"a_even_B14Room1");
    }
    else if (spots > DoorSpots)
    {
        RunAction(L"a_too_much_B14Room1");
    }
    else
    {
        RunAction(spots == DoorSpots - 1 ? L"a_nearly_B14Room1" : L"a_stir_B14Room1");
    }
}

void CLevel_14_MG2_1Scales::UpdateLogic(float dt, Cursor cursor)
{
    OpenFor += dt;
    Swing(std::min(dt, LongestStep));
    Shuffle(ShuffleSpeed * dt);
    Place();
    CLevel_14_MG2_1::UpdateLogic(dt, cursor);
}

float CLevel_14_MG2_1Scales::GetRest() const
{
    if (IsOpen(L"portal", Onward))
    {
        return OpenFor < StandsLevel ? Level : Raised;
    }
    const int spots = CountSpots();
    return spots > DoorSpots ? Raised : Level * float(spots - PanSpots) / float(DoorSpots - PanSpots);
}

void CLevel_14_MG2_1Scales::Swing(float dt)
{
    Velocity += ((GetRest() - Angle) * Spring - Velocity * Friction) * dt;
    Angle += Velocity * dt;
    if (Angle < 0 || Angle > Raised) // the door stands on the floor, or the pan does
    {
        Angle = std::clamp(Angle, 0.f, Raised);
        Velocity *= -0.3f;
    }
}

void CLevel_14_MG2_1Scales::Shuffle(float farthest)
{
    auto inPan = Loads | std::views::filter([this](const SLoad& load) { return IsObjectVisible(load.Name); });
    float left = 0;
    for (const SLoad& load : inPan)
    {
        left -= load.Width / 2;
    }
    for (SLoad& load : inPan)
    {
        Approach(load.Place, left + load.Width / 2, farthest);
        left += load.Width;
    }
}

void CLevel_14_MG2_1Scales::Place() const
{
    const float lean = Level - Angle; // from the horizontal
    const float sunk = Arm * (std::sin(Level) - std::sin(lean));
    Beam.SetAngleAxisY(Angle);
    Needle.SetAngleAxisY(std::min(Angle, 2 * Level) * NeedleGear);
    ShiftAll({0, 0, sunk}, Door.Object);
    const kvtmath::Vec3 way{Arm * (std::cos(Level) - std::cos(lean)), 0, -sunk};
    ShiftAll(way, Pan.Object, Pan.Second);
    for (const SLoad& load : Loads)
    {
        ShiftAll(way + kvtmath::Vec3{load.Place, 0, 0}, load.Model, load.Mesh);
    }
}
