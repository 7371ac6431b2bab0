#include "Objects/source/Lampa.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>

int32_t CLampa::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    kvtgame::CStaticObject3D* model = LoadOnlyModel(properties, modelFile, flags);
    if (!model)
    {
        kvtcore::LogError(L"Load lampa model.");
        return 0;
    }
    ReadRenderSetting(properties, "RenderName", *model);
    ReadSides(properties);

    int first = 0; // 0 dark, 1 and 2 lit, 3 switching off
    ReadWithin(properties, "TVisible", first, 0, 3);
    On = first == 1 || first == 2;
    Switching = first == 3;
    From = To = On ? Lit.Level : Dark.Level;
    Period = On ? Lit.Hold : Dark.Hold;
    Clock = FadeTime = 0;
    ReadNotNegative(properties, "TempTime", Clock);

    return 0;
}

void CLampa::ReadSides(const TiXmlElement* properties)
{
    Lit = Dark = {};
    kvt::Read(properties, "MaxAlpha", Lit.Level);
    kvt::Read(properties, "fRandAlphaV", Lit.RandomLevel);
    ReadNotNegative(properties, "TimeVis", Lit.Hold);
    kvt::Read(properties, "fRandTVis", Lit.RandomHold);
    ReadNotNegative(properties, "MinTimeVis", "MaxTimeVis", Lit.Switch);
    ReadNotNegative(properties, "TimeAddAlpha", Lit.Fade);

    kvt::Read(properties, "MinAlpha", Dark.Level);
    kvt::Read(properties, "fRandAlphaUnV", Dark.RandomLevel);
    ReadNotNegative(properties, "TimeUnVis", Dark.Hold);
    kvt::Read(properties, "fRandTUnVis", Dark.RandomHold);
    ReadNotNegative(properties, "MinTimeUnVis", "MaxTimeUnVis", Dark.Switch);
    ReadNotNegative(properties, "TimeSubAlpha", Dark.Fade);
}

int CLampa::Update(float dt, kvtgame::CMouseCursor*)
{
    constexpr int MostChanges = 16; // in one step: periods may be tiny
    if (Lit.Hold == 0 && Dark.Hold == 0)
    {
        return 0;
    }
    Clock += dt;
    for (int changes = 0; Clock >= Period; ++changes)
    {
        if (changes == MostChanges)
        {
            Clock = 0;
            break;
        }
        Clock -= Period;
        NextState();
    }
    return 0;
}

void CLampa::NextState()
{
    const bool arrives = Switching;
    On = arrives ? On : !On;
    const SSide &side = On ? Lit : Dark, &other = On ? Dark : Lit;
    From = To;
    if (!arrives)
    {
        To = side.RandomLevel ? RangeValue{side.Level, other.Level}.Draw() : side.Level;
    }
    Switching = !arrives && side.Switch.Max > 0;
    if (Switching)
    {
        FadeTime = Period = side.Switch.Draw();
        return;
    }
    Period = side.RandomHold ? side.Hold * kvt::RandomUnit() : side.Hold;
    FadeTime = std::min(side.Fade, Period);
}

float CLampa::GetLevel() const
{
    return Clock < FadeTime ? std::lerp(From, To, Clock / FadeTime) : To;
}

int CLampa::Render()
{
    if (kvtgame::CStaticObject3D* model = GetModel())
    {
        model->SetAlpha(GetLevel() * GetAlpha());
        model->Render();
    }
    return 0;
}
