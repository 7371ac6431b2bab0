#include "Objects/source/MolniiElektr.h"

#include "Helpers/source/Motion.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <tinyxml.h>

int32_t CMolniiElektr::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    if (!properties)
    {
        kvtcore::LogError(L"Null xml element.");
        return KVT_FAIL;
    }
    std::wstring file = modelFile;
    int state = 0;
    kvt::Read(properties, "NameFile", file);
    ReadNotNegative(properties, "speed_unv", Own.ArcFade);
    ReadNotNegative(properties, "speed_unv_zasv", Own.GlowFade);
    ReadNotNegative(properties, "koef_rand", Own.Threshold);
    kvt::Read(properties, "NameSound", Own.NameSound);
    kvt::Read(properties, "State", state);
    Running = state == 1;

    for (const TiXmlElement* element : kvt::ElementsUpper(properties, ""))
    {
        const std::string_view kind = element->Value(); // with regard to case
        if (kind == "Zasvet")
        {
            LoadGlow(element, file, flags);
            Entries.emplace_back();
        }
        else if (kvtgame::CStaticObject3D* arc = kind == "Molniya" ? AddModel(element, file, flags) : nullptr)
        {
            Entries.push_back({arc});
        }
    }
    SaveHome();
    return 0;
}

// There is one glow: a second model takes the place of the first.
void CMolniiElektr::LoadGlow(const TiXmlElement* element, const std::wstring& file, unsigned flags)
{
    constexpr int MostDraws = 16;
    if (!kvt::FindUpper(element, "NameModel"))
    {
        return;
    }
    std::erase_if(Models, [this](const auto& model) { return model.get() == Glow; });
    Glow = AddModel(element, file, flags);
    if (Glow)
    {
        ReadRenderSetting(element, "Render", *Glow);
        ReadWithin(element, "CountRender", Own.CountRender, 0, MostDraws);
    }
}

void CMolniiElektr::Release()
{
    Stop(0);
    Own = {};
    Entries.clear();
    Glow = nullptr;
    CEffectObject::Release();
}

void CMolniiElektr::SetAlpha(float alpha)
{
    CEffectObject::SetAlpha(std::clamp(alpha, 0.f, 1.f));
}

void CMolniiElektr::Start(bool force)
{
    if (force)
    {
        Stop(0);
    }
    Running = true;
}

void CMolniiElektr::Stop(int)
{
    for (SMolniyaEntry& entry : Entries)
    {
        entry.Level = 0;
    }
    GlowLevel = 0;
    Running = false;
}

int CMolniiElektr::Update(float dt, kvtgame::CMouseCursor*)
{
    if (!Running)
    {
        return 0;
    }
    Approach(GlowLevel, 0, Own.GlowFade * dt);
    for (SMolniyaEntry& entry : Entries)
    {
        Approach(entry.Level, 0, Own.ArcFade * dt);
        if (!entry.Arc || kvt::RandomUnit() <= Own.Threshold)
        {
            continue;
        }
        entry.Level = GlowLevel = 1;
        if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance(); sound && !Own.NameSound.empty())
        {
            sound->Play(Own.NameSound);
        }
    }
    return 0;
}

int CMolniiElektr::Render()
{
    for (const SMolniyaEntry& entry : Entries)
    {
        if (entry.Arc)
        {
            entry.Arc->SetAlpha(entry.Level * GetAlpha());
            entry.Arc->Render();
            continue;
        }
        for (int draw = 0; Glow && draw < Own.CountRender; ++draw)
        {
            Glow->SetAlpha(GlowLevel * GetAlpha());
            Glow->Render();
        }
    }
    return 0;
}
