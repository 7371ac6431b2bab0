#include "Benches/Hand.h"

#include "App/Source/BaseAppSettings.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

#include <gtest/gtest.h>

using kvtmath::Degree;
using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

Vec3 Flat(const Vec3& point)
{
    return {point.x, 0, point.z};
}

const kvtgame::CBaseGeometryObject* FindObject(const CBaseBack& scene, Str name)
{
    const SBackObject* entry = scene.GetEntry(scene.GetEntryIndexByTriangleName(name));
    const kvtgame::CBaseGeometryObject* object = entry ? entry->Triangle.get() : scene.GetObjectByName(name);
    EXPECT_TRUE(object) << "There is no hit mesh and no model " << kvt::ToUtf8(name);
    return object;
}

// On the screen. The middle of a ring or of a crooked thing is no part of it.
Vec3 FindPointOn(const kvtgame::CBaseGeometryObject& object)
{
    const kvtmath::AABBox3 box = object.GetAABBox(kvtgame::ESpace::View);
    const Vec3 middle = Flat(box.min + box.max) / 2, size = box.max - box.min;
    const auto* mesh = dynamic_cast<const kvtgame::CTriangleObject3D*>(&object);
    if (!mesh || mesh->PickOrthoPointY(middle))
    {
        return middle;
    }
    for (const float margin : {4.f, 0.f}) // not on its very edge, if that can be had
    {
        const auto isOn = [&](const Vec3& point) {
            const Vec3 sides[] = {{margin, 0, 0}, {-margin, 0, 0}, {0, 0, margin}, {0, 0, -margin}, {}};
            return std::ranges::all_of(sides, [&](const Vec3& side) { return mesh->PickOrthoPointY(point + side); });
        };
        constexpr int rings = 100, rays = 32;
        for (int i = 0; i < rings * rays; i++)
        {
            const float out = 0.7f * float(i / rays + 1) / rings, angle = float(i) * FullTurn / rays;
            if (const Vec3 point = middle + Vec3{size.x * std::cos(angle), 0, size.z * std::sin(angle)} * out;
                isOn(point))
            {
                return point;
            }
        }
    }
    return middle;
}

}

CHand::CHand(CBaseBack& scene, std::function<void()> frame, float frameTime)
    : Played(scene), Frame(std::move(frame)), FrameTime(frameTime)
{}

// ---- Whole moves

void CHand::Click(const SSpot& spot)
{
    WaitForPuzzle();
    ClickAtOnce(spot);
}

void CHand::ClickEach(const wchar_t* pattern, std::initializer_list<int> numbers, float pause)
{
    for (const int number : numbers)
    {
        Click(kvt::Format(pattern, number));
        Wait(pause);
    }
}

void CHand::Drag(const SSpot& from, const SSpot& to, int frames)
{
    WaitForPuzzle();
    const Vec3 goal = PlaceOf(to);
    MoveTo(from);
    Press();
    MoveTo(goal, frames);
    Release();
}

void CHand::DragBy(const SSpot& from, const Vec3& way, int frames)
{
    WaitForPuzzle();
    Drag(from, PlaceOf(from) + way, frames);
}

void CHand::Put(const std::wstring& piece, const SSpot& to)
{
    WaitForPuzzle();
    const Vec3 grip = PlaceOf(piece), goal = PivotOf(to);
    MoveTo(piece);
    Press(); // some pieces grow or jump in the hand
    MoveTo(grip + goal - PivotOf(piece), 10);
    Release();
}

void CHand::Turn(const SSpot& grip, const SSpot& centre, float degrees)
{
    WaitForPuzzle();
    constexpr float degreesAFrame = 4;
    const Vec3 axis = PivotOf(centre), arm = PlaceOf(grip) - axis;
    MoveTo(grip);
    Press();
    const float frames = std::ceil(std::abs(degrees) / degreesAFrame);
    for (float frame = 1; frame <= frames; frame++)
    {
        const float angle = degrees * frame / frames * Degree;
        MoveTo(axis + kvtmath::Transform(arm, kvtmath::RotationYMatrix4x4(angle)));
    }
    Release();
}

void CHand::Wait(float seconds)
{
    for (float time = 0; time < seconds; time += FrameTime)
    {
        Frame();
    }
}

bool CHand::WaitFor(const std::function<bool()>& condition, float seconds)
{
    for (float time = 0; !condition() && time < seconds; time += FrameTime)
    {
        Frame();
    }
    return condition();
}

void CHand::WaitForPuzzle()
{
    const auto* scene = dynamic_cast<const CLevelPuzzle*>(&Played);
    const auto* closeUp = dynamic_cast<const CRegionPuzzle*>(&Played);
    if (scene || closeUp)
    {
        Frame(); // before that it does not tell what her last move has set going
        WaitFor([=] { return !(scene ? scene->IsMoving() : closeUp->IsMoving()); });
    }
}

// ---- Their parts

void CHand::ClickAtOnce(const SSpot& spot)
{
    MoveTo(spot);
    Press();
    Release();
}

void CHand::RightClick()
{
    Feed(Mouse::Right, true);
    Feed(Mouse::Right, false);
}

void CHand::MoveTo(const SSpot& spot, int frames)
{
    kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    const Vec3 from = mouse->GetPoint(), to = OnScreen(spot);
    EXPECT_TRUE(std::abs(to.x) <= BaseAppSettings.ScreenWidth / 2 && std::abs(to.z) <= BaseAppSettings.ScreenHeight / 2)
        << "Nobody can reach " << kvt::ToUtf8(spot.Name) << " at " << to.x << ", " << to.z << " of the view";
    for (int frame = 1; frame <= frames; frame++)
    {
        const Vec3 point = frame == frames ? to : kvtmath::Lerp(from, to, float(frame) / float(frames));
        mouse->FeedMove(point.x, point.z, true);
        Frame();
    }
}

void CHand::Press()
{
    Feed(Mouse::Left, true);
    AfterPress();
}

void CHand::Release()
{
    Feed(Mouse::Left, false);
}

void CHand::Feed(int button, bool down)
{
    CGlobalMouseGetInstance2()->Feed(button, down);
    Frame();
}

// ---- Her eyes

kvtmath::Mat4 CHand::GetSceneMatrix() const
{
    kvtmath::Mat4 matrix;
    Played.CBaseBack::GetCameraMatrix(matrix); // its own, also under a close-up
    return matrix;
}

Vec3 CHand::OnScreen(const SSpot& spot) const
{
    if (spot.Name.empty())
    {
        return Flat(kvtmath::Transform(spot.Place, GetSceneMatrix()));
    }
    const kvtgame::CBaseGeometryObject* object = FindObject(Played, spot.Name);
    return object ? FindPointOn(*object) : Vec3{};
}

Vec3 CHand::PlaceOf(const SSpot& spot) const
{
    return Flat(spot.Name.empty() ? spot.Place
                                  : kvtmath::Transform(OnScreen(spot), kvtmath::InverseMatrix4x4(GetSceneMatrix())));
}

Vec3 CHand::PivotOf(const SSpot& spot) const
{
    const kvtgame::CBaseGeometryObject* object = spot.Name.empty() ? nullptr : FindObject(Played, spot.Name);
    return Flat(object ? object->GetPosition3D() : spot.Place);
}
