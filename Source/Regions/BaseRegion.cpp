#include "Regions/BaseRegion.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

CBaseRegion::CBaseRegion()
{
    Kind = L"BaseRegion";
}

CBaseRegion::~CBaseRegion() = default;

int CBaseRegion::InitBack(CBaseEpisod* episode, CBaseBack* owner)
{
    return CBaseBack::InitBack(episode, owner);
}

void CBaseRegion::ResetBack()
{
    CBaseBack::ResetBack();
}

void CBaseRegion::Release()
{
    CBaseBack::Release();
}

int CBaseRegion::StartBack(int flags)
{
    return CBaseBack::StartBack(flags);
}

int CBaseRegion::StartClose(float)
{
    return {};
}

bool CBaseRegion::UpdateOpenClose(float, Cursor)
{
    return {};
}

void CBaseRegion::UnLoadEntryObjects() {}

void CBaseRegion::SetClosePoint(const kvtmath::Vec3&) {}

bool CBaseRegion::IsCursorOnCloseButton(Cursor) const
{
    return {};
}

bool CBaseRegion::UpdateOpening(float, Cursor)
{
    return {};
}

bool CBaseRegion::UpdateCloseButton(float, Cursor, int&)
{
    return {};
}

bool CBaseRegion::IsNothingLeft() const
{
    return {};
}

void CBaseRegion::TakePose(float, float, const kvtmath::Vec3&) {}
