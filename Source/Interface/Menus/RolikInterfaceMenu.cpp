#include "Interface/Menus/RolikInterfaceMenu.h"

#include "App/Source/DevConsole.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Logic/Merits.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float BlackTime = 1; // seconds until the black is complete
constexpr float ThoughtFade = 0.5f;

}

int32_t CRolikInterfaceMenu::Load(const std::wstring& file, unsigned flags)
{
    const int32_t result = CGUIForm::Load(file, flags);
    if (result < 0)
    {
        return result;
    }
    Cover = std::make_unique<kvtgame::CStaticObject3D>();
    if (!Cover->LoadModel(L"DialogInterface.KVTM", L"S_GlobalDark", flags))
    {
        Cover.reset();
    }
    ReInitLayout();
    return result;
}

int32_t CRolikInterfaceMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    SkipButton = GetChild<kvtgame::CGUILabel>(L"BSkip");
    Thought = LoadThought(kvt::FirstChildElementUpper(form, "Component"), flags);
    SetVisible(false);
    return result;
}

void CRolikInterfaceMenu::Release()
{
    Cover.reset();
    Thought.reset();
    SkipButton = nullptr;
    CGUIForm::Release();
}

int CRolikInterfaceMenu::ReInit()
{
    const int result = CGUIForm::ReInit();
    if (Thought && Thought->ReInit() < 0)
    {
        kvtcore::LogError(L"ReInit CRolikInterfaceMenu mislya");
    }
    return result;
}

int CRolikInterfaceMenu::ReInitLayout()
{
    PinToEdge(SkipButton, 1, 1);
    return 1;
}

void CRolikInterfaceMenu::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    UpdateSkipText();
}

void CRolikInterfaceMenu::StartRolik(const std::wstring& skipSection, const std::wstring& skipKey)
{
    SkipSection = skipSection;
    SkipKey = skipKey;
    UpdateSkipText();
    CurrentThought.clear();
    if (Thought)
    {
        Thought->Stop();
    }
    ClearState();
    Pointer.Reset();
    SetVisible(true);
    SkipEnabled = true;
    SkipProgress = 1;
    Skipping = false;
}

void CRolikInterfaceMenu::UpdateSkipText()
{
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    if (!SkipButton || SkipKey.empty() || !texts)
    {
        return;
    }
    const std::wstring section = SkipSection.empty() ? L"Video" : SkipSection;
    const std::wstring& text = texts->GetText(section, SkipKey);
    SkipButton->SetText(text.empty() ? texts->GetText(section, L"skip") : text);
}

// The cut-scene hands its subtitle over in every frame: only a new one begins anew.
void CRolikInterfaceMenu::SetMislya(const std::wstring& text)
{
    if (text == CurrentThought)
    {
        return;
    }
    CurrentThought = text;
    if (Thought)
    {
        text.empty() ? Thought->EndMislya(ThoughtFade) : ShowThought(*Thought, text);
    }
}

void CRolikInterfaceMenu::Skip()
{
    if (!Skipping)
    {
        Skipping = true;
        SkipProgress = 0;
    }
}

int CRolikInterfaceMenu::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (cursor)
    {
        Pointer.Update(dt, *cursor);
    }
    if (Thought)
    {
        Thought->Update(dt, cursor);
    }
    if (Skipping)
    {
        SkipProgress += dt / BlackTime;
        return 0;
    }
    SkipProgress = std::max(0.0f, SkipProgress - 2 * dt);
    CGUIForm::Update(dt, cursor);
    if (!SkipEnabled || !SkipButton || !(AutoPlay::SkipsTalk() || (SkipButton->GetEvent() & EventDown)))
    {
        return 0;
    }
    Skip();
    Merits::NoteHelp(Merits::NothingSkipped);
    return 1;
}

int CRolikInterfaceMenu::Render()
{
    if (Thought && IsSkipFinished())
    {
        Thought->EndMislya(ThoughtFade);
    }
    if (Cover && BlackShown && Skipping && SkipProgress > 0.01f)
    {
        Cover->SetAlpha(std::min(SkipProgress, 1.0f));
        Cover->Render();
    }
    if (SkipButton)
    {
        SkipButton->Render();
    }
    if (Thought)
    {
        Thought->Render();
    }
    return 1;
}
