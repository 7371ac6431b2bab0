#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::LoadBackObjects(Str)
{
    return {};
}

bool CBaseBack::LoadLogicInfo(const TiXmlElement*)
{
    return {};
}

bool CBaseBack::LoadLogicInfoBinary(CBinaryReader&)
{
    return {};
}

void CBaseBack::ReLoadFormTexts() {}

int CBaseBack::Load(unsigned flags)
{
    return kvtgame::CBaseObject::Load(flags);
}

int CBaseBack::UnLoad(unsigned flags)
{
    return kvtgame::CBaseObject::UnLoad(flags);
}

void CBaseBack::Release()
{
    kvtgame::CBaseObject::Release();
}

int CBaseBack::ReInit()
{
    return kvtgame::CBaseObject::ReInit();
}

int CBaseBack::ReInitLayout()
{
    return kvtgame::CBaseObject::ReInitLayout();
}

bool CBaseBack::LoadDescription(Str)
{
    return {};
}

bool CBaseBack::LoadModels(unsigned)
{
    return {};
}

int CBaseBack::LoadObjects(Str, Str)
{
    return {};
}

bool CBaseBack::LoadFormObjects(Str)
{
    return {};
}

std::wstring CBaseBack::GetSiblingFile(const wchar_t*) const
{
    return {};
}
