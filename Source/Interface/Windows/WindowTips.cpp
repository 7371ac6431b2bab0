/*
 * Shows the scenes' hint box over a window and decides in each frame whether the box or the window
 * gets the input. Without a box, Show and Render do nothing and Update leaves all input to the
 * window.
 */
#include "Interface/Windows/WindowTips.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Input/Key.h"

void WindowTips::Show(Str key, const CHintMenu::SPlace& place)
{
    if (g_pHintMenu1 && g_pHintMenu1->SelectMessage(key))
    {
        g_pHintMenu1->ShowMessage(place);
    }
}

bool WindowTips::Update(float dt, Cursor cursor)
{
    CHintMenu* const box = g_pHintMenu1;
    if (!box)
    {
        return false;
    }
    // Read before UpdateQueue, which can close the box or change its tick.
    const bool wasShown = box->IsShown(), wasTicked = box->GetCheck(), onBox = box->IsUnder(cursor);
    bool dismissed = (box->UpdateQueue(dt, cursor) & CHintMenu::Closed) && wasShown; // an empty box says so too
    // A release that has just changed the tick leaves the tip open.
    if (box->IsShown() && MouseReleased() && box->GetCheck() == wasTicked)
    {
        box->CloseMessage(true, 0);
        dismissed = true;
    }
    const bool takesClick = dismissed && onBox;
    if (takesClick)
    {
        DropMouseRelease();
    }
    if (box->IsShown() && KeyPressed(Key::Escape)) // which is also for the window
    {
        box->CloseMessage(true, 0);
        dismissed = true;
    }
    if (dismissed && box->GetCheck())
    {
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = 0;
    }
    return takesClick || box->IsShown();
}

void WindowTips::Render()
{
    if (g_pHintMenu1)
    {
        g_pHintMenu1->Render();
    }
}
