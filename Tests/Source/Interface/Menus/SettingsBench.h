#pragma once

#include "BasePlayers.h"
#include "GameBench.h"
#include "GameState.h"
#include "Interface/Menus/CustomDifficultyMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/SaveOptionsMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <optional>

#include <gmock/gmock.h>

// The built game at its main menu, with a player who has chosen nothing yet: for the tests of options and difficulty.
class CSettingsBench : public testing::Test
{
protected:
    static constexpr float LongFrame = 0.05f; // seconds; the longest there is, so that waiting is cheap

    void SetUp() override
    {
        Restart();
        TempPlayer.Name = L"Anna";
        SavePlayerInfo();
    }

    void Restart(const std::filesystem::path& data = {})
    {
        Game.reset();
        Game.emplace(Home.Get(), CGameBench::SOptions{.Data = data});
        ASSERT_TRUE(Game->GoToMainMenu());
    }

    // Until all windows stand still.
    void Settle()
    {
        const std::initializer_list<CMenuWindow*> windows = {g_pOptionsMenu,          g_pSaveOptionsMenu,
                                                             g_pSelectDifficultyMenu, g_pCustomDifficultyMenu,
                                                             g_pSelectHintMenu,       g_pEscMenu};
        int frames = 0;
        do
        {
            Game->Step(LongFrame);
            ASSERT_LT(++frames, 100) << "A window never comes to rest";
        } while (std::ranges::any_of(windows, &CMenuWindow::IsMoving));
    }

    void Press(const kvtgame::CGUIForm* window, const wchar_t* widget, int times = 1)
    {
        for (; times > 0; --times)
        {
            Game->Click(window, widget);
            Settle();
        }
    }

    void Escape()
    {
        Game->Key(Key::Escape);
        Settle();
    }

    // From the main menu into the first scene, and from there into the pause menu.
    void PlayAndPause()
    {
        Press(g_pMainMenu, L"B_play");
        Press(g_pSelectDifficultyMenu, L"BApply");
        Game->Run(1);
        Game->Click(g_pRolikInterfaceMenu, L"BSkip");
        ASSERT_TRUE(Game->WaitFor([] {
            const CBaseEpisod* episode = g_pLogic->GetEpisod();
            return episode && episode->GetState() == CBaseEpisod::Playing;
        }));
        Escape();
        ASSERT_EQ(g_GameState, GameState::PauseMenu);
    }

    static std::wstring GetText(const kvtgame::CGUIForm* window, const wchar_t* label)
    {
        return window->GetChild<kvtgame::CGUILabel>(label)->GetText();
    }

    CTestFolder Home{"Settings"};
    std::optional<CGameBench> Game;
};
