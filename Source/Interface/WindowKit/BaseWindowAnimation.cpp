/*
 * Gives a window a dimmed background and decorations that swing or turn. LoadProperty builds the
 * form, then the dimmer, then ties the decorations from a common file to the form's widgets by
 * name. SetDecorPhase sets what drives them, and Update moves them after the form itself, though
 * not while the window is invisible. StepTween is the variant for opening and closing, with no
 * cursor.
 */
#include "Interface/WindowKit/BaseWindowAnimation.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float DimmerAlpha = 0.7f;
constexpr float FeatherStep = 0.05f; // seconds
constexpr float GearSlowing = 0.35f; // of the full spin, a second

}

CBaseWindowAnimation::CBaseWindowAnimation() = default;

CBaseWindowAnimation::~CBaseWindowAnimation() = default;

int32_t CBaseWindowAnimation::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    // Comes first, since LoadDecorations looks for the child widgets that this creates.
    const int32_t result = kvtgame::CGUIForm::LoadProperty(form, flags);
    auto dimmer = std::make_unique<kvtgame::CStaticObject3D>();
    // If the model fails to load, the window works without a new dimmer; all uses of Dimmer check
    // for null.
    if (dimmer->LoadModel(L"I_Game_panel.KVTM", L"S_ScreenAlpha", KVT_LM_TEXTURES))
    {
        dimmer->SetAlpha(DimmerAlpha);
        Dimmer = std::move(dimmer);
    }
    LoadDecorations();
    return result;
}

// One file describes the decorations of all windows; each takes those whose widget it has.
void CBaseWindowAnimation::LoadDecorations()
{
    TiXmlDocument document;
    if (!kvt::LoadXml(document, L"Data/Interface/BaseWindowAnimation.xml"))
    {
        return;
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "BaseWindowAnimation");
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Element"))
    {
        std::wstring type, name;
        kvt::Read(element, "Type", type);
        kvt::Read(element, "Name", name);
        kvtgame::CGUIBaseObject* child = GetChild(name);
        if (type == L"Feather")
        {
            SWindowFeather feather{.Child = child};
            kvt::Read(element, "Direction", feather.Direction);
            kvt::Read(element, "ZeroPower", feather.ZeroPower);
            kvt::Read(element, "KoefZatuhanie", feather.KoefZatuhanie);
            kvt::Read(element, "KoefKolebanie", feather.KoefKolebanie);
            feather.KoefZatuhanie += kvt::RandomUnit() * 0.23f; // the feathers of one window swing out of step
            feather.KoefKolebanie += kvt::RandomUnit() * 0.55f;
            // The update steps use Child without a check, so only feathers whose widget exists are
            // kept.
            if (child)
            {
                Feathers.push_back(feather);
            }
        }
        else if (type == L"Gear" && child)
        {
            SWindowGear gear{.Child = child};
            kvt::Read(element, "Direction", gear.Direction);
            kvt::Read(element, "Speed", gear.Speed);
            Gears.push_back(gear);
        }
    }
}

void CBaseWindowAnimation::Release()
{
    // Both lists point at widgets of the form, so they are emptied before the form is released.
    Feathers.clear();
    Gears.clear();
    Dimmer.reset();
    kvtgame::CGUIForm::Release();
}

int CBaseWindowAnimation::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    // Without a cursor the widgets are not updated, but the decorations go on moving.
    const int result = cursor ? kvtgame::CGUIForm::Update(dt, cursor) : 0;
    UpdateFeathers(dt);
    UpdateGears(dt);
    return result;
}

int CBaseWindowAnimation::Render()
{
    if (GetVisible())
    {
        if (Dimmer)
        {
            Dimmer->Render();
        }
        kvtgame::CGUIForm::Render();
    }
    return 0;
}

void CBaseWindowAnimation::SetAlpha(float alpha)
{
    SetAlphaWithDimmer(alpha, alpha);
}

void CBaseWindowAnimation::SetAlphaWithDimmer(float window, float dimmer)
{
    if (Dimmer)
    {
        // The dimmer's alpha is a share of its full strength: 0.5 gives 0.35.
        Dimmer->SetAlpha(DimmerAlpha * dimmer);
    }
    kvtgame::CGUIForm::SetAlpha(window);
}

void CBaseWindowAnimation::AnimateOpenClose(float) {}

int CBaseWindowAnimation::StepTween(float dt)
{
    AnimateOpenClose(dt);
    // The qualified call runs this class's own Update even if a derived window has another.
    CBaseWindowAnimation::Update(dt, nullptr);
    return 0;
}

// ---- Decorations

void CBaseWindowAnimation::SetDecorPhase(EDecorPhase phase)
{
    // Feathers are pushed only while the window opens; in any other phase they swing back to zero.
    // DecorOpened leaves GearSpin alone, so the gears run down by themselves, whereas the
    // remaining phases stop them at once.
    DecorDrive = phase == DecorOpens;
    if (phase != DecorOpened)
    {
        GearSpin = phase == DecorOpens ? 1 : 0;
    }
}

void CBaseWindowAnimation::SWindowFeather::Step(bool driven)
{
    // The order matters: each value is advanced with what the step before left, so a push from
    // rest reaches the velocity one step later and the angle two steps later. A driven feather
    // settles at ZeroPower / KoefKolebanie if the limits allow it, for example 10 / 2 = 5.
    Angle = std::clamp(Angle + Velocity * FeatherStep, MinAngle, MaxAngle);
    Velocity += Acceleration * FeatherStep;
    Acceleration = (driven ? ZeroPower : 0) - Velocity * KoefZatuhanie - Angle * KoefKolebanie;
}

// Steps have a fixed length, and even the shortest frame takes a whole one: the springs are tuned to that.
void CBaseWindowAnimation::UpdateFeathers(float dt)
{
    for (SWindowFeather& feather : Feathers)
    {
        // A frame of 0.12 seconds takes three steps, with 0.12, 0.07 and 0.02 left; one of 0.016
        // takes one.
        for (float rest = dt; rest > 0; rest -= FeatherStep)
        {
            feather.Step(DecorDrive);
        }
        feather.Child->SetRender2D(false);
        feather.Child->SetAngleAxisY(float(feather.Direction) * feather.Angle);
    }
}

void CBaseWindowAnimation::UpdateGears(float dt)
{
    if (GearSpin <= 0)
    {
        return;
    }
    // From full spin the gears need about 2.9 seconds to stop, and max keeps them from turning
    // backwards.
    GearSpin = std::max(0.f, GearSpin - GearSlowing * dt);
    for (const SWindowGear& gear : Gears)
    {
        gear.Child->SetRender2D(false);
        gear.Child->RotateAxisY(gear.Speed * GearSpin * float(gear.Direction) * dt);
    }
}
