/*
 * Runs the notice of a goal on a single timer that falls from 6. Show fills the caption and starts
 * it; each Update lowers it, plays the sounds whose moments it passes, and by its value slides the
 * slip, lets it take clicks, folds it or hides it. Render reads the same timer to draw either the
 * slip or, from 1 down, the animations that replace it. When the list of goals closes, CTasks cuts
 * the timer short.
 */
#include "Interface/Windows/TaskMove.h"

#include "App/Source/DevConsole.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Tasks.h"
#include "Objects/source/MaxAnim.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <utility>

namespace {

// What the timer shows when the slip...
constexpr float Starts = 6, Chimes = 5.5f, Rests = 5, Rustles = 2, Folds = 1, Ends = 0.01f;
// From 6 the slip takes 0.67 s to slide in at 5, begins to fold at 1, 3.3 s after the start, and
// is gone after about 4 s.
constexpr float Speed = 1.5f; // of the timer, a second

constexpr const wchar_t *PictureName = L"ICO", *StampName = L"ICOFin";

}

CTaskMove::CTaskMove() : CSlideNotice(-1, {}, nullptr, -1) {}

CTaskMove::~CTaskMove() = default;

// ---- Loading

int32_t CTaskMove::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CSlideNotice::LoadProperty(form, flags);
    for (const wchar_t* widget : {L"Window", L"ICOBottom", PictureName, L"CloseWindow"})
    {
        AddObject(widget);
    }
    AddLabel(L"TaskText");
    AddLabel(L"TaskTitle");
    AddObject(L"ICOTop");
    AddObject(StampName, StampName);
    for (const TiXmlElement* element : kvt::ElementsUpper(kvt::FirstChildElementUpper(form, "Objects"), "MaxAnim"))
    {
        // An animation that cannot be loaded is left out, so every entry has an Anim and the loops
        // over them need no test for null.
        if (auto anim = LoadMaxAnim(element, L"Game_panel_task.KVTM"))
        {
            Animations.push_back({{}, std::move(anim)});
            kvt::Read(element, "Name", Animations.back().Name);
        }
    }
    Layout();
    return result;
}

int CTaskMove::ReInitLayout()
{
    for (const SAnimation& animation : Animations)
    {
        PinToEdge(animation.Anim.get(), -1, -1);
    }
    return CSlideNotice::ReInitLayout();
}

void CTaskMove::ReLoadTexts()
{
    CSlideNotice::ReLoadTexts();
    if (GetVisible())
    {
        ShowCaption();
    }
}

int CTaskMove::UnLoad(unsigned flags)
{
    for (const SAnimation& animation : Animations)
    {
        animation.Anim->UnLoad(flags);
    }
    return CSlideNotice::UnLoad(flags);
}

void CTaskMove::Release()
{
    Animations.clear();
    CSlideNotice::Release();
}

// ---- Showing

void CTaskMove::Show(const std::wstring& goal, bool isNew)
{
    const std::optional<SListCaption> caption = CTasks::GetCaption(goal);
    if (!caption)
    {
        kvtcore::LogWarning(L"%s is not the name of a goal", goal);
        return;
    }
    if (!TempPlayer.TaskList)
    {
        return;
    }
    Caption = *caption;
    IsNew = isNew;
    ShowCaption();
    Start();
    Timer = Starts;
}

void CTaskMove::ShowCaption()
{
    Content.ShowText(GetChild<kvtgame::CGUILabel>(L"TaskText"), Caption.Section,
                     IsNew ? L"t_goal_new" : L"t_goal_chek");
    Content.ShowText(GetChild<kvtgame::CGUILabel>(L"TaskTitle"), Caption.Section, Caption.TitleKey);
    Content.ShowPicture(GetChild(PictureName), Caption.Picture);
    // The folding icon gets the goal's picture too, or it would change when the animations take
    // over from the slip.
    for (const SAnimation& animation : Animations)
    {
        if (animation.Name == PictureName)
        {
            Content.ShowPicture(animation.Anim->GetModel(), Caption.Picture);
        }
    }
}

void CTaskMove::Hide()
{
    CSlideNotice::Hide();
    Timer = 0;
}

void CTaskMove::CutToEnd()
{
    // From 4 this leaves (2 - 1) / 1.5 = 0.67 s until it folds. The minimum keeps a slip that is
    // already folding, or hidden with a timer of 0, from being set back.
    Timer = std::min(Timer, Rustles);
}

// ---- Frame

// One that was on its way when she switched these notices off neither shows nor takes the mouse.
bool CTaskMove::IsOnShow() const
{
    return GetVisible() && TempPlayer.TaskList;
}

int CTaskMove::Update(float dt, Cursor cursor)
{
    // While the notices are switched off the timer stands still, and it goes on from there once
    // they are on again.
    if (!IsOnShow())
    {
        return 0;
    }
    const float before = std::exchange(Timer, Timer - Speed * dt);
    // True in the one step that crosses the moment, however long that step is.
    const auto passes = [&](float moment) { return before > moment && Timer <= moment; };
    if (passes(Chimes))
    {
        PlaySound(L"I_Zadanie_open");
    }
    if (passes(Rustles))
    {
        PlaySound(L"I_Zadanie_close");
    }

    if (Timer <= Ends)
    {
        Hide();
    }
    else if (Timer <= Folds)
    {
        UpdateFolding(dt, passes(Folds));
    }
    else
    {
        // Falls from 1 at the start through 0.5 at 5.5 to 0, where it stays while the slip rests.
        Slide(std::max(0.f, Timer - Rests));
        TakeClicks(dt, cursor);
    }
    return 0;
}

void CTaskMove::TakeClicks(float dt, Cursor cursor)
{
    const auto clicked = [&](const SMoveMenuElement& element) { return Clicked(element.Object, dt, cursor); };
    if (Timer >= Rests || std::ranges::none_of(Elements, clicked))
    {
        return;
    }
    ClearState();
    if (!IsNew)
    {
        // Not Folds itself: passes needs a value above it, or UpdateFolding would never be told to
        // begin and the animations would not play.
        Timer = std::nextafter(Folds, Starts); // the next step passes it
    }
    else if (g_pTasks && g_AutoPlayMode == 0)
    {
        g_pTasks->Open();
        PauseStory();
    }
}

void CTaskMove::UpdateFolding(float dt, bool begins)
{
    for (const SAnimation& animation : Animations)
    {
        if (begins)
        {
            animation.Anim->Play();
        }
        // Pinned afresh in each step, since the rise is added to the position and would otherwise
        // pile up; at a timer of 0.5 it is half of GetRise().
        PinToEdge(animation.Anim.get(), -1, -1);
        animation.Anim->AddPositionZ3D(GetRise() * Timer / Folds); // from its height down to the satchel
        animation.Anim->Update(dt, nullptr);
    }
}

int CTaskMove::Render()
{
    if (!IsOnShow())
    {
        return 0;
    }
    if (Timer > Folds)
    {
        return CSlideNotice::Render();
    }
    for (const SAnimation& animation : Animations)
    {
        const kvtgame::CStaticObject3D* model = animation.Anim->GetModel();
        if (model && model->GetVisible() && (!IsNew || animation.Name != StampName))
        {
            animation.Anim->Render();
        }
    }
    return 0;
}

bool CTaskMove::HasBegun() const
{
    return Timer < Starts;
}

bool CTaskMove::IsDrawn(const SMoveMenuElement& element) const
{
    return !IsNew || element.Name != StampName;
}

bool CTaskMove::IsCursorOver(Cursor cursor) const
{
    return IsOnShow() && Timer > Folds && g_AutoPlayMode == 0 && CSlideNotice::IsCursorOver(cursor);
}
