#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Objects/source/Playable.h"

// MOVE_TEXTURE: a model whose picture slides through it at an even pace and comes in again on the other side: fog,
// flowing water. Scripts start it anew in either direction.
class CROMoveTexture : public CEffectObject, public CPlayable
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Play(bool backward); // from the unmoved picture
    void PlayMode(int mode) override { Play(mode != 0); }
    void Stop(int mode) override { Run.Stop(mode); } // 1 ends it where it is
    void Pause() override { Run.Paused = true; }
    void UnPause() override { Run.Paused = false; }

private:
    struct SProperties
    {
        float Vu = 0, Vv = 0; // pictures a second, to the left and upwards
        float Alpha = 1;
        int AsOverlay = 0; // drawn so often as added light, instead of plainly
    };

    SProperties Own;
    RunState Run;
    float U = 0, V = 0;
    float Direction = 1;
};
