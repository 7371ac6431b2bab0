#include "Objects/source/Blesk.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/PointObject3D.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Blend = 0.1f; // the part of a stage in which the speed changes

const TiXmlElement* FindRequired(const TiXmlElement* properties, std::string_view name)
{
    const TiXmlElement* element = kvt::FirstChildElementUpper(properties, name);
    if (!element)
    {
        kvtcore::LogError(L"No find teg %s", kvt::FromUtf8(name));
    }
    return element;
}

}

int32_t CBlesk::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    if (!AddModel(properties, modelFile, flags))
    {
        kvtcore::LogError(L"Load blesk model.");
        return 0;
    }
    std::wstring file, set;
    kvt::Read(properties, "NameModelPoint", set);
    if (!kvt::Read(properties, "NamePoint", file))
    {
        kvtcore::LogError(L"No find attribute  NamePoint");
        return KVT_FAIL;
    }
    kvtgame::CPointObject3D points;
    if (!points.LoadModel(file, set, flags))
    {
        kvtcore::LogError(L"Load blesk point model.");
        return 0;
    }
    const TiXmlElement* point = FindRequired(properties, "Point");
    if (!point || !ReadStages(properties))
    {
        return KVT_FAIL;
    }
    ReadPoint(point);
    PlaceGlints(points.GetListPoint());
    SaveHome();
    return 0;
}

bool CBlesk::ReadStages(const TiXmlElement* properties)
{
    for (const auto& [name, stage] : {std::pair{"Begin", &Own.Begin}, {"Center", &Own.Center}, {"End", &Own.End}})
    {
        const TiXmlElement* element = FindRequired(properties, name);
        if (!element)
        {
            return false;
        }
        kvt::Read(element, "Scale", stage->Scale);
        stage->Speed.Read(element, "MinSpeed", "MaxSpeed");
        ReadNotNegative(element, "MinTime", "MaxTime", stage->Time);
    }
    return true;
}

void CBlesk::ReadPoint(const TiXmlElement* point)
{
    kvt::Read(point, "BaseScale", Own.BaseScale);
    Own.Scale.ReadAsGiven(point, "MinScale", "MaxScale");
    Own.BaseScale = Own.BaseScale < 0 ? SProperties{}.BaseScale : Own.BaseScale;
    Own.Scale.Min = std::max(Own.Scale.Min > 0 ? Own.Scale.Min : 1, Own.BaseScale);
    Own.Scale.Max = std::max(Own.Scale.Max > 0 ? Own.Scale.Max : 1, Own.Scale.Min);

    kvt::Read(point, "BaseAlpha", Own.BaseAlpha);
    Own.Alpha.ReadAsGiven(point, "MinAlpha", "MaxAlpha");
    Own.BaseAlpha = std::clamp(Own.BaseAlpha, 0.f, 1.f);
    Own.Alpha.Min = std::clamp(Own.Alpha.Min, Own.BaseAlpha, 1.f);
    Own.Alpha.Max = std::max(Own.Alpha.Max, Own.Alpha.Min);

    ReadNotNegative(point, "MinDeltaTime", Own.Pause.Min);
    kvt::Read(point, "MaxDeltaTime", Own.Pause.Max);
    Own.Pause.Max = std::max(Own.Pause.Max < 0 ? 1 : Own.Pause.Max, Own.Pause.Min);
}

void CBlesk::PlaceGlints(const std::vector<kvtmath::Vec3>& points)
{
    const float depth = GetModel()->GetPosition3D().y;
    for (const kvtmath::Vec3& point : points)
    {
        // With a fixed pause they would all flare up at once, so their first pauses are spread over it.
        const float share = float(Glints.size()) / float(points.size());
        SBleskGlint& glint = Glints.emplace_back();
        glint.Place = {point.x, depth, point.z};
        glint.Duration = Own.Pause.Max > Own.Pause.Min ? Own.Pause.Draw() : Own.Pause.Min * share;
        glint.Alpha = Own.BaseAlpha;
        glint.Size = Own.BaseScale;
    }
}

void CBlesk::Release()
{
    Own = {};
    Glints.clear();
    CEffectObject::Release();
}

int CBlesk::Update(float dt, kvtgame::CMouseCursor*)
{
    for (SBleskGlint& glint : Glints)
    {
        const bool waited = glint.State == EState::Wait;
        glint.Timer += dt;
        glint.Timer >= glint.Duration ? EndState(glint) : StepState(glint);
        glint.Angle += waited ? 0 : glint.Speed * dt;
    }
    return 0;
}

void CBlesk::EndState(SBleskGlint& glint) const
{
    switch (glint.State)
    {
    case EState::Wait:
        glint.Fade = {Own.BaseAlpha, Own.Alpha.Draw()};
        glint.Growth = {Own.Begin.Scale < 0 ? Own.Scale.Draw() : Own.BaseScale,
                        Own.Begin.Scale > 0 ? Own.Scale.Draw() : Own.BaseScale};
        glint.Speed = Own.Begin.Speed.Draw();
        glint.Angle = 0;
        glint.Show(0);
        return glint.Enter(EState::Begin, Own.Begin.Time);
    case EState::Begin:
        glint.Show(1);
        glint.Speed = Own.Center.Speed.Draw();
        return glint.Enter(EState::Center, Own.Center.Time);
    case EState::BeginTail:
        glint.Alpha = glint.Fade.To;
        glint.Speed = glint.Pace.To;
        return glint.Enter(EState::Center, Own.Center.Time);
    case EState::Center:
        glint.Pace = {glint.Speed, Own.End.Speed.Draw()};
        glint.Fade = {glint.Alpha, Own.BaseAlpha};
        glint.Growth = {glint.Size, Own.End.Scale > 0   ? Own.Scale.Draw()
                                    : Own.End.Scale < 0 ? Own.BaseScale
                                                        : glint.Size};
        return glint.Enter(EState::EndHead, Own.End.Time);
    case EState::EndHead:
    case EState::End:
        glint.Show(1);
        return glint.Enter(EState::Wait, Own.Pause);
    }
}

void CBlesk::StepState(SBleskGlint& glint) const
{
    const float part = glint.Timer / glint.Duration;
    switch (glint.State)
    {
    case EState::Wait:
    case EState::Center:
        return;
    case EState::Begin:
        if (part >= 1 - Blend)
        {
            glint.State = EState::BeginTail;
            glint.Pace = {glint.Speed, Own.Center.Speed.Draw()};
            glint.Speed = std::lerp(glint.Pace.From, glint.Pace.To, 1 - (1 - part) / Blend);
        }
        return glint.Show(part);
    case EState::BeginTail:
        glint.Alpha = std::lerp(glint.Fade.From, glint.Fade.To, part);
        return;
    case EState::EndHead:
        glint.State = part >= Blend ? EState::End : EState::EndHead;
        glint.Speed = std::lerp(glint.Pace.From, glint.Pace.To, std::min(part / Blend, 1.f));
        return glint.Show(part);
    case EState::End:
        return glint.Show(part);
    }
}

int CBlesk::Render()
{
    for (const SBleskGlint& glint : Glints)
    {
        GetModel()->SetLocationMatrix3D(glint.GetMatrix());
        GetModel()->SetAlpha(glint.Alpha * GetAlpha());
        GetModel()->Render();
    }
    return 0;
}

kvtgame::AABBox3 CBlesk::GetAABBoxPr() const
{
    kvtgame::AABBox3 box;
    for (const SBleskGlint& glint : Glints)
    {
        GetModel()->SetLocationMatrix3D(glint.GetMatrix());
        box = kvtmath::Join(box, GetModel()->GetAABBox(kvtgame::ESpace::Parent));
    }
    return box;
}

void CBlesk::SBleskGlint::Enter(EState state, const RangeValue& time)
{
    State = state;
    Timer = 0;
    Duration = time.Draw();
}

void CBlesk::SBleskGlint::Show(float part)
{
    Alpha = std::lerp(Fade.From, Fade.To, part);
    Size = std::lerp(Growth.From, Growth.To, part);
}

kvtmath::Mat4 CBlesk::SBleskGlint::GetMatrix() const
{
    using namespace kvtmath;
    return ScaleMatrix4x4({Size, 1, Size}) * RotationYMatrix4x4(Angle) * TranslationMatrix4x4(Place);
}
