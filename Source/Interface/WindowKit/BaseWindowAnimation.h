#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

#include <memory>
#include <vector>

namespace kvtgame {
class CStaticObject3D;
}

// A window that dims the screen behind it and is dressed with feathers that swing and gears that spin while it opens.
// Base of nearly all windows, and the frame of close-ups.
class CBaseWindowAnimation : public kvtgame::CGUIForm
{
public:
    enum EDecorPhase : int
    {
        DecorOpens = 0,
        DecorOpened = 1, // feathers settle, gears slow down
        DecorCloses = 2  // gears stop at once
    };

    CBaseWindowAnimation();
    ~CBaseWindowAnimation() override;

    using kvtgame::CGUIForm::Load;
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override; // null cursor: only the decorations move
    int Render() override;
    void Release() override;
    void SetAlpha(float alpha) override; // the dimmer follows
    void SetDecorPhase(EDecorPhase phase);
    void SetAlphaWithDimmer(float window, float dimmer);
    virtual void AnimateOpenClose(float dt); // a window's part of its opening and closing

protected:
    int StepTween(float dt); // while the window moves: animation, decorations, no input. Answers 0

private:
    struct SWindowFeather // radians; a damped spring that is driven while the window opens
    {
        kvtgame::CGUIBaseObject* Child = nullptr;
        int Direction = 1;
        float MaxAngle = 0.4363323f, MinAngle = -0.4363323f;
        float Angle = 0, Velocity = 0, Acceleration = 0;
        float ZeroPower = 0.15f, KoefZatuhanie = 0.38f, KoefKolebanie = 0.21f; // drive, damping, stiffness

        void Step(bool driven);
    };
    struct SWindowGear
    {
        kvtgame::CGUIBaseObject* Child = nullptr;
        int Direction = 1;
        float Speed = 3; // radians a second at full spin
    };

    void LoadDecorations();
    void UpdateFeathers(float dt);
    void UpdateGears(float dt);

    std::vector<SWindowFeather> Feathers;
    std::vector<SWindowGear> Gears;
    bool DecorDrive = false;
    float GearSpin = 0; // 1 to 0
    std::unique_ptr<kvtgame::CStaticObject3D> Dimmer;
};
