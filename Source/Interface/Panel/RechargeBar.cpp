/*
 * Draws a recharging button as a picture that a sliding mask uncovers. Load stacks the three
 * models in depth, SetMaskShift sets how far the mask has moved, and RenderFilling combines them;
 * CanFill tells beforehand whether picture and mask were loaded.
 */
#include "Interface/Panel/RechargeBar.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Render/MaskedPass.h"

#include <cmath>

using kvtmath::HalfTurn;

namespace {

constexpr float TopNearer = 1, MaskNearer = 5; // than the loader; a mask hides only what lies behind it
constexpr float FlashTime = 1;                 // seconds before the button is back

}

void CRechargeBar::Load(Str file, Str name, float depth, unsigned flags)
{
    const auto load = [&](kvtgame::CStaticObject3D& model, Str ending, float nearer) {
        model.LoadModel(file, name + ending, flags);
        model.SetPositionY3D(depth + nearer);
        model.SavePos();
    };
    load(Loader, L"Loader", 0);
    load(Mask, L"Alpha", MaskNearer);
    load(Top, L"", TopNearer);
    Mask.SetRender2D(false);
    MaskShift = 0;
}

void CRechargeBar::Release()
{
    for (kvtgame::CStaticObject3D* model : GetModels())
    {
        model->Release();
    }
}

bool CRechargeBar::CanFill() const
{
    return !Loader.GetMesh().IsEmpty() && !Mask.GetMesh().IsEmpty();
}

void CRechargeBar::RenderFilling(float secondsLeft)
{
    // Taken from the loader each time, so the mask follows wherever the bar is placed.
    Mask.SetPositionX3D(Loader.GetPosition3D().x + MaskShift);
    {
        // The block ends the masked pass before Top is drawn.
        const kvtcore::CMaskedPass pass;
        Mask.RenderTruncateTexture();
        Loader.Render();
    }
    Top.Render();
    if (secondsLeft > 0 && secondsLeft < FlashTime)
    {
        // Half a sine wave: strongest with 0.5 seconds left, nothing at either end.
        Loader.RenderAsOverlay(std::sin(secondsLeft / FlashTime * HalfTurn));
    }
}
