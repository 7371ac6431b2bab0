/*
 * Sends out drops at a steady interval from random places on a line at a fixed height. Everything
 * about a drop is settled in AddDrop: its speed comes from its place, the wind of that moment and
 * a random fall, and from then on the particle system alone moves it. Load starts with Release, so
 * the attributes are read over fresh defaults.
 */
#include "Objects/source/RORain.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::FullTurn;

namespace {

constexpr float StartHeight = 512;
constexpr float WindRate = 0.1f; // gusts a second
constexpr float Inward = 0.13f;  // speed towards the middle for each unit beside it
constexpr float Reserve = 1.1f;  // room for drops beyond their steady number
constexpr float MostDrops = 5000;

}

int32_t CRORain::Load(const TiXmlElement* properties, const std::wstring&, unsigned flags)
{
    Release();
    SPointsSystemParams params;
    std::wstring picture;
    kvt::Read(properties, "Texture", picture);
    ReadInterval(properties, "T", params.Life);
    ReadInterval(properties, "dt", Own.Interval);
    Own.Fall.ReadAsGiven(properties, "VzMin", "VzMax");
    Own.Wind.ReadAsGiven(properties, "VxMin", "VxMax");
    Own.Line.ReadAsGiven(properties, "Xmin", "Xmax");
    kvt::Read(properties, "Size", Own.Size);
    kvt::Read(properties, "Alpha", Own.Alpha);

    params.Texture = AddPicture(picture, flags);
    // A life of 2 seconds and a drop each 0.1 seconds keep about 20 in flight, so there is room
    // for 22.
    params.Capacity = int(std::min(params.Life / Own.Interval * Reserve, MostDrops));
    Drops.Init(params);
    SaveHome();
    return 0;
}

int CRORain::UnLoad(unsigned flags)
{
    Drops.Clear();
    return CEffectObject::UnLoad(flags);
}

void CRORain::Release()
{
    Own = {};
    Drops = {};
    CEffectObject::Release();
}

int CRORain::Update(float dt, kvtgame::CMouseCursor*)
{
    WindPhase = std::fmod(WindPhase + WindRate * dt, 1.f);
    for (int drops = CountTicks(Clock, dt, Own.Interval); drops > 0; --drops)
    {
        AddDrop();
    }
    Drops.UpdateParticles(dt);
    return 0;
}

void CRORain::AddDrop()
{
    const float x = Own.Line.Draw();
    // Brings the sine from -1..1 to 0..1: a phase of 0.25 gives the strongest wind, 0.75 the
    // weakest.
    const float gust = (std::sin(FullTurn * WindPhase) + 1) / 2;
    // At x = 500 the inward pull is 65, so a wind of 50 gives -15. The fall is made negative
    // whatever sign its range has.
    const kvtmath::Vec3 velocity{std::lerp(Own.Wind.Min, Own.Wind.Max, gust) - Inward * x, 0,
                                 -std::abs(Own.Fall.Draw())};
    Drops.AddParticle({.Position = {x, 0, StartHeight},
                       .Velocity = velocity,
                       .Angle = std::atan2(-velocity.x, velocity.z), // the top of the picture flies ahead
                       .HalfWidth = Own.Size,
                       .HalfHeight = 2 * Own.Size,
                       .Color = WithAlpha(0, Own.Alpha * GetAlpha())});
}

int CRORain::Render()
{
    Drops.Render(GetTempMatrix3D(), 1); // a drop keeps the alpha with which it set out
    return 0;
}
