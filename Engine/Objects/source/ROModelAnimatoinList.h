#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Objects/source/Playable.h"

namespace kvtgame {
class CModelAnimation3D;
}

// Type "MODEL_ANIMATOIN_LIST" (data files spell it so): a figure with habits. It stands still, and now and then plays
// one of its animations by chance; a script plays the one that answers a click.
class CROModelAnimatoinList : public CEffectObject, public CPlayable
{
public:
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Load(unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    bool InRect(const kvtgame::Rect2& rect) const override;
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }

    void PlayClickAnimation() { Begin(Answer); }
    void PlayMode(int) override { PlayClickAnimation(); }
    void Stop(int mode) override; // 2: freezes for good; others do nothing

private:
    using Animation = kvtgame::CModelAnimation3D;

    void LoadAnimations(const TiXmlElement* properties, unsigned flags);
    Animation* AddAnimation(const TiXmlElement* element, unsigned flags); // null: it cannot be loaded
    void PlaceFigure(const TiXmlElement* properties, const std::wstring& modelFile);
    void Begin(Animation* animation);
    CBaseGeometryObject* GetShown() const;

    std::vector<Animation*> Habits; // those that chance may pick
    Animation* Answer = nullptr;    // to a click
    Animation* Playing = nullptr;
    RangeValue Waits{1, 2}; // seconds
    float Wait = 0;
    bool Frozen = false;
};
