#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Objects/source/Playable.h"

// Type "ANIM_MODEL_LOOP": numbered models in a loop, with a pause after each pass if wanted: a weathercock, a flag. It
// runs by itself, or when a script starts it.
class CROAnimModelLoop : public CEffectObject, public CPlayable
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    bool InRect(const kvtgame::Rect2& rect) const override;
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

    void Play(bool backward);
    void PlayMode(int mode) override { Play(mode != 0); }
    void Stop(int mode) override; // to the start of a pass; stands there with mode 1, or without Infinity
    void Pause() override { Run.Paused = true; }
    void UnPause() override { Run.Paused = false; }

private:
    void ReadTimes(const TiXmlElement* properties);
    void DrawRest();
    kvtgame::CStaticObject3D* GetFrame() const;

    std::vector<kvtgame::CStaticObject3D*> Frames; // null: that one is missing
    float Rate = 1;                                // passes a second
    float Direction = 1;
    float Phase = 0; // a pass runs from 0 to Direction, its rest goes on beyond
    float Rest = 0;  // in passes
    RangeValue Rests;
    RunState Run;
    bool ShownAtRest = false;
    bool Overlay = false;
    float OverlayAlpha = 1;
};
