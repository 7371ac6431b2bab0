/*
 * Plays a row of numbered models as a film. LoadAnimation looks up the name in the manager and
 * fills Models, Play or PlayLoop starts the clock, and Update moves it; GetShown then picks the
 * model for that time and places it, for both ways of drawing. Alpha, 2D mode and render settings
 * are passed on to every model, not just the one on show, so a change of model does not show in
 * them.
 */
#include "Tavo/Animation/ModelAnimation3D.h"

#include "Tavo/Animation/ModelAnimationManager.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/NumberedName.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

namespace kvtgame {

// Defined here because the header only declares CStaticObject3D, and the vector needs the whole
// type to build and destroy its elements.
CModelAnimation3D::CModelAnimation3D() = default;
CModelAnimation3D::~CModelAnimation3D() = default;

bool CModelAnimation3D::LoadAnimation(const std::wstring& name, unsigned flags)
{
    // Comes first, so a name that is not found leaves the animation empty and not with its old
    // models.
    Release();
    const CModelAnimationManager* manager = CGlobalModelAnimationManagerGetInstance();
    const SModelAnimation* animation = manager ? manager->Find(name) : nullptr;
    if (!animation)
    {
        kvtcore::LogError(L"No animation %s", name);
        return false;
    }
    for (int number = 1; number <= animation->Count; ++number)
    {
        CStaticObject3D model;
        if (!model.LoadModel(animation->FileModel, kvt::NumberedName(animation->Model, number), flags))
        {
            break; // plays what is there
        }
        // Settings made on this object before loading would otherwise miss the new models.
        model.SetAlpha(GetAlpha());
        model.SetRender2D(GetRender2D());
        Models.push_back(std::move(model));
    }
    if (Models.empty())
    {
        return false;
    }
    Speed = animation->Speed;
    FirstPlace = Models.front().GetPosition3D();
    // Cancels the -FirstPlace in GetShown, so until it is moved each model appears where the
    // container has it.
    SetPosition3D(FirstPlace);
    SaveHome();
    return true;
}

int CModelAnimation3D::Load(unsigned flags)
{
    for (CStaticObject3D& model : Models)
    {
        model.Load(flags);
    }
    return 1;
}

int CModelAnimation3D::UnLoad(unsigned flags)
{
    for (CStaticObject3D& model : Models)
    {
        // The entries stay in Models, so Load can go over them again; only Release drops them.
        model.UnLoad(flags);
    }
    return 1;
}

void CModelAnimation3D::Release()
{
    Models.clear();
    Playing = false;
    Time = 0;
}

void CModelAnimation3D::Play()
{
    Begin(false);
}

void CModelAnimation3D::PlayLoop()
{
    Begin(true);
}

void CModelAnimation3D::Begin(bool loop)
{
    Time = 0;
    Loop = loop;
    // With no models it never plays, which spares Update a length of zero.
    Playing = !Models.empty();
}

void CModelAnimation3D::Stop(int)
{
    Playing = false;
}

int CModelAnimation3D::IsState() const
{
    constexpr int plays = 0, finished = 2;
    return Playing ? plays : finished;
}

int CModelAnimation3D::Update(float dt, CMouseCursor*)
{
    if (!Playing)
    {
        return 0;
    }
    // 24 models at 12 a second last 2 seconds. The manager lets no Speed of zero or less through,
    // so the division holds.
    const float length = float(Models.size()) / Speed;
    Time += dt;
    if (Time >= length)
    {
        Playing = Loop;
        // With a length of 2, a loop at 2.3 goes on at 0.3, while a single pass stays at 2, which
        // GetShown takes as the last model.
        Time = Loop ? std::fmod(Time, length) : length;
    }
    return 0;
}

CStaticObject3D* CModelAnimation3D::GetShown()
{
    if (Models.empty())
    {
        return nullptr;
    }
    // At the end of a single pass Time * Speed equals the number of models, one past the last,
    // hence the limit.
    const size_t number = std::min(size_t(Time * Speed), Models.size() - 1);
    // Each model keeps its own place beside the first one.
    Models[number].SetWorldMatrix3D(kvtmath::TranslationMatrix4x4(-FirstPlace) * GetTempMatrix3D());
    return &Models[number];
}

int CModelAnimation3D::Render()
{
    if (CStaticObject3D* model = GetShown())
    {
        model->Render();
    }
    return 0;
}

void CModelAnimation3D::RenderAsOverlay(float k)
{
    if (CStaticObject3D* model = GetShown())
    {
        model->RenderAsOverlay(k);
    }
}

void CModelAnimation3D::SetRenderSettings(const std::wstring& name)
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    const int32_t id = render ? render->FindRenderSettings(name) : -1;
    for (CStaticObject3D& model : Models)
    {
        model.GetMesh().SetRenderSettings(id);
    }
}

void CModelAnimation3D::SetAlpha(float alpha)
{
    CBaseGeometryObject::SetAlpha(alpha);
    for (CStaticObject3D& model : Models)
    {
        model.SetAlpha(alpha);
    }
}

void CModelAnimation3D::SetRender2D(bool on)
{
    CBaseGeometryObject::SetRender2D(on);
    for (CStaticObject3D& model : Models)
    {
        model.SetRender2D(on);
    }
}

AABBox3 CModelAnimation3D::GetAABBoxPr() const
{
    AABBox3 box;
    for (const CStaticObject3D& model : Models)
    {
        AABBox3 own = model.GetAABBox(ESpace::Parent);
        // The same shift as in GetShown: with the first model at x = 100, one at 130 counts as 30.
        own.min -= FirstPlace;
        own.max -= FirstPlace;
        box = kvtmath::Join(box, own);
    }
    return box;
}

}
