#include "Levels/4-StormOnLoan/Level_16.h"

#include "Levels/SceneKit/Scene.h"

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_16> Joins{L"Back_16.xml"};

const Vec3 RestPoint;
const Vec3 Jolts[] = {{-9, 0, 6}, {6, 0, 3}, {3, 0, -3}, {-3, 0, 6}, {0, 0, -3}, {3, 0, 3}, {-6, 0, -3}, {0, 0, 0}};
constexpr float Speed = 150;   // units a second
constexpr float Zoom = 1.015f; // keeps the picture's edges out of the view

}

int CLevel_16::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type, {{L"a_back_start", [this] { Start(); }}, {L"B16_vzriv", [this] { BeginShake(); }}});
}

void CLevel_16::Start()
{
    ShakePath.clear();
    SegmentTime = SegmentDuration = 0;
}

void CLevel_16::BeginShake()
{
    ClearTips(true); // nobody hears the end of what Ibby was saying, and the boulder does not wait for it
    ShakePath.insert(ShakePath.end(), std::begin(Jolts), std::end(Jolts));
    BeginSegment();
}

// What a frame has overrun the last segment by is taken from this one.
void CLevel_16::BeginSegment()
{
    SegmentDuration = kvtmath::Distance2D(RestPoint, ShakePath.front()) / Speed;
    SegmentTime += SegmentDuration;
}

void CLevel_16::UpdateLogic(float dt, Cursor cursor)
{
    if (!ShakePath.empty())
    {
        ShakeStep(dt);
        UpdateCameraMatrix();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_16::ShakeStep(float dt)
{
    SegmentTime -= dt;
    while (SegmentTime <= 0)
    {
        ShakePath.pop_front();
        if (ShakePath.empty())
        {
            SegmentTime = 0;
            return SetViewOffset({});
        }
        BeginSegment();
    }
    const Vec3& target = ShakePath.front();
    const float left = SegmentDuration > 0 ? SegmentTime / SegmentDuration : 0;
    SetViewOffset(kvtmath::ScaleMatrix4x4({Zoom, 1, Zoom}) *
                  kvtmath::TranslationMatrix4x4(target + (RestPoint - target) * left));
}
