#include "Tavo/Video/VideoObject3D.h"

#include "Tavo/Sound/MediaReader.h"

namespace kvtgame {

struct CVideoObject3D::SPicture
{};

CVideoObject3D::CVideoObject3D() = default;
CVideoObject3D::~CVideoObject3D() = default;
bool CVideoObject3D::CreateClip(int, int, const std::wstring&, const std::wstring&, const std::wstring&)
{
    return false;
}
int32_t CVideoObject3D::Load(const TiXmlElement*, const std::wstring&, unsigned)
{
    return 0;
}
void CVideoObject3D::SetSound(const std::wstring& name)
{
    Sound = name;
}
void CVideoObject3D::Play() {}
void CVideoObject3D::PlayLoop() {}
void CVideoObject3D::Stop(int) {}
void CVideoObject3D::Pause() {}
void CVideoObject3D::UnPause() {}
int CVideoObject3D::Update(float, CMouseCursor*)
{
    return 0;
}
int CVideoObject3D::Render()
{
    return 0;
}
int CVideoObject3D::UnLoad(unsigned)
{
    return 1;
}
void CVideoObject3D::Release() {}
AABBox3 CVideoObject3D::GetAABBoxPr() const
{
    return {};
}

}
