#pragma once

#include "Tavo/Math/Math.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class TiXmlElement;

namespace kvtcore {
class CTexture;
struct SVertex;
}
namespace kvtgame {
class CStaticObject3D;
}

// What the effect classes have in common.

// ---- Properties

// A value drawn by chance between two limits of the data.
struct RangeValue
{
    float Min = 0, Max = 0;

    void Read(const TiXmlElement* element, std::string_view min, std::string_view max); // a Max below Min is lifted
    void ReadAsGiven(const TiXmlElement* element, std::string_view min, std::string_view max);
    float Draw() const;
};

// For counts, and for times by which a class divides: a value outside the limits is logged, and the old one stays.
void ReadWithin(const TiXmlElement* element, std::string_view name, int& value, int least, int most);
void ReadWithin(const TiXmlElement* element, std::string_view name, float& value, float least, float most);
void ReadInterval(const TiXmlElement* element, std::string_view name, float& seconds);  // above 0
void ReadNotNegative(const TiXmlElement* element, std::string_view name, float& value); // a negative one counts as 0
void ReadNotNegative(const TiXmlElement* element, std::string_view min, std::string_view max, RangeValue& range);
int ReadCount(const TiXmlElement* element, std::string_view name, int usual, int most); // logged and cut to 0 to most
void ReadSwitch(const TiXmlElement* element, std::string_view name, bool& value);       // any number but 0 is on

bool NamesModel(const TiXmlElement* properties);     // has NameModel; logs what is missing
int32_t FindRenderSetting(const std::wstring& name); // negative: unknown
void ReadRenderSetting(const TiXmlElement* element, std::string_view name, kvtgame::CStaticObject3D& model);

// A model or a hit mesh that is never drawn: it only says where an effect is, and how large.
struct EffectArea
{
    kvtmath::Vec3 Pivot;
    kvtmath::AABBox3 Box; // seen from the pivot

    bool Load(const TiXmlElement* element, const std::wstring& sceneFile); // NameModel, NameFile
    kvtmath::Vec3 GetFoot() const; // the middle of its lower edge, seen from the pivot
};

// ---- Time

// Adds dt to the clock and takes all whole intervals out of it: how many, at most 1000. None without an interval.
int CountTicks(float& clock, float dt, float interval);

// Whether a loop goes on. A scene pauses it while a close-up is open; what was stopped stays so after the pause.
struct RunState
{
    bool Running = true, Paused = false;
    bool Infinity = true; // false: it waits to be played, and every kind of stop ends it

    void Read(const TiXmlElement* properties);
    void Stop(int mode) { Running = Running && Infinity && mode != 1; }
    bool Moves() const { return Running && !Paused; }
};

// ---- Drawing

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

// Draws what AddQuad has gathered, in one call.
void DrawQuads(std::span<const kvtcore::SVertex> vertices, const kvtmath::Mat4& world, const kvtcore::CTexture& picture,
               int32_t setting);

uint32_t WithAlpha(uint32_t rgb, float alpha); // alpha 0 to 1, clamped
