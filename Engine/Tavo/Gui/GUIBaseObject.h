#pragma once

#include "Tavo/Gui/GUIDefaults.h"
#include "Tavo/Gui/GUIInputState.h"
#include "Tavo/Gui/GUIPicture.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace kvtgame {

class CGUIForm;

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
    virtual int32_t Load(const TiXmlElement* element, unsigned flags); // also without a form

    int GetEvent() const { return Input.GetEvents(); } // bits of this frame
    virtual void ClearState();                         // forgets hover, press and bits
    bool GetActive() const { return (GetEvent() & EventHover) != 0; }
    void SetActiv(bool active) { Input.SetHover(active); }
    bool TestPickCursor(const CMouseCursor* cursor) const; // changes nothing; false when invisible or null
    void SetEnable(bool enable) { Enabled = enable; }      // disabled: own look, no click
    bool GetEnable() const { return Enabled; }

    Rect2 GetRectRender() const;                               // as drawn, in units; y1 is the upper edge
    CStaticObject3D* GetModel() { return Picture.GetModel(); } // its picture; null for labels
    virtual bool SetTexture(const std::wstring& file);         // another picture in the same size

    CGUIBaseObject* GetChild(const std::wstring& name) const; // exact name, whole form; null when absent
    template <class T> T* GetChild(const std::wstring& name) const { return dynamic_cast<T*>(GetChild(name)); }
    const std::wstring& GetDefaultKeyText() const { return Defaults->KeyText; }
    const std::wstring& GetDefaultFileModel() const { return Defaults->FileModel; }
    const std::wstring& GetDefaultTriggerModel() const { return Defaults->TriggerModel; }

    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    void SetRender2D(bool on) override;
    void UpdateTempMatrix() override;
    AABBox3 GetAABBoxPr() const override;

protected:
    virtual void Advance(float dt);                              // once a frame, while visible
    virtual void TakeInput(const CMouseCursor& cursor);          // once a frame, after the bits are known
    virtual void Draw();                                         // while visible
    virtual bool HitTest(const Vec3& point) const;               // the hit mesh, else the rectangle
    void RunCommand(const std::wstring& name, int argument = 0); // when the update has visited all widgets
    const SGUIDefaults& GetDefaults() const { return *Defaults; }

    CGUIPicture Picture;
    std::vector<CGUIPicture> Parts; // further pictures that belong to it: states of a button, the knob of a slider
    std::wstring Command;           // on a click

private:
    friend class CGUIForm;
    friend class CGUIGroup;
    friend struct KVTFactory;
    friend class CGUIPropertyViewerVoid;
    virtual std::unique_ptr<CGUIBaseObject> Copy() const; // of the same class

    void LoadTrigger(const TiXmlElement* element, unsigned flags);
    void AnswerMouse();

    const CGUIForm* Form = nullptr; // null: a free widget
    std::shared_ptr<const SGUIDefaults> Defaults;
    std::optional<CTriangleObject3D> Trigger;
    CGUIInputState Input;
    CGUIBaseObject* Sender = nullptr; // of its commands; null: itself
    std::wstring CommandDisable, CommandOver;
    std::wstring SoundClick, SoundOver;
    bool Enabled = true;
};

}
