#include "Tavo/Core/Result.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/HitMesh.h"
#include "Tavo/Render/MaskedPass.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/MeshPoint.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Render/TextPicture.h"
#include "Tavo/Render/Window.h"

namespace {
const std::wstring NoText;
const kvtmath::Mat4 NoMatrix;
const kvtmath::AABBox3 NoBox;
const std::vector<kvtmath::Vec3> NoPoints;
}
using namespace kvtmath;
namespace kvtcore {
SViewFit::SViewFit(int, int) : Scale(1), Width(1024), Height(768) {}
CWindow::~CWindow() {}
int32_t CWindow::Open(const std::wstring&, const SVideoMode&) { return KVT_FAIL; }
int32_t CWindow::SetMode(const SVideoMode&) { return KVT_FAIL; }
std::vector<SVideoMode> CWindow::GetModes() const { return {}; }
SVideoMode CWindow::GetDesktopMode() const { return {}; }
bool CWindow::PumpEvents() { return true; }
bool CWindow::IsActive() const { return true; }
CDeviceBackLightWinPC::~CDeviceBackLightWinPC() {}
void CDeviceBackLightWinPC::KeepOn() {}
const std::wstring& CTexture::GetName() const { return NoText; }
void CTexture::Load(unsigned) {}
void CTexture::UnLoad(unsigned) {}
void CTexture::Release() {}
bool CTexture::GetPixels(std::vector<uint32_t>&, int&, int&) const { return false; }
void CTexture::SetPixels(std::span<const uint32_t>, int, int) {}
const std::wstring& CMesh::GetNameModel() const { return NoText; }
const Mat4& CMesh::GetTransform() const { return NoMatrix; }
const AABBox3& CMesh::GetBox() const { return NoBox; }
void CMesh::SetColor(float, float, float) {}
std::span<const SVertex> CMesh::GetVertices() const { return {}; }
std::span<SVertex> CMesh::EditVertices() { return {}; }
std::span<const uint16_t> CMesh::GetTriangles() const { return {}; }
std::span<const int32_t> CMesh::GetSourceVertices() const { return {}; }
void CMesh::Load(unsigned) {}
void CMesh::UnLoad(unsigned) {}
void CMesh::Release() {}
const Mat4& CMeshPoint::GetTransform() const { return NoMatrix; }
int CMeshPoint::GetCountPoint() const { return 0; }
Vec3 CMeshPoint::GetPoint(int) const { return {}; }
const std::vector<Vec3>& CMeshPoint::GetListPoint() const { return NoPoints; }
const Mat4& CHitMesh::GetTransform() const { return NoMatrix; }
const AABBox3& CHitMesh::GetBox() const { return NoBox; }
std::span<const Vec3> CHitMesh::GetCorners() const { return {}; }
CMaskedPass::CMaskedPass() {}
CMaskedPass::~CMaskedPass() {}
class CContainers {};
class CDrawQueue {};
class CPictures {};
class CRenderSettings {};
CRenderSystem::CRenderSystem() {}
CRenderSystem::~CRenderSystem() {}
int32_t CRenderSystem::Init(CWindow*) { return 0; }
int32_t CRenderSystem::LoadSettings(const std::wstring&) { return KVT_FAIL; }
void CRenderSystem::UpdateView() {}
void CRenderSystem::BeginFrame() {}
void CRenderSystem::EndFrame() {}
std::vector<uint32_t> CRenderSystem::ReadScreen() const { return {}; }
void CRenderSystem::Record(std::vector<SDraw>*) {}
void CRenderSystem::SetCamera(const kvtgame::CCamera&) {}
void CRenderSystem::SetWorldMatrix(const Mat4&) {}
int32_t CRenderSystem::FindRenderSettings(const std::wstring&) const { return -1; }
void CRenderSystem::SetRenderSettings(int32_t) {}
void CRenderSystem::SetTexture(int, const CTexture&) {}
void CRenderSystem::SetTextureMatrix(int, const Mat4&) {}
void CRenderSystem::ClearTextureMatrix(int) {}
void CRenderSystem::SetDepthMode(bool, bool) {}
bool CRenderSystem::IsDepthTest() const { return false; }
void CRenderSystem::DrawMesh(const CMesh&) {}
void CRenderSystem::DrawMeshWith(const CMesh&) {}
void CRenderSystem::DrawOverlay(const CMesh&, float) {}
void CRenderSystem::DrawColor(const CMesh&, float, float, float, float) {}
void CRenderSystem::DrawShadow(const CMesh&, float, const Vec3&) {}
void CRenderSystem::DrawMask(const CMesh&) {}
void CRenderSystem::DrawTriangles(std::span<const SVertex>) {}
void CRenderSystem::DrawText(const std::wstring&, const CTexture&, std::span<const SVertex>) {}
int32_t CRenderSystem::LoadMesh(const std::wstring&, CMesh&, const std::wstring&, unsigned) { return KVT_FAIL; }
int32_t CRenderSystem::LoadMeshPoint(const std::wstring&, CMeshPoint&, const std::wstring&) { return KVT_FAIL; }
int32_t CRenderSystem::LoadHitMesh(const std::wstring&, CHitMesh&, const std::wstring&) { return KVT_FAIL; }
int32_t CRenderSystem::LoadModelTransform(Mat4&, const std::wstring&, const std::wstring&) { return KVT_FAIL; }
int32_t CRenderSystem::LoadModelBox(AABBox3&, const std::wstring&, const std::wstring&) { return KVT_FAIL; }
int CRenderSystem::GetModelCount(const std::wstring&) { return 0; }
bool CRenderSystem::HasModel(const std::wstring&, const std::wstring&) { return false; }
int32_t CRenderSystem::LoadTextureFile(const std::wstring&, CTexture&, unsigned) { return KVT_FAIL; }
}
namespace kvtgame {
void CTextPicture::SetText(const std::wstring& text, const SFontStyle& style, float) { Text = text; Style = style; }
void CTextPicture::Render(const Mat4&, uint32_t) const {}
}
