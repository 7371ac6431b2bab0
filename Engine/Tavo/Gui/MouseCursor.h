#pragma once

#include "Tavo/Gui/TextBox.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <vector>

namespace kvtgame {

// The pointer as the player sees it, and the point that everything is picked with. Scenes and windows ask for a look
// or a name box anew in every frame; the application updates it before the game and draws it last.
class CMouseCursor
{
public:
    CMouseCursor();
    virtual ~CMouseCursor();
    CMouseCursor(const CMouseCursor&) = delete;
    CMouseCursor& operator=(const CMouseCursor&) = delete;

    int32_t Load(const std::wstring& file); // "Data\Cursors\Cursors.xml"

    virtual void NextFrame(float dt);               // look, visibility and name box back to their defaults
    Vec3 GetPosition3D() const { return Position; } // the point under the pointer in the default camera, y = 0
    void SetPosition3D(const Vec3& point);          // automatic play, tests; until the mouse moves
    bool IsWindow() const;                          // the pointer is inside the window

    // All of these hold for this frame, and the last call wins.
    virtual void SetCursor(const std::wstring& name, bool animate = false); // animate: a new look grows in
    virtual void SetVisible(bool visible);
    void SetHint(const Vec3& point, const std::wstring& box, const std::wstring& text, int alignH, int alignV);
    void ClearHint();

    virtual void Render();

protected:
    void RenderHint();

private:
    struct SLook
    {
        std::wstring Name;
        std::vector<CStaticObject3D> Frames;
        float Speed; // frames a second
    };
    struct SHint
    {
        std::wstring Name;
        std::unique_ptr<CTextBox> Box;
    };

    const SLook* FindLook(const std::wstring& name) const;

    std::vector<SLook> Looks;
    std::vector<SHint> Hints;
    const SLook* Default = nullptr;
    const SLook* Look = nullptr;     // of this frame
    const SLook* LastLook = nullptr; // of the frame before
    CTextBox* Hint = nullptr;
    Vec3 Position, MousePosition;
    float AnimationTime = 0, GrowTime = 0;
    bool Visible = true;
};

}
