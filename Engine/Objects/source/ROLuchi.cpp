/*
 * Lets the brightness of one model wander between random values. Two timers of the same kind run
 * side by side, Main for the model itself and Glow for an additional overlay; Update advances
 * both, and Render multiplies their values by the object's alpha. A timer goes in a straight line
 * from its last target to the next, and draws a new duration for each leg.
 */
#include "Objects/source/ROLuchi.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <cmath>

namespace kvtgame {

void CPPMoveSystemTimeOld::Advance(float dt)
{
    constexpr int MostTargets = 10; // in one step: the times may be 0
    Elapsed += dt;
    for (int count = 0; dt > 0 && Elapsed >= Duration; ++count)
    {
        // With durations of 0 the loop would not end by itself.
        if (count == MostTargets)
        {
            Elapsed = 0;
            return;
        }
        // The surplus carries over: 0.5 seconds into a leg of 0.4, the next one starts at 0.1.
        Elapsed -= Duration;
        Duration = std::max(Time.Draw(), 0.f);
        From = To;
        To = Target.Draw();
    }
}

float CPPMoveSystemTimeOld::GetValue() const
{
    // A leg without duration stands at its target, which also avoids dividing by 0.
    return Duration > 0 ? std::lerp(From, To, Elapsed / Duration) : To;
}

}

int32_t CROLuchi::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    Main = Glow = {};
    Main.Time = {1, 2};
    Main.Target = {0.1f, 0.7f};
    if (kvt::Read(properties, "Time1", Main.Time.Min))
    {
        // The glow takes over the main time as its default, so this has to come before its own
        // attributes are read.
        Glow.Time.Min = Main.Time.Min;
    }
    if (kvt::Read(properties, "Time2", Main.Time.Max))
    {
        Glow.Time.Max = Main.Time.Max;
    }
    Main.Target.ReadAsGiven(properties, "Alpha1", "Alpha2");
    Glow.Time.ReadAsGiven(properties, "Time1Overlay", "Time2Overlay");
    Glow.Target.ReadAsGiven(properties, "Alpha1Overlay", "Alpha2Overlay");
    kvt::Read(properties, "Overlay", Overlay);

    if (kvtgame::CStaticObject3D* model = AddModel(properties, modelFile, flags))
    {
        int onPixels = 0;
        kvt::Read(properties, "Smooth", onPixels);
        model->SetRender2D(onPixels != 0);
        ReadRenderSetting(properties, "Material", *model);
    }
    SaveHome();
    return 0;
}

int CROLuchi::Update(float dt, kvtgame::CMouseCursor*)
{
    Main.Advance(dt);
    Glow.Advance(dt);
    return 0;
}

int CROLuchi::Render()
{
    constexpr float FaintestGlow = 0.01f;
    kvtgame::CStaticObject3D* model = GetModel();
    if (!model)
    {
        return 0;
    }
    if (Glow.GetValue() > FaintestGlow)
    {
        model->RenderAsOverlay(GetAlpha() * Glow.GetValue());
    }
    const float alpha = GetAlpha() * Main.GetValue();
    if (Overlay)
    {
        model->RenderAsOverlay(alpha);
        return 0;
    }
    model->SetAlpha(alpha);
    model->Render();
    model->SetAlpha(1); // for a puzzle that draws the model itself
    return 0;
}
