/*
 * Keeps the number of the open page within the book and runs its turning. A click on a button
 * starts a turn; when Update reports that it is over, the owner calls Select, which empties the
 * page, and then LoadPage to fill it again.
 */
#include "Interface/Windows/TurningPages.h"

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUILabel.h"

#include <algorithm>

void CTurningPages::Select(int page, size_t count)
{
    PageCount = int(count);
    // Page 9 of 5 becomes 5, and 0 becomes 1; with a count of 0 only the lower limit holds.
    Turn.Page = std::max(count > 0 ? std::min(page, PageCount) : page, 1);
    UnLoadPage();

    const int64_t right = int64_t{2} * Turn.Page; // without pages, nothing has limited the saved number
    if (Widgets.LeftNumber)
    {
        // Page 3 shows 5 and 6 on two labels, or 3 on the left one alone.
        Widgets.LeftNumber->SetText(std::to_wstring(Widgets.RightNumber ? right - 1 : Turn.Page));
    }
    if (Widgets.RightNumber)
    {
        Widgets.RightNumber->SetText(std::to_wstring(right));
    }
}

void CTurningPages::LoadPage(Str folder, Str name)
{
    if (!IsNumberedName(name, L'p'))
    {
        kvtcore::LogError(L"\"%s\" is no name for a page", name);
        return;
    }
    PageForm = std::make_unique<kvtgame::CGUIForm>();
    if (PageForm->Load(folder + name + L".xml", KVT_LM_GEOMETRY | KVT_LM_TEXTURES) < 0)
    {
        UnLoadPage();
    }
}

bool CTurningPages::Update(float dt, Cursor cursor)
{
    PollButtons(Widgets.Back, -1, dt, cursor);
    PollButtons(Widgets.Forward, 1, dt, cursor);
    return Turn.Update(dt);
}

void CTurningPages::PollButtons(const Buttons& buttons, int step, float dt, Cursor cursor)
{
    for (kvtgame::CGUIBaseObject* button : buttons)
    {
        // The step is tested for each button, so just one turn can start, and Back goes before
        // Forward.
        if (Turn.Step == 0 && Clicked(button, dt, cursor))
        {
            PlaySound(step < 0 ? L"I_Perelistyvanie_L" : L"I_Perelistyvanie_R");
            Turn.Step = step;
            Turn.Fade = 1;
        }
    }
}
