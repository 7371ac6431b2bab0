#pragma once

#include "Tavo/Gui/GUIInputState.h"
#include "Tavo/Gui/GUIPicture.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <memory>
#include <optional>
#include <string>

namespace kvtgame {

class CGUIForm;

// What the widgets of one form share when their own elements say nothing else.
struct SGUIDefaults
{
    std::wstring FileModel, TriggerModel; // containers of models and of hit meshes
    std::wstring KeyText;                 // text section
    std::wstring Font = L"text";

    void Read(const TiXmlElement* element); // attributes DefaultFileModel, DefaultTriggerModel, DefaultKeyText ...
};

// Base of everything that stands in a form. A window updates and draws its widgets through the form or one by one
// and asks them what the mouse has done; a widget that names a command in its description also runs it by itself.
// Input is taken once in a frame, and hover and event bits live for that frame only.
class CGUIBaseObject : public CBaseGeometryObject
{
public:
    enum : int
    {
        EventHover = CGUIInputState::Hover,
        EventDown = CGUIInputState::Down,
        EventHeld = CGUIInputState::Held,
        EventClick = CGUIInputState::Click
    };

    CGUIBaseObject();

    using CBaseGeometryObject::Load;
    virtual int32_t Load(const TiXmlElement* element, unsigned flags);                // also without a form
    void SetForm(const CGUIForm* form, std::shared_ptr<const SGUIDefaults> defaults); // before Load

    int GetEvent() const; // bits of this frame
    virtual void ClearState();
    bool GetActive() const;
    void SetActiv(bool active);
    bool TestPickCursor(const CMouseCursor* cursor) const; // changes nothing
    void SetEnable(bool enable);
    bool GetEnable() const { return Enabled; }
    Rect2 GetRectRender() const;                                     // as drawn, in units; y1 is the upper edge
    CStaticObject3D* GetModel() const { return Picture.GetModel(); } // its picture; null for labels
    virtual bool SetTexture(const std::wstring& file);               // another picture in the same size
    void SetCommandSender(CGUIBaseObject* sender); // whom the commands get; at first the widget itself

    CGUIBaseObject* GetChild(const std::wstring& name) const; // exact name, whole form; null when absent
    template <class T> T* GetChild(const std::wstring& name) const { return dynamic_cast<T*>(GetChild(name)); }

    const std::wstring& GetDefaultKeyText() const { return Defaults->KeyText; }
    const std::wstring& GetDefaultFileModel() const { return Defaults->FileModel; }
    const std::wstring& GetDefaultTriggerModel() const { return Defaults->TriggerModel; }

    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    void UpdateTempMatrix() override;
    AABBox3 GetAABBoxPr() const override;

protected:
    virtual void Advance(float dt);                                 // once a frame, while visible
    virtual void TakeInput(const CMouseCursor& cursor);             // once a frame, after the event bits are known
    virtual void Draw();                                            // only called while visible
    virtual bool HitTest(const Vec3& point) const;                  // the hit mesh, else the rectangle
    void RunCommand(const std::wstring& command, int argument = 0); // when the update has visited all widgets
    const SGUIDefaults& GetDefaults() const { return *Defaults; }

    mutable CGUIPicture Picture;
    std::wstring Command;

private:
    friend struct KVTFactory;
    virtual std::unique_ptr<CGUIBaseObject> Copy() const; // of the same class
    void LeaveForm();

    const CGUIForm* Form = nullptr;
    std::shared_ptr<const SGUIDefaults> Defaults;
    std::optional<CTriangleObject3D> Trigger;
    CGUIInputState Input;
    CGUIBaseObject* Sender = nullptr; // null: itself
    std::wstring CommandDisable, CommandOver;
    std::wstring SoundClick, SoundOver;
    bool Enabled = true;
    bool WasHovered = false;
};

}
