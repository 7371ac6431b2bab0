#include "Tavo/Gui/GUIBaseObject.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUICommands.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>

namespace kvtgame {

namespace {

void PlaySound(const std::wstring& name)
{
    CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    if (sound && !name.empty())
    {
        sound->Play(name);
    }
}

}

CGUIBaseObject::CGUIBaseObject() : Defaults(std::make_shared<SGUIDefaults>()) {}

int32_t CGUIBaseObject::Load(const TiXmlElement* element, unsigned flags)
{
    if (!Form)
    {
        const auto defaults = std::make_shared<SGUIDefaults>();
        defaults->ReadAround(element);
        Defaults = defaults;
    }
    std::wstring name;
    kvt::Read(element, "Name", name);
    SetName(name);
    Picture.Load(element, *Defaults, flags);

    Vec3 place = Picture.GetPlace();
    kvt::Read(element, "PosX", place.x);
    kvt::Read(element, "PosY", place.y);
    kvt::Read(element, "PosZ", place.z);
    SetPosition3D(place);
    LoadTrigger(element, flags);

    bool visible = true;
    float alpha = 1;
    kvt::Read(element, "Visible", visible);
    kvt::Read(element, "Alpha", alpha);
    kvt::Read(element, "Enable", Enabled);
    SetVisible(visible);
    SetAlpha(alpha);
    SetRender2D(true);

    kvt::Read(element, "Command", Command);
    kvt::Read(element, "CommandDisable", CommandDisable);
    kvt::Read(element, "CommandOver", CommandOver);
    kvt::Read(element, "SoundClick", SoundClick);
    kvt::Read(element, "SoundOver", SoundOver);
    SaveHome();
    return 0;
}

// The hit mesh lies in the drawing, so it keeps its distance from the picture when the widget stands elsewhere.
void CGUIBaseObject::LoadTrigger(const TiXmlElement* element, unsigned flags)
{
    std::wstring name;
    if (!kvt::Read(element, "Trigger", name) || name.empty())
    {
        return;
    }
    Trigger.emplace();
    if (!Trigger->LoadModel(Defaults->TriggerModel, name, flags))
    {
        Trigger.reset();
        return;
    }
    Trigger->SetPosition3D(Trigger->GetPosition3D() - (Picture.IsEmpty() ? GetPosition3D() : Picture.GetPlace()));
    UpdateTempMatrix();
}

void CGUIBaseObject::ClearState()
{
    Input.Clear();
}

bool CGUIBaseObject::TestPickCursor(const CMouseCursor* cursor) const
{
    return cursor && GetVisible() && cursor->IsWindow() && HitTest(cursor->GetPosition3D());
}

bool CGUIBaseObject::HitTest(const Vec3& point) const
{
    if (Trigger)
    {
        return Trigger->PickOrthoPointY(point);
    }
    const AABBox3 box = GetAABBox(ESpace::View);
    return point.x >= box.min.x && point.x < box.max.x && point.z >= box.min.z && point.z < box.max.z;
}

Rect2 CGUIBaseObject::GetRectRender() const
{
    const AABBox3 box = GetAABBox(ESpace::View);
    return {box.min.x, box.max.z, box.max.x, box.min.z, box.max.x - box.min.x, box.max.z - box.min.z};
}

bool CGUIBaseObject::SetTexture(const std::wstring& file)
{
    return Picture.SetTexture(file);
}

CGUIBaseObject* CGUIBaseObject::GetChild(const std::wstring& name) const
{
    return Form ? Form->FindWidget(name) : nullptr;
}

int CGUIBaseObject::Update(float dt, CMouseCursor* cursor)
{
    if (!GetVisible())
    {
        if (cursor)
        {
            Input.KeepPress();
        }
        return 0;
    }
    CGUICommands::Visit([&] {
        if (Input.BeginTime())
        {
            Advance(dt);
        }
        if (cursor && Input.BeginInput())
        {
            Input.Take(TestPickCursor(cursor));
            AnswerMouse();
            TakeInput(*cursor);
        }
    });
    return 0;
}

void CGUIBaseObject::AnswerMouse()
{
    const bool clicked = GetEvent() & EventClick;
    if (GetActive())
    {
        RunCommand(CommandOver);
    }
    if (!Enabled)
    {
        RunCommand(clicked ? CommandDisable : L"");
        Input.KeepOnly(EventHover);
        return;
    }
    if (Input.HasArrived())
    {
        PlaySound(SoundOver);
    }
    if (clicked)
    {
        PlaySound(SoundClick);
        RunCommand(Command);
    }
}

void CGUIBaseObject::RunCommand(const std::wstring& name, int argument)
{
    CGUICommands::Add(name, Sender ? Sender : this, argument);
}

int CGUIBaseObject::Render()
{
    if (GetVisible())
    {
        Draw();
    }
    return 0;
}

void CGUIBaseObject::Advance(float) {}

void CGUIBaseObject::TakeInput(const CMouseCursor&) {}

void CGUIBaseObject::Draw()
{
    Picture.Draw(GetTempMatrix3D(), GetAlpha());
}

int CGUIBaseObject::Load(unsigned flags)
{
    Picture.LoadDevice(flags);
    for (CGUIPicture& part : Parts)
    {
        part.LoadDevice(flags);
    }
    return 1;
}

int CGUIBaseObject::UnLoad(unsigned flags)
{
    Picture.UnLoad(flags);
    for (CGUIPicture& part : Parts)
    {
        part.UnLoad(flags);
    }
    return 1;
}

void CGUIBaseObject::Release()
{
    Picture = {};
    std::ranges::fill(Parts, CGUIPicture());
}

void CGUIBaseObject::SetRender2D(bool on)
{
    CBaseGeometryObject::SetRender2D(on);
    Picture.SetRender2D(on);
    for (CGUIPicture& part : Parts)
    {
        part.SetRender2D(on);
    }
}

void CGUIBaseObject::UpdateTempMatrix()
{
    CBaseGeometryObject::UpdateTempMatrix();
    Picture.SetWorldMatrix(GetTempMatrix3D());
    if (Trigger)
    {
        Trigger->SetWorldMatrix3D(GetTempMatrix3D());
    }
}

AABBox3 CGUIBaseObject::GetAABBoxPr() const
{
    return Picture.GetBox();
}

std::unique_ptr<CGUIBaseObject> CGUIBaseObject::Copy() const
{
    return std::make_unique<CGUIBaseObject>(*this);
}

std::unique_ptr<CGUIBaseObject> KVTFactory::CopyFree(const CGUIBaseObject& widget)
{
    std::unique_ptr<CGUIBaseObject> copy = widget.Copy();
    copy->Form = nullptr;
    copy->Sender = nullptr;
    copy->Input = {};
    copy->SetVisible(true);
    copy->SetAlpha(1); // its form may have faded out
    copy->SetWorldMatrix3D({});
    return copy;
}

}
