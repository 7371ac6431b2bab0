#include "Interface/Windows/MapAnimation.h"

#include "Interface/Windows/Map/MapTools.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/ObjectTypes.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr std::wstring_view AnimatedTypes[] = {L"MAX_ANIM", L"PARTICLE_EFFECT", L"LISTOPAD", L"OTRAGENIE", L"KACHANIE"};

MapModel LoadStatic(const TiXmlElement* object, Str modelFile)
{
    std::wstring name;
    ReadChild(object, "Properties", "NameModel", name);
    return LoadMapModel(modelFile, name, !kvt::FindUpper(object, "Render2D"));
}

}

void CMapAnimation::Load(Str modelFile, Str descriptionFile)
{
    *this = {};
    TiXmlDocument document;
    if (!kvt::LoadXml(document, descriptionFile))
    {
        return;
    }
    for (const TiXmlElement* object : kvt::ElementsUpper(kvt::FirstChildElementUpper(&document, "Objects"), "Object"))
    {
        std::wstring type;
        kvt::Read(object, "Type", type);
        if (type == L"STATIC")
        {
            Statics.push_back(LoadStatic(object, modelFile));
        }
        else if (std::ranges::count(AnimatedTypes, type))
        {
            AnimatedObjects.push_back(LoadObjectOfType(type, object, modelFile));
        }
    }
    std::erase(Statics, nullptr);
    std::erase(AnimatedObjects, nullptr);
}

template <class Call> void CMapAnimation::ForEachObject(Call call)
{
    for (const Objects* objects : {&AnimatedObjects, &Statics})
    {
        for (const auto& object : *objects)
        {
            call(*object);
        }
    }
}

void CMapAnimation::UnLoad(unsigned flags)
{
    ForEachObject([=](auto& object) { object.UnLoad(flags); });
}

void CMapAnimation::RestartLoops()
{
    for (const auto& object : AnimatedObjects)
    {
        if (auto* keyframes = dynamic_cast<CMaxAnim*>(object.get()))
        {
            keyframes->PlayLoop();
        }
    }
}

void CMapAnimation::RestartEffects()
{
    for (const auto& object : AnimatedObjects)
    {
        if (auto* particles = dynamic_cast<ParticleEngine::CParticleEffect*>(object.get()))
        {
            particles->Start(true);
        }
    }
}

void CMapAnimation::Update(float dt)
{
    ForEachObject([=](auto& object) { object.Update(dt, nullptr); });
}

void CMapAnimation::SetAlpha(float alpha)
{
    ForEachObject([=](auto& object) { object.SetAlpha(alpha); });
}

void CMapAnimation::SetSceneryWorldMatrix(const kvtmath::Mat4& world)
{
    ForEachObject([&](auto& object) { object.SetWorldMatrix3D(world); });
}

void CMapAnimation::RenderObjects()
{
    for (const auto& object : AnimatedObjects)
    {
        object->Render();
    }
}

void CMapAnimation::RenderStatic(size_t index)
{
    if (index < Statics.size())
    {
        Statics[index]->Render();
    }
}
