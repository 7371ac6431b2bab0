#include "Interface/Windows/GPSubMenuVH.h"

#include "Helpers/source/Motion.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/GamePanelVH.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/Tasks.h"
#include "Objects/source/MaxAnim.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float MoveTime = 1, Patience = 3;      // seconds
constexpr float UnfoldSpeed = 2.1333334f;        // seconds of the keyframes in one of the move
constexpr float NameFadeIn = 2, NameFadeOut = 3; // alpha a second

template <auto* Window> void OpenList()
{
    if (*Window)
    {
        (*Window)->Open();
        PauseStory();
    }
}

void GoToEngine()
{
    if (g_pGamePanel && CanVisitTheEngine())
    {
        g_pGamePanel->OpenMagicMachineBack();
    }
    else if (g_pGameMsgWnd2)
    {
        g_pGameMsgWnd2->ShowMessage(L"t_gmsgwnd_title_caution", L"t_gmsgwnd_msg_content_after_main_game");
        PauseStory();
    }
}

struct SKnob
{
    const wchar_t* Name; // in those of its widgets
    void (*Open)();
    bool NeedsPage = false; // deaf until the first page of the Engine's book is found
};
constexpr SKnob Knobs[] = {
    {L"Tasks", OpenList<&g_pTasks>},
    {L"MagicMachine", GoToEngine, true},
    {L"Achievement", OpenList<&g_pAchievement>},
};

void Report(CGamePanelVH::EAdditionsState state)
{
    if (g_pGamePanelVH)
    {
        g_pGamePanelVH->SetAdditionsState(state);
    }
}

void Fade(kvtgame::CGUIBaseObject* widget, bool shown, float step)
{
    if (widget)
    {
        float alpha = widget->GetAlpha();
        Approach(alpha, shown ? 1.f : 0.f, step);
        widget->SetAlpha(alpha);
    }
}

}

CGPSubMenuVH::Widget* CGPSubMenuVH::SSubMenuButton::GetButton() const
{
    return IsFinger() && ButtonTap ? ButtonTap : Button;
}

CGPSubMenuVH::Widget* CGPSubMenuVH::SSubMenuButton::GetName() const
{
    return IsFinger() && NameTap ? NameTap : Name;
}

CGPSubMenuVH::CGPSubMenuVH()
{
    SetVisible(false);
}

CGPSubMenuVH::~CGPSubMenuVH() = default;

// ---- Loading

int32_t CGPSubMenuVH::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = kvtgame::CGUIForm::LoadProperty(form, flags);
    for (size_t knob = 0; knob < Buttons.size(); ++knob)
    {
        const std::wstring name = Knobs[knob].Name;
        Buttons[knob] = {GetChild(L"B" + name), GetChild(L"Name" + name), GetChild(L"B" + name + L"Tap"),
                         GetChild(L"Name" + name + L"Tap")};
    }
    Shadow = GetChild(L"Shadow");
    LoadAnimations();
    SetVisible(false);
    ReInitLayout();
    return result;
}

void CGPSubMenuVH::LoadAnimations()
{
    constexpr std::pair<EAnimGroup, const char*> groups[] = {{OpenAnims, "AdditionsMaxAnim"},
                                                             {OpenAnimsTap, "AdditionsMaxAnimTap"},
                                                             {CycleAnims, "AdditionsCycleMaxAnim"},
                                                             {CycleBottomAnims, "AdditionsCycleBottomMaxAnim"}};
    TiXmlDocument document;
    if (!kvt::LoadXml(document, L"Data\\Interface\\game_panel_anim.xml"))
    {
        return;
    }
    for (const auto& [group, name] : groups)
    {
        for (const TiXmlElement* element : kvt::ElementsUpper(document.RootElement(), name))
        {
            if (auto anim = LoadMaxAnim(element, L"I_Game_panel.KVTM"))
            {
                const TiXmlElement* properties = kvt::FirstChildElementUpper(element, "Properties");
                Animations.push_back({group, kvt::FindUpper(properties, "TapNoRender") != nullptr, std::move(anim)});
            }
        }
    }
}

void CGPSubMenuVH::Release()
{
    Animations.clear();
    Buttons = {};
    Shadow = nullptr;
    kvtgame::CGUIForm::Release();
}

int CGPSubMenuVH::ReInitLayout()
{
    PinToEdge(this, -1, -1);
    for (const SAnimation& animation : Animations)
    {
        PinToEdge(animation.Anim.get(), -1, -1);
    }
    return 1;
}

// ---- Unfolding and folding

void CGPSubMenuVH::Open()
{
    SetVisible(true);
    Enabled = AutoClose = true;
    HideName(Shadow);
    BeginMove(EState::Unfolding, L"GPSubMenu_Open");
}

void CGPSubMenuVH::Close()
{
    BeginMove(EState::Folding, L"GPSubMenu_Close");
    Report(CGamePanelVH::AdditionsFold);
}

void CGPSubMenuVH::FoldAway()
{
    IdleTime = Patience;
}

void CGPSubMenuVH::BeginMove(EState state, const wchar_t* sound)
{
    ClearState();
    HideNames();
    PlaySound(sound);
    OpenState = state;
    OpenTime = IdleTime = 0;
    for (const SAnimation& animation : Animations)
    {
        if (animation.Unfolds())
        {
            state == EState::Unfolding ? animation.Anim->PlayAndHold() : animation.Anim->PlayBack();
        }
        else
        {
            animation.Anim->PlayLoop();
        }
    }
}

void CGPSubMenuVH::UpdateOpenClose(float dt)
{
    if (IsFinger())
    {
        Fade(Shadow, OpenState == EState::Unfolding, dt / MoveTime);
    }
    OpenTime += dt;
    if (OpenTime >= MoveTime)
    {
        EndMove();
    }
}

void CGPSubMenuVH::EndMove()
{
    const bool unfolded = OpenState == EState::Unfolding;
    OpenState = EState::Open;
    IdleTime = 0;
    SetVisible(unfolded);
    Report(unfolded ? CGamePanelVH::AdditionsUnfolded : CGamePanelVH::AdditionsFolded);
}

// ---- Frame

int CGPSubMenuVH::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    const bool moves = OpenState != EState::Open;
    for (const SAnimation& animation : Animations)
    {
        if (animation.Unfolds() == moves)
        {
            animation.Anim->Update(moves ? UnfoldSpeed * dt : dt, nullptr);
        }
    }
    if (moves)
    {
        UpdateOpenClose(dt);
        return 0;
    }

    const SSubMenuButton* hovered = UpdateButtons(dt, cursor);
    UpdateNames(hovered, dt);
    if (hovered)
    {
        IdleTime = 0;
    }
    else
    {
        UpdateIdleTime(dt);
    }
    return 0;
}

const CGPSubMenuVH::SSubMenuButton* CGPSubMenuVH::UpdateButtons(float dt, Cursor cursor)
{
    for (size_t knob = 0; Enabled && !TempPlayer.IsExtras() && knob < Buttons.size(); ++knob)
    {
        Widget* button = Buttons[knob].GetButton();
        if (!button || (Knobs[knob].NeedsPage && !TempPlayer.MagicMachineOpened))
        {
            continue;
        }
        if (Clicked(button, dt, cursor))
        {
            HideNames();
            IdleTime = 0;
            Knobs[knob].Open();
            return nullptr;
        }
        if (button->GetActive())
        {
            return &Buttons[knob];
        }
    }
    return nullptr;
}

void CGPSubMenuVH::UpdateNames(const SSubMenuButton* hovered, float dt)
{
    for (const SSubMenuButton& button : Buttons)
    {
        const bool shown = IsFinger() || &button == hovered;
        Fade(button.GetName(), shown, dt * (shown ? NameFadeIn : NameFadeOut));
    }
}

// A finger is never near without pressing, so for it no time counts.
void CGPSubMenuVH::UpdateIdleTime(float dt)
{
    if (!Enabled && !AutoClose) // the cursor rests on the satchel
    {
        IdleTime = 0;
    }
    else if (IdleTime >= Patience)
    {
        Close();
    }
    else if (AutoClose && !IsFinger())
    {
        IdleTime += dt;
    }
}

void CGPSubMenuVH::HideNames()
{
    for (const SSubMenuButton& button : Buttons)
    {
        HideName(button.Name);
        HideName(button.NameTap);
    }
}

bool CGPSubMenuVH::IsCursorOver(Cursor cursor) const
{
    return GetVisible() && std::ranges::any_of(Buttons, [cursor](const SSubMenuButton& button) {
               return button.GetButton() && button.GetButton()->TestPickCursor(cursor);
           });
}

// ---- Drawing

int CGPSubMenuVH::Render()
{
    if (!GetVisible())
    {
        return 0;
    }
    if (OpenState != EState::Open)
    {
        if (IsFinger())
        {
            RenderAnims(OpenAnimsTap);
        }
        RenderAnims(OpenAnims);
        return 0;
    }
    for (const SSubMenuButton& button : Buttons)
    {
        RenderShown(button.GetButton());
    }
    RenderAnims(CycleAnims);
    for (const SSubMenuButton& button : Buttons)
    {
        RenderShown(button.GetName());
    }
    return 0;
}

void CGPSubMenuVH::RenderCycleBottom()
{
    if (GetVisible() && OpenState == EState::Open)
    {
        RenderAnims(CycleBottomAnims);
    }
}

void CGPSubMenuVH::RenderShadowLayers()
{
    constexpr int layers = 4;
    for (int layer = 0; layer < layers && GetVisible(); ++layer)
    {
        RenderShown(Shadow);
    }
}

void CGPSubMenuVH::RenderAnims(EAnimGroup group)
{
    for (const SAnimation& animation : Animations)
    {
        if (animation.Group == group && !(animation.NoTapRender && IsFinger()))
        {
            animation.Anim->Render();
        }
    }
}
