#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/WindowKit/FormCommands.h"
#include "Interface/WindowKit/WindowTween.h"

// The ways on which menus come and go.
namespace MenuWay {
inline constexpr WindowTween InPlace{};
inline constexpr WindowTween FromAbove{.from = {4, 0, 584}, .to = {-512, 0, 4}};
inline constexpr WindowTween OverPause{.from = {4, 0, 584}, .to = {-512, 0, 4}, .endScale = 0.5f};
inline constexpr WindowTween FromRight{.from = {124, 0, -36}, .to = {-362, 0, -64}};
inline constexpr WindowTween FromCorner{.from = {-412, 0, -216}, .to = {-512, 0, 4}, .endScale = 0.5f};
}

// A menu that flies in, takes clicks and Esc only while it stands still, and flies out again. A class names its kind
// and its way, binds the commands of its form in its constructor, and adds an Open of its own that ends with Show.
class CMenuWindow : public CBaseWindowAnimation
{
public:
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override; // 0 while hidden or moving
    void AnimateOpenClose(float dt) override;
    virtual void Close();
    bool IsMoving() const { return Tween.Running(); }

protected:
    enum class EKind
    {
        Popup, // lies over any screen and is open while it is visible: hidden when loaded and when it has closed
        Screen // is a screen state of its own and stays visible; when it has closed it asks for g_WindowExitState
    };

    CMenuWindow(EKind kind, const WindowTween& way);

    void Show();                  // starts the opening, also anew
    void CloseToState(int state); // a word of GameState

    virtual int UpdateShown(float dt, Cursor cursor); // a frame while it stands still: its widgets, then Esc
    virtual void OnEscape() {}
    virtual void OnClosed(); // at the end of its way out: what its kind says

    WindowTween Tween;
    CFormCommands Commands;

private:
    EKind Kind;
};
