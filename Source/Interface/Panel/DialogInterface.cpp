/*
 * Shows one look at a time around a dialog: the thought with a skip button, the button alone, a
 * strip that slides in, or bars at top and bottom that grow, shrink or stand. The widgets are
 * copies from the form, placed, stepped and drawn by this class. SetLook starts a look from the
 * beginning, Update either steps thought and button or advances Progress, and Move turns Progress
 * into positions and sizes. GetShown tells Render which widgets belong to the look.
 */
#include "Interface/Panel/DialogInterface.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Levels/MouseOwner.h"
#include "Logic/Dialog.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float MoveTime = 1;        // seconds in which strip and bars come or go
constexpr float ThoughtFade = 0.5f;  // seconds
constexpr float ClickedFade = 0.05f; // the player wants the next line

}

int32_t CDialogInterface::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    // Two copies of the same label: this one serves Talk and SkipOnly, the other fades in with the
    // strip, so that its alpha does not touch the first.
    SkipButton = kvtgame::KVTFactory::Clone(GetChild<kvtgame::CGUILabel>(L"BSkip"));
    StripSkipButton = kvtgame::KVTFactory::Clone(GetChild<kvtgame::CGUILabel>(L"BSkip"));
    StripPicture = kvtgame::KVTFactory::Clone(GetChild(L"BottomSubstrate"));
    TopBar = kvtgame::KVTFactory::Clone(GetChild(L"Top"));
    BottomBar = kvtgame::KVTFactory::Clone(GetChild(L"Bottom"));

    const TiXmlElement* component = kvt::FirstChildElementUpper(form, "Component");
    kvt::Read(kvt::FirstChildElementUpper(component, "DefultBottomSizeZ"), "Value", BottomSizeZ);
    kvt::Read(kvt::FirstChildElementUpper(component, "DefultTopSizeZ"), "Value", TopSizeZ);
    Thought = LoadThought(component, flags);
    Hide();
    ReInitLayout();
    return result;
}

void CDialogInterface::Release()
{
    SkipButton.reset();
    StripSkipButton.reset();
    StripPicture.reset();
    TopBar.reset();
    BottomBar.reset();
    Thought.reset();
    CGUIForm::Release();
}

int CDialogInterface::UnLoad(unsigned flags)
{
    if (Thought)
    {
        Thought->UnLoad(flags);
    }
    return CGUIForm::UnLoad(flags);
}

int CDialogInterface::ReInit()
{
    const int result = CGUIForm::ReInit();
    // A thought that fails here is only logged; the result that goes back is that of the form
    // alone.
    if (Thought && Thought->ReInit() < 0)
    {
        kvtcore::LogError(L"ReInit CDialogInterface mislya");
    }
    for (const auto& button : {SkipButton.get(), StripSkipButton.get()})
    {
        if (button)
        {
            button->ReInit();
        }
    }
    return result;
}

int CDialogInterface::ReInitLayout()
{
    PinToEdge(SkipButton.get(), 1, 1);
    PinToEdge(StripSkipButton.get(), 1, 1);
    PinToEdge(TopBar.get(), 0, 1);
    PinToEdge(BottomBar.get(), 0, -1);
    PinToEdge(StripPicture.get(), 0, -1);
    return 1;
}

void CDialogInterface::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    // The copies are not the form's own label, so they have to take the renewed text over from it.
    if (const kvtgame::CGUILabel* skip = GetChild<kvtgame::CGUILabel>(L"BSkip"))
    {
        SkipButton->SetText(skip->GetText());
        StripSkipButton->SetText(skip->GetText());
    }
}

void CDialogInterface::SetLook(ELook look)
{
    ClearState();
    Look = look;
    Progress = 0;
    SkipClicked = SkipLocked = false;
    if (look == Talk)
    {
        Pointer.Reset();
        // With the remembered text gone, a new talk can begin with the same words as the last one
        // and SetThought still shows them.
        ThoughtText.clear();
        if (Thought)
        {
            Thought->Stop();
        }
    }
    ReInitLayout();
    // Progress is 0 here, so the strip is put below its place, or the bars get their first height,
    // before anything becomes visible.
    Move();
    SetVisible(true);
}

void CDialogInterface::Hide()
{
    SetVisible(false);
    ClearState();
}

// The panel hands the subtitle over in every frame: only a new one begins anew.
void CDialogInterface::SetThought(const std::wstring& text)
{
    if (Look != Talk || text == ThoughtText)
    {
        return;
    }
    ThoughtText = text;
    if (Thought)
    {
        // An empty subtitle lets the thought fade out over half a second instead of cutting it
        // off.
        text.empty() ? Thought->EndMislya(ThoughtFade) : ShowThought(*Thought, text);
    }
}

void CDialogInterface::OnDialogClick(const CDialog* dialog)
{
    // Fades ten times faster than a subtitle that ends by itself. ThoughtText is left as it is, so
    // the same subtitle, handed over again in the next frame, does not bring the thought back.
    if (Thought && dialog && dialog->ClickGuard == 0)
    {
        Thought->EndMislya(ClickedFade);
    }
}

int CDialogInterface::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    if (Look == Talk && cursor)
    {
        Pointer.Update(dt, *cursor);
    }
    if (Look == Talk && Thought)
    {
        Thought->Update(dt, cursor);
    }
    // These two looks have nothing that slides or grows, so they return before Progress is
    // touched.
    if (Look == Talk || Look == SkipOnly)
    {
        UpdateSkipButton(dt, cursor);
        return 0;
    }
    // The limit keeps a long frame from carrying strip or bars past their final place.
    Progress = std::min(1.0f, Progress + dt / MoveTime);
    Move();
    return 0;
}

// One press is enough: the button then rests until the next look. The panel comes back with another one in its place.
void CDialogInterface::UpdateSkipButton(float dt, kvtgame::CMouseCursor* cursor)
{
    // Cleared at each step, so that a press is reported for one step only, even while the button
    // is locked.
    SkipClicked = false;
    if (!SkipButton || SkipLocked)
    {
        return;
    }
    SkipButton->Update(dt, cursor);
    if (SkipButton->GetEvent() & EventDown)
    {
        SkipClicked = SkipLocked = true;
        // A locked button gets no further updates, so its pressed state has to be cleared now.
        SkipButton->ClearState();
        g_MouseOwner.Rest();
    }
}

void CDialogInterface::Move()
{
    if (Look == Strip)
    {
        // Pinned anew each time, because the shift below is added to the position and would
        // otherwise pile up from frame to frame. At a Progress of 0.25 a strip 200 high lies 150
        // below its place.
        PinToEdge(StripPicture.get(), 0, -1);
        if (StripPicture)
        {
            StripPicture->AddPositionZ3D(-StripPicture->GetRectRender().height * (1 - Progress));
        }
        if (StripSkipButton)
        {
            StripSkipButton->SetAlpha(Progress);
        }
        return;
    }
    // At a Progress of 0.25, DarkUp has the bars at a quarter of their size and DarkDown at three
    // quarters; the remaining looks have them at full size at once.
    const float height = Look == DarkUp ? Progress : Look == DarkDown ? 1 - Progress : 1;
    if (TopBar)
    {
        TopBar->SetScaleZ(TopSizeZ * height);
    }
    if (BottomBar)
    {
        BottomBar->SetScaleZ(BottomSizeZ * height);
    }
}

int CDialogInterface::Render()
{
    if (!GetVisible())
    {
        return 0;
    }
    for (kvtgame::CGUIBaseObject* widget : GetShown())
    {
        if (widget)
        {
            widget->Render();
        }
    }
    return 1;
}

std::array<kvtgame::CGUIBaseObject*, 2> CDialogInterface::GetShown() const
{
    // Render draws the two in this order and passes over null, so a widget that the form lacks
    // needs no check here.
    switch (Look)
    {
    case Talk:
        return {Thought.get(), SkipButton.get()};
    case SkipOnly:
        return {SkipButton.get(), nullptr};
    case Strip:
        return {StripPicture.get(), StripSkipButton.get()};
    default:
        return {BottomBar.get(), TopBar.get()};
    }
}
