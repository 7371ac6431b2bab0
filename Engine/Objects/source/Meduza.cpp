#include "Objects/source/Meduza.h"

#include "Objects/source/EffectTools.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvtmath::HalfTurn;

namespace {

constexpr float Bulge = 5;   // units sideways, in the middle of a stroke
constexpr float Margin = 50; // units from the left edge of the view

}

int32_t CMeduza::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    Frames = AddPart(std::make_unique<CSimpleFrameAnim>());
    Frames->Load(properties, modelFile, flags);

    const TiXmlElement* own = kvt::FirstChildElementUpper(properties, "PropertiesCMeduza");
    ReadWithin(own, "Step", Step, 1, 10000);
    SpareStrokes = 5;
    kvt::Read(own, "Scale", Scale);
    kvt::Read(own, "PauseTime", PauseTime);
    Frames->SetScaleFactor(Scale);
    SaveHome();
    return 0;
}

void CMeduza::Release()
{
    Frames = nullptr;
    Crossing = false;
    PauseTimer = 0;
    CEffectObject::Release();
}

int CMeduza::AttachFrameAnim(std::unique_ptr<CSimpleFrameAnim> frames)
{
    CEffectObject::Release();
    Frames = AddPart(std::move(frames));
    SpareStrokes = 1;
    BeginCrossing();
    return GetStrokeCount();
}

int CMeduza::SetStep(int step)
{
    Step = std::max(step, 1);
    SpareStrokes = 1;
    return GetStrokeCount();
}

void CMeduza::SetAnimScale(float scale)
{
    Scale = scale;
    if (Frames)
    {
        Frames->SetScaleFactor(scale);
    }
}

void CMeduza::LoadTransformForMesh()
{
    const kvtmath::Vec3 place = GetSwimmer();
    CEffectObject::LoadTransformForMesh();
    if (Frames)
    {
        Frames->SetScaleFactor(Scale);
        Frames->SetPosition3D(place);
    }
}

kvtmath::Vec3 CMeduza::GetSwimmer() const
{
    return Frames ? Frames->GetPosition3D() : kvtmath::Vec3{};
}

int CMeduza::GetStrokeCount() const
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    return (render ? int(render->GetViewHeight()) / Step : 0) + SpareStrokes;
}

int CMeduza::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (!Frames || !CGlobalRenderSystemGetInstance2())
    {
        return 0;
    }
    if (Crossing)
    {
        Swim(dt);
    }
    else if (PauseTimer += dt; PauseTimer > PauseTime)
    {
        BeginCrossing();
    }
    return Frames->Update(dt, cursor);
}

void CMeduza::BeginCrossing()
{
    const kvtcore::CRenderSystem& render = *CGlobalRenderSystemGetInstance2();
    StrokeStart = {kvt::RandomUnit() * (Margin - render.GetViewWidth() / 2), 0, -render.GetViewHeight() / 2};
    Crossing = true;
    Strokes = 0;
    Progress = PauseTimer = 0;
}

void CMeduza::Swim(float dt)
{
    if (Progress == 0 && dt > 0)
    {
        Frames->Play();
        Strokes++;
    }
    Progress += std::cos(Progress * HalfTurn / 3) * dt; // the push wears off
    if (Progress >= 1)
    {
        Progress = 0;
        Side = -Side;
        StrokeStart.z += float(Step);
        Crossing = Strokes < GetStrokeCount();
    }
    Frames->SetPosition3D(StrokeStart +
                          kvtmath::Vec3{Side * Bulge * std::sin(Progress * HalfTurn), 0, float(Step) * Progress});
}

int CMeduza::Render()
{
    return Frames ? Frames->Render() : 0;
}
