/*
 * Runs all emitters of one effect file as a single scene object. LoadEffect builds them from the
 * settings and may start them at once; Update feeds them the object's location matrix, and Render
 * draws them with the world matrix and the object's alpha. The location is already in the
 * particles from birth, so Render does not apply it again. Moving the object thus leaves living
 * particles behind unless SetPosition3DWithParticles is used.
 */
#include "Tavo/Particles/ParticleEffect.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Particles/Emiter.h"

#include <algorithm>

namespace ParticleEngine {

CParticleEffect::CParticleEffect() = default;
CParticleEffect::~CParticleEffect() = default;

bool CParticleEffect::LoadEffect(const std::wstring& path, unsigned flags)
{
    // The old emitters go before the file is read, so a failed load leaves an effect that draws
    // nothing.
    Release();
    SEffectFile file;
    if (!LoadEffectFile(file, path, flags))
    {
        return false;
    }
    Emiters = std::vector<CEmiter>(file.Emiters.begin(), file.Emiters.end());
    if (file.Start)
    {
        Start(true);
    }
    SaveHome();
    return true;
}

int32_t CParticleEffect::Load(const TiXmlElement* properties, const std::wstring&, unsigned flags)
{
    std::wstring path;
    kvt::Read(properties, "Path", path);
    return LoadEffect(path, flags) ? 0 : KVT_FAIL;
}

int CParticleEffect::Load(unsigned flags)
{
    for (CEmiter& emiter : Emiters)
    {
        emiter.GetTexture().Load(flags);
    }
    return 1;
}

int CParticleEffect::UnLoad(unsigned flags)
{
    for (CEmiter& emiter : Emiters)
    {
        emiter.GetTexture().UnLoad(flags);
    }
    return 1;
}

void CParticleEffect::Release()
{
    Emiters.clear();
}

int CParticleEffect::Update(float dt, kvtgame::CMouseCursor*)
{
    const kvtmath::Mat4 placement = GetLocationMatrix3D();
    for (CEmiter& emiter : Emiters)
    {
        emiter.Update(dt, placement);
    }
    return 0;
}

int CParticleEffect::Render()
{
    for (const CEmiter& emiter : Emiters)
    {
        emiter.Render(GetWorldMatrix3D(), GetAlpha());
    }
    return 0;
}

void CParticleEffect::Start(bool restart, float ahead)
{
    // One emitter still giving birth counts as running: without restart the call then does
    // nothing, not even the run ahead.
    const bool runs = std::ranges::any_of(Emiters, [](const CEmiter& e) { return e.IsBearing(); });
    if (runs && !restart)
    {
        return;
    }
    for (CEmiter& emiter : Emiters)
    {
        if (restart)
        {
            emiter.Clear();
        }
        emiter.Start();
    }
    // One long step is enough, since births are spread over it: two seconds ahead leave particles
    // of different ages, and those past their life are already gone.
    Update(ahead, nullptr);
}

void CParticleEffect::Stop(int mode)
{
    constexpr int letLivingEnd = 3;
    for (CEmiter& emiter : Emiters)
    {
        emiter.Stop();
    }
    // Mode 3 lets the living particles fly on; any other value removes them at once, and
    // IsEffectWorkEnd is true right after.
    if (mode != letLivingEnd)
    {
        Clear();
    }
}

void CParticleEffect::Clear()
{
    for (CEmiter& emiter : Emiters)
    {
        emiter.Clear();
    }
}

bool CParticleEffect::IsEffectWorkEnd() const
{
    return std::ranges::none_of(Emiters, [](const CEmiter& e) { return e.IsBearing() || e.GetCount(); });
}

int CParticleEffect::GetCountParticle() const
{
    int count = 0;
    for (const CEmiter& emiter : Emiters)
    {
        count += emiter.GetCount();
    }
    return count;
}

void CParticleEffect::SetPosition3DWithParticles(const kvtmath::Vec3& p)
{
    // The difference has to be taken before SetPosition3D, or it would be zero.
    const kvtmath::Vec3 d = p - GetPosition3D();
    for (CEmiter& emiter : Emiters)
    {
        emiter.MoveParticles(d);
    }
    SetPosition3D(p);
}

kvtmath::AABBox3 CParticleEffect::GetAABBoxPr() const
{
    kvtmath::AABBox3 box;
    // Covers the areas of birth only; particles that have flown out are not counted.
    for (const CEmiter& emiter : Emiters)
    {
        box = kvtmath::Join(box, emiter.GetArea());
    }
    return box;
}

}
