/*
 * Shows a message whose title and text are given as keys, either of a named section or of the
 * default one. A folder noted beforehand is opened when the message closes.
 */
#include "Interface/Menus/GameMsgWnd.h"

#include "Helpers/source/OpenLink.h"
#include "Tavo/Core/Text.h"

CGameMsgWnd::CGameMsgWnd() : CTextNotice(L"GameMsgWnd_LTitleWnd", L"GameMsgWnd_LGameMsg", L"GameMsgWnd_BtOk") {}

void CGameMsgWnd::Open(Str section, Str titleKey, Str messageKey)
{
    SetTexts(section, titleKey, section, messageKey);
    CTextNotice::Open();
}

void CGameMsgWnd::ShowMessage(Str titleKey, Str messageKey)
{
    Open(GetDefaultKeyText(), titleKey, messageKey);
}

void CGameMsgWnd::SetFileToOpen(const std::filesystem::path& folder)
{
    // With an error code absolute() does not throw for a bad path but returns an empty one, and
    // Close() then opens nothing.
    std::error_code error;
    FileToOpen = std::filesystem::absolute(folder, error); // so it can never pass for the address of a page
}

void TellOfMissingFiles()
{
    if (g_pGameMsgWnd)
    {
        g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_files_missing", L"t_gmsgwnd_msg_files_missing");
    }
}

void CGameMsgWnd::Close()
{
    CTextNotice::Close();
    if (!FileToOpen.empty())
    {
        OpenLink(kvt::FromUtf8(FileToOpen.string()));
        // Emptied so that the next message does not open the folder again.
        FileToOpen.clear();
    }
}
