#include "Objects/source/Glaza.h"

#include "Tavo/Objects/StaticObject3D.h"

int32_t CGlaza::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    ShutEyes = AddModel(properties, modelFile, flags);
    OpenEyes = AddModel(properties, modelFile, flags, "NameModelOpen");

    RangeValue delays{1, 2}, shutTimes{0.01f, 0.03f};
    delays.ReadAsGiven(properties, "TimeStartMin", "TimeStartMax");
    shutTimes.ReadAsGiven(properties, "TimeEyesCloseMin", "TimeEyesCloseMax");
    Blink.Intervals.ReadAsGiven(properties, "TimeBlinkMin", "TimeBlinkMax");
    DoubleBlink.Intervals.ReadAsGiven(properties, "TimeDoubleBlinkMin", "TimeDoubleBlinkMax");

    const float delay = delays.Draw();
    Blink.UntilBlink = delay + Blink.Intervals.Draw();
    DoubleBlink.UntilBlink = delay + DoubleBlink.Intervals.Draw();
    ShutTime = shutTimes.Draw();
    SaveHome();
    return 0;
}

void CGlaza::Release()
{
    ShutEyes = OpenEyes = nullptr;
    CModelSet::Release();
}

int CGlaza::Update(float dt, kvtgame::CMouseCursor*)
{
    Blink.Step(dt, ShutTime);
    DoubleBlink.Step(dt, ShutTime);
    return 0;
}

// However short a blink is, it is drawn.
void CGlaza::SClock::Step(float dt, float shutTime)
{
    if (UntilBlink <= 0)
    {
        UntilBlink = Intervals.Draw();
        ShutFor = 0;
        Shut = true;
        return;
    }
    UntilBlink -= dt;
    Shut = Shut && ShutFor < shutTime;
    ShutFor += dt;
}

int CGlaza::Render()
{
    kvtgame::CStaticObject3D* eyes = Blink.Shut || DoubleBlink.Shut ? ShutEyes : OpenEyes;
    return eyes ? eyes->Render() : 0;
}

void CGlaza::SetScaleXZ(float scale)
{
    for (const auto& model : Models)
    {
        model->SetScale({scale, 1, scale});
    }
}
