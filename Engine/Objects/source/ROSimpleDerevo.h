#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/Wave.h"

// Type "KACHANIE": one model that swings about its pivot, such as a sign, a lantern or a hook. Scenes, the main menu
// and the map use it; it runs by itself.
class CROSimpleDerevo : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override { return RenderModels(); }
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

private:
    Wave Swing{1, 2}; // degrees
};
