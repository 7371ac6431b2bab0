#pragma once

#include "Objects/source/EffectObject.h"

// MOLNII_ELEKTR: electric arcs that flash by chance and fade, with a glow that lights up whenever one of them does.
// It runs only when its data or a scene class has started it.
class CMolniiElektr : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    void SetAlpha(float alpha) override; // clamped
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

    void Start(bool force); // force: from darkness, also when it runs
    void Stop(int mode) override;

private:
    struct SProperties
    {
        float ArcFade = 1, GlowFade = 1; // a second
        float Threshold = 0.5f;          // the chance that an arc does not flash in a frame
        int CountRender = 1;             // the glow is drawn so often, to make it brighter
        std::wstring NameSound;
    };
    struct SMolniyaEntry
    {
        kvtgame::CStaticObject3D* Arc = nullptr; // null: the glow is drawn at this place in the order
        float Level = 0;
    };

    void LoadGlow(const TiXmlElement* element, const std::wstring& file, unsigned flags);

    SProperties Own;
    std::vector<SMolniyaEntry> Entries;
    kvtgame::CStaticObject3D* Glow = nullptr;
    float GlowLevel = 0;
    bool Running = false;
};
