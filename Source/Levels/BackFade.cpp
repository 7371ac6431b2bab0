/*
 * Gives CBackFade empty bodies: nothing fades or is drawn, and Update returns false.
 */
#include "Levels/BackFade.h"

void CBackFade::Reset(kvtgame::CStaticObject3D*) {}

void CBackFade::Start(float) {}

void CBackFade::End(float) {}

void CBackFade::Hide() {}

bool CBackFade::Update(float)
{
    return {};
}

void CBackFade::Render(float) const {}
