// Simplest answers, so that everything links; the owner of CBaseEpisod deletes this file when the real sources come.
#include "Logic/BaseEpisod.h"

#include "Levels/BaseLevel.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

CBaseEpisod::CBaseEpisod() : CActionHost(1) {}

CBaseEpisod::~CBaseEpisod() = default;

CBaseEpisod::EInit CBaseEpisod::Init()
{
    return {};
}

CBaseEpisod::EInit CBaseEpisod::Continue()
{
    return {};
}

int CBaseEpisod::Start()
{
    return {};
}

int CBaseEpisod::Update(float, Cursor)
{
    return {};
}

void CBaseEpisod::Render() {}

int CBaseEpisod::UpdatePaused(float)
{
    return {};
}

void CBaseEpisod::PauseForWindow() {}

void CBaseEpisod::ResumeAfterWindow() {}

void CBaseEpisod::SaveState() {}

void CBaseEpisod::OnLeave() {}

void CBaseEpisod::CloseCurrent() {}

void CBaseEpisod::ReInit() {}

void CBaseEpisod::ReInitChangeFov() {}

bool CBaseEpisod::PreUpdate()
{
    return {};
}

bool CBaseEpisod::IsSettled() const
{
    return {};
}

bool CBaseEpisod::IsLevelView() const
{
    return {};
}

CBaseLevel* CBaseEpisod::FindLevel(Str)
{
    return {};
}

CBaseRegion* CBaseEpisod::FindRegion(Str)
{
    return {};
}

int CBaseEpisod::GetLevelBlockingMode() const
{
    return {};
}

bool CBaseEpisod::CanInteract() const
{
    return {};
}

bool CBaseEpisod::IsItemMenuOpen() const
{
    return {};
}

void CBaseEpisod::GetCameraMatrix(kvtmath::Mat4&) const {}

int CBaseEpisod::FindOpenObject(Str) const
{
    return {};
}

bool CBaseEpisod::OpenLevel(Str, Str)
{
    return {};
}

void CBaseEpisod::OpenLevelFrom(Str) {}

void CBaseEpisod::ReturnToPreviousLevel() {}

bool CBaseEpisod::IsLevelFromOtherBack(Str) const
{
    return {};
}

bool CBaseEpisod::IsCurrentLevelFromOtherBack() const
{
    return {};
}

void CBaseEpisod::SetRolik(Str, int) {}

bool CBaseEpisod::RequestInGameMenu()
{
    return {};
}

bool CBaseEpisod::RequestGuide()
{
    return {};
}

void CBaseEpisod::OpenDiary() {}

void CBaseEpisod::CloseDiary() {}

void CBaseEpisod::OpenMap() {}

void CBaseEpisod::CloseMap() {}

void CBaseEpisod::OpenGlobalRegion(Str, const kvtmath::Vec3&, bool, bool) {}

void CBaseEpisod::CloseGlobalRegion() {}

void CBaseEpisod::CloseGlobalRegionNow() {}

bool CBaseEpisod::IsGlobalRegionOpen(Str) const
{
    return {};
}

void CBaseEpisod::RenderGlobalRegionBackFade(float) {}

bool CBaseEpisod::GlobalRegionPanelEvent(Cursor) const
{
    return {};
}

int CBaseEpisod::RunAction(Str, int, const SActionQuery*)
{
    return {};
}

int CBaseEpisod::RunOwnAction(Str, int, const SActionQuery*)
{
    return {};
}

int CBaseEpisod::RunActionIn(Str, Str, Str, int, const SActionQuery*)
{
    return {};
}

int CBaseEpisod::RunBackActionIn(Str, Str, Str, int, const SActionQuery*)
{
    return {};
}

int CBaseEpisod::RunLevelAction(Str, int, const SActionQuery*)
{
    return {};
}

int CBaseEpisod::RunActionInViews(Str)
{
    return {};
}

int CBaseEpisod::ExecuteAction(const SBackAction&, int, int)
{
    return {};
}

bool CBaseEpisod::HasAction(Str) const
{
    return {};
}

bool CBaseEpisod::CheckCondition(const SBackCondition&, const SBackActionList&) const
{
    return {};
}

bool CBaseEpisod::ExecuteDebugCommand(const std::vector<std::wstring>&)
{
    return {};
}

void CBaseEpisod::SetObjectUpdateIn(Str, Str, Str, int) {}

void CBaseEpisod::SetObjectRender2DIn(Str, Str, Str, int) {}

void CBaseEpisod::SetObjectLayerIn(Str, Str, Str, int) {}

void CBaseEpisod::SetObjectVisibleIn(Str, Str, Str, int, Str) {}

void CBaseEpisod::SetObjectOpenIn(Str, Str, Str, int) {}

void CBaseEpisod::SetObjectsVisibleByPatternIn(Str, Str, Str, int, Str, int, int) {}

void CBaseEpisod::SetObjectsOpenByPatternIn(Str, Str, Str, int, int, int) {}

bool CBaseEpisod::IsObjectUpdateIn(Str, Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsObjectVisibleIn(Str, Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsObjectOpenIn(Str, Str, Str) const
{
    return {};
}

void CBaseEpisod::ShowSimpleZone(Str, Str, int, Str) {}

void CBaseEpisod::ShowComplexZone(Str, Str, int, Str) {}

bool CBaseEpisod::IsSimpleActive(Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsSimpleOpen(Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsSimpleDone(Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsComplexActive(Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsComplexOpen(Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsComplexDone(Str, Str) const
{
    return {};
}

bool CBaseEpisod::IsComplexRestCount(Str, Str, int) const
{
    return {};
}

void CBaseEpisod::OpenSimpleObject(Str, Str, Str, Str, bool, int) {}

void CBaseEpisod::OpenComplexObject(Str, Str, Str, Str, bool) {}

void CBaseEpisod::SetLogicComplete(Str, Str) {}

void CBaseEpisod::CompleteComplexObject(Str, Str) {}

void CBaseEpisod::QueueComplexPiece(Str, Str, int) {}

bool CBaseEpisod::MarkSimpleFound(Str, Str, bool)
{
    return {};
}

bool CBaseEpisod::MarkPieceFound(Str, Str, int, CBaseRegion*, kvtgame::CStaticObject3D*, bool)
{
    return {};
}

bool CBaseEpisod::HandleComplexPiece(Str, Str, int)
{
    return {};
}

void CBaseEpisod::BuildHogWordList(std::vector<SHogWordSlot>&, Str) {}

int CBaseEpisod::AddPredmet(Str, int, int)
{
    return {};
}

void CBaseEpisod::PlacePredmet(Str, int, int, Str) {}

void CBaseEpisod::OnPredmetSelected(Str) {}

bool CBaseEpisod::FindCombinationPartner(Str, Str) const
{
    return {};
}

bool CBaseEpisod::HasCombination(Str) const
{
    return {};
}

bool CBaseEpisod::QueryRegions(Str, const kvtmath::Vec3&)
{
    return {};
}

int CBaseEpisod::ShowHint(int)
{
    return {};
}

bool CBaseEpisod::CanShowHint() const
{
    return {};
}

bool CBaseEpisod::ClickHintButton()
{
    return {};
}

void CBaseEpisod::ClickHint() {}

int CBaseEpisod::FindItemUseInRegions(Str)
{
    return {};
}

int CBaseEpisod::FindItemUseInLevels(Str)
{
    return {};
}

void CBaseEpisod::AddMusic(Str) {}

void CBaseEpisod::PlayMusic(Str) {}

void CBaseEpisod::FadeMusic(float, float) {}

void CBaseEpisod::StopMusic(float, bool) {}

void CBaseEpisod::PauseSounds() {}

void CBaseEpisod::UnPauseSounds() {}

void CBaseEpisod::PauseAmbientSounds() {}

void CBaseEpisod::UnPauseAmbientSounds() {}

void CBaseEpisod::StopSoundsNow() {}

const SBackActionList* CBaseEpisod::FindAction(Str) const
{
    return {};
}

int CBaseEpisod::OfferAction(Str, int, const SActionQuery*)
{
    return {};
}

int CBaseEpisod::FinishAction(Str, int)
{
    return {};
}

const wchar_t* CBaseEpisod::GetRecursionMessage() const
{
    return {};
}

bool CBaseEpisod::BindScenes()
{
    return {};
}

bool CBaseEpisod::AreLevelsDone() const
{
    return {};
}

bool CBaseEpisod::AreItemRegionsDone() const
{
    return {};
}

bool CBaseEpisod::IsEpisodComplete() const
{
    return {};
}

void CBaseEpisod::Release() {}

int CBaseEpisod::NextState()
{
    return {};
}

void CBaseEpisod::EnterLevel() {}

void CBaseEpisod::RestoreLevel(Str) {}

void CBaseEpisod::RestoreItemLevels() {}

void CBaseEpisod::StartRegion(Str) {}

void CBaseEpisod::StartItemRegions() {}

int CBaseEpisod::UpdateLevelStarts(float, Cursor)
{
    return {};
}

int CBaseEpisod::UpdateLevelCloses(float, Cursor)
{
    return {};
}

int CBaseEpisod::UpdatePlaying(float, Cursor)
{
    return {};
}

int CBaseEpisod::UpdateRolik(float, Cursor)
{
    return {};
}

int CBaseEpisod::UpdateWindowState(float, Cursor)
{
    return {};
}

void CBaseEpisod::RenderLevel() {}

void CBaseEpisod::RenderLevelWithoutPanel() {}

void CBaseEpisod::StartBlack(float) {}

void CBaseEpisod::EndBlack(float) {}

bool CBaseEpisod::UpdateBlack(float)
{
    return {};
}

void CBaseEpisod::RenderBlack() {}

void CBaseEpisod::SaveAtLevelEnd() {}

int CBaseEpisod::ProcessComplexPieces(int)
{
    return {};
}

void CBaseEpisod::TrimHogWordList(Str, std::vector<SHogWordSlot>&) {}

bool CBaseEpisod::AddInteractivePredmet(Str, Str, Str, Str)
{
    return {};
}

bool CBaseEpisod::RemoveInteractivePredmet(Str, Str, Str, Str)
{
    return {};
}

int CBaseEpisod::ShowItemHintInRegions(int)
{
    return {};
}

int CBaseEpisod::ShowItemHintInLevels(int)
{
    return {};
}

int CBaseEpisod::ShowCarriedItemHintInRegions(int)
{
    return {};
}

int CBaseEpisod::ShowCarriedItemHintInLevels(int)
{
    return {};
}

void CBaseEpisod::UpdateGlobalRegion(float, Cursor) {}

void CBaseEpisod::RenderGlobalRegion() {}

void CBaseEpisod::ClearGlobalRegion() {}

void CBaseEpisod::FinishGlobalRegion() {}

void CBaseEpisod::UpdateMusic(float) {}

void CBaseEpisod::AddGlobalAmbientSound(Str) {}

void CBaseEpisod::UpdateGlobalAmbientSounds(float) {}

float g_EpisodTime = 0;
