/*
 * Plays a row of whole models as frames, with one number, Phase, that says where the loop stands.
 * Load turns the times into passes of the loop, Update moves Phase by Rate and wraps it once pass
 * and rest are over, and GetFrame turns it into the model that Render draws and InRect tests.
 * Direction gives Phase its sign, so both ways share the same arithmetic.
 */
#include "Objects/source/ROAnimModelLoop.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int MostFrames = 60;
constexpr float LongestRest = 1e6f; // passes

}

int32_t CROAnimModelLoop::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    std::wstring name, file = modelFile;
    kvt::Read(properties, "NameModel", name);
    kvt::Read(properties, "FileModel", file);
    Frames = AddFrames(file, name, ReadCount(properties, "CountKadr", 0, MostFrames), flags);
    if (GetModel())
    {
        TakePlacement(*GetModel());
    }
    ReadTimes(properties);

    int direction = 1, state = 1;
    kvt::Read(properties, "Napr", direction);
    kvt::Read(properties, "Play", state);
    Run.Read(properties);
    ReadSwitch(properties, "StopRender", ShownAtRest);
    ReadSwitch(properties, "Overlay", Overlay);
    kvt::Read(properties, "Alpha", OverlayAlpha);
    Direction = direction < 0 ? -1 : 1;
    // Play can hold the loop back, but cannot start one that Run.Read left standing.
    Run.Running = Run.Running && state == 1;
    Phase = 0;
    SaveHome();
    return 0;
}

void CROAnimModelLoop::ReadTimes(const TiXmlElement* properties)
{
    const float count = std::max(float(Frames.size()), 1.f);
    float perSecond = count;
    ReadWithin(properties, "CountKadrSek", perSecond, 0.f, 1000.f);
    Rate = perSecond / count;
    const auto readPasses = [&](const char* attribute) {
        // Seconds become passes, so Rate has to be known by now: 10 frames at 20 a second make
        // Rate 2, and a rest of 3 seconds is 6 passes.
        return std::clamp(kvt::FloatValue(kvt::FindUpper(properties, attribute)) * Rate, 0.f, LongestRest);
    };
    Rest = readPasses("TimeStop");
    Rests = {readPasses("TimeStop1"), readPasses("TimeStop2")};
    DrawRest();
}

void CROAnimModelLoop::DrawRest()
{
    // Otherwise the fixed TimeStop stays in force.
    if (Rests.Max > 0.1f)
    {
        Rest = Rests.Draw();
    }
}

void CROAnimModelLoop::Release()
{
    Frames.clear();
    CEffectObject::Release();
}

void CROAnimModelLoop::Play(bool backward)
{
    Direction = backward ? -1 : 1;
    Run.Running = true;
    Run.Paused = false;
}

void CROAnimModelLoop::Stop(int mode)
{
    Phase = 0;
    Run.Stop(mode);
}

int CROAnimModelLoop::Update(float dt, kvtgame::CMouseCursor*)
{
    if (!Run.Moves())
    {
        return 0;
    }
    Phase += Rate * dt * Direction;
    if (const float passes = Phase * Direction - Rest; passes > 1)
    {
        // The surplus is kept: at Rest 0.5 a Phase of 1.6 gives 1.1 passes and goes on at 0.1. The
        // next rest is drawn afterwards, because the old one was needed for this.
        Phase = std::fmod(passes, 1.f) * Direction;
        DrawRest();
    }
    return 0;
}

kvtgame::CStaticObject3D* CROAnimModelLoop::GetFrame() const
{
    // Backwards, Phase falls from 0 to -1 and the part from 1 to 0. The clamp holds the end frame
    // through the rest.
    const float part = std::clamp(Direction < 0 ? Phase + 1 : Phase, 0.f, 1.f);
    // The small subtraction keeps part 1 within the list: 10 frames give 9.999, index 9.
    return Frames.empty() ? nullptr : Frames[size_t((float(Frames.size()) - 0.001f) * part)];
}

int CROAnimModelLoop::Render()
{
    kvtgame::CStaticObject3D* frame = GetFrame();
    if (!frame || (std::abs(Phase) > 1 && !ShownAtRest))
    {
        return 0;
    }
    if (!Overlay)
    {
        return frame->Render();
    }
    frame->RenderAsOverlay(GetAlpha() * OverlayAlpha);
    frame->RenderAsOverlay(GetAlpha() * OverlayAlpha); // twice as bright as one can be
    return 0;
}

bool CROAnimModelLoop::InRect(const kvtgame::Rect2& rect) const
{
    return GetFrame() && GetFrame()->InRect(rect);
}
