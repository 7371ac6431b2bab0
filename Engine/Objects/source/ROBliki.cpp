/*
 * Keeps a changing set of sparkles on fixed points and draws them as quads in one call. Load
 * derives from the number of points how many may live at once and how often one is born; Update
 * ages them, removes the old and then fills the free room; Render computes size from depth and
 * brightness from age. Without a model or points the capacity stays 0 and nothing is born.
 */
#include "Objects/source/ROBliki.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/PointObject3D.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

int32_t CROBliki::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    float percent = 50;
    ReadInterval(properties, "T", Own.T);
    ReadWithin(properties, "ProcentVisible", percent, 0.f, 1000.f);
    kvt::Read(properties, "Alpha", Own.Alpha);
    Own.Scale.ReadAsGiven(properties, "MinScale", "MaxScale");
    Setting = FindRenderSetting(L"MT_PARTICLE");
    if (AddModel(properties, modelFile, flags))
    {
        LoadPoints(properties, modelFile, flags);
    }

    // The part counts twice: 50 % make room on half of the points, and half of that room is in use.
    const float part = percent / 100;
    Own.Capacity = size_t(float(Points.size()) * part);
    if (Own.Capacity > 0)
    {
        // Points cannot be empty here, as the capacity would then be 0.
        const auto [farthest, nearest] = std::ranges::minmax(Points, {}, &kvtmath::Vec3::y);
        Own.Depth = {farthest.y, nearest.y};
        // 200 points at 50 % give room for 100 and a birth every T / 50, so about 50 live at a
        // time.
        Own.Interval = Own.T / (float(Own.Capacity) * part);
    }
    SaveHome();
    return 0;
}

// Unless the data names others, "S_Glint" of "Back_1.KVTM" sparkles at "P_Glint" of "Back_1.KVTP".
void CROBliki::LoadPoints(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    std::wstring file = modelFile.substr(0, modelFile.size() - 1) + L'P';
    std::wstring set = std::wstring(GetModel()->GetMesh().GetNameModel()).replace(0, 1, L"P");
    kvt::Read(properties, "FileModelP", file);
    kvt::Read(properties, "NameSpline", set);
    if (kvtgame::CPointObject3D points; points.LoadModel(file, set, flags))
    {
        Points = points.GetListPoint();
    }
}

void CROBliki::Release()
{
    Own = {};
    Points.clear();
    Sparkles.clear();
    CEffectObject::Release();
}

int CROBliki::Update(float dt, kvtgame::CMouseCursor*)
{
    for (SBlikSparkle& sparkle : Sparkles)
    {
        sparkle.Age += dt;
    }
    std::erase_if(Sparkles, [this](const SBlikSparkle& sparkle) { return sparkle.Age > Own.T; });
    // The old ones went first to make room. Births beyond the capacity are dropped, and at
    // capacity 0 nothing is picked from the empty list.
    for (int births = CountTicks(Clock, dt, Own.Interval); births > 0 && Sparkles.size() < Own.Capacity; --births)
    {
        Sparkles.push_back({Points[size_t(kvt::PickRandom(int(Points.size())))]});
    }
    return 0;
}

float CROBliki::GetScaleAt(float y) const
{
    constexpr float LeastRange = 0.01f;
    const float depth = Own.Depth.Max - Own.Depth.Min;
    // Points all at one depth would mean dividing by almost 0, so they get the minimum scale, as
    // they do when the scale range does not grow.
    const bool grows = depth > LeastRange && Own.Scale.Max - Own.Scale.Min > LeastRange;
    // With y from 100 to 300 and scale from 0.5 to 1.5, a point at y 200 gets 1.
    return grows ? std::lerp(Own.Scale.Min, Own.Scale.Max, (y - Own.Depth.Min) / depth) : Own.Scale.Min;
}

int CROBliki::Render()
{
    kvtgame::CStaticObject3D* model = GetModel();
    if (!model)
    {
        return 0;
    }
    const kvtcore::CMesh& mesh = model->GetMesh();
    const float height = mesh.GetBox().max.z - mesh.GetBox().min.z;
    Vertices.clear();
    for (const SBlikSparkle& sparkle : Sparkles)
    {
        const float t = sparkle.Age / Own.T, side = height * GetScaleAt(sparkle.Place.y);
        // The factor 4 * t * (1 - t) is 0 at birth, 0.75 after a quarter of the life, 1 half-way
        // and 0 at the end.
        const uint32_t black = WithAlpha(0, Own.Alpha * 4 * t * (1 - t) * GetAlpha()); // adds nothing to the picture
        AddQuad(Vertices, sparkle.Place, side, side, 0, black, 1, 0, 0, 1);
    }
    DrawQuads(Vertices, GetTempMatrix3D(), mesh.GetTexture(), Setting);
    return 0;
}
