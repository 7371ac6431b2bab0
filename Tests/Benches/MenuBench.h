#pragma once

#include "Benches/GameBench.h"
#include "GameState.h"
#include "Players/BasePlayers.h"
#include "Support/BuiltGame.h"
#include "Tavo/Input/Key.h"

#include <optional>

#include <gmock/gmock.h>

// The built game for the tests of the menus, at its main menu and without a player. It waits in the longest frames
// there are, so that waiting is cheap.
class CMenuBench : public testing::Test
{
protected:
    static constexpr float LongFrame = 0.05f; // seconds

    void SetUp() override { Restart(); }

    void RestartToTitle(const std::filesystem::path& data = {}); // empty: the built data
    void Restart(const std::filesystem::path& data = {});        // and on to the main menu
    void PlayAndPause(); // with a player who has chosen nothing yet: into the first scene, and into the pause menu

    void Wait(float seconds);
    bool Until(const std::function<bool()>& condition); // false: not within ten seconds
    void Settle();                                      // until the windows stand still
    bool Reaches(int state);                            // it is on, and its window stands still
    void Press(const kvtgame::CGUIForm* window, const wchar_t* widget, int times = 1); // settles before and after
    void Escape();                                                                     // likewise
    void EnterCommand(Str line); // in the developers' console, which the configuration must allow

    static void BecomePlayer(Str name); // the current record is hers from now on, and saved
    static SInfoPlayer GetSaved(Str name);
    static std::wstring GetText(const kvtgame::CGUIForm* window, const wchar_t* label);
    std::vector<std::wstring> Drawn() { return Game->Drawn(); }

    CTestFolder Home{"Menus"};
    std::optional<CGameBench> Game;
};

// The same with Anna, who has chosen nothing yet.
class CMenuBenchWithAnna : public CMenuBench
{
protected:
    void SetUp() override
    {
        CMenuBench::SetUp();
        BecomePlayer(L"Anna");
    }
};
