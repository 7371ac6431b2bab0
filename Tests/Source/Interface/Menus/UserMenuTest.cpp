/*
 * Tests how players are created, chosen, deleted and reported as damaged, through the player list,
 * the name window and their small question boxes. A step is asked for by a click or through
 * g_NextGameState, and Reaches() waits for the state that should follow. Saved results are checked
 * after Restart(), which loads the players from disk again, or by reading the files directly. The
 * player's own name is stored as the step of her game, so it can be seen whose game was loaded.
 */
#include "Interface/Menus/UserMenu.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/SettingsFile.h"
#include "Benches/MenuBench.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/UserDeleteMenu.h"
#include "Interface/Menus/UserDestroyMenu.h"
#include "Interface/Menus/UserExistMenu.h"
#include "Interface/Menus/UserNameMenu.h"
#include "Interface/Menus/UserNameMenuMnogo.h"
#include "Tavo/Core/FileSystem.h"

using namespace GameState;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The same name window in three states; they differ in where a good name leads and in whether Esc
// may leave.
constexpr int NameStates[] = {NewNameCreate, NewNamePlay, NewNameChange};

class PlayerWindows : public CMenuBench
{
protected:
    // Each has a game of her own, in two slots. The last one is playing.
    void AddPlayers(std::initializer_list<const wchar_t*> names)
    {
        for (const wchar_t* name : names)
        {
            // The name doubles as the step, in the main slot and in the bonus slot.
            TempPlayer.Progress[0].StepName = TempPlayer.Progress[1].StepName = name;
            BecomePlayer(name);
            // The name noted here decides who is loaded at the next start; after the loop it is
            // the last of the list.
            SettingsFile().SetString(L"Game", L"PlayerName", name);
        }
    }

    void Enter(int state)
    {
        g_NextGameState = state;
        ASSERT_TRUE(Reaches(state));
    }

    void ClickLine(int line)
    {
        const kvtmath::Rect2 list = g_pUserMenu->GetChild(L"ListName")->GetRectRender();
        const float share = (float(line) + 0.5f) / CBasePlayers::MaxPlayers;
        Game->Click({(list.x1 + list.x2) / 2, 0, std::lerp(list.y1, list.y2, share)});
    }

    void GiveName(Str name)
    {
        // Typed without clicking into the field first, so the window must take keys as soon as it
        // is there.
        Game->Type(name);
        Game->Click(g_pUserNameMenu, L"BOk");
    }

    static std::vector<std::wstring> GetNames()
    {
        std::vector<std::wstring> names;
        BaseP->GetPlayerNames(names);
        return names;
    }

    static std::wstring GetRememberedName() { return SettingsFile().GetString(L"Game", L"PlayerName"); }
};

}

TEST_F(PlayerWindows, FirstPlayerIsSavedAtOnceAndGoesOnToTheDifficulty)
{
    Game->Click(g_pMainMenu, L"B_play");
    ASSERT_TRUE(Reaches(NewNamePlay));
    // A click that misses the box must not take the typing away from it.
    Game->Click({0, 0, 300}); // beside the box
    // The slash is dropped and the blanks at both ends are cut off, while the one inside and the
    // apostrophe stay.
    Game->Type(L"  Аня/ O'Lee ");
    Game->Key(Key::Enter);
    EXPECT_TRUE(Reaches(Difficulty));

    // A second set of players, read from the same folder, shows what is on disk before the program
    // has ended.
    CBasePlayers onDisk(CGlobalFileSystemGetInstance2()->GetUserFolder());
    onDisk.Load();
    EXPECT_TRUE(onDisk.HasPlayerName(L"Аня O'Lee"));
    Restart();
    EXPECT_EQ(TempPlayer.Name, L"Аня O'Lee");
}

TEST_F(PlayerWindows, NewPlayerTakesOverTheOptionsButNoGame)
{
    AddPlayers({L"Anna"});
    TempPlayer.CursorWindows = 1;
    TempPlayer.DifficultyMode = 2;
    Game->Click(g_pMainMenu, L"B_change");
    ASSERT_TRUE(Reaches(Players));
    Game->Click(g_pUserMenu, L"BCreate");
    ASSERT_TRUE(Reaches(NewNameCreate));
    // Changed only in what is heard now and not in Anna's record: Bob must take over the current
    // volume.
    g_Volumes[ChannelMusic] = 0.25f;
    GiveName(L"Bob");
    EXPECT_TRUE(Reaches(MainMenu));
    EXPECT_EQ(GetText(g_pMainMenu, L"NameUser"), L"Bob");

    Restart();
    EXPECT_THAT(GetNames(), ElementsAre(L"Anna", L"Bob"));
    EXPECT_EQ(TempPlayer.Name, L"Bob");
    EXPECT_EQ(TempPlayer.CursorWindows, 1);
    EXPECT_EQ(TempPlayer.MusicVolume, 0.25f);
    // -1 means that no difficulty was chosen; Anna's 2 must not pass to Bob, and neither must her
    // progress.
    EXPECT_EQ(TempPlayer.DifficultyMode, -1);
    EXPECT_TRUE(TempPlayer.Progress == SInfoPlayer().Progress);
}

TEST_F(PlayerWindows, BlanksAreNoName)
{
    Enter(NewNameChange);
    const kvtgame::CGUIBaseObject* ok = g_pUserNameMenu->GetChild(L"BOk");
    // An ordinary blank and the wide ideographic one; both count as empty.
    Game->Type(L" \u3000");
    EXPECT_FALSE(ok->GetEnable());
    // Enter must not get round the disabled button.
    Game->Key(Key::Enter);
    EXPECT_FALSE(g_pUserNameMenu->IsMoving());
    Game->Type(L"a");
    EXPECT_TRUE(ok->GetEnable());
    Game->Key(Key::Backspace);
    EXPECT_FALSE(ok->GetEnable());
    EXPECT_THAT(GetNames(), IsEmpty());
}

TEST_F(PlayerWindows, UsedNameNeverReplacesAGame)
{
    AddPlayers({L"Anna"});
    for (const int state : NameStates)
    {
        SCOPED_TRACE(state);
        Enter(state);
        // Differs from Anna only in case and in a blank at the end, and must count as the same
        // name in all three states.
        GiveName(L"aNNA ");
        ASSERT_TRUE(Reaches(PlayerExists));
        Game->Click(g_pUserExistMenu, L"BOk");
        EXPECT_TRUE(Reaches(Players));
    }
    Restart();
    EXPECT_EQ(TempPlayer.Progress[0].StepName, L"Anna");
}

TEST_F(PlayerWindows, SevenPlayersAtMost)
{
    // Six, so that the seventh can still be made through the windows. After that the list refuses
    // before it asks for a name, and the name window refuses when it was reached directly.
    AddPlayers({L"1", L"2", L"3", L"4", L"5", L"6"});
    Enter(Players);
    Game->Click(g_pUserMenu, L"BCreate");
    ASSERT_TRUE(Reaches(NewNameCreate));
    GiveName(L"7");
    ASSERT_TRUE(Reaches(MainMenu));

    Enter(Players);
    Game->Click(g_pUserMenu, L"BCreate");
    ASSERT_TRUE(Reaches(TooManyPlayers));
    Game->Click(g_pUserNameMenuMnogo, L"BOk");
    EXPECT_TRUE(Reaches(Players));
    for (const int state : NameStates)
    {
        Enter(state);
        GiveName(L"8");
        EXPECT_TRUE(Reaches(TooManyPlayers)) << state;
    }
    EXPECT_THAT(GetNames(), testing::SizeIs(7));
}

TEST_F(PlayerWindows, ChoiceCountsOnlyWhenConfirmedAndLosesNothingOfThePlayerBefore)
{
    AddPlayers({L"Anna", L"Bob", L"Cleo"});
    // Set in memory only. Choosing Bob must save it with Cleo first, which the last line checks.
    TempPlayer.MainStoryEnded = 3;
    Enter(Players);
    ClickLine(1);
    Game->Key(Key::Escape);
    ASSERT_TRUE(Reaches(MainMenu));
    EXPECT_EQ(TempPlayer.Name, L"Cleo");

    Enter(Players);
    ClickLine(1);
    Game->Key(Key::Enter);
    ASSERT_TRUE(Reaches(MainMenu));
    Restart();
    EXPECT_EQ(TempPlayer.Progress[0].StepName, L"Bob");
    EXPECT_EQ(GetSaved(L"Cleo").MainStoryEnded, 3);
}

TEST_F(PlayerWindows, DeletingAnotherPlayerIsAskedAndLeavesTheCurrentOne)
{
    AddPlayers({L"Anna", L"Bob", L"Cleo"});
    Enter(Players);
    for (const wchar_t* answer : {L"BCancel", L"BOk"})
    {
        // In the second pass this also proves that BCancel has deleted no one.
        EXPECT_THAT(GetNames(), testing::SizeIs(3));
        ClickLine(1);
        Game->Key(Key::Delete);
        ASSERT_TRUE(Reaches(PlayerDelete));
        EXPECT_EQ(GetText(g_pUserDeleteMenu, L"Name"), L"Bob");
        Game->Click(g_pUserDeleteMenu, answer);
        ASSERT_TRUE(Reaches(Players));
    }
    Restart();
    EXPECT_THAT(GetNames(), ElementsAre(L"Anna", L"Cleo"));
    EXPECT_EQ(TempPlayer.Progress[0].StepName, L"Cleo");
}

TEST_F(PlayerWindows, AfterTheCurrentPlayerComesTheFirstAndAfterTheLastANewName)
{
    // Deletes whoever is selected when the list opens. No line is clicked, so this relies on the
    // list selecting the current player, here Bob and then Anna.
    const auto deleteSelected = [&] {
        Game->Click(g_pUserMenu, L"BDelete");
        ASSERT_TRUE(Reaches(PlayerDelete));
        Game->Click(g_pUserDeleteMenu, L"BOk");
        ASSERT_TRUE(Reaches(Players));
    };
    AddPlayers({L"Anna", L"Bob"});
    Enter(Players);
    deleteSelected();
    EXPECT_EQ(TempPlayer.Progress[0].StepName, L"Anna");
    EXPECT_EQ(GetRememberedName(), L"Anna");

    deleteSelected();
    EXPECT_TRUE(TempPlayer.Progress == SInfoPlayer().Progress);
    // With no players left, neither button may lead to the main menu; both must ask for a name.
    for (const wchar_t* button : {L"BOk", L"BCancel"})
    {
        Enter(Players);
        Game->Click(g_pUserMenu, button);
        EXPECT_TRUE(Reaches(NewNameChange));
    }
    Restart();
    EXPECT_THAT(GetNames(), IsEmpty());
}

TEST_F(PlayerWindows, EscLeadsBackButNotWhileTheWindowMoves)
{
    AddPlayers({L"Anna"});
    // Pairs of the state and where Esc leads from it. Two equal states mean that Esc does nothing
    // there, as a name is still needed.
    const std::pair<int, int> ways[] = {
        {Players, MainMenu},     {NewNamePlay, NewNamePlay}, {NewNameCreate, MainMenu}, {NewNameChange, NewNameChange},
        {PlayerDelete, Players}, {PlayerExists, Players},    {TooManyPlayers, Players}};
    for (const auto& [from, to] : ways)
    {
        SCOPED_TRACE(from);
        g_NextGameState = from;
        // A single step starts the window moving, so the first Esc must be ignored and only the
        // second, at rest, counts.
        Game->Step();
        Game->Key(Key::Escape);
        ASSERT_TRUE(Reaches(from));
        Game->Key(Key::Escape);
        EXPECT_TRUE(Reaches(to));
    }
}

TEST_F(PlayerWindows, EachDamagedFileIsAnnouncedOnceAndKept)
{
    AddPlayers({L"Anna", L"O'Lee", L"Zoe"});
    const std::filesystem::path folder = CGlobalFileSystemGetInstance2()->GetUserFolder();
    for (const wchar_t* name : {L"Anna", L"O'Lee"})
    {
        // Cut to 100 bytes, the file no longer loads, so the name on the notice comes from the
        // file's name, which is in small letters.
        std::filesystem::resize_file(folder / (CPlayerCopies::FileNameOf(name) + ".dat"), 100);
    }
    Restart();
    for (const wchar_t* name : {L"anna", L"o'lee"})
    {
        Game->WaitUntilOpen(g_pUserDestroyMenu);
        EXPECT_EQ(GetText(g_pUserDestroyMenu, L"Name"), name);
        Game->Click(g_pUserDestroyMenu, L"BOk");
        ASSERT_TRUE(Game->WaitFor([] { return !g_pUserDestroyMenu->GetVisible(); }));
    }
    EXPECT_FALSE(BaseP->HasBrokenFiles());
    EXPECT_THAT(GetNames(), ElementsAre(L"Zoe"));
    // The damaged file is set aside under another ending with its 100 bytes intact.
    EXPECT_EQ(std::filesystem::file_size(folder / "anna.bad"), 100u);
}

TEST_F(PlayerWindows, AFileThatCannotBeReadTodayIsNamedAndNotCalledDamaged)
{
    AddPlayers({L"Anna"});
    const std::filesystem::path file = CGlobalFileSystemGetInstance2()->GetUserFolder() / "anna.dat";
    std::filesystem::remove(file);
    // A folder in place of the file: something of that name exists but cannot be read, which is
    // not the same as damaged contents.
    std::filesystem::create_directory(file);
    Restart();
    Game->WaitUntilOpen(g_pUserDestroyMenu);
    EXPECT_EQ(GetText(g_pUserDestroyMenu, L"Name"), L"anna");
    EXPECT_THAT(kvt::ToUtf8(GetText(g_pUserDestroyMenu, L"Text")), testing::HasSubstr("The file stays as it is"));
}
