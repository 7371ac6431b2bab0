#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

#include <array>
#include <memory>
#include <vector>

class CMaxAnim;

// The three knobs that rise out of the satchel: goals, the Engine, merits. They sink back when the cursor has stayed
// off them for three seconds. A finger gets larger ones, with their names. CGamePanelVH, which has the satchel itself,
// opens, steps and draws it, and is told how far it has come.
class CGPSubMenuVH : public kvtgame::CGUIForm
{
public:
    CGPSubMenuVH();
    ~CGPSubMenuVH() override;

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    int ReInitLayout() override;
    void Release() override;

    virtual void Open();
    virtual void Close();
    void FoldAway();                                       // as if it had been left alone for long enough
    void SetEnabled(bool enabled) { Enabled = enabled; }   // its knobs take input
    void SetAutoClose(bool closes) { AutoClose = closes; } // it folds away when it is left alone
    void RenderCycleBottom();                              // what moves behind the satchel
    void RenderShadowLayers();                             // darkens the scene behind a finger's knobs
    bool IsCursorOver(Cursor cursor) const;

private:
    using Widget = kvtgame::CGUIBaseObject;

    struct SSubMenuButton
    {
        Widget *Button = nullptr, *Name = nullptr, *ButtonTap = nullptr, *NameTap = nullptr;

        Widget* GetButton() const; // for the mouse or the finger, whichever plays
        Widget* GetName() const;
    };
    enum EAnimGroup : size_t
    {
        OpenAnimsTap,
        OpenAnims,
        CycleAnims,
        CycleBottomAnims
    };
    struct SAnimation
    {
        EAnimGroup Group;
        bool NoTapRender;
        std::unique_ptr<CMaxAnim> Anim;

        bool Unfolds() const { return Group == OpenAnims || Group == OpenAnimsTap; }
    };
    enum class EState
    {
        Unfolding,
        Open,
        Folding
    };

    void LoadAnimations();
    void BeginMove(EState state, const wchar_t* sound);
    void UpdateOpenClose(float dt);
    void EndMove();
    const SSubMenuButton* UpdateButtons(float dt, Cursor cursor); // the one under the cursor
    void UpdateNames(const SSubMenuButton* hovered, float dt);
    void UpdateIdleTime(float dt);
    void HideNames();
    void RenderAnims(EAnimGroup group);

    std::array<SSubMenuButton, 3> Buttons;
    std::vector<SAnimation> Animations;
    Widget* Shadow = nullptr;
    EState OpenState = EState::Open;
    float OpenTime = 0, IdleTime = 0; // seconds
    bool Enabled = true, AutoClose = true;
};

inline CGPSubMenuVH* g_pGPSubMenuVH = nullptr;
