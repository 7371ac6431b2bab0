#include "Tavo/Particles/ParticleSystem.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/TriangleObject3D.h"
#include "Tavo/Particles/Emiter.h"

#include <algorithm>

namespace kvtgame {

struct CParticleSystem::SArea
{
    int Id = 0;
    CTriangleObject3D Mesh;
    std::vector<ParticleEngine::CEmiter> Emiters;
    bool Deleted = false; // goes as soon as its last particle has ended
};

namespace {

// Scenes name their container of models; the hit meshes lie beside it.
std::wstring GetMeshFile(const std::wstring& modelFile)
{
    return modelFile.substr(0, modelFile.rfind(L'.')) + L".KVTT";
}

}

CParticleSystem::CParticleSystem() = default;
CParticleSystem::~CParticleSystem() = default;

int32_t CParticleSystem::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    std::wstring path, triangle;
    kvt::Read(properties, "Path", path);
    kvt::Read(properties, "NameTriangle", triangle);

    CTriangleObject3D mesh;
    const int id = mesh.LoadModel(GetMeshFile(modelFile), triangle, flags) ? AddEmiter(path, mesh) : -1;
    if (id < 0)
    {
        return KVT_FAIL;
    }
    SetEmiterState(id, true);
    SaveHome();
    return 0;
}

void CParticleSystem::Release()
{
    Clear();
}

int CParticleSystem::AddEmiter(const std::wstring& effect, const CTriangleObject3D& area)
{
    ParticleEngine::SEffectFile file;
    if (!ParticleEngine::LoadEffectFile(file, effect, 0))
    {
        return -1;
    }
    SArea& added = *Areas.emplace_back(std::make_unique<SArea>());
    added.Id = NextId++;
    added.Mesh = area;
    added.Mesh.CreateRegion();
    added.Emiters = {file.Emiters.begin(), file.Emiters.end()};
    return added.Id;
}

void CParticleSystem::DelEmiter(int id)
{
    SetEmiterState(id, false);
    if (SArea* area = FindArea(id))
    {
        area->Deleted = true;
    }
}

void CParticleSystem::SetEmiterState(int id, bool on)
{
    SArea* area = FindArea(id);
    if (!area)
    {
        return;
    }
    for (ParticleEngine::CEmiter& emiter : area->Emiters)
    {
        if (!on)
        {
            emiter.Stop();
        }
        else if (!emiter.IsBearing())
        {
            emiter.Start();
        }
    }
}

CParticleSystem::SArea* CParticleSystem::FindArea(int id)
{
    const auto* found = kvt::FindIf(Areas, [id](const auto& area) { return area->Id == id; });
    return found ? found->get() : nullptr;
}

void CParticleSystem::Clear()
{
    Areas.clear();
}

int CParticleSystem::Update(float dt, CMouseCursor*)
{
    for (const auto& area : Areas)
    {
        for (ParticleEngine::CEmiter& emiter : area->Emiters)
        {
            emiter.Update(dt, {}, &area->Mesh);
        }
    }
    std::erase_if(Areas, [](const auto& area) {
        return area->Deleted &&
               std::ranges::none_of(area->Emiters, [](const auto& emiter) { return emiter.GetCount() > 0; });
    });
    return 0;
}

int CParticleSystem::Render()
{
    for (const auto& area : Areas)
    {
        for (const ParticleEngine::CEmiter& emiter : area->Emiters)
        {
            emiter.Render(GetTempMatrix3D(), GetAlpha());
        }
    }
    return 0;
}

}
