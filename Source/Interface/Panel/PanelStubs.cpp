// Simplest answers, so that everything links; the owner of the game panel deletes this file when the real sources come.
#include "Interface/Panel/GamePanel.h"

CGamePanel::CGamePanel() = default;

CGamePanel::~CGamePanel() = default;

int32_t CGamePanel::Load(const std::wstring& file, unsigned flags)
{
    return kvtgame::CGUIForm::Load(file, flags);
}

int CGamePanel::Update(float dt, Cursor cursor)
{
    return kvtgame::CGUIForm::Update(dt, cursor);
}

int CGamePanel::Render()
{
    return kvtgame::CGUIForm::Render();
}

void CGamePanel::Release()
{
    kvtgame::CGUIForm::Release();
}

int CGamePanel::ReInit()
{
    return kvtgame::CGUIForm::ReInit();
}

int CGamePanel::ReInitLayout()
{
    return kvtgame::CGUIForm::ReInitLayout();
}

void CGamePanel::ReLoadTexts()
{
    kvtgame::CGUIForm::ReLoadTexts();
}

bool CGamePanel::PreUpdate()
{
    return kvtgame::CGUIForm::PreUpdate();
}

void CGamePanel::SetEpisod(CBaseEpisod*) {}

CBaseRegion* CGamePanel::GetOpenRegion() const
{
    return {};
}

void CGamePanel::ResetPanel() {}

void CGamePanel::ClearLists() {}

void CGamePanel::SetMode(Str, Str, Str, Str) {}

int CGamePanel::GetMode() const
{
    return {};
}

int CGamePanel::SetHidden(int)
{
    return {};
}

bool CGamePanel::IsHidden() const
{
    return {};
}

bool CGamePanel::IsTapMove() const
{
    return {};
}

void CGamePanel::StartDialog(Str) {}

void CGamePanel::ResumeDialog() {}

void CGamePanel::ResumeDialogClearGuard() {}

void CGamePanel::RestoreInventory(int, Str, int, int, Str) {}

void CGamePanel::AddInventoryItem(Str, int, int, Str) {}

void CGamePanel::UseItem(Str, int) {}

bool CGamePanel::HasItem(Str) const
{
    return {};
}

void CGamePanel::AddHogPushItem(Str, int, const kvtmath::Vec3&) {}

void CGamePanel::AddHog2PushItem(Str, int, const kvtmath::Vec3&) {}

bool CGamePanel::IsInHog2PushList(Str) const
{
    return {};
}

bool CGamePanel::IsHogPushItemLeft(Str) const
{
    return {};
}

void CGamePanel::RunDelHPushActions() {}

kvtmath::Vec3 CGamePanel::GetItemScreenPos(Str, int)
{
    return {};
}

void CGamePanel::TakeItemOnCursor(Str, kvtgame::CStaticObject3D*, void*) {}

void CGamePanel::ReturnCarriedItem(int) {}

const std::wstring& CGamePanel::GetCarriedItem() const
{
    static const std::wstring Nothing;
    return Nothing;
}

bool CGamePanel::IsCarryingNothing() const
{
    return {};
}

bool CGamePanel::IsCarrying(Str) const
{
    return {};
}

bool CGamePanel::IsCarryingActiveItem() const
{
    return {};
}

void CGamePanel::RenderCarriedItem() {}

void CGamePanel::SetHogList(Str) {}

bool CGamePanel::OnHogObjectFound(Str, int, CBaseRegion*, kvtgame::CStaticObject3D*)
{
    return {};
}

void CGamePanel::EndHogTimer() {}

void CGamePanel::ClearFloatingTexts() {}

void CGamePanel::SetFloatingTextHighlight(const CBaseRegion*, float) {}

void CGamePanel::ShowHintMarker(const kvtmath::Vec3&, kvtgame::CBaseGeometryObject*, int, CBaseBack*) {}

void CGamePanel::ShowHintMarkerMap(const kvtmath::Vec3&, kvtgame::CBaseGeometryObject*, int) {}

void CGamePanel::ShowHintOnItem(Str) {}

void CGamePanel::HideHintMarkers() {}

void CGamePanel::StopHintParticles() {}

int CGamePanel::RenderHintMarkers()
{
    return {};
}

void CGamePanel::ApplyHintTime() {}

void CGamePanel::ApplyHintTimeHog() {}

void CGamePanel::ApplySkipTime() {}

int CGamePanel::ApplyDifficulty()
{
    return {};
}

void CGamePanel::SetCursorByName(Str, kvtgame::CStaticObject3D*, kvtgame::CTriangleObject3D*) {}

void CGamePanel::SetCursorType(int, kvtgame::CBaseGeometryObject*, kvtgame::CTriangleObject3D*) {}

void CGamePanel::SetShowCursorIcon(int) {}

void CGamePanel::UpdateCursor(float, Cursor) {}

bool CGamePanel::IsCursorOverInterface(Cursor, int, int, int) const
{
    return {};
}

bool CGamePanel::ShowReceivedItem(Str, int)
{
    return {};
}

int CGamePanel::UpdatePredmetMenu(float, Cursor)
{
    return {};
}

void CGamePanel::RenderPredmetMenu() {}

int CGamePanel::RenderPopups()
{
    return {};
}

void CGamePanel::UpdateSlide(float, Cursor) {}

float CGamePanel::GetSlideOffset() const
{
    return {};
}

void CGamePanel::StartPlotTimeChange() {}

void CGamePanel::UpdatePlotTimeChange(float) {}

void CGamePanel::HighlightDiaryButton() {}

void CGamePanel::OnDiaryClosed() {}

kvtmath::Vec3 CGamePanel::GetDiaryButtonPos() const
{
    return {};
}

kvtmath::Vec3 CGamePanel::GetHintButtonPos() const
{
    return {};
}

kvtmath::Vec3 CGamePanel::GetMapButtonPos() const
{
    return {};
}

void CGamePanel::OpenMagicMachineBack() {}

kvtgame::CStaticObject3D* CGamePanel::GetDarkScreen() const
{
    return {};
}

kvtgame::CStaticObject3D* CGamePanel::GetDarkScreen1() const
{
    return {};
}

kvtgame::CStaticObject3D* CGamePanel::GetDarkScreen2() const
{
    return {};
}

kvtgame::CStaticObject3D* CGamePanel::GetDarkScreen3() const
{
    return {};
}

kvtgame::CStaticObject3D* CGamePanel::GetDarkScreen4() const
{
    return {};
}

kvtgame::CStaticObject3D* CGamePanel::GetHoleModel() const
{
    return {};
}

kvtgame::CTriangleObject3D* CGamePanel::GetPortalTrig() const
{
    return {};
}

kvtgame::CParticleSystem* CGamePanel::GetLevelParticleSystemA() const
{
    return {};
}

kvtgame::CParticleSystem* CGamePanel::GetLevelParticleSystemB() const
{
    return {};
}

kvtgame::CParticleSystem* CGamePanel::GetRegionParticleSystemA() const
{
    return {};
}

kvtgame::CParticleSystem* CGamePanel::GetRegionParticleSystemB() const
{
    return {};
}
