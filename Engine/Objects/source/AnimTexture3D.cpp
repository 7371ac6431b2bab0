#include "Objects/source/AnimTexture3D.h"

#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

int32_t CAnimTexture3D::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    constexpr int MostFrames = 99;
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    kvtgame::CStaticObject3D* model = LoadOnlyModel(properties, modelFile, flags);
    if (!model)
    {
        kvtcore::LogError(L"Load animation texture mesh model.");
        return 0;
    }
    std::wstring base, extension = L".tga";
    kvt::Read(properties, "ExtTexture", extension);
    if (!kvt::Read(properties, "BaseTexture", base))
    {
        kvtcore::LogError(L"No find attribute BaseTexture");
        return KVT_FAIL;
    }
    for (int number = 1; number <= MostFrames; ++number)
    {
        if (AddPicture(kvt::Format(L"%s%.2d%s", base, number, extension), flags).IsEmpty())
        {
            break;
        }
    }
    if (Pictures.empty())
    {
        kvtcore::LogWarning(L"There is no picture %s01%s", base, extension);
    }

    float alpha = 1;
    DeltaTime = Clock = 0;
    Frame = 0;
    kvt::Read(properties, "DeltaTime", DeltaTime);
    kvt::Read(properties, "Alpha", alpha);
    SetAlpha(std::clamp(alpha, 0.f, 1.f));
    ReadRenderSetting(properties, "Render", *model);
    return 0;
}

int CAnimTexture3D::Update(float dt, kvtgame::CMouseCursor*)
{
    if (!Pictures.empty())
    {
        Frame = (Frame + size_t(CountTicks(Clock, dt, DeltaTime))) % Pictures.size();
    }
    return 0;
}

int CAnimTexture3D::Render()
{
    if (!Pictures.empty())
    {
        GetModel()->SetTexture(Pictures[Frame]);
        GetModel()->Render();
    }
    return 0;
}
