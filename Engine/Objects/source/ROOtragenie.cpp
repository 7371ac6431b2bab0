/*
 * Bends a model sideways with a sine wave that travels through its height. Load keeps the x of
 * each corner at rest; Update advances Phase every frame but rewrites the corners at most once per
 * StepTime, through Ripple.
 */
#include "Objects/source/ROOtragenie.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

using kvtmath::FullTurn;
using kvtmath::HalfTurn;

namespace {

constexpr float StepTime = 0.033f; // seconds between two ripples of the net
constexpr float UsualAlpha = 0.85f;

}

int32_t CROOtragenie::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Own = {};
    Phase = StepTimer = 0;
    RestX.clear();
    if (const kvtgame::CStaticObject3D* model = LoadOnlyModel(properties, modelFile, flags))
    {
        for (const kvtcore::SVertex& corner : model->GetMesh().GetVertices())
        {
            RestX.push_back(corner.Place.x);
        }
    }
    float percent = 0, alpha = UsualAlpha;
    kvt::Read(properties, "Amplituda", Own.Amplitude);
    kvt::Read(properties, "StopProcent", percent);
    kvt::Read(properties, "Skorost", Own.Speed);
    kvt::Read(properties, "KoefSdvigAmplituda", Own.WaveFactor);
    kvt::Read(properties, "Alpha", alpha);
    Own.Fade = percent / 100;
    SetAlpha(alpha);
    return 0;
}

int CROOtragenie::Update(float dt, kvtgame::CMouseCursor*)
{
    Phase = std::fmod(Phase + Own.Speed * dt, FullTurn);
    StepTimer += dt;
    if (StepTimer > StepTime && GetModel())
    {
        // Keeps the remainder: 0.05 leaves 0.017. After a long frame there is one ripple, not
        // several, and the wave loses nothing, as Phase has moved on by the full time.
        StepTimer = std::fmod(StepTimer, StepTime);
        Ripple(*GetModel());
    }
    return 0;
}

void CROOtragenie::Ripple(kvtgame::CStaticObject3D& model) const
{
    const kvtmath::AABBox3& box = model.GetMesh().GetBox();
    const float height = box.max.z - box.min.z;
    if (height <= 0)
    {
        return;
    }
    // 60 corners with the usual factor give (10 + 3) * 1.3 = 16.9 half waves over the height.
    const float halfWaves = (float(RestX.size()) / 6 + 3) * Own.WaveFactor; // a finer net carries more of them
    const std::span<kvtcore::SVertex> corners = model.GetMesh().EditVertices();
    for (size_t i = 0; i < corners.size(); ++i)
    {
        const float part = corners[i].Place.z / height;
        // At Fade 2, a corner one height below the pivot swings at half strength.
        const float strength = Own.Fade > 1 ? std::min(-part / Own.Fade, 1.f) : 1;
        // Starts from the rest place each time, so the shifts do not add up. RestX must have an
        // entry for each corner.
        corners[i].Place.x = RestX[i] + std::sin(part * halfWaves * HalfTurn + Phase) * Own.Amplitude * strength;
    }
}
