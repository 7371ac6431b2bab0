#include "Regions/BaseRegion.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseRegion::Update(float dt, Cursor cursor)
{
    return CBaseBack::Update(dt, cursor);
}

void CBaseRegion::UpdateLogic(float dt, Cursor cursor)
{
    CBaseBack::UpdateLogic(dt, cursor);
}

int CBaseRegion::Render()
{
    return CBaseBack::Render();
}

int CBaseRegion::RenderOverlay()
{
    return CBaseBack::RenderOverlay();
}

void CBaseRegion::RenderBackFade(float) {}

float CBaseRegion::GetViewOffsetY() const
{
    return CBaseBack::GetViewOffsetY();
}

bool CBaseRegion::CanInteract() const
{
    return CBaseBack::CanInteract();
}

void CBaseRegion::UpdateBackSounds(float dt)
{
    CBaseBack::UpdateBackSounds(dt);
}
