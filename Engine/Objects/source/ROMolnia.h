#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

// MOLNIA: a thunderstorm. Now and then it thunders, and its models (glows of the sky, bolts) flash: a burst, two
// flickers, and an afterglow of the bolts alone. The key L calls a flash at once, for whoever tunes the thunder.
class CROMolnia : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    int UnLoad(unsigned flags) override; // the thunder dies away
    void Release() override;
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

private:
    struct SProperties
    {
        RangeValue Time{1, 1};     // between flashes
        RangeValue Alpha{0.5f, 1}; // of a flash
        float TimeKoef = 1;        // pace of the timer
        std::vector<std::wstring> Sounds;
    };
    struct SSlot
    {
        kvtgame::CStaticObject3D* Model = nullptr;
        float Alpha = 1;
        int IsMoln = 0; // not 0: a bolt
    };

    void LoadSlot(const TiXmlElement* element, const std::wstring& modelFile, unsigned flags);
    void StandAmidModels();
    float GetFlicker(size_t slot) const;

    SProperties Own;
    std::vector<SSlot> Slots;
    float Timer = 0, Interval = 1; // since the last flash, and until the next
    float FlashAlpha = 1;
};
