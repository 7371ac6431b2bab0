#pragma once

#include "Interface/Windows/CountingNotice.h"
#include "Tavo/Objects/Borrowed.h"
#include "Tavo/Objects/StaticObject3D.h"

// The notice of a thing that was found in the scene. For three seconds silver dust swirls round the thing where it
// lies; the scene draws that.
class CSwirlNotice : public CCountingNotice
{
public:
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    void UpdateEffects(float dt) override;
    void Hide() override;

    void StartOverlay(const kvtmath::Vec3& position, kvtgame::CBaseGeometryObject* thing);
    bool RenderOverlay(const kvtmath::Mat4& world); // with the thing, also a hidden one. False: it has ended

protected:
    enum class EThing
    {
        BelowDust,
        AboveDust
    };

    CSwirlNotice(SSlip slip, EThing thing) : CCountingNotice(std::move(slip)), Thing(thing) {}
    bool IsWaiting() const override;

private:
    void ResetOverlay();
    void RenderDust(const kvtmath::Mat4& world);

    EThing Thing;
    kvtgame::CStaticObject3D OverlayModel;
    kvtgame::Borrowed<kvtgame::CBaseGeometryObject> OverlayTarget;
    bool OverlayActive = false;
    float OverlayTime = 0; // seconds
};
