/*
 * Moves a model, or a borrowed object, from point to point of a loaded path. Point, Direction and
 * Progress say where it is: a start point, the way along the list, and the part of the leg done.
 * Each Update that finds it under way steps the frames, lets Travel advance Progress and pass
 * points, and has Place turn the result into position, heading and size. At the end of an open
 * path a running object begins a new pass and waits out AwayTime unseen, while one on its last
 * pass stops. The settings must be read before the first pass begins, since they decide its
 * direction and wait.
 */
#include "Objects/source/ROMoveSpline.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/PointObject3D.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvtgame::CBaseGeometryObject;
using kvtgame::CStaticObject3D;
using kvtmath::Vec3;

namespace {

constexpr int MostFrames = 40;
constexpr float ShortestLeg = 0.1f; // units; a shorter one has no speed to speak of
constexpr float EasedPart = 0.4f;   // of a leg: in it the speed of the last leg becomes this one's

float Length2D(const Vec3& way)
{
    return kvtmath::Distance2D({}, way);
}

}

// ---- Loading

int32_t CROMoveSpline::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    const TiXmlElement* model = kvt::FirstChildElementUpper(properties, "Model");
    std::wstring name, file = modelFile;
    kvt::Read(model, "Model", name);
    kvt::Read(model, "FileModel", file);
    LoadFrames(model, file, name, flags);
    ReadMove(kvt::FirstChildElementUpper(properties, "Move"));
    SaveHome();
    // Without a path Points stays empty, and the methods that move the object check for that.
    if (!LoadPath(model, file, name, flags))
    {
        return 1;
    }
    BeginAnyPass();
    SkipAhead();
    Place();
    return 0;
}

void CROMoveSpline::LoadFrames(const TiXmlElement* element, const std::wstring& file, const std::wstring& name,
                               unsigned flags)
{
    const int count = ReadCount(element, "CountKadr", 1, MostFrames);
    std::wstring pictures;
    const bool hasPictures = kvt::Read(element, "Texture", pictures);
    for (int number = 1; hasPictures && number <= count; ++number)
    {
        // Texture "bird" with CountKadr 3 asks for bird1.tga, bird2.tga and bird3.tga.
        const std::wstring picture = pictures + std::to_wstring(number) + L".tga";
        if (AddPicture(picture, flags).IsEmpty())
        {
            kvtcore::LogError(L"There is no picture %s", picture);
            break; // flaps with what is there
        }
    }
    // Pictures are swapped on one model; without them each frame is a model of its own.
    Frames = AddFrames(file, name, hasPictures ? 1 : count, flags);
    for (const auto& model : Models)
    {
        model->GetMesh().SetRenderSettings(FindRenderSetting(L"MT_TEXTURE_ALPHA_CULL_NONE"));
    }
    ReadInterval(element, "TimeAnim", Own.FramesTime);
    ReadSwitch(element, "zEnable", Own.DepthTest);
    kvt::Read(element, "Alpha", Own.Alpha);
    // Own.Alpha has just been read; this hands it on to the models.
    SetAlpha(GetAlpha());
    StepFrames(0);
}

void CROMoveSpline::ReadMove(const TiXmlElement* element)
{
    ReadInterval(element, "TimeMove", Own.LegTime);
    ReadSwitch(element, "Loop", Own.Closed);
    ReadSwitch(element, "Rand", Own.EitherWay);
    ReadSwitch(element, "SmoothDir", Own.HeadFirst);
    ReadSwitch(element, "Infinity", Own.Endless);
    kvt::Read(element, "UpKoef", Own.UpFactor);
    Own.Scales.ReadAsGiven(element, "MinScale", "MaxScale");
    Own.AwayTimes.ReadAsGiven(element, "TimeStop1", "TimeStop2");
}

// Unless the element names it, the path is called as the model, and its container as the model's.
bool CROMoveSpline::LoadPath(const TiXmlElement* element, std::wstring file, std::wstring name, unsigned flags)
{
    if (!kvt::Read(element, "FileSpline", file) && !file.empty())
    {
        // Just the last letter changes: a model file "fish.abc" leads to "fish.abP".
        file.back() = L'P';
    }
    kvt::Read(element, "Spline", name);
    kvtgame::CPointObject3D path;
    if (!path.LoadModel(file, name, flags))
    {
        return false;
    }
    if (path.GetCountPoint() < 2)
    {
        kvtcore::LogError(L"Path %s has fewer than two points", name);
        return false;
    }
    Points = path.GetListPoint();
    // Depth is y here: the least y takes the scale MinScale, the greatest MaxScale.
    const auto [farthest, nearest] = std::ranges::minmax(Points, {}, &Vec3::y);
    Depths = {farthest.y, nearest.y};
    return true;
}

void CROMoveSpline::Release()
{
    Own = {};
    State = EState::Running;
    Carried = nullptr;
    Frames.clear();
    Points.clear();
    CEffectObject::Release();
}

// ---- Starting and stopping

void CROMoveSpline::BeginPass(int direction)
{
    Direction = direction;
    Point = direction > 0 ? 0 : int(Points.size()) - 1;
    // With LastLength 0 the first leg has no earlier speed to take over and runs at an even pace.
    Progress = AwayTime = LastLength = 0;
    // Needs the new Direction and Point. Without it Place would turn the object out of the heading
    // of the pass before.
    LastHeading = kvtmath::Normalize(GetLeg());
}

void CROMoveSpline::BeginAnyPass()
{
    BeginPass(!Own.EitherWay || kvt::Rand() % 2 == 1 ? 1 : -1);
    // Must follow BeginPass, which sets AwayTime to 0. A closed path goes round without a break.
    AwayTime = Own.Closed ? 0 : std::max(Own.AwayTimes.Draw(), 0.f);
}

// The player comes upon it at any moment of its round.
void CROMoveSpline::SkipAhead()
{
    const float count = float(Points.size());
    // Counts the wait in legs and puts it before the path. With 6 points, a wait of 1 s and legs
    // of 0.2 s, the round is 11 long and its first 5 are wait: a draw of 0.7 gives 2.7, so it
    // starts at point 2, and a draw of 0.3 gives -1.7, so it waits first.
    const float legs = kvt::RandomUnit() * (count + AwayTime / Own.LegTime) - AwayTime / Own.LegTime;
    if (legs > 0)
    {
        AwayTime = 0;
        // Leaves a neighbour to travel to: forward the last start is the last point but one,
        // backward it is point 1.
        Point = int(Direction > 0 ? std::min(legs, count - 2) : std::clamp(legs, 1.f, count - 1));
        LastHeading = kvtmath::Normalize(GetLeg());
    }
}

void CROMoveSpline::Play(int mode)
{
    State = EState::LastPass;
    // Mode 2 keeps place and direction, so it may finish a backward pass; if it is away at that
    // moment, the next Update stops it.
    if (mode != 2 && !Points.empty())
    {
        FramePhase = 0;
        BeginPass(1);
        Place();
    }
}

void CROMoveSpline::Stop(int mode)
{
    if (mode == 1 || !Own.Endless)
    {
        State = EState::Stopped;
    }
}

void CROMoveSpline::SetMovedModel(CBaseGeometryObject* object)
{
    // An object for which this holds is refused, and Carried stays what it was.
    if (IsMovedBy(object))
    {
        return;
    }
    Carried = object;
    if (object)
    {
        object->SetRender2D(false);
    }
}

// ---- On its way

int CROMoveSpline::Update(float dt, kvtgame::CMouseCursor*)
{
    // Being away means that no pass is under way, so there is nothing left to finish.
    if (State == EState::LastPass && IsAway())
    {
        State = EState::Stopped;
    }
    if (State == EState::Stopped)
    {
        return 0;
    }
    AwayTime = std::max(AwayTime - dt, 0.f);
    if (!IsAway())
    {
        StepFrames(dt);
        Travel(dt);
        Place();
    }
    return 0;
}

void CROMoveSpline::StepFrames(float dt)
{
    FramePhase = std::fmod(FramePhase + dt / Own.FramesTime, 1.f);
    if (!Pictures.empty() && GetModel())
    {
        // With 4 pictures and a phase of 0.6 this is number 2. The remainder keeps the index in
        // range should rounding give 4.
        GetModel()->SetTexture(Pictures[size_t(float(Pictures.size()) * FramePhase) % Pictures.size()]);
    }
}

// Every leg takes the same time, but begins with the speed of the one before.
void CROMoveSpline::Travel(float dt)
{
    if (Points.empty())
    {
        return;
    }
    const float length = Length2D(GetLeg());
    // Pace is in legs per LegTime, so the old speed is the ratio of the lengths: after a leg of
    // 30, one of 20 begins at 1.5 and is down to 1.25 at Progress 0.2. Above 2 it is cut off, and
    // next to a very short leg it is 1.
    const float firstPace = std::min(LastLength, length) > ShortestLeg ? std::min(LastLength / length, 2.f) : 1;
    Progress += std::lerp(firstPace, 1.f, std::min(Progress / EasedPart, 1.f)) * dt / Own.LegTime;
    // A long dt may pass several points. Each call takes 1 off Progress, sets it to 0 or stops the
    // object, so the loop ends.
    while (Progress > 1 && State != EState::Stopped)
    {
        PassPoint();
    }
    // An object stopped at the end of an open path still has Progress above 1; this sets it
    // exactly on the last point.
    Progress = std::min(Progress, 1.f);
}

void CROMoveSpline::PassPoint()
{
    const int count = int(Points.size()), next = Point + Direction;
    // With 5 points going forward, an open pass ends on reaching point 4, after 4 legs; a closed
    // one ends on coming back to point 0, after 5.
    const bool passEnds = Own.Closed ? next < 0 || next >= count : next <= 0 || next >= count - 1;
    if (passEnds && State == EState::LastPass)
    {
        State = EState::Stopped;
    }
    if (passEnds && !Own.Closed)
    {
        if (State == EState::Running)
        {
            BeginAnyPass();
        }
        return;
    }
    // Length and heading belong to the leg just done, so they are taken before Point moves on.
    LastLength = Length2D(GetLeg());
    LastHeading = Heading;
    Point = (next + count) % count;
    Progress -= 1;
}

Vec3 CROMoveSpline::GetLeg() const
{
    const int count = int(Points.size());
    // Adding count keeps the index from going below 0 on the way back; the remainder joins the
    // last point to the first.
    return Points[size_t((Point + Direction + count) % count)] - Points[size_t(Point)];
}

void CROMoveSpline::Place()
{
    if (Points.empty())
    {
        return;
    }
    const Vec3 leg = GetLeg(), place = Points[size_t(Point)] + leg * Progress;
    // The turn is spread over the whole leg and done at its end. Height is left out, so the object
    // does not tilt on a slope.
    Heading = kvtmath::Lerp(LastHeading, kvtmath::Normalize({leg.x, 0, leg.z}), Progress);
    const float depth = Depths.Max - Depths.Min;
    // With scales 0.5 to 1 and depths 0 to 200, y 150 gives 0.875. A path of nearly one depth
    // takes the middle scale, which avoids dividing by almost 0.
    const float scale =
        std::lerp(Own.Scales.Min, Own.Scales.Max, depth > 0.01f ? (place.y - Depths.Min) / depth : 0.5f);

    CStaticObject3D* frame = GetFrame();
    for (CBaseGeometryObject* object : {static_cast<CBaseGeometryObject*>(frame), Carried.Get()})
    {
        if (object)
        {
            object->SetScale({scale, 1, scale});
            object->SetPosition3D(place);
        }
    }
    if (frame)
    {
        frame->SetDirection3D(Own.HeadFirst ? Heading : Vec3{0, 0, 1});
        frame->SetUp3D({0, float(Own.UpFactor) * float(Direction), 0}); // mirrored on the way back
    }
}

// ---- What is shown

CStaticObject3D* CROMoveSpline::GetFrame() const
{
    return Frames.empty() ? nullptr : Frames[size_t(float(Frames.size()) * FramePhase) % Frames.size()];
}

CBaseGeometryObject* CROMoveSpline::GetShown() const
{
    return Carried ? Carried.Get() : GetFrame();
}

int CROMoveSpline::Render()
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    // Once stopped it is drawn even if some AwayTime is left.
    if (!render || !GetShown() || (IsAway() && State != EState::Stopped))
    {
        return 0;
    }
    const bool wasTested = render->IsDepthTest();
    render->SetDepthMode(wasTested || Own.DepthTest, false);
    GetShown()->Render();
    render->SetDepthMode(wasTested, false);
    return 0;
}

void CROMoveSpline::SetAlpha(float alpha)
{
    // The object keeps the alpha it was given, and just the models get the product; otherwise
    // Own.Alpha would count again each time GetAlpha is passed back in.
    CBaseGeometryObject::SetAlpha(alpha);
    ForEachChild([&](CBaseGeometryObject& model) { model.SetAlpha(alpha * Own.Alpha); });
    if (Carried)
    {
        Carried->SetAlpha(alpha * Own.Alpha);
    }
}

void CROMoveSpline::UpdateTempMatrix()
{
    CEffectObject::UpdateTempMatrix();
    if (Carried)
    {
        Carried->SetWorldMatrix3D(GetTempMatrix3D());
    }
}

void CROMoveSpline::LoadTransformForMesh()
{
    CEffectObject::LoadTransformForMesh();
    Place();
    if (Carried) // last: what was carried off is back where it belongs
    {
        Carried->LoadTransformForMesh();
    }
}

kvtgame::AABBox3 CROMoveSpline::GetAABBoxPr() const
{
    return GetShown() ? GetShown()->GetAABBox(kvtgame::ESpace::Parent) : kvtgame::AABBox3{};
}

bool CROMoveSpline::InRect(const kvtgame::Rect2& rect) const
{
    return GetShown() && GetShown()->InRect(rect);
}
