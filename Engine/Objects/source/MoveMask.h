#pragma once

#include "Objects/source/EffectObject.h"

// Type "MOVE_MASK": a model that drifts a little way after the pointer, such as a spot of light. It runs by itself.
class CMoveMask : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override { return RenderModels(); }

private:
    struct SProperties
    {
        kvtmath::Vec3 Least{-49, 0, -96}, Most{50, 0, 24}; // of the offset
    };

    static inline kvtmath::Vec3 Pointer; // as any mask saw it last: a scene under a close-up is given no cursor

    SProperties Own;
    kvtmath::Vec3 Base, Offset;
};
