/*
 * Plays through the options window as Anna and follows each choice from the moment it is tried
 * out, through Apply, Cancel or Esc, to what a restart brings back. Volumes and pointer take
 * effect at once and are undone on leaving. A changed display goes on to KeepMode, where
 * g_pSaveOptionsMenu asks whether to keep it and takes it back after fifteen seconds. The state
 * from which the window was opened, main menu or pause menu, is the one it returns to.
 * BaseAppSettings, TempPlayer and g_Volumes hold the results, next to the settings file and the
 * saved player.
 */
#include "Benches/MenuBench.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/SettingsFile.h"
#include "App/Source/WinPC/SystemCursor.h"
#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/SaveOptionsMenu.h"
#include "Interface/Menus/UserMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <cmath>

using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using Mode = kvtcore::SVideoMode;

namespace {

// Full screen, width, height and refresh rate, in the order in which the arrows walk through them.
// The tests begin at Desktop, the middle one, with a neighbour on either side.
constexpr Mode Small{true, 800, 600, 75}, Desktop{true, 1024, 768, 60}, Wide{true, 1366, 768, 50};

// A click hits a slider only to the nearest point of the screen, so a volume may be off by 0.03.
auto About(float volume)
{
    return FloatNear(volume, 0.03f);
}

class Options : public CMenuBenchWithAnna
{
protected:
    // The modes are handed over before the window opens, as it offers what it finds there. The
    // current state chooses the button, so the same call works from the main menu and from the
    // pause menu.
    void Open(std::vector<Mode> modes = {Small, Desktop, Wide})
    {
        BaseAppSettings.VideoModes = std::move(modes);
        const bool paused = g_GameState == GameState::PauseMenu;
        paused ? Press(g_pEscMenu, L"BOptions") : Press(g_pMainMenu, L"B_options");
        ASSERT_EQ(g_GameState, GameState::Options);
    }

    // This overload hides those of the base class, which the using line below brings back.
    void Press(const wchar_t* widget, int times = 1) { Press(g_pOptionsMenu, widget, times); }
    using CMenuBench::Press;

    // Shares of its width and height, from the upper left corner.
    void ClickInside(const wchar_t* widget, float x, float y = 0.5f)
    {
        // On a slider from x1 = 200 to x2 = 400 a share of 0.1 is a click at 220; without a y the
        // click goes to half its height.
        const kvtmath::Rect2 rect = g_pOptionsMenu->GetChild(widget)->GetRectRender();
        Game->Click({std::lerp(rect.x1, rect.x2, x), 0, std::lerp(rect.y1, rect.y2, y)});
    }

    // One step up from Desktop, 1024 to 1366, and Apply. The new mode is already on the screen
    // while the question stands open; the caller has to answer it or let the time run out.
    void TryWideScreen()
    {
        Open();
        Press(L"BPlus");
        Press(L"BApply");
        ASSERT_EQ(g_GameState, GameState::KeepMode);
        ASSERT_EQ(GetScreenWidth(), Wide.Width);
    }

    // Measured on the picture itself, so it shows the mode in force and not merely the one that
    // was noted.
    int GetScreenWidth() { return Game->Picture().Width; }
    static bool IsEnabled(const wchar_t* widget) { return g_pOptionsMenu->GetChild(widget)->GetEnable(); }
    static bool IsSystemCursor() { return dynamic_cast<CSystemCursor*>(BaseAppSettings.MouseCursor); }
};

// ---- Volumes, pointer, language

TEST_F(Options, EachSliderSetsItsOwnChannelAndApplyKeepsThemWithThePointer)
{
    Open();
    // Four different shares, so that two channels swapped by mistake would be noticed.
    ClickInside(L"SlayderSound", 0.1f);
    ClickInside(L"SlayderMusik", 0.3f);
    ClickInside(L"SlayderSreda", 0.5f);
    ClickInside(L"SlayderVoiceover", 0.7f);
    const auto chosen = ElementsAre(About(0.1f), About(0.3f), About(0.5f), About(0.7f));
    EXPECT_THAT(g_Volumes, chosen);
    Press(L"CheckCursor");
    Press(L"BApply");
    EXPECT_EQ(g_GameState, GameState::MainMenu); // the display is as it was: no question

    EXPECT_THAT(GetSaved(L"Anna").MusicVolume, About(0.3f)); // already before the program ends
    // The volumes are global and could outlive the restart. Overwriting them makes sure that the
    // values checked below were loaded.
    std::ranges::fill(g_Volumes, 1.f);
    Restart();
    EXPECT_THAT(g_Volumes, chosen);
    EXPECT_TRUE(IsSystemCursor());
}

TEST_F(Options, VolumesAndPointerAreTriedOutAtOnceAndEscapeTakesThemBack)
{
    kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    ASSERT_GE(sound->InitForTest(), 0);
    // Mixes 0.1 s and drops it, so that the ramp is over before the 0.2 s that are judged. Samples
    // of up to 2 either way still count as silence.
    const auto isMusicHeard = [sound] {
        sound->PlayLoop(L"MainMenu");
        sound->Mix(0.1f); // a new volume is reached by a ramp
        sound->Update(LongFrame);
        return std::ranges::any_of(sound->Mix(0.2f), [](int sample) { return std::abs(sample) > 2; });
    };
    Open();
    for (const wchar_t* slider : {L"SlayderSound", L"SlayderMusik", L"SlayderSreda", L"SlayderVoiceover"})
    {
        ClickInside(slider, 0);
    }
    Press(L"CheckCursor");
    EXPECT_FALSE(isMusicHeard());
    EXPECT_TRUE(IsSystemCursor());

    Escape();
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    EXPECT_TRUE(isMusicHeard());
    EXPECT_THAT(g_Volumes, testing::Each(0.8f));
    EXPECT_FALSE(IsSystemCursor());
    EXPECT_THAT(SettingsFile().GetFloat(L"Game", L"MusikVolume", 0), About(0.8f)); // for the next start
}

TEST_F(Options, WhatWasChosenBeforeTheFirstPlayerWaitsForHer)
{
    // Leaves the game with no player at all, so the choices below have only the general settings
    // to be kept in.
    BaseP->DeletePlayer(L"Anna");
    TempPlayer = {};
    Open();
    ClickInside(L"SlayderMusik", 0.3f);
    // This changes the display, so Apply leads to the question, which has to be answered before
    // the restart.
    Press(L"CheckFull");
    Press(L"BApply");
    Press(g_pSaveOptionsMenu, L"BYes");

    Restart();
    EXPECT_THAT(TempPlayer.MusicVolume, About(0.3f));
    EXPECT_EQ(TempPlayer.FullScreen, 0);
}

TEST_F(Options, ALanguageWithAFlagIsOfferedAndHoldsFromApplyOn)
{
    const CAlteredGame data;
    // Two languages are added, but only Russian gets a picture named Lang_ru, and so the list
    // holds en and ru.
    data.Replace("DataUnpack/config.xml", "</Languages>", "<Language Code='de'/><Language Code='ru'/></Languages>");
    data.Replace("Data/Interface/OptionsMenu.xml", "<Image ", "<Image Name='Lang_ru' Model='S_Knob'/><Image ");
    data.Write("Data/Localisation/ru/Fonts.xml", data.Read("Data/Localisation/en/Fonts.xml"));
    data.Write("Data/Localisation/ru/Options.xml",
               "<Texts><Section Name='k_options_menu'><Text Key='t_apply'>Готово</Text></Section></Texts>");
    Restart(data.Get());
    const auto selected = [] { return g_pOptionsMenu->GetChild<kvtgame::CGUIListBox>(L"ListLanguage")->GetSelIndex(); };

    Open();
    ClickInside(L"ListLanguage", 0.5f, 0.5f); // the second of its three lines; German has no flag
    Press(L"BCancel");
    EXPECT_EQ(g_CurrentLanguage, L"en");

    Open();
    // Back at the first line: the choice given up with BCancel must not be remembered by the
    // window.
    EXPECT_EQ(selected(), 0);
    ClickInside(L"ListLanguage", 0.5f, 0.5f);
    Press(L"BApply");
    // The new texts are there as soon as Apply is pressed, without a restart.
    EXPECT_EQ(GetText(g_pOptionsMenu, L"BApply"), L"Готово");

    Restart(data.Get());
    Open();
    EXPECT_EQ(g_CurrentLanguage, L"ru");
    EXPECT_EQ(selected(), 1);
}

TEST_F(Options, EscapeIsIgnoredWhileTheWindowMoves)
{
    // Click() and not Press(), which would wait until the window rests; Esc has to arrive while it
    // is still coming in.
    Game->Click(g_pMainMenu, L"B_options");
    Game->Key(Key::Escape);
    Settle();
    ASSERT_EQ(g_GameState, GameState::Options);

    Press(L"CheckFull");
    // The same on the way out: Esc must not turn the Apply that is under way into a Cancel.
    Game->Click(g_pOptionsMenu, L"BApply");
    Game->Key(Key::Escape);
    Settle();
    EXPECT_EQ(g_GameState, GameState::KeepMode);
}

// ---- The display

TEST_F(Options, TheArrowsStopAtTheEndsOfTheListAndRestInAWindow)
{
    Open();
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"1024 × 768");
    // The first click goes from 1024 to 800, the second finds the end of the list. Of the three
    // upward clicks below, the last likewise changes nothing.
    Press(L"BMinus", 2);
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"800 × 600");
    EXPECT_FALSE(IsEnabled(L"BMinus"));
    Press(L"BPlus", 3);
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"1366 × 768");
    EXPECT_FALSE(IsEnabled(L"BPlus"));

    // In a window the arrows change nothing and the label shows the window's size. Ticking the box
    // again brings back the mode chosen before, 1366 × 768.
    Press(L"CheckFull");
    Press(L"BMinus");
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"1024 × 768") << "That of a window";
    Press(L"CheckFull");
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"1366 × 768");
    Press(L"BCancel");
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    EXPECT_TRUE(BaseAppSettings.Video.FullScreen);
}

TEST_F(Options, AModeThatIsKeptHoldsAtTheNextStartAndOutlastsAWindow)
{
    TryWideScreen();
    Press(g_pSaveOptionsMenu, L"BYes");
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    Restart();
    EXPECT_EQ(BaseAppSettings.Video, Wide);

    Open();
    // The label now stands at 800 × 600, but a window is what gets applied. The size kept for the
    // full screen must remain 1366 and not become what was last shown.
    Press(L"BMinus", 2);
    Press(L"CheckFull");
    Press(L"BApply");
    Press(g_pSaveOptionsMenu, L"BYes");
    EXPECT_EQ(GetScreenWidth(), BaseAppSettings.WindowedWidth);
    EXPECT_EQ(TempPlayer.FullScreen, 0);
    EXPECT_EQ(TempPlayer.Width, Wide.Width);

    Open();
    EXPECT_FALSE(IsTicked(*g_pOptionsMenu, L"CheckFull"));
    Press(L"BApply");
    EXPECT_EQ(g_GameState, GameState::MainMenu); // a window already, whatever size is shown
}

TEST_F(Options, AModeThatIsLeftAloneForFifteenSecondsGoesBack)
{
    TryWideScreen();
    EXPECT_THAT(GetText(g_pSaveOptionsMenu, L"Text"), HasSubstr(L" 15 "));
    // 14 s leave one second on the label; at 14.9 s the window still rests, and at 15.05 s the
    // time is over and the old mode returns.
    Game->Step(14);
    EXPECT_THAT(GetText(g_pSaveOptionsMenu, L"Text"), HasSubstr(L"\n 1 "));
    Game->Step(0.9f);
    EXPECT_FALSE(g_pSaveOptionsMenu->IsMoving());

    Game->Step(0.15f);
    Settle();
    EXPECT_EQ(g_GameState, GameState::MainMenu);
    EXPECT_EQ(GetScreenWidth(), Desktop.Width);
    // 0 means that no size was chosen; a mode that went back must leave no trace with the player
    // or in the settings.
    EXPECT_EQ(TempPlayer.Width, 0);
    EXPECT_EQ(SettingsFile().GetInt(L"Video", L"Width", 0), 0);
}

TEST_F(Options, WhoChoosesTheDesktopsSizeHasItOnAnyLaterScreen)
{
    TryWideScreen();
    Press(g_pSaveOptionsMenu, L"BYes");
    Open();
    Press(L"BMinus");
    Press(L"BApply");
    Press(g_pSaveOptionsMenu, L"BYes");
    EXPECT_EQ(GetScreenWidth(), Desktop.Width);
    // The desktop's size is kept as 0 and not as 1024, so that it follows whatever screen the game
    // starts on later.
    EXPECT_EQ(TempPlayer.Width, 0);
}

TEST_F(Options, FromThePauseMenuEveryWayLeadsBackToIt)
{
    PlayAndPause();
    Open();
    Escape();
    EXPECT_EQ(g_GameState, GameState::PauseMenu);

    TryWideScreen();
    // Esc on the question is a no: the old mode comes back, and so does the pause menu.
    Escape();
    EXPECT_EQ(g_GameState, GameState::PauseMenu);
    EXPECT_EQ(GetScreenWidth(), Desktop.Width);

    TryWideScreen();
    Press(g_pSaveOptionsMenu, L"BYes");
    EXPECT_EQ(g_GameState, GameState::PauseMenu);
}

TEST_F(Options, AChosenPlayerBringsHerVolumesAndIsAskedAboutHerDisplay)
{
    PlayAndPause(); // what comes after a visit to the pause menu must not lead back to it
    Open();
    Escape();
    Press(g_pEscMenu, L"BExit");
    ASSERT_TRUE(Reaches(GameState::MainMenu));

    BaseP->SetInfoPlayer({.Name = L"Bob", .MusicVolume = 0.25f, .Width = Wide.Width, .Height = Wide.Height});
    g_NextGameState = GameState::Players;
    Settle();
    g_pUserMenu->GetChild<kvtgame::CGUIListBox>(L"ListName")->SetSelIndex(1);
    Press(g_pUserMenu, L"BOk");
    EXPECT_EQ(g_Volumes[ChannelMusic], 0.25f);
    // Bob's saved size differs from the one on the screen, so it is tried out and asked about like
    // a choice made in the options.
    ASSERT_EQ(g_GameState, GameState::KeepMode);
    EXPECT_EQ(GetScreenWidth(), Wide.Width);
    Press(g_pSaveOptionsMenu, L"BYes");
    EXPECT_EQ(g_GameState, GameState::MainMenu);
}

TEST_F(Options, WithoutAnyModeSizeAndRefreshRateStay)
{
    // A window with the sizes of Wide. With an empty list the arrows have nowhere to go and the
    // label stays empty, and ticking the box changes only the first member, which makes the
    // pending mode equal to Wide.
    BaseAppSettings.Video = {false, 1366, 768, 50};
    Open({});
    Press(L"CheckFull");
    Press(L"BPlus");
    Press(L"BMinus");
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"");
    Press(L"BApply");
    EXPECT_EQ(BaseAppSettings.VideoPending, Wide);
}

TEST_F(Options, WhereNoWindowIsPossibleTheBoxSaysSoAndTheSizeCanStillBeChosen)
{
    // A width of 0 says that no window is possible. The box then refuses to be unticked and a
    // notice opens instead, while the arrows go on working.
    BaseAppSettings.WindowedWidth = 0;
    Open();
    Press(L"BPlus");
    EXPECT_EQ(GetText(g_pOptionsMenu, L"LSet"), L"1366 × 768");
    Press(L"CheckFull");
    EXPECT_TRUE(IsTicked(*g_pOptionsMenu, L"CheckFull"));
    ASSERT_TRUE(g_pBadWindowModeMenu);
    EXPECT_TRUE(g_pBadWindowModeMenu->GetVisible());
}

}
