#pragma once

#include "Interface/Windows/Map/StoryMoment.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Objects/BaseGeometryObject.h"

#include <memory>
#include <vector>

// What lies and stirs on map and diary only to be looked at: plain models, and effects of any type. Each may belong to
// a part of the story. Its owner steps it, and draws its parts where they belong. What cannot be loaded is left out.
class CMapAnimation
{
public:
    void Load(Str modelFile, Str descriptionFile);
    void Load(Str modelFile, const TiXmlElement* description); // its children Object
    void UnLoad(unsigned flags);

    void RestartLoops();   // of the keyframes
    void RestartEffects(); // the particles
    void Update(float dt);
    void SetAlpha(float alpha);
    void SetSceneryWorldMatrix(const kvtmath::Mat4& world);

    void Render();                   // all of it, the plain models first
    void RenderObjects();            // all that moves
    void RenderStatic(size_t index); // one of the plain models, counted from 0; nothing when there is none

private:
    struct SObject
    {
        std::unique_ptr<kvtgame::CBaseGeometryObject> Picture;
        SStoryMoment When;

        void Render() const;
    };
    using Objects = std::vector<SObject>;
    template <class Call> void ForEachObject(Call call);

    Objects AnimatedObjects, Statics;
};
