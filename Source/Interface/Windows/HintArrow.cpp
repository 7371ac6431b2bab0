/*
 * Loads a model or an animation as an arrow and swings it back and forth along a direction. Load
 * hands out an arrow only when Object is there, so the other methods use Object without a check.
 * PointAt stores the tip and direction and turns the model; each Update then works out the
 * position anew from these and Phase. PointAt therefore has to come before the first Update or
 * Render.
 */
#include "Interface/Windows/HintArrow.h"

#include "Tavo/Animation/ModelAnimation3D.h"
#include "Tavo/Animation/ModelAnimationManager.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <cmath>
#include <tinyxml.h>

using kvtmath::FullTurn;

namespace {

constexpr unsigned LoadFlags = KVT_LM_GEOMETRY | KVT_LM_TEXTURES;

std::unique_ptr<kvtgame::CBaseGeometryObject> LoadModel(const TiXmlElement* element, Str file)
{
    std::wstring name;
    auto model = std::make_unique<kvtgame::CStaticObject3D>();
    if (!kvt::Read(element, "NameModel", name) || !model->LoadModel(file, name, LoadFlags))
    {
        return nullptr;
    }
    return model;
}

std::unique_ptr<kvtgame::CBaseGeometryObject> LoadAnimation(const TiXmlElement* element)
{
    std::wstring file, name;
    kvtgame::CModelAnimationManager* animations = CGlobalModelAnimationManagerGetInstance();
    if (animations && kvt::Read(element, "FileAnim", file))
    {
        animations->Register(file);
    }
    auto animation = std::make_unique<kvtgame::CModelAnimation3D>();
    if (!kvt::Read(element, "NameAnim", name) || !animation->LoadAnimation(name, LoadFlags))
    {
        return nullptr;
    }
    return animation;
}

}

CHintArrow::CHintArrow() = default;

CHintArrow::~CHintArrow() = default;

std::unique_ptr<CHintArrow> CHintArrow::Load(const TiXmlElement* element, Str modelFile)
{
    std::unique_ptr<CHintArrow> arrow(new CHintArrow);
    const TiXmlElement* model = kvt::FirstChildElementUpper(element, "Object3D");
    arrow->Object =
        model ? LoadModel(model, modelFile) : LoadAnimation(kvt::FirstChildElementUpper(element, "Animation3D"));
    if (!arrow->Object)
    {
        return nullptr;
    }
    arrow->Object->SetRender2D(false);
    const kvtmath::AABBox3 box = arrow->Object->GetAABBox(kvtgame::ESpace::View);
    // The model is not turned yet and points down, so its extent in z is its length. Width
    // replaces this when the element gives one.
    arrow->Length = std::abs(box.max.z - box.min.z);
    kvt::Read(element, "Width", arrow->Length);

    const TiXmlElement* move = kvt::FirstChildElementUpper(element, "Move");
    kvt::Read(move, "Delta", arrow->Delta);
    kvt::Read(move, "Speed", arrow->Speed);
    return arrow;
}

void CHintArrow::PointAt(const kvtmath::Vec3& tip, const kvtmath::Vec3& direction)
{
    Tip = tip;
    Direction = direction;
    Phase = 0;
    // Down, as drawn, is direction (0, 0, -1) and gives atan2(0, 1) = 0, no turn; (1, 0, 0) gives
    // a quarter turn.
    Object->SetAngleAxisY(std::atan2(direction.x, -direction.z));
    if (auto* animation = dynamic_cast<kvtgame::CModelAnimation3D*>(Object.get()))
    {
        animation->PlayLoop();
    }
    // A step of zero moves the arrow at once, so it is not drawn at its former point before the
    // next Update.
    Update(0);
}

kvtmath::AABBox3 CHintArrow::GetAABBox() const
{
    return Object->GetAABBox(kvtgame::ESpace::View);
}

void CHintArrow::SetAlpha(float alpha)
{
    Object->SetAlpha(alpha);
}

void CHintArrow::Update(float dt)
{
    Object->Update(dt, nullptr);
    Phase = std::fmod(Phase + Speed * dt, 1.f);
    // Phase 0 gives 0.5, half of Delta behind Tip; 0.25 gives 0, at Tip itself; 0.75 gives 1, the
    // whole Delta back.
    const float drawnBack = (1 - std::sin(FullTurn * Phase)) / 2;
    Object->SetPosition3D(Tip - Direction * (Delta * drawnBack));
}

void CHintArrow::Render()
{
    Object->Render();
}

void CHintArrow::ReInit()
{
    Object->ReInit();
}
