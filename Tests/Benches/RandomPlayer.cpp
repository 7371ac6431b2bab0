/*
 * Plays the built game at random and brings it back into the story afterwards. Play draws one
 * weighted deed after another; the deeds feed mouse, keyboard or display and let frames of uneven
 * length pass through Wait. ReturnToScene goes by half seconds instead and clicks its way through
 * the table in GetFrontWindow. Both end early when the program no longer runs. The random choices
 * come from one generator, so one draw more or less, or in another order, changes everything that
 * follows for a seed.
 */
#include "Benches/RandomPlayer.h"

#include "App/Source/BaseAppSettings.h"
#include "Benches/StoryPlayer.h"
#include "Game.h"
#include "GameState.h"
#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/Menus/CustomDifficultyMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/SaveOptionsMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/Menus/UserDeleteMenu.h"
#include "Interface/Menus/UserExistMenu.h"
#include "Interface/Menus/UserMenu.h"
#include "Interface/Menus/UserNameMenu.h"
#include "Interface/Menus/UserNameMenuMnogo.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/CreditsMenu.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/MoreGames.h"
#include "Interface/Windows/Tasks.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Support/BuiltGame.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <numeric>
#include <set>

using kvtgame::CGUIForm;
using kvtmath::Vec3;

namespace {

kvtcore::CInputMouseWinPC& Mouse()
{
    return *CGlobalMouseGetInstance2();
}

// Of all forms, so that a new button is clicked from the day it is there.
std::set<std::wstring> ReadWidgetNames()
{
    // A set is sorted, while a folder is listed in no fixed order; without the sorting the same
    // seed could choose another widget.
    std::set<std::wstring> names;
    for (const char* folder : {"Data/Interface", "DataCE/Interface"})
    {
        for (const auto& file : std::filesystem::directory_iterator(BuiltGameFolder() / folder))
        {
            std::ifstream form(file.path());
            for (std::string word; file.path().extension() == ".xml" && form >> word;)
            {
                // The word has to begin with the attribute, so that ModelName is not taken for
                // one. In Name="BOk" the last quote is at 9 and the start is 6 long, which leaves
                // the three letters BOk.
                if (constexpr std::string_view start = "Name=\""; word.starts_with(start))
                {
                    names.insert(kvt::FromUtf8(word.substr(start.size(), word.rfind('"') - start.size())));
                }
            }
        }
    }
    return names;
}

struct SWindow
{
    const CGUIForm* Form;
    const wchar_t* WayOn; // the button that leads towards the story
};

// The one that has the mouse; a null form in the story itself.
SWindow GetFrontWindow(int story = ProgressSlot::MainStory)
{
    using namespace GameState;
    const bool inStory = TempPlayer.ProgressIndex == story; // else in the extras, or in the other one
    // Gives null outside the state, so one form can stand in the table more than once: g_pMainMenu
    // is left by B_quit in Title and by B_play in MainMenu.
    const auto over = [](int state, const CGUIForm* form) { return g_GameState == state ? form : nullptr; };
    // The first form that is shown wins, so the order matters. The exit menu comes before
    // everything, and g_pMainMenu is the last entry of its state: a play menu or message shown
    // along with it is answered first.
    const SWindow windows[] = {
        {g_pExitMenu, L"BNo"},
        {g_pBadWindowModeMenu, L"BOk"},
        {g_pNoSoundMenu, L"BOk"},
        {over(Title, g_pMainMenu), L"B_quit"}, // any click skips the intro
        {over(MainMenu, g_pWinMenu), L"BOk"},
        {over(MainMenu, g_pPlayMenu), story == ProgressSlot::MainStory ? L"BGame" : L"BBonus"},
        {over(MainMenu, g_pGameMsgWnd), L"GameMsgWnd_BtOk"},
        {over(MainMenu, g_pExtrasMenuExt), L"ExtrMExt_BtMenu"},
        {over(MainMenu, g_pMoreGames), L"BClose"},
        {over(MainMenu, g_pMainMenu), L"B_play"},
        {over(Credits, g_pCreditsMenu), L"BOk"},
        {over(Options, g_pOptionsMenu), L"BCancel"},
        {over(KeepMode, g_pSaveOptionsMenu), L"BYes"},
        {over(Players, g_pUserMenu), L"BOk"},
        {over(NewNameCreate, g_pUserNameMenu), L"BOk"},
        {over(NewNamePlay, g_pUserNameMenu), L"BOk"},
        {over(NewNameChange, g_pUserNameMenu), L"BOk"},
        {over(PlayerDelete, g_pUserDeleteMenu), L"BCancel"},
        {over(PlayerExists, g_pUserExistMenu), L"BOk"},
        {over(TooManyPlayers, g_pUserNameMenuMnogo), L"BOk"},
        {over(Difficulty, g_pCustomDifficultyMenu), L"BApply"},
        {over(Difficulty, g_pSelectDifficultyMenu), L"BApply"},
        {g_pAchievement, L"BClose"},
        {g_pTasks, L"BClose"},
        {g_pGuideWnd, L"Guide_BtMenu"},
        {over(PauseMenu, g_pEscMenu), inStory ? L"BContinue" : L"BExit"},
        {over(InGame, g_pCongratulationsMenu), L"BOk"},
        {over(InGame, g_pGameMsgWnd2), L"GameMsgWnd_BtOk"},
        {over(InGame, g_pBeyondMenu), L"BOk"},
        {over(InGame, g_pSelectHintMenu), L"BExpert"},
    };
    const auto front = std::ranges::find_if(windows, [](const SWindow& window) { return IsShown(window.Form); });
    return front == std::end(windows) ? SWindow{} : *front;
}

// Map, diary and the shelf of the overdue lie over the story. The same arrow leads back from all of them.
bool IsStoryLeftAside()
{
    // Without an episode the state counts as Playing, and the check of the pointer then makes the
    // answer false before the level is asked for.
    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    const int state = episode ? episode->GetState() : CBaseEpisod::Playing;
    return state == CBaseEpisod::MapOpen || state == CBaseEpisod::DiaryOpen ||
           (state == CBaseEpisod::Playing && episode && episode->GetLevel()->GetName() == MagicMachineScene);
}

}

// In the extras she would fill the real documents folder and change the real desktop: she gets the bench's home for
// all of that, where there are no programs.
CRandomPlayer::CRandomPlayer(CGameBench& game, unsigned seed)
    : Game(game), Dice(seed), Desk({"HOME", "XDG_CONFIG_HOME", "PATH"}, std::getenv("XDG_DATA_HOME"))
{}

void CRandomPlayer::Play(int deeds)
{
    struct SDeed
    {
        void (CRandomPlayer::*Do)();
        int InStory, InWindow, InPuzzle; // how often, against the others
    };
    // The weights are shares of their column's sum, not percentages. In the story they add up to
    // 199, so ClickZone comes in about 40 of 100 deeds; in a window they add up to 160, of which
    // ClickWindow has 100. A weight of 0 rules a deed out: names are typed in windows only.
    static constexpr SDeed Deeds[] = {
        {&CRandomPlayer::ClickZone, 80, 2, 60},        {&CRandomPlayer::ClickItem, 10, 1, 3},
        {&CRandomPlayer::UseItem, 20, 0, 6},           {&CRandomPlayer::ClickPanel, 10, 1, 16},
        {&CRandomPlayer::AskForHint, 8, 0, 4},         {&CRandomPlayer::CloseCloseUp, 8, 0, 2},
        {&CRandomPlayer::ClickWindow, 8, 100, 4},      {&CRandomPlayer::ClickAnywhere, 12, 8, 12},
        {&CRandomPlayer::RightClick, 5, 2, 6},         {&CRandomPlayer::Drag, 5, 4, 5},
        {&CRandomPlayer::DragPiece, 5, 0, 50},         {&CRandomPlayer::TurnWheel, 3, 2, 3},
        {&CRandomPlayer::PressEscape, 3, 4, 3},        {&CRandomPlayer::PressKey, 3, 6, 3},
        {&CRandomPlayer::TypeName, 0, 12, 0},          {&CRandomPlayer::Dawdle, 15, 15, 15},
        {&CRandomPlayer::ResizeWindow, 1, 1, 1},       {&CRandomPlayer::LookElsewhere, 1, 1, 1},
        {&CRandomPlayer::SwapMouseAndFinger, 2, 1, 2},
    };
    for (; deeds > 0 && Game.IsRunning(); --deeds)
    {
        // Chosen anew for each deed, because the last one may have opened a window or a puzzle. A
        // window goes before a puzzle.
        const auto weight = GetFrontWindow().Form        ? &SDeed::InWindow
                            : CStoryPlayer::IsPuzzleOn() ? &SDeed::InPuzzle
                                                         : &SDeed::InStory;
        const auto add = [weight](int sum, const SDeed& deed) { return sum + deed.*weight; };
        const SDeed* deed = Deeds;
        // Walks along the weights until the lot is used up. In the story a lot of 85 passes
        // ClickZone (85 - 80 = 5) and stops at ClickItem (5 - 10 < 0). The lot is smaller than the
        // sum, so the walk ends within the table, and a weight of 0 is always passed.
        for (int lot = Pick(std::accumulate(Deeds, std::end(Deeds), 0, add)); (lot -= deed->*weight) >= 0;)
        {
            ++deed;
        }
        (this->*deed->Do)();
        // Half of the time the next deed follows at once; otherwise 0 to 14 frames pass.
        Wait(Chance(50) ? 0 : Pick(15));
    }
}

bool CRandomPlayer::ReturnToScene()
{
    // 200 turns are 100 seconds of game time, and four turns in a row, two seconds, prove that she
    // has arrived.
    constexpr int patience = 200, longerThanLeaving = 4; // half seconds
    // Play may have left her with a finger.
    Mouse().SetTouch(false);
    for (int turn = 0, inScene = 0; turn < patience && Game.IsRunning(); ++turn)
    {
        Game.Run(0.5f);
        AfterFrame();
        const SWindow window = GetFrontWindow(Story);
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        const bool onHerWay = episode && episode->GetState() != CBaseEpisod::Playing; // who knows where to
        // Counts the turns in a row without a window. An episode that is not Playing holds the
        // count at 1: too low to arrive, but not 0, so nothing is clicked below while it is on its
        // way.
        inScene = window.Form || !episode ? 0 : onHerWay ? 1 : inScene + 1;
        // Map and diary pass this test with the count held at 1; the shelf is left in the same way
        // while the episode is Playing.
        if (inScene && TempPlayer.ProgressIndex == Story && IsStoryLeftAside())
        {
            const kvtmath::AABBox3 arrow = g_pGamePanel->GetPortalTrig()->GetAABBox(kvtgame::ESpace::View);
            Press((arrow.min + arrow.max) * 0.5f);
            inScene = 0;
            continue;
        }
        if (inScene == longerThanLeaving && TempPlayer.ProgressIndex == Story)
        {
            // Button 1 is the right one, and zero is the middle of the window. This click is what
            // empties her hands.
            Press({}, 1);
            return true;
        }
        // A quiet scene, but of the other story: Escape calls the pause menu, for which
        // GetFrontWindow then names BExit. The count starts again, so the next Escape is at least
        // four turns away.
        if (inScene == longerThanLeaving)
        {
            inScene = 0;
            Game.Key(Key::Escape);
        }
        // The name is typed before BOk is clicked below.
        if (window.Form == g_pUserNameMenu)
        {
            Game.Type(L"Mum");
        }
        if (!inScene)
        {
            // No window and no episode: a film may be running, so its skip button is tried.
            window.Form ? Game.Click(window.Form, window.WayOn) : Game.Click(g_pRolikInterfaceMenu, L"BSkip");
        }
    }
    // Out of patience, or the program has ended.
    return false;
}

// ---- Chance. The distributions of the library differ from one library to the next.

int CRandomPlayer::Pick(size_t count)
{
    // The count must not be 0, so callers with a list test first whether it is empty. The raw
    // numbers of mt19937 are laid down by the standard, and the remainder keeps them the same
    // everywhere.
    return int(Dice() % count);
}

float CRandomPlayer::Between(float least, float most)
{
    constexpr int steps = 1000;
    // One step more than 1000, so that both ends can come up: between -3 and 3, a pick of 0 gives
    // -3, 500 gives 0 and 1000 gives 3.
    return std::lerp(least, most, float(Pick(steps + 1)) / steps);
}

Vec3 CRandomPlayer::AnyPoint()
{
    // Zero is the middle: a width of 1024 gives -512 to 512. Within braces the draws are made from
    // left to right, so x takes the first one with any compiler.
    return {Between(-0.5f, 0.5f) * BaseAppSettings.ScreenWidth, 0, Between(-0.5f, 0.5f) * BaseAppSettings.ScreenHeight};
}

// ---- Her hand

void CRandomPlayer::Wait(int frames)
{
    constexpr float longest = 0.05f; // seconds: the program cuts longer frames to this
    // For 0 frames nothing is drawn and AfterFrame is not called.
    for (; frames > 0 && Game.IsRunning(); --frames)
    {
        // Two frames in a hundred take no time at all.
        Game.Step(Chance(2) ? 0 : Between(0.001f, longest));
        AfterFrame();
    }
}

void CRandomPlayer::Press(const Vec3& point, int button)
{
    Mouse().FeedMove(point.x, point.z, true);
    // Often 0, and then the move and the press fall into the same frame.
    Wait(Pick(3));
    Mouse().Feed(button, true);
    // At least one frame lies between press and release, so that the game can see the button down.
    Wait(1 + Pick(3));
    Mouse().Feed(button, false);
    Wait(1);
}

void CRandomPlayer::Click(const Vec3& point)
{
    // Each press has a chance of one in five to be followed by another, so three in a row happen
    // too.
    do
    {
        Press(point);
    } while (Chance(20));
}

void CRandomPlayer::ClickWidgetOf(const CGUIForm* form)
{
    // The forms are read once, at the first click on a widget.
    static const std::set<std::wstring> names = ReadWidgetNames();
    // In the other 30 of 100 clicks any visible widget will do; only these reach names such as
    // GameMsgWnd_BtOk, which do not begin with B.
    const bool buttonsOnly = Chance(70);
    std::vector<kvtmath::Rect2> shown;
    for (const std::wstring& name : names)
    {
        // The names come from all forms, so this one lacks many of them and gives null.
        const kvtgame::CGUIBaseObject* widget = form->GetChild(name);
        if (widget && widget->GetVisible() && (!buttonsOnly || name.starts_with(L'B')))
        {
            shown.push_back(widget->GetRectRender());
        }
    }
    if (!shown.empty())
    {
        const kvtmath::Rect2 rect = shown[Pick(shown.size())];
        // Keeps a tenth away from each edge: a widget from 100 to 200 is hit between 110 and 190.
        // When nothing is shown, no click is made and no frame passes.
        Click({std::lerp(rect.x1, rect.x2, Between(0.1f, 0.9f)), 0, std::lerp(rect.y1, rect.y2, Between(0.1f, 0.9f))});
    }
}

// Mostly of the close-up while there is one, but she tries the scene behind it too.
Vec3 CRandomPlayer::AnyMesh(std::wstring_view prefix)
{
    const CBaseLevel* level = g_pLogic->GetEpisod() ? g_pLogic->GetEpisod()->GetLevel() : nullptr;
    // Stays null without an episode; the loop is then skipped and any point is returned.
    const CBaseBack* view = level;
    if (level && level->GetCurrentRegion() && Chance(85))
    {
        view = level->GetCurrentRegion();
    }
    std::vector<Vec3> places;
    for (int index = 0; view && index < int(view->GetEntryCount()); ++index)
    {
        const SBackObject& entry = *view->GetEntry(index);
        // Only open entries with a hit mesh count. An empty prefix fits all of them.
        if (entry.Open && entry.Triangle && entry.TriangleModel.starts_with(prefix))
        {
            const kvtmath::AABBox3 box = entry.Triangle->GetAABBox(kvtgame::ESpace::View);
            places.push_back((box.min + box.max) * 0.5f);
        }
    }
    return places.empty() ? AnyPoint() : places[Pick(places.size())];
}

// ---- Her deeds

void CRandomPlayer::ClickItem()
{
    const SPanelParts& parts = g_pGamePanel->GetParts();
    // A search keeps its items in a list of its own, HogPush, and not in the inventory.
    const auto& items =
        g_pGamePanel->Shows().Play == SPanelMode::Search ? parts.HogPush.GetItems() : parts.Inventory.GetItems();
    if (items.empty())
    {
        return;
    }
    const Vec3 slot = g_pGamePanel->GetItemScreenPos(items[Pick(items.size())].Name);
    // With a height of 768 this is 5 - 384 = -379, just above the edge at -384.
    Mouse().FeedMove(slot.x, 5 - BaseAppSettings.ScreenHeight / 2, true); // the lower edge calls the panel into view
    // Up to 29 frames, or none: the click may come before the panel has settled.
    Wait(Pick(30));
    Click(slot);
}

void CRandomPlayer::UseItem()
{
    ClickItem();
    // The mode is asked again, since frames have passed in ClickItem. With no items there, this is
    // simply a click into the scene.
    Click(AnyMesh(g_pGamePanel->Shows().Play == SPanelMode::Search ? L"THP_" : L"TFP_"));
}

void CRandomPlayer::ClickPanel()
{
    ClickWidgetOf(g_pGamePanel);
}

void CRandomPlayer::AskForHint()
{
    Click(g_pGamePanel->GetHintButtonPos());
}

void CRandomPlayer::CloseCloseUp()
{
    Game.Click(g_pRegionForm.get(), L"B_Close");
}

void CRandomPlayer::ClickWindow()
{
    // With no window in front she goes for whatever can be skipped: the dialog in an episode, the
    // film outside.
    const CGUIForm* skipping =
        g_pLogic->GetEpisod() ? static_cast<CGUIForm*>(g_pDialogInterface) : g_pRolikInterfaceMenu;
    const CGUIForm* front = GetFrontWindow().Form;
    ClickWidgetOf(front ? front : skipping);
}

void CRandomPlayer::Drag()
{
    Mouse().Feed(0, true);
    // One to five strokes, with the button held all the while.
    for (int stroke = Pick(5); stroke >= 0; --stroke)
    {
        // Times 1.2 reaches 614 where the edge is at 512.
        const Vec3 point = Chance(50) ? AnyMesh(L"") : AnyPoint() * 1.2f; // also out of the window
        Mouse().FeedMove(point.x, point.z, Chance(80));
        Wait(1 + Pick(4));
        if (Chance(10))
        {
            // Escape or the right button in the middle of a drag; the right click also moves the
            // mouse to a point of its own.
            Chance(50) ? PressEscape() : RightClick();
        }
    }
    Mouse().Feed(0, false);
    Wait(1);
}

void CRandomPlayer::DragPiece()
{
    const Vec3 piece = AnyMesh(L"");
    Mouse().FeedMove(piece.x, piece.z, true);
    // One frame on the piece first, because Drag presses wherever the mouse is.
    Wait(1);
    Drag();
}

void CRandomPlayer::TurnWheel()
{
    Mouse().FeedWheel(Between(-3, 3));
    Wait(1);
}

// The keys are not waited for: they fall into one frame with whatever she does next.
void CRandomPlayer::PressEscape()
{
    CGlobalKeyboardGetInstance2()->Feed(Key::Escape, true);
    CGlobalKeyboardGetInstance2()->Feed(Key::Escape, false);
}

void CRandomPlayer::PressKey()
{
    // Enter stands here twice and so comes up twice as often as any other key.
    constexpr int keys[] = {Key::Enter, Key::Enter, Key::Space, Key::Delete, Key::Backspace, Key::Tab, Key::Left,
                            Key::Right, Key::Up,    Key::Down,  Key::F1,     Key::Add,       'H',      'U'};
    const int key = keys[Pick(std::size(keys))];
    CGlobalKeyboardGetInstance2()->Feed(key, true);
    CGlobalKeyboardGetInstance2()->Feed(key, false);
}

void CRandomPlayer::TypeName()
{
    // Hard cases for a name: the same letters in another case, a lone blank, letters beyond ASCII,
    // signs of paths and formats, and a long row of wide letters.
    constexpr const wchar_t* names[] = {L"Anna", L"ANNA",  L"Ben", L" ",
                                        L"Zoë",  L"../%s", L"月",  L"Wwwwwwwwwwwwwwwwwwww"};
    CGlobalKeyboardGetInstance2()->FeedText(names[Pick(std::size(names))]);
    Wait(1);
}

void CRandomPlayer::ResizeWindow()
{
    // Of different proportions, one of them taller than wide.
    constexpr std::pair<int, int> sizes[] = {{1024, 768}, {1366, 768}, {1280, 1024}, {640, 360}, {500, 900}};
    const auto [width, height] = sizes[Pick(std::size(sizes))];
    GetGameApp()->ChangeDisplay({.FullScreen = true, .Width = width, .Height = height});
    // After the change, so that the game sets itself up for the new size.
    g_pGame->ReInit();
}

// The window loses the focus with the button down.
void CRandomPlayer::LookElsewhere()
{
    // No release is fed here: what becomes of the held button is left to the mouse.
    Mouse().Feed(0, true);
    Wait(1);
    Mouse().SetActive(false);
    Mouse().SetActive(true);
    g_pGame->UnPause();
    Wait(1);
}

void CRandomPlayer::SwapMouseAndFinger()
{
    // Drawn afresh each time and not toggled, so the mouse stays the usual case.
    Mouse().SetTouch(Chance(25));
}
