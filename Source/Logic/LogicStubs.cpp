// Simplest answers, so that everything links; the owner of CLogic deletes this file when the real sources come.
#include "Logic/Logic.h"

#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Gui/DialogManager.h"

CLogic::CLogic() = default;

// Defined in a source file rather than in the class, because destroying a unique_ptr member such
// as Episod needs the complete type.
CLogic::~CLogic() = default;

bool CLogic::LoadSteps(Str, bool)
{
    // An empty initialiser gives false for bool, so callers see this load, and the others below,
    // as failed.
    return {};
}

bool CLogic::LoadLevels(Str, bool)
{
    return {};
}

bool CLogic::LoadRegions(Str, bool)
{
    return {};
}

bool CLogic::LoadRoliki(Str, bool)
{
    return {};
}

bool CLogic::LoadPredmets(Str, bool)
{
    return {};
}

bool CLogic::LoadHogPredmets(Str, bool)
{
    return {};
}

bool CLogic::LoadGamePanelDialogs()
{
    return {};
}

bool CLogic::LoadLogic(Str, bool)
{
    return {};
}

const std::wstring& CLogic::GetPredmetText(Str, bool) const
{
    // Static, because the function returns a reference that must stay valid after the call.
    static const std::wstring Nothing;
    return Nothing;
}

CBaseWindowAnimation* CLogic::GetRegionForm(Str) const
{
    // Gives a null pointer, which means that the region has no form of its own.
    return {};
}

int CLogic::StartSteps()
{
    return {};
}

int CLogic::Update(float, Cursor)
{
    return {};
}

int CLogic::Render()
{
    return {};
}

void CLogic::ExitToMainMenu() {}

void CLogic::PauseForWindow() {}

void CLogic::ResumeAfterWindow() {}

void CLogic::SaveProgress(int) {}

bool CLogic::IsSettled() const
{
    return {};
}

void CLogic::ReInit() {}

void CLogic::ReInitChangeFov() {}

void CLogic::ReLoadTexts() {}

bool CLogic::StartStep()
{
    return {};
}

void CLogic::NextStep() {}

void CLogic::StopCurrentStep() {}

void CLogic::CloseEpisod() {}

void CLogic::ClearEpisodeSaves(Str) {}

void CLogic::GrantPartAchievements(int) {}

void CLogic::FailStep() {}

bool CLogic::UpdateCover(float)
{
    return {};
}

void CLogic::RenderCover() {}

bool CLogic::RunDebugCommand()
{
    return {};
}

bool CLogic::ReadEpisodeFile(Str, SEpisodeInfo&, std::vector<std::wstring>&)
{
    // Both output parameters are left as the caller passed them.
    return {};
}

// Storage for the shared lists and windows; a program may contain one definition of each.
std::vector<std::unique_ptr<CBaseLevel>> g_Levels;
std::vector<std::unique_ptr<CBaseRegion>> g_Regions;
Map<std::unique_ptr<CBaseRolik>> g_RolikMap;
std::unique_ptr<CBaseWindowAnimation> g_pRegionForm, g_pGlobalRegionForm;
std::unique_ptr<kvtgame::CDialogManager> g_pDialogManager;

std::unique_ptr<CBaseLevel> CreateLevelByFile(Str)
{
    // Ignores the file name but never returns null, so a caller may use the level at once.
    return std::make_unique<CBaseLevel>();
}

std::unique_ptr<CBaseRegion> CreateRegionByFile(Str)
{
    return std::make_unique<CBaseRegion>();
}
