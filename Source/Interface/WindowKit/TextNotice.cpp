/*
 * Shows a notice whose title and text are looked up by section and key whenever they are put on
 * show. SetTexts just stores the keys, so it comes before Open; ReLoadTexts looks the stored keys
 * up again.
 */
#include "Interface/WindowKit/TextNotice.h"

#include "App/Source/DevConsole.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Gui/GUILabel.h"

CTextNotice::CTextNotice(const wchar_t* title, const wchar_t* text, const wchar_t* button)
    : COkWindow(MenuWay::InPlace, button), TitleLabel(title), TextLabel(text)
{}

void CTextNotice::SetTexts(Str titleSection, Str titleKey, Str textSection, Str textKey)
{
    Title = {titleSection, titleKey};
    Text = {textSection, textKey};
}

void CTextNotice::Open()
{
    ShowTexts();
    Show();
}

void CTextNotice::ReLoadTexts()
{
    COkWindow::ReLoadTexts();
    ShowTexts();
}

void CTextNotice::ShowTexts()
{
    ShowText(GetChild<kvtgame::CGUILabel>(TitleLabel), Title.KeyText, Title.NameText);
    ShowText(GetChild<kvtgame::CGUILabel>(TextLabel), Text.KeyText, Text.NameText);
}

bool CTextNotice::IsDismissed(float dt, Cursor cursor)
{
    // The base is asked first, so its own check still runs while automatic play is on.
    return COkWindow::IsDismissed(dt, cursor) || g_AutoPlayMode != 0;
}
