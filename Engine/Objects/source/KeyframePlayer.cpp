#include "Objects/source/KeyframePlayer.h"

#include "Helpers/source/PathTools.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <tinyxml.h>

CKeyframePlayer::CKeyframePlayer() = default;
CKeyframePlayer::~CKeyframePlayer() = default;

int32_t CKeyframePlayer::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    std::wstring file, name;
    kvt::Read(properties, "FileModel", file);
    if (kvt::Read(properties, "NameModel", name))
    {
        LoadModel(file.empty() ? modelFile : file, name, flags);
    }
    if (const TiXmlElement* anim = kvt::FirstChildElementUpper(properties, "Anim"))
    {
        std::wstring animation, node;
        float speed = GetSpeed();
        kvt::Read(anim, "FileAnim", animation);
        kvt::Read(anim, "NameAnim", node);
        kvt::Read(anim, "Speed", speed);
        SetSpeed(speed);
        ReadSwitch(anim, "Rotate", Rotate);
        ReadSwitch(anim, "AlwaysVisible", AlwaysVisible);
        kvt::Read(anim, "OverlayAlpha", OverlayAlpha);
        ReadSwitch(anim, "OverlayWithNormal", OverlayWithNormal);
        if (!LoadAnimation(animation, node))
        {
            return KVT_FAIL;
        }
    }
    SaveHome();
    return 0;
}

bool CKeyframePlayer::LoadModel(const std::wstring& file, const std::wstring& name, unsigned flags)
{
    Model = std::make_unique<kvtgame::CStaticObject3D>();
    if (!Model->LoadModel(file, name, flags))
    {
        Model.reset();
    }
    UpdateTempMatrix();
    return Model != nullptr;
}

std::wstring CKeyframePlayer::GetBakedFile(const std::wstring& file, const std::wstring& node,
                                           const std::wstring& extension)
{
    const SPathParts path = SplitPath(file);
    return kvt::EqualNoCase(path.Extension, extension) ? file : path.Folder + path.Name + L"." + node + extension;
}

void CKeyframePlayer::Start(int state)
{
    Clock.Start(state);
    Update(0, nullptr);
}

void CKeyframePlayer::SetToEnd()
{
    Clock.ToEnd();
    ApplyFrame();
}

void CKeyframePlayer::PlayMode(int mode)
{
    switch (mode)
    {
    case ModePlay:
        return Play();
    case ModeLoop:
        return PlayLoop();
    case ModeHold:
        return PlayAndHold();
    case ModeEnd:
        return SetToEnd();
    case ModeLastPass:
        Clock.State = KeyframeClock::OnceAndHold;
        return;
    case ModeBack:
        return PlayBack();
    }
}

int CKeyframePlayer::Update(float dt, kvtgame::CMouseCursor*)
{
    if (Clock.Step(dt))
    {
        ApplyFrame();
    }
    return 0;
}

void CKeyframePlayer::UpdateTempMatrix()
{
    CBaseGeometryObject::UpdateTempMatrix();
    if (Model)
    {
        Model->SetWorldMatrix3D(GetTempMatrix3D());
    }
}

void CKeyframePlayer::LoadTransformForMesh()
{
    CBaseGeometryObject::LoadTransformForMesh();
    if (Clock.State != KeyframeClock::Idle)
    {
        ApplyFrame(); // what is held or plays goes on from where it was
    }
}
