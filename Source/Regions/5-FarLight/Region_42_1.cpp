#include "Regions/5-FarLight/Region_42_1.h"

#include "Tavo/Math/Angles.h"

#include <cmath>

using kvtmath::Degree;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_42_1> Joins{L"Back_42_Hog_reg_1.xml"};

// Degrees, counter-clockwise from the right: where the splinters look as they are drawn.
constexpr std::array Faces{-113.6f, 21.4f, 118.6f};
constexpr int FirstInLight = 2;                        // the candle shines on this disc
constexpr int Things = 5;                              // the light can fall on these. The first is the moth
constexpr float RayLength = 100;                       // as it is drawn
constexpr std::array WheelRates{0.8f, -1.05f, -1.35f}; // radians in a second

}

const CRegion_42_1::Rule& CRegion_42_1::GetClockwork()
{
    static const Rule clockwork{.Key = L"Back_42_Hog_reg_1",
                                .Models = L"S_Key%.2d",
                                .Meshes = L"T_H42Key%.2d",
                                .Steps = 8,
                                .Glow = {2, 3, 0.55f},
                                .TurnSound = L"B42Hog_Vraschaem_disk",
                                .SkipSound = L"B42Hog_Diski_skip",
                                .ResetSound = L"B42Hog_Diski_reset",
                                .SolvedSound = nullptr,
                                .Shadows = true,
                                .Pieces = {{1, {0}}, {3, {0}}, {2, {0}}},
                                .Parts = {{L"H42Key01", L"a_put_item_H42Key01_Back_42_Hog_reg_1", 0},
                                          {L"H42Key02", L"a_put_item_H42Key02_Back_42_Hog_reg_1", 1}}};
    return clockwork;
}

CRegion_42_1::CRegion_42_1() : CRegionTurnPieces({L"S_H42R1"}, GetClockwork()) {}

void CRegion_42_1::Start()
{
    CRegionTurnPieces::Start();
    ShowPieces();
    if (IsOpen(L"H42Shell"))
    {
        HidePiece(0);
    }
    TakeClicks(true);
    Ray = {Model(*this, L"S_Ray")};
    Gleam = {Model(*this, L"S_Gleam")};
    for (int number = 1; SPiece & wheel : Wheels)
    {
        wheel = {Model(*this, L"S_Wheel%d", number++)};
    }
    Wound = 0;
    Light = FollowLight();
    Lit = Light.GetThing();
}

LightPath CRegion_42_1::FollowLight() const
{
    std::vector<LightPath::Splinter> splinters;
    for (int i = 0; i < std::ssize(Faces); i++)
    {
        if (IsShown(i))
        {
            const float angle = Faces[i] * Degree + GetAngle(i);
            splinters.push_back({PlaceOf(Mesh(*this, L"T_H42Key%.2d", i + 1)), {std::cos(angle), 0, std::sin(angle)}});
        }
    }
    std::vector<Vec3> things;
    for (int number = 1; number <= Things; number++)
    {
        things.push_back(PlaceOf(Mesh(*this, L"T_Seen%.2d", number)));
    }
    return {PlaceOf(Mesh(*this, L"T_Flame")), PlaceOf(Mesh(*this, L"T_H42Key%.2d", FirstInLight + 1)), splinters,
            things};
}

void CRegion_42_1::StepAlways(float dt)
{
    Light = FollowLight();
    const int thing = Light.GetThing();
    if (!IsTurning() && std::exchange(Lit, thing) != thing && thing > 0 && IsActive())
    {
        RunAction(kvt::Format(L"a_light_on_%d_B42R1", thing));
    }
    if (IsOver())
    {
        Wound += dt;
        for (size_t i = 0; i < Wheels.size(); i++)
        {
            Wheels[i].SetAngleAxisY(Wound * WheelRates[i]);
        }
    }
}

void CRegion_42_1::DrawPieces(const Anchor& anchor)
{
    CRegionTurnPieces::DrawPieces(anchor);
    Ray.SetAlpha(GetOpenAlpha());
    Gleam.SetAlpha(GetOpenAlpha());
    const std::vector<Vec3>& corners = Light.GetCorners();
    for (size_t i = 1; i < corners.size(); i++)
    {
        DrawRay(corners[i - 1], corners[i]);
    }
    for (size_t i = 1; i < corners.size(); i++)
    {
        Gleam.SetPosition3D(corners[i]);
        Gleam.Render();
    }
}

void CRegion_42_1::DrawRay(const Vec3& from, const Vec3& to) const
{
    if (Ray.Object)
    {
        Ray.Object->SetScaleX(Distance2D(from, to) / RayLength);
    }
    Ray.SetPosition3D(from);
    Ray.SetAngleAxisY(std::atan2(to.z - from.z, to.x - from.x));
    Ray.Render();
}
