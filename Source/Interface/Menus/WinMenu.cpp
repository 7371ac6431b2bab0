/*
 * Both endings can be due at once: the main story is announced last, so its text is the one shown,
 * yet both are marked as announced before the save.
 */
#include "Interface/Menus/WinMenu.h"

#include "Interface/WindowKit/FormControls.h"
#include "Players/Ending.h"
#include "Players/PlayerSaver.h"

void CWinMenu::Open()
{
    Announce(TempPlayer.BonusChapterEnded, L"Text2");
    Announce(TempPlayer.MainStoryEnded, L"Text");
    SavePlayerInfo();
    Show();
}

void CWinMenu::Announce(int& ended, std::wstring_view text)
{
    if (ended != Ending::JustReached)
    {
        return;
    }
    ended = Ending::Announced;
    for (const wchar_t* name : {L"Text", L"Text2", L"TextSE"})
    {
        SetShown(*this, name, name == text);
    }
}
