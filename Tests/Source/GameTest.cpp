/*
 * Starts the whole game on a temporary folder that holds little more than empty tables and forms.
 * WriteLeastData fills the folder, and each test then takes something away or asks for something
 * the data cannot give. Two tests run the game through CGameBench, with the same folder as home
 * and as data. The last one runs CGameApp directly, because there the start itself has to fail.
 * Results are read from the game's globals and from the captured log.
 */
#include "Benches/GameBench.h"
#include "GameState.h"
#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

// The least that a game must have beside the program.
void WriteLeastData(const CTestFolder& folder)
{
    folder.Write("DataUnpack/config.xml", "<Config><SaveDir Value='Test'/></Config>");
    for (const std::string data : {"Data", "DataCE"})
    {
        // Both data folders get the same set of tables, yet the loss of one is reported for its
        // own folder: the last test removes Steps.xml from DataCE alone.
        folder.Write(data + "/Logic/Steps.xml", "<Steps/>");
        folder.Write(data + "/Logic/logic.xml", "<Logic/>");
        folder.Write(data + "/Logic/predmets.xml", "<Panel/>");
        folder.Write(data + "/Logic/hog_predmets.xml", "<Predmets/>");
        folder.Write(data + "/Level/Levels.xml", "<Levels/>");
        folder.Write(data + "/Regions/Regions.xml", "<Regions/>");
        folder.Write(data + "/Roliki/Roliki.xml", "<Roliki/>");
    }
    folder.Write("Data/Regions/FormRegion.xml",
                 "<Form><Window><Element Type='Button' Name='B_Close' Width='9' Height='9'/></Window></Form>");
    folder.Write("Data/Interface/GPDialogs.xml", "<Dialogs/>");
    folder.Write("Data/Interface/HintMenu.xml", "<HintMenu><MessageBox/></HintMenu>");
    folder.Write("Data/Interface/Objects_found_window.KVTT",
                 "<Meshes><Mesh Name='ObjectPlace_T' Width='100' Height='100'/></Meshes>");
    for (const std::string form : {"MainMenu",
                                   "ExitMenu",
                                   "UserMenu",
                                   "UserDeleteMenu",
                                   "UserDestroyMenu",
                                   "UserNameMenu",
                                   "UserExistMenu",
                                   "UserNameMenuMnogo",
                                   "OptionsMenu",
                                   "SaveOptionsMenu",
                                   "SelectDifficultyMenu",
                                   "CustomDifficultyMenu",
                                   "SelectHintMenu",
                                   "NoSound",
                                   "BeyondMenu",
                                   "GameMessageWindow",
                                   "RolikInterfaceMenu",
                                   "WinMenu",
                                   "GamePanel",
                                   "PredmetMenu",
                                   "DialogInterface",
                                   "CreditsMenu"})
    {
        // "MainMenu" becomes Data/Interface/MainMenu.xml. A form without any widget is enough for
        // the start, but the file itself has to exist.
        folder.Write("Data/Interface/" + form + ".xml", "<Form/>");
    }
    for (const std::string form : {"EscMenu", "PlayMenu", "CongratulationsMenu", "ExtrasMenuExt"})
    {
        folder.Write("DataCE/Interface/" + form + ".xml", "<Form/>");
    }
}

TEST(GameTest, StartsWithTheLeastData)
{
    CTestFolder folder;
    WriteLeastData(folder);
    // The folder is declared before the game, so it is removed only after the game has been
    // destroyed.
    CGameBench game(folder.Get(), {.Data = folder.Get()});
    game.Run(1);
    EXPECT_TRUE(game.IsRunning());
    // WriteLeastData writes no form for this window, so its pointer stays null while the game runs
    // on.
    EXPECT_FALSE(g_pBadWindowModeMenu) << "It may be missing";
}

TEST(GameTest, WithoutAnyStepsThePlayerStaysInTheMainMenu)
{
    CTestFolder folder;
    WriteLeastData(folder);
    CGameBench game(folder.Get(), {.Data = folder.Get()});
    g_NextGameState = GameState::InGame;
    // One step has to take up the request and refuse it. Both the current and the next state are
    // checked, since a request left at InGame would still be pending.
    game.Step();
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    EXPECT_EQ(g_NextGameState, GameState::MainMenu);
    EXPECT_TRUE(game.Log().Contains(L"Empty steps logic."));
    EXPECT_TRUE(IsShown(g_pGameMsgWnd)) << "She is not told why";
}

TEST(GameTest, AMissingTableOrWindowEndsTheStartWithItsOwnLine)
{
    const std::pair<const char*, const wchar_t*> losses[] = {{"DataCE/Logic/Steps.xml", L"load steps CE!!!"},
                                                             {"DataCE/Interface/EscMenu.xml", L"Load esc menu."},
                                                             {"Data/Logic/logic.xml", L"load logic!!!"}};
    for (const auto& [file, line] : losses)
    {
        // A fresh folder for each loss keeps exactly one file missing at a time.
        CTestFolder folder;
        WriteLeastData(folder);
        std::filesystem::remove(folder.Get() / file);
        setenv("XDG_DATA_HOME", folder.Get().c_str(), 1);
        // The capture has to exist before Run, or the line written during the start would be
        // missed.
        kvtcore::CLogCapture log;
        // The application is a temporary that is gone after this statement, so the check of
        // g_pMainMenu below looks at what remains after it.
        EXPECT_EQ(CGameApp(folder.Get()).Run(), 1) << file;
        EXPECT_TRUE(log.Contains(line)) << file;
        EXPECT_FALSE(g_pMainMenu);
    }
}

}
