/*
 * Shows the credits one page at a time, with buttons that turn them in a ring. LoadPages reads the
 * entries of all languages into AllPages, and ChoosePages copies those for the current language
 * into Pages, again whenever texts are reloaded. The widgets themselves stay hidden in the form;
 * Render makes those of the current page visible just while it draws them.
 */
#include "Interface/Windows/CreditsMenu.h"

#include "App/Source/BaseAppSettings.h"
#include "GameState.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr const wchar_t* EveryLanguage = L"Default";

// Of these two entries one is shown: the second where the game has a publisher.
const wchar_t* GetUnwantedEntry()
{
    const auto* files = CGlobalFileSystemGetInstance2();
    // Called for each title and text while loading, and the entry it names is left out of the
    // pages.
    return files && files->Exists(L"Data\\XML\\PublisherCredits.xml") ? L"t_Developer" : L"t_DeveloperPublisher";
}

void RenderHidden(kvtgame::CGUIBaseObject& widget)
{
    widget.SetVisible(true);
    widget.Render();
    widget.SetVisible(false);
}

}

CCreditsMenu::CCreditsMenu() : CMenuWindow(EKind::Screen, MenuWay::FromRight) {}

// ---- Loading

int32_t CCreditsMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    const TiXmlElement* window = kvt::FirstChildElementUpper(form, "Window");
    // Steps on before the first use, so the first Window keeps its elements visible. Those of the
    // later ones are hidden, since Render draws them page by page.
    while (window && (window = kvt::IterateChildrenElementUpper(form, "Window", window)))
    {
        for (const TiXmlElement* element : kvt::ElementsUpper(window, "Element"))
        {
            if (std::wstring name; kvt::Read(element, "Name", name))
            {
                SetShown(*this, name, false);
            }
        }
    }
    // The base class has loaded the form by now, which ReadItem needs to find the widgets by name.
    LoadPages(form);
    ChoosePages();
    return result;
}

void CCreditsMenu::LoadPages(const TiXmlElement* form)
{
    for (const TiXmlElement* description : kvt::ElementsUpper(kvt::FirstChildElementUpper(form, "Pages"), "Page"))
    {
        Page& page = AllPages.emplace_back();
        for (const TiXmlElement* group : kvt::ElementsUpper(description, ""))
        {
            for (const TiXmlElement* element : kvt::ElementsUpper(group, ""))
            {
                if (std::optional<SCreditItem> item = ReadItem(element))
                {
                    // The language stands on the group and holds for each of its elements; a group
                    // without one leaves them at Default.
                    kvt::Read(group, "Value", item->Language);
                    page.push_back(*item);
                }
            }
        }
    }
}

std::optional<CCreditsMenu::SCreditItem> CCreditsMenu::ReadItem(const TiXmlElement* element) const
{
    const auto is = [&](std::string_view kind) { return kvt::EqualNoCase(element->Value(), kind); };
    SCreditItem item{.Language = EveryLanguage, .IsTitle = is("Title")};
    kvtgame::LoadInitInfoKeyText(item.KeyText, element, GetDefaultKeyText());
    const std::wstring& key = item.KeyText.NameText;

    std::wstring widget;
    if (is("Logo"))
    {
        kvt::Read(element, "Name", widget);
        // Read second, so that where it is given it replaces Name.
        kvt::Read(element, "NameCE", widget);
    }
    else if (is("TextLogo") && !key.empty())
    {
        kvt::Read(element, "Name", widget);
    }
    else if ((is("Title") || is("Text")) && key != GetUnwantedEntry())
    {
        // Titles and texts have no widget name of their own: the text key is also the name of the
        // label.
        widget = key;
    }

    if (widget.empty())
    {
        // An empty line stays as an item without a widget. Render passes over it, but it keeps its
        // page from being removed as empty. Other elements without a widget name are dropped.
        return is("EmptyLine") ? std::optional(item) : std::nullopt;
    }
    item.Widget = GetChild(widget);
    return item;
}

void CCreditsMenu::ChoosePages()
{
    // Starts from the full list each time, so entries dropped for one language come back with
    // another.
    Pages = AllPages;
    for (Page& page : Pages)
    {
        std::erase_if(page, [](const SCreditItem& item) {
            return !kvt::EqualNoCase(item.Language, EveryLanguage) &&
                   !kvt::EqualNoCase(item.Language, g_CurrentLanguage);
        });
        for (const SCreditItem& item : page)
        {
            if (!item.KeyText.NameText.empty())
            {
                ShowText(dynamic_cast<kvtgame::CGUILabel*>(item.Widget), item.KeyText.KeyText, item.KeyText.NameText);
            }
        }
    }
    std::erase_if(Pages, [](const Page& page) { return page.empty(); });
    // The new language may have fewer pages: with 3 of them, page 4 becomes 2. With none, the
    // inner result is -1 and the outer limit makes it 0.
    CurrentPage = std::max(0, std::min(CurrentPage, int(Pages.size()) - 1));
}

void CCreditsMenu::ReLoadTexts()
{
    CMenuWindow::ReLoadTexts();
    ChoosePages();
}

void CCreditsMenu::Release()
{
    // The items point to widgets of the form, so they go before the base class releases it.
    AllPages.clear();
    Pages.clear();
    CurrentPage = 0;
    CMenuWindow::Release();
}

// ---- In use

void CCreditsMenu::Open()
{
    CurrentPage = 0;
    Show();
}

void CCreditsMenu::Close()
{
    // Only the pause menu is returned to as such; from anywhere else the way leads to the main
    // menu.
    g_WindowExitState = g_ReturnGameState == GameState::PauseMenu ? GameState::PauseMenu : GameState::MainMenu;
    CMenuWindow::Close();
}

void CCreditsMenu::Turn(int by)
{
    if (const int count = int(Pages.size()); count > 0)
    {
        // Adding count keeps the sum from going negative: with 5 pages, one step back from page 0
        // gives (0 - 1 + 5) % 5 = 4.
        CurrentPage = (CurrentPage + by + count) % count;
    }
}

int CCreditsMenu::UpdateShown(float dt, Cursor cursor)
{
    if (Clicked(GetChild(L"BRight"), dt, cursor))
    {
        NextPage();
    }
    if (Clicked(GetChild(L"BLeft"), dt, cursor))
    {
        PrevPage();
    }
    if (Clicked(GetChild(L"BOk"), dt, cursor))
    {
        Close();
    }
    return CMenuWindow::UpdateShown(dt, cursor);
}

int CCreditsMenu::Render()
{
    CMenuWindow::Render();
    // CurrentPage is 0 even when there are no pages, so it must not be used as an index then.
    if (Pages.empty())
    {
        return 0;
    }
    kvtgame::CGUIBaseObject* line = GetChild(L"Line");
    for (const SCreditItem& item : Pages[CurrentPage])
    {
        if (!item.Widget)
        {
            continue;
        }
        if (item.IsTitle && line)
        {
            // One Line widget serves all titles. It is moved to each in turn and drawn just before
            // it.
            line->SetPosition3D(item.Widget->GetPosition3D());
            RenderHidden(*line);
        }
        RenderHidden(*item.Widget);
    }
    return 0;
}
