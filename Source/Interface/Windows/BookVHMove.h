#pragma once

#include "Interface/Windows/CountingNotice.h"

// Counts a page of the Engine's book, and flies it from the scene into the satchel. Ibby's notebook takes the same
// flight to its corner, without a notice, and is her diary from then on.
class CBookVHMove : public CCountingNotice
{
public:
    CBookVHMove();

    void StartNotice(CBaseEpisod* owner); // the page is in BonusParts already
    // What flies is a form, a model, or both; the files are named without their endings.
    void StartFly(CBaseEpisod* owner, Str formFile, Str modelFile, Str model);
    bool IsCarryingDiary() const { return Flying == ECargo::Diary; }
    void UpdateEffects(float dt) override;
    int Render() override;
    void Hide() override;

private:
    struct SFlyer
    {
        std::unique_ptr<kvtgame::CBaseGeometryObject> Object;
        kvtmath::Vec3 Start;
    };
    enum class ECargo
    {
        None,
        Page,
        Diary
    };

    void EndFly();
    void AddFlyer(std::unique_ptr<kvtgame::CBaseGeometryObject> object);

    std::vector<SFlyer> Flyers;
    ECargo Flying = ECargo::None;
    float FlyTime = 0; // 0 to 1
};

inline CBookVHMove* g_pBookVHMove = nullptr;
