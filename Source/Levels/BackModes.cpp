#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::CloseOverlays(Str)
{
    return {};
}

void CBaseBack::PushMode(int, int) {}

void CBaseBack::PopMode(int) {}

void CBaseBack::CloseAllModes() {}

void CBaseBack::StartModeAnimation(int) {}

void CBaseBack::OnModeLeave(int) {}

bool CBaseBack::CanInteract() const
{
    return {};
}

bool CBaseBack::IsIdle() const
{
    return {};
}

bool CBaseBack::IsItemMenuOpen() const
{
    return {};
}

bool CBaseBack::QueryRegions(Str, const kvtmath::Vec3&)
{
    return {};
}

void CBaseBack::OnPredmetSelected(Str) {}

void CBaseBack::OnPause() {}

void CBaseBack::OnUnPause() {}

bool CBaseBack::AddPredmet(Str, int, int)
{
    return {};
}

float CBaseBack::GetNamedValue(Str) const
{
    return {};
}

void CBaseBack::SetNamedValue(Str, float) {}

void CBaseBack::RemoveNamedValue(Str) {}

bool CBaseBack::CanPick() const
{
    return {};
}

bool CBaseBack::IsSceneFree() const
{
    return {};
}

void CBaseBack::StartWait(int, Str) {}

bool CBaseBack::HasWaitWithAction() const
{
    return {};
}

void CBaseBack::ResetCamera(float, bool) {}

void CBaseBack::FitToViewHeight(float) {}

void CBaseBack::GetCameraMatrix(kvtmath::Mat4&) const {}

kvtmath::Vec3 CBaseBack::ScenePoint(Cursor) const
{
    return {};
}

bool CBaseBack::StartCameraMove(const CCameraTravel::STrip&)
{
    return {};
}

bool CBaseBack::StartCameraMoveToObject(Str, CCameraTravel::STrip)
{
    return {};
}

bool CBaseBack::StopCameraMove()
{
    return {};
}

void CBaseBack::UpdateCameraMove(float, bool) {}

void CBaseBack::UpdateCameraObjects(float) {}

void CBaseBack::AddCameraObject(Str, Str, Str) {}

void CBaseBack::StartCameraStep() {}

void CBaseBack::UpdateCameraGlide(float) {}

void CBaseBack::UpdateWait(float) {}

void CBaseBack::UpdateItemMenu(float, Cursor) {}

void CBaseBack::UpdateTransition(float) {}

void CBaseBack::UpdateOverlayFade(float) {}
