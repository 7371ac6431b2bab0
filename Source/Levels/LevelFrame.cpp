#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseLevel::Update(float dt, Cursor cursor)
{
    return CBaseBack::Update(dt, cursor);
}

int CBaseLevel::UpdateInBackground(float, Cursor)
{
    return {};
}

void CBaseLevel::UpdateLogic(float dt, Cursor cursor)
{
    CBaseBack::UpdateLogic(dt, cursor);
}

int CBaseLevel::Render()
{
    return CBaseBack::Render();
}

int CBaseLevel::RenderOverlay()
{
    return CBaseBack::RenderOverlay();
}

void CBaseLevel::RenderWithoutPanel() {}

void CBaseLevel::RenderOverlayWithoutPanel() {}

void CBaseLevel::RenderBackAndPanel() {}

void CBaseLevel::GetCameraMatrix(kvtmath::Mat4& out) const
{
    CBaseBack::GetCameraMatrix(out);
}

bool CBaseLevel::UpdateZoom(Cursor)
{
    return {};
}
