#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Objects/BaseGeometryObject.h"

#include <memory>
#include <vector>

// What lies and stirs on map and diary only to be looked at: keyframes, particles, leaves, plain models. Its owner
// steps it, and draws its parts where they belong. What cannot be loaded is left out.
class CMapAnimation
{
public:
    void Load(Str modelFile, Str descriptionFile);
    void UnLoad(unsigned flags);

    void RestartLoops();   // of the keyframes
    void RestartEffects(); // the particles
    void Update(float dt);
    void SetAlpha(float alpha);
    void SetSceneryWorldMatrix(const kvtmath::Mat4& world);

    void RenderObjects();            // all that moves
    void RenderStatic(size_t index); // one of the plain models, counted from 0; nothing when there is none

private:
    using Objects = std::vector<std::unique_ptr<kvtgame::CBaseGeometryObject>>;
    template <class Call> void ForEachObject(Call call);

    Objects AnimatedObjects, Statics;
};
