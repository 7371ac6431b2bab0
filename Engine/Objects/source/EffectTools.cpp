/*
 * Reads the properties of effects within limits, counts the steps of their clocks and draws their
 * textured quads. Most readers leave the caller's value as it is when the attribute is missing, so
 * defaults are set before the call. For drawing, AddQuad gathers vertices and DrawQuads sends them
 * in one call, while a TextureShift must live around the draws that it is to move. The render
 * system is fetched at each use, and without one the draws do nothing.
 */
#include "Objects/source/EffectTools.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

using kvtcore::SVertex;
using kvtmath::Vec3;

namespace {

// A value outside the limits is refused and not clamped; both limits themselves are allowed. A
// missing attribute leaves given equal to value, so the last line changes nothing.
template <class T> void ReadChecked(const TiXmlElement* element, std::string_view name, T& value, T least, T most)
{
    T given = value;
    if (kvt::Read(element, name, given) && (given < least || given > most))
    {
        kvtcore::LogWarning(L"%s of an effect is %g, not between %g and %g", kvt::FromUtf8(name), double(given),
                            double(least), double(most));
        return;
    }
    value = given;
}

}

// ---- Properties

void RangeValue::Read(const TiXmlElement* element, std::string_view min, std::string_view max)
{
    ReadAsGiven(element, min, max);
    // Min 5 with Max 2 becomes 5 to 5, and Draw then gives 5 each time.
    Max = std::max(Min, Max);
}

// Here Max may stay below Min. Draw still works and goes down from Min: 5 and 2 give values
// between them.
void RangeValue::ReadAsGiven(const TiXmlElement* element, std::string_view min, std::string_view max)
{
    kvt::Read(element, min, Min);
    kvt::Read(element, max, Max);
}

float RangeValue::Draw() const
{
    return Min + (Max - Min) * kvt::RandomUnit();
}

void ReadWithin(const TiXmlElement* element, std::string_view name, int& value, int least, int most)
{
    ReadChecked(element, name, value, least, most);
}

void ReadWithin(const TiXmlElement* element, std::string_view name, float& value, float least, float most)
{
    ReadChecked(element, name, value, least, most);
}

void ReadInterval(const TiXmlElement* element, std::string_view name, float& seconds)
{
    // The lower limit keeps zero out, so the result can be a divisor.
    ReadWithin(element, name, seconds, 0.0001f, 3600.f);
}

void ReadNotNegative(const TiXmlElement* element, std::string_view name, float& value)
{
    kvt::Read(element, name, value);
    value = std::max(value, 0.f);
}

void ReadNotNegative(const TiXmlElement* element, std::string_view min, std::string_view max, RangeValue& range)
{
    range.Read(element, min, max);
    // Cut after the two are in order, which keeps them so: -3 and 2 become 0 and 2, -3 and -1
    // become 0 and 0.
    range = {std::max(range.Min, 0.f), std::max(range.Max, 0.f)};
}

int ReadCount(const TiXmlElement* element, std::string_view name, int usual, int most)
{
    int count = usual;
    kvt::Read(element, name, count);
    // The usual count is checked as well, so one above most is logged and cut even without the
    // attribute. With most 20, 50 gives 20 and -1 gives 0.
    if (count < 0 || count > most)
    {
        kvtcore::LogWarning(L"%s of an effect is %d, not between 0 and %d", kvt::FromUtf8(name), count, most);
    }
    return std::clamp(count, 0, most);
}

void ReadSwitch(const TiXmlElement* element, std::string_view name, bool& value)
{
    if (const TiXmlAttribute* attribute = kvt::FindUpper(element, name))
    {
        // Either reading can switch it on. An attribute that is there but passes neither switches
        // it off; a missing one changes nothing.
        value = kvt::IntValue(attribute) != 0 || kvt::BoolValue(attribute);
    }
}

bool NamesModel(const TiXmlElement* properties)
{
    if (kvt::FindUpper(properties, "NameModel"))
    {
        return true;
    }
    kvtcore::LogError(properties ? L"No find attribute NameModel" : L"Null xml element.");
    return false;
}

int32_t FindRenderSetting(const std::wstring& name)
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    return render ? render->FindRenderSettings(name) : -1;
}

void ReadRenderSetting(const TiXmlElement* element, std::string_view name, kvtgame::CStaticObject3D& model)
{
    if (std::wstring setting; kvt::Read(element, name, setting))
    {
        model.GetMesh().SetRenderSettings(FindRenderSetting(setting));
    }
}

bool EffectArea::Load(const TiXmlElement* element, const std::wstring& sceneFile)
{
    std::wstring file = sceneFile, name;
    kvt::Read(element, "NameFile", file);
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    kvtmath::Mat4 place;
    if (!render || !kvt::Read(element, "NameModel", name) || render->LoadModelTransform(place, file, name) < 0)
    {
        return false;
    }
    // The origin sent through the matrix gives its translation. Pivot is set before the box is
    // loaded, so it may have changed even when the answer is false.
    Pivot = kvtmath::Transform({}, place);
    return render->LoadModelBox(Box, file, name) >= 0;
}

kvtmath::Vec3 EffectArea::GetFoot() const
{
    return {(Box.min.x + Box.max.x) / 2, 0, Box.min.z};
}

// ---- Time

int CountTicks(float& clock, float dt, float interval)
{
    constexpr float Most = 1000;
    // Written as a negation so that NaN is turned away along with zero and negative intervals.
    if (!(interval > 0))
    {
        return 0;
    }
    const float time = clock + dt;
    clock = std::fmod(time, interval);
    // With clock 0.03, dt 0.1 and interval 0.05, time is 0.13, 0.03 stays on the clock and 2 ticks
    // come out. Rounding is needed because the quotient can fall just under a whole number. The
    // cap comes before the conversion to int, which a huge quotient would overflow; ticks above it
    // are lost, as the clock has already given them up.
    return int(std::round(std::min((time - clock) / interval, Most)));
}

void RunState::Read(const TiXmlElement* properties)
{
    int infinity = 1;
    kvt::Read(properties, "Infinity", infinity);
    // A loop starts at once, also without the attribute; with Infinity 0 it waits.
    Running = Infinity = infinity != 0;
    Paused = false;
}

// ---- Drawing

TextureShift::TextureShift(int stage, float u, float v, float su, float sv) : Stage(stage)
{
    if (kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        kvtmath::Mat4 shift;
        shift.m[0] = su;
        shift.m[5] = sv;
        shift.m[8] = u;
        shift.m[9] = v;
        render->SetTextureMatrix(Stage, shift);
    }
}

TextureShift::~TextureShift()
{
    if (kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        // Clears the stage and does not bring back an earlier matrix, so two shifts on one stage
        // must not be nested.
        render->ClearTextureMatrix(Stage);
    }
}

void AddQuad(std::vector<SVertex>& to, const Vec3& centre, float width, float height, float angle, uint32_t argb,
             float u1, float v1, float u2, float v2)
{
    const float cosine = std::cos(angle), sine = std::sin(angle);
    // Half the width and half the height, turned in the x-z plane; y stays that of the centre. The
    // angle is in radians.
    const Vec3 right = Vec3{cosine, 0, sine} * (width / 2);
    const Vec3 up = Vec3{-sine, 0, cosine} * (height / 2);
    const SVertex upperLeft{centre - right + up, argb, u1, v1};
    const SVertex upperRight{centre + right + up, argb, u2, v1};
    const SVertex lowerRight{centre + right - up, argb, u2, v2};
    const SVertex lowerLeft{centre - right - up, argb, u1, v2};
    // Both triangles share the diagonal from upper left to lower right and run the same way round,
    // so culling treats them alike.
    to.insert(to.end(), {upperLeft, upperRight, lowerRight, upperLeft, lowerRight, lowerLeft});
}

void DrawQuads(std::span<const kvtcore::SVertex> vertices, const kvtmath::Mat4& world, const kvtcore::CTexture& picture,
               int32_t setting)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || picture.IsEmpty())
    {
        return;
    }
    render->SetWorldMatrix(world);
    render->SetRenderSettings(setting);
    render->SetTexture(0, picture);
    render->DrawTriangles(vertices);
}

uint32_t WithAlpha(uint32_t rgb, float alpha)
{
    // The old top byte is dropped. Alpha 0.5 gives 127.5, rounded to 128; the clamp keeps the
    // result within its eight bits.
    return (rgb & 0xFFFFFF) | uint32_t(std::lround(std::clamp(alpha, 0.f, 1.f) * 255)) << 24;
}
