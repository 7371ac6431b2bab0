/*
 * Gives the virtual calls of an object their default answers, nearly all of which do nothing, so a
 * derived class overrides just what it needs. Visibility and alpha are merely stored here. Watch
 * hands out a weak pointer that expires with the object.
 */
#include "Tavo/Objects/BaseObject.h"

namespace kvtgame {

CBaseObject::~CBaseObject() = default;

std::weak_ptr<const void> CBaseObject::CLife::Watch() const
{
    // Later calls share this token; an object that nobody watches allocates none.
    if (!Token)
    {
        Token = std::make_shared<char>();
    }
    return Token;
}

int CBaseObject::Load(unsigned)
{
    return 1;
}

int32_t CBaseObject::Load(const TiXmlElement*, const std::wstring&, unsigned)
{
    return 0;
}

int CBaseObject::UnLoad(unsigned)
{
    return 1;
}

int CBaseObject::Update(float, CMouseCursor*)
{
    return 0;
}

int CBaseObject::Render()
{
    return 0;
}

void CBaseObject::Release() {}

int CBaseObject::ReInit()
{
    return 0;
}

int CBaseObject::ReInitLayout()
{
    return 0;
}

void CBaseObject::ReLoadTexts() {}

bool CBaseObject::PreUpdate()
{
    return true;
}

void CBaseObject::Pause() {}

void CBaseObject::UnPause() {}

void CBaseObject::Stop(int) {}

void CBaseObject::SetVisible(bool visible)
{
    Visible = visible;
}

bool CBaseObject::GetVisible() const
{
    return Visible;
}

void CBaseObject::SetAlpha(float alpha)
{
    // Stored as given, without a clamp to 0 to 1.
    Alpha = alpha;
}

float CBaseObject::GetAlpha() const
{
    return Alpha;
}

}
