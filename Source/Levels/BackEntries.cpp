#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::FindEntry(Str) const
{
    return {};
}

int CBaseBack::GetEntryIndexByName(Str) const
{
    return {};
}

int CBaseBack::GetEntryIndexByTriangleName(Str) const
{
    return {};
}

int CBaseBack::GetEntryIndexByTriangle(const kvtgame::CTriangleObject3D*) const
{
    return {};
}

SBackObject* CBaseBack::GetEntry(int)
{
    return {};
}

const SBackObject* CBaseBack::GetEntry(int) const
{
    return {};
}

kvtgame::CBaseGeometryObject* CBaseBack::GetObjectByName(Str) const
{
    return {};
}

kvtgame::CStaticObject3D* CBaseBack::GetStaticObject(Str) const
{
    return {};
}

kvtgame::CTriangleObject3D* CBaseBack::GetTriangleObject(Str) const
{
    return {};
}

int CBaseBack::SetObjectVisible(Str, int, Str)
{
    return {};
}

int CBaseBack::SetObjectOpen(Str, int)
{
    return {};
}

int CBaseBack::SetObjectUpdate(Str, int)
{
    return {};
}

int CBaseBack::SetObjectRender2D(Str, int)
{
    return {};
}

int CBaseBack::SetObjectLayer(Str, int)
{
    return {};
}

void CBaseBack::SetObjectsVisibleByPattern(Str, int, Str, int, int) {}

void CBaseBack::SetObjectsOpenByPattern(Str, int, int, int) {}

bool CBaseBack::IsObjectVisible(Str) const
{
    return {};
}

bool CBaseBack::IsObjectOpen(Str) const
{
    return {};
}

bool CBaseBack::IsObjectUpdate(Str) const
{
    return {};
}

void CBaseBack::SetObjectUpdateEverywhere(Str, int) {}

bool CBaseBack::IsObjectUpdateAnywhere(Str) const
{
    return {};
}

int CBaseBack::SetCustomRender(Str, int)
{
    return {};
}

int CBaseBack::SetTopRender(Str, int)
{
    return {};
}

int CBaseBack::SetVisibleByName(Str, int)
{
    return {};
}

int CBaseBack::SetOpenByName(Str, int)
{
    return {};
}

int CBaseBack::SetUpdateByName(Str, int)
{
    return {};
}

void CBaseBack::SetRender2DAll(bool) {}

void CBaseBack::SetRender2D(int, bool) {}

int CBaseBack::SetRender2DByName(Str, bool)
{
    return {};
}

int CBaseBack::StartObjectSwing(Str, float, float, float, float)
{
    return {};
}
