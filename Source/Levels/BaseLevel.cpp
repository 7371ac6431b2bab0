#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

CBaseLevel::CBaseLevel()
{
    Kind = L"BaseLevel";
}

CBaseLevel::~CBaseLevel() = default;

int CBaseLevel::InitBack(CBaseEpisod* episode, CBaseBack* owner)
{
    return CBaseBack::InitBack(episode, owner);
}

void CBaseLevel::ResetBack()
{
    CBaseBack::ResetBack();
}

int CBaseLevel::StartBack(int flags)
{
    return CBaseBack::StartBack(flags);
}

int CBaseLevel::StartBackFrom(Str, int)
{
    return {};
}

int CBaseLevel::RestoreBack()
{
    return CBaseBack::RestoreBack();
}

int CBaseLevel::UnLoad(unsigned flags)
{
    return CBaseBack::UnLoad(flags);
}

void CBaseLevel::Release()
{
    CBaseBack::Release();
}

int CBaseLevel::CloseOverlays(Str episodeName)
{
    return CBaseBack::CloseOverlays(episodeName);
}

void CBaseLevel::ClearBackSave()
{
    CBaseBack::ClearBackSave();
}

bool CBaseLevel::LoadLogicInfo(const TiXmlElement* description)
{
    return CBaseBack::LoadLogicInfo(description);
}

bool CBaseLevel::LoadLogicInfoBinary(CBinaryReader& file)
{
    return CBaseBack::LoadLogicInfoBinary(file);
}

bool CBaseLevel::PreUpdate()
{
    return CBaseBack::PreUpdate();
}
