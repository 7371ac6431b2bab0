#include "Objects/source/AnimObject3D.h"

#include "Objects/source/EffectTools.h"
#include "Tavo/Animation/ModelAnimation3D.h"
#include "Tavo/Animation/ModelAnimationManager.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/RenderSystem.h"

#include <functional>

int32_t CAnimObject3D::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    std::wstring model, file = modelFile, animations, name;
    kvt::Read(properties, "NameModel", model);
    if (file.empty())
    {
        kvt::Read(properties, "FileName", file);
    }
    ReadSwitch(properties, "Blend", Blend);
    ReadSwitch(properties, "Infinity", Endless);

    kvtgame::CModelAnimationManager* manager = CGlobalModelAnimationManagerGetInstance();
    if (model.empty() || !kvt::Read(properties, "NameAnimXml", animations) || !manager ||
        manager->Register(L"Data/Animation/" + animations) < 0)
    {
        return KVT_FAIL;
    }
    if (!kvt::Read(properties, "NameAnim", name))
    {
        return 0;
    }
    auto animation = std::make_unique<kvtgame::CModelAnimation3D>();
    if (!animation->LoadAnimation(name, flags))
    {
        kvtcore::LogError(L"Load object anim 3d name = %s", model);
        return KVT_FAIL;
    }

    // The pivot of its first frame comes to lie on that of the named model.
    kvtmath::Mat4 placement = animation->GetLocationMatrix3D();
    CGlobalRenderSystemGetInstance2()->LoadModelTransform(placement, file, model);
    animation->SetPosition3D({});
    animation->SaveHome();
    Animation = AddPart(std::move(animation));
    SetLocationMatrix3D(placement);
    SetRender2D(true);
    Start();
    SaveHome();
    return 0;
}

void CAnimObject3D::Release()
{
    Animation = nullptr;
    Endless = true;
    Blend = false;
    CEffectObject::Release();
}

int CAnimObject3D::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    return Animation ? Animation->Update(dt, cursor) : 0;
}

int CAnimObject3D::Render()
{
    return Animation ? Animation->Render() : 0;
}

void CAnimObject3D::RenderAsOverlay(float k)
{
    if (Animation)
    {
        Animation->RenderAsOverlay(k);
    }
}

void CAnimObject3D::SetRenderSettings(const std::wstring& name)
{
    if (Animation)
    {
        Animation->SetRenderSettings(name);
    }
}

void CAnimObject3D::Start()
{
    Endless ? PlayLoop() : Blend ? PlayBlend() : Play();
}

void CAnimObject3D::Play()
{
    if (Animation)
    {
        Animation->Play();
    }
}

void CAnimObject3D::PlayLoop()
{
    if (Animation)
    {
        Animation->PlayLoop();
    }
}

void CAnimObject3D::PlayBlend()
{
    SetRender2D(false);
    Play();
}

void CAnimObject3D::PlayMode(int mode)
{
    using Self = CAnimObject3D;
    static constexpr void (Self::*Plays[])() = {&Self::Start, &Self::Play, &Self::PlayLoop, &Self::PlayBlend,
                                                &Self::PlayBlendLoop};
    if (size_t(mode) < std::size(Plays))
    {
        std::invoke(Plays[mode], this);
    }
}

void CAnimObject3D::Stop(int mode)
{
    if (Animation && (mode == 1 || (mode == 0 && !Endless)))
    {
        Animation->Stop(0);
    }
}

int CAnimObject3D::IsState() const
{
    return Animation ? Animation->IsState() : 2;
}
