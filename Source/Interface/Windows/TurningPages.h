#pragma once

#include "Cursor.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

#include <array>
#include <memory>

// The pages of the diary and of the Engine's book: which one lies open, its numbers, and the buttons that turn it.
// What a page shows is a small form of its own. Any of the widgets may be missing.
class CTurningPages
{
public:
    using Buttons = std::array<kvtgame::CGUIBaseObject*, 2>; // an arrow and a corner of the page
    struct SWidgets                                          // of the window
    {
        Buttons Back{}, Forward{};
        kvtgame::CGUILabel *LeftNumber = nullptr, *RightNumber = nullptr; // the left one alone counts double pages
    };

    CTurningPages() = default;
    explicit CTurningPages(const SWidgets& widgets) : Widgets(widgets) {}

    void Select(int page, size_t count); // the nearest that there is, still empty
    void LoadPage(Str folder, Str name); // "p003". One that cannot be had is logged, and the page stays empty
    void UnLoadPage() { PageForm.reset(); }
    bool Update(float dt, Cursor cursor); // true: it has turned, and the owner selects and loads GetPage
    void StopTurn() { Turn = {.Page = Turn.Page}; }

    int GetPage() const { return Turn.Page; } // from 1
    bool HasPrevious() const { return Turn.Page > 1; }
    bool HasNext() const { return Turn.Page < PageCount; }
    float GetFade() const { return Turn.Fade; }                   // below 1 while it turns
    kvtgame::CGUIForm* GetForm() const { return PageForm.get(); } // null: the page is empty
    const SWidgets& GetWidgets() const { return Widgets; }

private:
    void PollButtons(const Buttons& buttons, int step, float dt, Cursor cursor);

    SWidgets Widgets;
    PageTurn Turn;
    int PageCount = 0;
    std::unique_ptr<kvtgame::CGUIForm> PageForm;
};
