#include "Objects/source/EffectTools.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

using kvtcore::SVertex;
using kvtmath::Vec3;

void RangeValue::Read(const TiXmlElement* element, std::string_view min, std::string_view max)
{
    ReadAsGiven(element, min, max);
    Max = std::max(Min, Max);
}

void RangeValue::ReadAsGiven(const TiXmlElement* element, std::string_view min, std::string_view max)
{
    kvt::Read(element, min, Min);
    kvt::Read(element, max, Max);
}

float RangeValue::Draw() const
{
    return Min + (Max - Min) * kvt::RandomUnit();
}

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
        render->ClearTextureMatrix(Stage);
    }
}

void AddQuad(std::vector<SVertex>& to, const Vec3& centre, float width, float height, float angle, uint32_t argb,
             float u1, float v1, float u2, float v2)
{
    const float cosine = std::cos(angle), sine = std::sin(angle);
    const Vec3 right = Vec3{cosine, 0, sine} * (width / 2);
    const Vec3 up = Vec3{-sine, 0, cosine} * (height / 2);
    const SVertex upperLeft{centre - right + up, argb, u1, v1};
    const SVertex upperRight{centre + right + up, argb, u2, v1};
    const SVertex lowerRight{centre + right - up, argb, u2, v2};
    const SVertex lowerLeft{centre - right - up, argb, u1, v2};
    to.insert(to.end(), {upperLeft, upperRight, lowerRight, upperLeft, lowerRight, lowerLeft});
}

uint32_t WithAlpha(uint32_t rgb, float alpha)
{
    return (rgb & 0xFFFFFF) | uint32_t(std::lround(std::clamp(alpha, 0.f, 1.f) * 255)) << 24;
}
