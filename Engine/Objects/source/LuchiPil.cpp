#include "Objects/source/LuchiPil.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

int32_t CLuchiPil::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    if (!LoadOnlyModel(properties, modelFile, flags))
    {
        return 0;
    }
    LoadDust(properties, flags);
    Own = {};
    UntilTarget = 0;
    Brightness = Target = 1;
    const TiXmlElement* rays = kvt::FirstChildElementUpper(properties, "Luchi");
    ReadNotNegative(rays, "MinDTime", "MaxDTime", Own.Delays);
    ReadNotNegative(rays, "MinAlpha", "MaxAlpha", Own.Targets);
    ReadNotNegative(rays, "Speed", Own.GlideSpeed);
    return 0;
}

void CLuchiPil::LoadDust(const TiXmlElement* properties, unsigned flags)
{
    std::wstring file;
    Dust = kvt::Read(properties, "TexturePil", file) ? AddPicture(file, flags) : kvtcore::CTexture();
    if (Dust.IsEmpty() && !file.empty())
    {
        kvtcore::LogError(L"There is no picture %s for dust", file);
    }
    DustSetting = FindRenderSetting(L"MT_LUCHI_PIL");
    Layers.clear();
    for (const TiXmlElement* element : kvt::ElementsUpper(properties, "Pil"))
    {
        SLayer& layer = Layers.emplace_back();
        kvt::Read(element, "du", layer.U);
        kvt::Read(element, "su", layer.ScaleU);
        kvt::Read(element, "sv", layer.ScaleV);
        kvt::Read(element, "Speed", layer.Speed);
    }
}

int CLuchiPil::Update(float dt, kvtgame::CMouseCursor*)
{
    for (SLayer& layer : Layers)
    {
        layer.V = std::fmod(layer.V - layer.Speed * dt, 1.f);
    }
    if (Own.Delays.Min != Own.Delays.Max && Own.Targets.Min != Own.Targets.Max)
    {
        StepBrightness(dt);
    }
    return 0;
}

void CLuchiPil::StepBrightness(float dt)
{
    UntilTarget -= dt;
    if (UntilTarget <= 0)
    {
        Target = Own.Targets.Draw();
        UntilTarget = Own.Delays.Draw();
    }
    Approach(Brightness, Target, Own.GlideSpeed * dt);
}

int CLuchiPil::Render()
{
    kvtgame::CStaticObject3D* rays = GetModel();
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!rays || !render)
    {
        return 0;
    }
    rays->SetAlpha(std::clamp(GetAlpha(), 0.f, 1.f) * Brightness);
    rays->Render(); // leaves its matrix for the layers
    render->SetTexture(1, Dust);
    render->SetRenderSettings(DustSetting);
    for (const SLayer& layer : Layers)
    {
        const TextureShift shift(1, layer.U, layer.V, layer.ScaleU, layer.ScaleV);
        render->DrawMeshWith(rays->GetMesh());
    }
    render->SetRenderSettings(-1);
    render->SetTexture(1, {});
    return 0;
}
