#pragma once

#include "Interface/WindowKit/TextNotice.h"

#include <filesystem>

// A message with one button. The first one lies over the window that shows it, and that window steps and draws it. The
// second one is for the running game: whoever shows it pauses the story, and CGame goes on when it has closed.
class CGameMsgWnd : public CTextNotice
{
public:
    CGameMsgWnd();

    void Open(Str section, Str titleKey, Str messageKey);
    void ShowMessage(Str titleKey, Str messageKey); // of the form's own section
    // The file manager shows this folder when the next message closes: the game has just put something there.
    void SetFileToOpen(const std::filesystem::path& folder);
    void Close() override;

private:
    void OnEscape() override { Close(); }

    std::filesystem::path FileToOpen;
};

inline CGameMsgWnd* g_pGameMsgWnd = nullptr;
inline CGameMsgWnd* g_pGameMsgWnd2 = nullptr;

void TellOfMissingFiles(); // over the main menu, where the player finds herself when the story cannot go on
