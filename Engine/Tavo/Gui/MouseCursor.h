#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Gui/TextBox.h"

#include <vector>

namespace kvtgame {

// The pointer as the player sees it, and the point that everything is picked with. Scenes and windows ask for a look
// or a name box anew in every frame; the application updates it before the game and draws it last.
class CMouseCursor
{
public:
    CMouseCursor() = default;
    virtual ~CMouseCursor();
    CMouseCursor(const CMouseCursor&) = delete;
    CMouseCursor& operator=(const CMouseCursor&) = delete;

    int32_t Load(const std::wstring& file); // "Data\Cursors\Cursors.xml"

    void NextFrame(float dt);                       // look, visibility and name box back to their defaults
    Vec3 GetPosition3D() const { return Position; } // the point under the pointer in the default camera, y = 0
    void SetPosition3D(const Vec3& point);          // automatic play, tests; until the mouse moves
    bool IsWindow() const { return Inside; }        // the pointer is inside the window

    // All of these hold for this frame, and the last call wins.
    void SetCursor(const std::wstring& name, bool animate = false); // animate: a new look grows in
    void SetVisible(bool visible) { Visible = visible; }
    bool IsVisible() const { return Visible; }
    void SetHint(const Vec3& point, const std::wstring& box, const std::wstring& text, CTextBox::EAlignH alignH,
                 CTextBox::EAlignV alignV);
    void ClearHint() { Hint = nullptr; }

    virtual void Render();

protected:
    void RenderHint();

private:
    struct SLook
    {
        std::wstring Name;
        std::vector<CGUIPicture> Frames;
        float Speed = 12; // frames a second
    };

    void LoadLook(const TiXmlElement* element);
    int FindLook(const std::wstring& name) const; // None: unknown, or without a picture
    float GetGrowTime() const;                    // of the look in this frame

    std::vector<SLook> Looks;
    std::vector<CTextBox> Hints;
    // Numbers of Looks: at first, in this frame, in the frame before.
    int Default = kvt::None, Look = kvt::None, LastLook = kvt::None;
    CTextBox* Hint = nullptr; // of this frame
    Vec3 Position, MousePoint;
    float Time = 0, GrowTime = 0; // seconds: of the animations; since the look has begun to grow
    bool Animate = false;
    bool Visible = true, Inside = false, MouseInside = false;
};

}
