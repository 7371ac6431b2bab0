#pragma once

#include "Tavo/Math/Math.h"

#include <cstdint>
#include <string_view>
#include <vector>

class TiXmlElement;

namespace kvtcore {
struct SVertex;
}

// Small tools of the effect classes.

// A value drawn by chance between two limits of the data.
struct RangeValue
{
    float Min = 0, Max = 0;

    void Read(const TiXmlElement* element, std::string_view min, std::string_view max); // a Max below Min is lifted
    void ReadAsGiven(const TiXmlElement* element, std::string_view min, std::string_view max);
    float Draw() const;
};

// Moves the picture of all draws in its block, by parts of its width and height. su and sv say how often it fits in.
class TextureShift
{
public:
    TextureShift(int stage, float u, float v, float su = 1, float sv = 1);
    ~TextureShift();
    TextureShift(const TextureShift&) = delete;
    TextureShift& operator=(const TextureShift&) = delete;

private:
    int Stage;
};

// Two triangles for DrawTriangles: an upright rectangle, turned counter-clockwise about its centre. u1, v1 belong to
// its upper left corner.
void AddQuad(std::vector<kvtcore::SVertex>& to, const kvtmath::Vec3& centre, float width, float height, float angle,
             uint32_t argb, float u1 = 0, float v1 = 0, float u2 = 1, float v2 = 1);

uint32_t WithAlpha(uint32_t rgb, float alpha); // alpha 0 to 1, clamped
