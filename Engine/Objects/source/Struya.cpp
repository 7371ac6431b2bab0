/*
 * A stream is a small state machine. SetState chooses the phase, Update carries Length, Width and
 * Fade through Begin, Widen, Flow and End to Off, and Render puts these three on the single model
 * and draws it once for each layer, with the picture shifted by that layer's V. Load must read the
 * times and layers before it forces the first phase.
 */
#include "Objects/source/Struya.h"

#include "Helpers/source/Motion.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float FirstLength = 0.2f, FirstWidth = 0.5f;
constexpr float FadingWidth = 0.2f, LastWidth = 0.1f;
constexpr float FadeInPace = 5, FadeOutPace = 10; // compared with the change of size

// The part of a phase that passes in this step; all of it when the phase takes no time.
float PartOf(float dt, float time)
{
    // A phase without a time gets the whole change in one step, which also avoids dividing by
    // zero.
    return time > 0 ? dt / time : 1;
}

}

int32_t CStruya::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    // Properties that name no model make the load fail; a model that is named but cannot be loaded
    // is only logged, and the object stays without one.
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    kvtgame::CStaticObject3D* model = AddModel(properties, modelFile, flags);
    if (!model)
    {
        kvtcore::LogError(L"Load struya model.");
        return 0;
    }
    model->GetMesh().SetRenderSettings(FindRenderSetting(L"MT_STRUYA"));
    kvt::Read(properties, "TimeBegin", Times.Begin);
    kvt::Read(properties, "TimeScale", Times.Widen);
    kvt::Read(properties, "Time", Times.Flow);
    kvt::Read(properties, "TimeEnd", Times.End);
    for (const TiXmlElement* element : kvt::ElementsUpper(properties, "Struya"))
    {
        SLayer& layer = Layers.emplace_back();
        kvt::Read(element, "dv", layer.V);
        kvt::Read(element, "Speed", layer.Speed);
    }
    int first = int(EPhase::Off);
    ReadWithin(properties, "State", first, int(EPhase::Off), int(EPhase::Flow));
    // Forced, so that the sizes are set to suit the phase; held, so that a stream which starts in
    // Flow does not end by itself.
    SetState(true, EPhase(first), true);
    SaveHome();
    return 0;
}

void CStruya::Release()
{
    Times = {};
    Layers.clear();
    Phase = EPhase::Off;
    CEffectObject::Release();
}

void CStruya::SetAlpha(float alpha)
{
    CEffectObject::SetAlpha(std::clamp(alpha, 0.f, 1.f));
}

void CStruya::SetState(bool hold, EPhase phase, bool force)
{
    Hold = hold;
    Timer = 0;
    if (force || (IsOff() && phase != EPhase::End))
    {
        Phase = phase;
        // Begin starts with length 0.2, width 0.5 and fade 0; Widen with 1, 0.5 and 1; Flow and
        // End with 1 throughout.
        Length = phase == EPhase::Begin ? FirstLength : 1;
        Width = phase < EPhase::Flow ? FirstWidth : 1;
        Fade = phase == EPhase::Begin ? 0 : 1;
    }
    else if (phase == EPhase::End)
    {
        // A stream that is off has nothing to run out, so it stays off.
        Phase = IsOff() ? Phase : phase;
    }
    else if (Phase == EPhase::End)
    {
        // The sizes are kept, so it swells from where it had dwindled to. If Length is already 1,
        // the next StepBegin passes straight on to Widen.
        Phase = EPhase::Begin;
    }
}

void CStruya::Stop(int mode)
{
    Hold = false;
    // Other modes only drop the hold: Flow goes on until Timer next reaches Times.Flow, then End
    // follows.
    Phase = mode == 0 ? EPhase::Off : Phase;
}

int CStruya::Update(float dt, kvtgame::CMouseCursor*)
{
    switch (Phase)
    {
    case EPhase::Off:
        return 0;
    case EPhase::Begin:
        StepBegin(dt);
        break;
    case EPhase::Widen:
        Approach(Width, 1, PartOf(dt, Times.Widen));
        Phase = Width < 1 ? Phase : EPhase::Flow;
        break;
    case EPhase::Flow:
        Timer += dt;
        if (Timer >= Times.Flow)
        {
            Timer = 0;
            Phase = Hold ? Phase : EPhase::End;
        }
        break;
    case EPhase::End:
        StepEnd(dt);
        break;
    }
    for (SLayer& layer : Layers)
    {
        // The result of fmod keeps its sign, so V stays between -1 and 1: -0.95 less 0.1 becomes
        // -0.05.
        layer.V = std::fmod(layer.V - layer.Speed * dt, 1.f);
    }
    return 0;
}

void CStruya::StepBegin(float dt)
{
    const float part = PartOf(dt, Times.Begin);
    Approach(Length, 1, part);
    Approach(Fade, 1, FadeInPace * part);
    if (Times.Widen == 0) // no phase of its own: it widens as it falls
    {
        Approach(Width, 1, part);
    }
    if (Length >= 1)
    {
        Fade = 1;
        Phase = EPhase::Widen;
    }
}

void CStruya::StepEnd(float dt)
{
    const float part = PartOf(dt, Times.End);
    // Fading waits for the last stretch: while Width goes from 0.2 to 0.1, Fade changes ten times
    // as fast, by 1, and so reaches 0 just as the stream turns off.
    if (Width <= FadingWidth)
    {
        Approach(Fade, 0, FadeOutPace * part);
    }
    Width -= part;
    if (Width <= LastWidth)
    {
        Phase = EPhase::Off;
    }
}

int CStruya::Render()
{
    kvtgame::CStaticObject3D* model = GetModel();
    if (!model || IsOff())
    {
        return 0;
    }
    model->SetScale({Width, 1, Length});
    model->SetAlpha(Fade * GetAlpha());
    // Without layers nothing is drawn, even if the model is there.
    for (const SLayer& layer : Layers)
    {
        // Needs its name: an unnamed temporary would be gone before the Render below.
        const TextureShift shift(0, 0, layer.V);
        model->Render();
    }
    return 0;
}
