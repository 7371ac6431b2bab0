#pragma once

#include "Interface/WindowKit/MenuWindow.h"
#include "Tavo/Core/TextManager.h"

// Who made the game, page by page. The first Window of its form is the sheet with its buttons; of the further ones only
// those widgets are drawn that the page on show names. The main menu and the options open it.
class CCreditsMenu : public CMenuWindow
{
public:
    CCreditsMenu();

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Render() override;
    void Release() override;
    void ReLoadTexts() override;

    void Open();
    void Close() override;
    void NextPage() { Turn(1); }
    void PrevPage() { Turn(-1); }

private:
    struct SCreditItem
    {
        std::wstring Language;
        kvtgame::CGUIBaseObject* Widget = nullptr; // null: an empty line, or the form lacks it
        kvtgame::SInitInfoKeyText KeyText;
        bool IsTitle = false;
    };
    using Page = std::vector<SCreditItem>;

    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override { Close(); }

    void LoadPages(const TiXmlElement* form);
    std::optional<SCreditItem> ReadItem(const TiXmlElement* element) const;
    void ChoosePages();
    void Turn(int by);

    std::vector<Page> AllPages; // with the items of every language
    std::vector<Page> Pages;    // as the current language has them
    int CurrentPage = 0;
};

inline CCreditsMenu* g_pCreditsMenu = nullptr;
