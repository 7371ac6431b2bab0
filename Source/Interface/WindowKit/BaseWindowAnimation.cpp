#include "Interface/WindowKit/BaseWindowAnimation.h"

#include "Tavo/Objects/StaticObject3D.h"

CBaseWindowAnimation::CBaseWindowAnimation() = default;

CBaseWindowAnimation::~CBaseWindowAnimation() = default;

int32_t CBaseWindowAnimation::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    return kvtgame::CGUIForm::LoadProperty(form, flags);
}

int CBaseWindowAnimation::Update(float dt, Cursor cursor)
{
    return kvtgame::CGUIForm::Update(dt, cursor);
}

int CBaseWindowAnimation::Render()
{
    return kvtgame::CGUIForm::Render();
}

void CBaseWindowAnimation::Release()
{
    kvtgame::CGUIForm::Release();
}

void CBaseWindowAnimation::SetAlpha(float alpha)
{
    kvtgame::CGUIForm::SetAlpha(alpha);
}

int CBaseWindowAnimation::SetDecorPhase(int)
{
    return {};
}

void CBaseWindowAnimation::SetAlphaWithDimmer(float, float) {}

void CBaseWindowAnimation::AnimateOpenClose(float) {}

int CBaseWindowAnimation::StepTween(float)
{
    return {};
}

void CBaseWindowAnimation::LoadDecorations() {}

void CBaseWindowAnimation::UpdateDecorations(float) {}
