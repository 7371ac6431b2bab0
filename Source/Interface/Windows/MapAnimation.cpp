#include "Interface/Windows/MapAnimation.h"

#include "Interface/Windows/Map/MapTools.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/ObjectTypes.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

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
    if (TiXmlDocument document; kvt::LoadXml(document, descriptionFile))
    {
        Load(modelFile, kvt::FirstChildElementUpper(&document, "Objects"));
    }
}

void CMapAnimation::Load(Str modelFile, const TiXmlElement* description)
{
    *this = {};
    for (const TiXmlElement* element : kvt::ElementsUpper(description, "Object"))
    {
        std::wstring type;
        kvt::Read(element, "Type", type);
        const bool isPlain = type == L"STATIC";
        SObject object{isPlain ? LoadStatic(element, modelFile) : LoadObjectOfType(type, element, modelFile),
                       SStoryMoment(element)};
        if (object.Picture)
        {
            (isPlain ? Statics : AnimatedObjects).push_back(std::move(object));
        }
    }
}

void CMapAnimation::SObject::Render() const
{
    if (When.IsNow())
    {
        Picture->Render();
    }
}

template <class Call> void CMapAnimation::ForEachObject(Call call)
{
    for (const Objects* objects : {&AnimatedObjects, &Statics})
    {
        for (const SObject& object : *objects)
        {
            call(*object.Picture);
        }
    }
}

void CMapAnimation::UnLoad(unsigned flags)
{
    ForEachObject([=](auto& object) { object.UnLoad(flags); });
}

void CMapAnimation::RestartLoops()
{
    for (const SObject& object : AnimatedObjects)
    {
        if (auto* keyframes = dynamic_cast<CMaxAnim*>(object.Picture.get()))
        {
            keyframes->PlayLoop();
        }
    }
}

void CMapAnimation::RestartEffects()
{
    for (const SObject& object : AnimatedObjects)
    {
        if (auto* particles = dynamic_cast<ParticleEngine::CParticleEffect*>(object.Picture.get()))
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

void CMapAnimation::Render()
{
    std::ranges::for_each(Statics, &SObject::Render);
    RenderObjects();
}

void CMapAnimation::RenderObjects()
{
    std::ranges::for_each(AnimatedObjects, &SObject::Render);
}

void CMapAnimation::RenderStatic(size_t index)
{
    if (index < Statics.size())
    {
        Statics[index].Render();
    }
}
