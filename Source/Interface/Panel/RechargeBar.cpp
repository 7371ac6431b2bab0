#include "Interface/Panel/RechargeBar.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Render/MaskedPass.h"

#include <cmath>

using kvtmath::HalfTurn;

namespace {

constexpr float TopNearer = 1, MaskNearer = 4; // than the loader; a mask hides only what lies behind it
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
    Mask.SetPositionX3D(Loader.GetPosition3D().x + MaskShift);
    RenderUncovered();
    Top.Render();
    if (secondsLeft > 0 && secondsLeft < FlashTime)
    {
        Loader.RenderAsOverlay(std::sin(secondsLeft / FlashTime * HalfTurn));
    }
}

// A mask hides whole pixels, and its edge has steps. Three of them, the smaller the nearer, and the loader before each
// make it smooth: together the three loaders are opaque.
void CRechargeBar::RenderUncovered()
{
    constexpr float growth = 0.01f; // a third of a pixel
    const float depth = Loader.GetPosition3D().y;
    const kvtcore::CMaskedPass pass;
    for (const float nearer : {-1.f, 0.f, 1.f})
    {
        const float scale = 1 - nearer * growth;
        Mask.SetScale({scale, 1, scale});
        Mask.SetPositionY3D(depth + MaskNearer + nearer);
        Mask.RenderTruncateTexture();
    }
    for (const float layer : {1.f, 2.f, 3.f})
    {
        Loader.SetAlpha(1 / layer);
        Loader.SetPositionY3D(depth + MaskNearer + layer - 2.5f);
        Loader.Render();
    }
    Loader.SetPositionY3D(depth);
}
