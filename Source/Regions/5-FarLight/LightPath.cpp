#include "Regions/5-FarLight/LightPath.h"

#include <cmath>
#include <limits>

using kvtmath::Dot;
using kvtmath::Vec3;

namespace {

constexpr float HalfSplinter = 44, ThingReach = 24;
constexpr float HalfWidth = 424, HalfHeight = 262; // of the picture inside its frame
constexpr float Away = std::numeric_limits<float>::max();
constexpr size_t MostCorners = 12;

// How far the light runs from there until it meets what lies in its way.

float ToFrame(const Vec3& from, const Vec3& way)
{
    const auto run = [](float at, float step, float half) {
        return step == 0 ? Away : (std::copysign(half, step) - at) / step;
    };
    return std::min(run(from.x, way.x, HalfWidth), run(from.z, way.z, HalfHeight));
}

float ToSplinter(const Vec3& from, const Vec3& way, const LightPath::Splinter& splinter)
{
    const float slant = Dot(way, splinter.Face);
    const float run = slant == 0 ? Away : Dot(splinter.Place - from, splinter.Face) / slant;
    return run > 0 && run < Away && Distance2D(from + way * run, splinter.Place) <= HalfSplinter ? run : Away;
}

float ToThing(const Vec3& from, const Vec3& way, const Vec3& thing)
{
    const float run = Dot(thing - from, way);
    return run > 0 && Distance2D(from + way * run, thing) <= ThingReach ? run : Away;
}

}

LightPath::LightPath(const Vec3& flame, const Vec3& aim, std::span<const Splinter> splinters,
                     std::span<const Vec3> things)
    : Corners{flame}
{
    Vec3 way = Normalize(aim - flame);
    const Splinter* last = nullptr;
    for (bool runs = way != Vec3{}; runs && Corners.size() < MostCorners;)
    {
        const Vec3 from = Corners.back();
        float run = ToFrame(from, way);
        const Splinter* met = nullptr;
        for (const Splinter& splinter : splinters)
        {
            if (const float there = ToSplinter(from, way, splinter); &splinter != last && there < run)
            {
                run = there;
                met = &splinter;
            }
        }
        for (int i = 0; i < std::ssize(things); i++)
        {
            if (const float there = ToThing(from, way, things[i]); there < run)
            {
                run = there;
                met = nullptr;
                Thing = i;
            }
        }
        Corners.push_back(from + way * run);
        runs = met && Dot(way, met->Face) < 0;
        if (runs)
        {
            way = way - met->Face * (2 * Dot(way, met->Face));
            last = met;
        }
    }
}
