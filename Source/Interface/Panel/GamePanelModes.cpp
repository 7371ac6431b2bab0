/*
 * Decides what the panel shows: SetMode looks a word up in ModeWords and stores its mode, and
 * Shows hands out the matching row of Modes. EnterMode then branches on that row's Play to the
 * steps for story, search, puzzle or talk, which read Shows in turn, so Mode has to be set before
 * them. The state of a list or a puzzle is kept in g_Challenge, and the scene remembered there
 * links SetHogList with OnHogObjectFound. ResetPanel goes back to the push mode and refills the
 * inventory from the player's progress.
 */
#include "Interface/Panel/GamePanel.h"

#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Gui/DialogManager.h"

#include <algorithm>

namespace {

using enum SPanelMode::EPlay;
using enum SPanelMode::EBoard;
using enum SPanelMode::ERow;
using enum SPanelMode::EWords;
using enum SPanelMode::ESlide;
using enum SPanelMode::EFrame;

// clang-format off
constexpr SPanelMode Modes[] = { // by CGamePanel::EMode
    {Story,  Plain,   Inventory,  NoWords,   Called,  NoFrame}, // Push
    {Search, Slate,   NoRow,      AllWords,  Stays,   NoFrame}, // Hog
    {Solve,  Slate,   NoRow,      NoWords,   Stays,   NoFrame}, // Minigame
    {Listen, NoBoard, NoRow,      NoWords,   Called,  Alone},   // Dialog
    {Search, Tray,    Things,     NoWords,   Stays,   NoFrame}, // HogPush
    {Search, Tray,    Finds,      FourWords, Stays,   NoFrame}, // Hog2
    {Search, Tray,    Outlines,   NoWords,   Stays,   NoFrame}, // HogPushForm
    {Listen, NoBoard, NoRow,      NoWords,   Called,  Over},    // Dialog2
    {Listen, Plain,   Inventory,  NoWords,   Leaves,  NoFrame}, // DialogDown
    {Listen, Plain,   Inventory,  NoWords,   Returns, NoFrame}, // DialogUp
    {Search, Slate,   NoRow,      CountOnly, Stays,   NoFrame}, // HogSame
    {Solve,  Slate,   PuzzleItem, NoWords,   Stays,   NoFrame}, // MinigamePush
};
// clang-format on
static_assert(std::size(Modes) == CGamePanel::MinigamePush + 1);

// Ties a word that SetMode accepts to a mode and to the look of the dialog frame. Several words
// may share a mode: "dialog2" and "dialog_dark_up" both mean Dialog2 and differ in the look.
struct SModeWord
{
    const wchar_t* Word;
    CGamePanel::EMode Mode;
    std::optional<CDialogInterface::ELook> Look = {}; // of the dialog frame; none: it is not shown
};

// Shares the Minigame mode with "minigame", so the word itself is compared where the two differ:
// EnterMinigameMode stops early for it, and the companion is told of it.
constexpr const wchar_t* ExtrasMinigameWord = L"minigame_extr";

constexpr SModeWord ModeWords[] = {
    {L"push", CGamePanel::Push},
    {L"hog", CGamePanel::Hog},
    {L"hog2", CGamePanel::Hog2},
    {L"hog_same_predmet", CGamePanel::HogSame},
    {L"hpush", CGamePanel::HogPush},
    {L"hpush_form", CGamePanel::HogPushForm},
    {L"minigame", CGamePanel::Minigame},
    {ExtrasMinigameWord, CGamePanel::Minigame},
    {L"minigame_push", CGamePanel::MinigamePush},
    {L"dialog", CGamePanel::Dialog, CDialogInterface::Talk},
    {L"dialog2", CGamePanel::Dialog2, CDialogInterface::Strip},
    {L"dialog_dark", CGamePanel::Dialog2, CDialogInterface::Dark},
    {L"dialog_dark_up", CGamePanel::Dialog2, CDialogInterface::DarkUp},
    {L"dialog_dark_down", CGamePanel::Dialog2, CDialogInterface::DarkDown},
    {L"dialog_gp_down", CGamePanel::DialogDown},
    {L"dialog_gp_up", CGamePanel::DialogUp},
};

// The stages of this puzzle are scenes of their own, and somebody talks through all of them.
bool KeepsHelpMessage(const CBaseLevel* level)
{
    constexpr const wchar_t* stages[] = {L"Back_14_MG2_1.xml", L"Back_14_MG2_2.xml", L"Back_14_MG2_3.xml"};
    // Without a level the answer is no, so ResetWindows closes the message then.
    return level && std::ranges::count(stages, level->GetName()) > 0;
}

void ShowDialogFrame(std::optional<CDialogInterface::ELook> look)
{
    if (g_pDialogInterface)
    {
        look ? g_pDialogInterface->SetLook(*look) : g_pDialogInterface->Hide();
    }
}

// Totals over one word list: words still to be done, and things in all and found.
struct SListCount
{
    int WordsLeft = 0, Things = 0, Found = 0;
};

// The things of a word that waits for a line cannot be found yet, but they have not been found either.
SListCount Count(const std::vector<SHogWordSlot>& words)
{
    SListCount count;
    for (const SHogWordSlot& word : words)
    {
        // Adds 0 or 1. Slot 0 is a word that waits for a line, and it counts as left whatever its
        // ids are. Say one word has slot 0, one shown id and two waiting, and another has slot 3,
        // none shown and two waiting: that gives one word left, five things and two found.
        count.WordsLeft += word.Slot == 0 || !word.ShownIds.empty();
        count.Things += int(word.ShownIds.size() + word.WaitingIds.size());
        count.Found += word.Slot == 0 ? 0 : int(word.WaitingIds.size());
    }
    return count;
}

void HideSatchel()
{
    if (g_pGPSubMenuVH)
    {
        g_pGPSubMenuVH->SetVisible(false);
    }
}

}

// ---- A new episode, a new scene

void CGamePanel::SetEpisod(CBaseEpisod* episode)
{
    // Runs while Episod still points to the old episode; the new one is stored after it.
    ClearState();
    Episod = episode;
    Parts->Companion.OnDiaryClosed(); // the page that it still shows may be another player's
    g_Challenge.Leave();
}

void CGamePanel::ResetPanel()
{
    g_Challenge.Leave();
    ApplyDifficulty();
    SetMode(L"push");
    // EnterHogMode sets this to 0 and the push mode does not set it back, so it is done here. At 1
    // the inventory caption has its full alpha and the captions of searches and puzzles have none.
    PushAlpha = 1;
    IsMagicMachineBack = false;

    // The hand is reset ahead of the rows. HogPush and Hog2Push are then cleared directly, without
    // the look for a lifted item that EmptyRow takes.
    Parts->Carried.Reset();
    Parts->HogPush.Clear();
    Parts->Hog2Push.Clear();
    RestoreInventory();

    Parts->HogWords.Clear();
    Parts->FloatingTexts.Clear();
    Parts->FloatingTexts.SetHighlight(nullptr, 0);
    Parts->HintMarkers.Reset();
    Parts->MoveArrows.Hide();
    Parts->Dialog.Reset();
    Parts->Slide.HideLockNames();
    ResetWindows();
}

void CGamePanel::ResetWindows()
{
    PanelNotices::Reset();
    Parts->PredmetMenu.Hide(); // whoever left the game before "Take": slips and words would go on making way for it
    if (g_pDnevnik)
    {
        g_pDnevnik->SetOpenProgress(0);
    }
    if (g_pMap)
    {
        g_pMap->SetFade(0);
    }
    // The message survives a reset only while the level is one of the puzzle's stages; with no
    // episode it is closed.
    if (!Episod || !KeepsHelpMessage(Episod->GetLevel()))
    {
        CloseHelpMessage();
    }
    if (g_pBonusGameWindow)
    {
        const bool countsForItself = Episod && IsInMagicMachine(*Episod); // on its shelves
        // Shown in a part replay, except in the magic machine. Without an episode countsForItself
        // is false, so a replay still shows it.
        TempPlayer.IsPartReplay() && !countsForItself ? g_pBonusGameWindow->Show()
                                                      : g_pBonusGameWindow->SetVisible(false);
    }
    HideSatchel();
    Parts->Companion.ResetForEpisode(Episod);
}

void CGamePanel::ForgetScene(const CBaseBack* scene)
{
    Parts->HintMarkers.Forget(scene);
    Parts->FloatingTexts.Forget(scene);
}

// ---- Modes

const SPanelMode& CGamePanel::Shows() const
{
    // Mode is the index, so the rows of Modes must stand in the order of EMode. The static_assert
    // compares just the number of rows: two swapped rows would still build and show the wrong
    // panel.
    return Modes[Mode];
}

// An unknown word leaves the mode and the dialog frame as they are, but the steps after the lookup
// still run, for the mode that was there before.
void CGamePanel::SetMode(Str word, Str key, Str extra, Str option)
{
    if (const SModeWord* known = kvt::Find(ModeWords, word, &SModeWord::Word))
    {
        Mode = known->Mode;
        // A word without a look hides the frame, so leaving a talk for any such mode needs no call
        // of its own.
        ShowDialogFrame(known->Look);
        EnterMode(word, key, option);
    }
    if (!Shows().MovesCorners()) // what leaves and comes back stays as it is
    {
        // The first flag is on for puzzles unless the caller passes "no_reload"; the second marks
        // the mini-games of the extras.
        Parts->Companion.ApplyPanelMode(Shows().Play == Solve && extra != L"no_reload", word == ExtrasMinigameWord);
    }
    ShowArrows();
    UpdateHintSkipRecharge(0);
}

// Talk only interrupts a puzzle or a search, and so does a puzzle a search.
void CGamePanel::EnterMode(Str word, Str key, Str option)
{
    constexpr kvtmath::Vec3 minigameSlot{35, 0, -5}; // from the first small one
    // Set on each change to a known mode: the puzzle with an item gets a place measured from the
    // first slot of HogPush, and the other modes take it away again.
    Parts->Inventory.SetMinigameSlot(
        Shows().Row == PuzzleItem ? std::optional(Parts->HogPush.GetFirstSlot() + minigameSlot) : std::nullopt);
    switch (Shows().Play)
    {
    case Story:
        g_Challenge.DismissPuzzle();
        g_Challenge.LeaveList();
        break;
    case Search:
        g_Challenge.DismissPuzzle();
        EnterHogMode(key);
        break;
    case Solve:
        g_Challenge.BeginPuzzle(key);
        EnterMinigameMode(word, key, option);
        break;
    case Listen:
        EnterDialogMode(word);
        break;
    }
}

void CGamePanel::ShowArrows()
{
    Parts->Inventory.ShowArrows(Shows().Row == Inventory, Shows().Play == Story);
}

void CGamePanel::EnterHogMode(Str key)
{
    // Gives the captions of a search their full alpha, since RenderBoard draws them with 1 -
    // PushAlpha.
    PushAlpha = 0;
    if (Shows().ListsThings())
    {
        // The row starts empty and AddHogPushItem fills it later. EmptyRow also drops the carried
        // item if it was lifted from this row; a plain Clear would leave it in her hand.
        EmptyRow(Parts->HogPush);
        return;
    }
    // In the CountOnly mode the key names the thing to look for and is kept for the caption. It is
    // taken for a scene as well only if a complex object of the Hog kind bears it.
    const bool namesThing = Shows().Words == CountOnly;
    if (namesThing)
    {
        g_Challenge.HogItemKey = key;
    }
    const bool namesScene =
        !key.empty() && (!namesThing || CurrentLogic().FindComplexObject(ToWord(EZoneKind::Hog), key));
    // An empty key, or one that is just a thing, falls back on the scene of the last list. If
    // there is none either, SetHogList returns at once.
    SetHogList(namesScene ? key : g_Challenge.HogWordsScene);
}

void CGamePanel::EnterMinigameMode(Str word, Str key, Str option)
{
    const bool withItem = Shows().Row == PuzzleItem; // she may come back to it with the next one
    // "minigame" starts the wait for the skip button from zero each time. "minigame_push" keeps
    // the time already gathered, unless the option is "restart".
    if (!withItem || option == L"restart")
    {
        Parts->HintSkip.Get(CRecharge::Skip).SetTime(0);
    }
    ShowMinigameTitle();
    if (word == ExtrasMinigameWord)
    {
        return;
    }
    // Must come before RestoreInventory, whose EmptyRow would merely drop a lifted item. Put back
    // here, a thing from a scene goes home and its scripts are run.
    ReturnCarriedItem();
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    // A text shorter than two characters counts as missing. That is only logged, and the puzzle
    // starts all the same.
    if (!texts || texts->GetText(L"k_minigame", key).size() < 2)
    {
        kvtcore::LogWarning(L"No text for the mini-game [%s]", key);
    }
    if (withItem)
    {
        RestoreInventory();
    }
}

void CGamePanel::ShowMinigameTitle()
{
    if (Shows().Play == Solve)
    {
        // RenderBoard chooses between the same two labels by the same test, so the two places must
        // be changed together.
        kvtgame::CGUILabel* rules = Shows().Row == PuzzleItem ? Widgets.LTextMiniGamePush : Widgets.LTextMiniGame;
        ShowText(rules, L"k_minigame", g_Challenge.GetPuzzleKey());
    }
}

void CGamePanel::EnterDialogMode(Str word)
{
    // A talk in a frame of its own stops the particles of the hints and cuts off her last line;
    // the other talks hide the markers altogether.
    if (Shows().Frame == Alone)
    {
        StopHintParticles();
        Parts->Dialog.Enter();
        if (g_pDialogManager) // what she had just said may be true no longer
        {
            g_pDialogManager->Stop();
        }
    }
    else
    {
        HideHintMarkers();
    }
    if (!word.starts_with(L"dialog_dark")) // dark bars leave room for it
    {
        CloseHelpMessage();
    }
    // Render reads this by the mode's slide. At 0 the corners that leave are still in place, and
    // those that return are fully out.
    DialogSlide = 0;
    if (Shows().Slide == Leaves)
    {
        HideSatchel();
        Parts->Companion.SetAdditionsState(CGamePanelVH::AdditionsFolded);
    }
}

// ---- Dialogs

void CGamePanel::StartDialog(Str file)
{
    Parts->Dialog.Start(file);
}

void CGamePanel::ResumeDialog()
{
    Parts->Dialog.Resume(false);
}

void CGamePanel::ResumeDialogClearGuard()
{
    Parts->Dialog.Resume(true);
}

// ---- Word lists

void CGamePanel::SetHogList(Str scene)
{
    if (scene.empty())
    {
        return;
    }
    // Remembered before the list is built, so it stays set when the list comes out empty or the
    // mode shows no words.
    g_Challenge.HogWordsScene = scene;
    std::vector<SHogWordSlot> words;
    // Without an episode the list stays empty and ends in the error below.
    if (Episod)
    {
        Episod->BuildHogWordList(words, scene);
    }
    if (words.empty())
    {
        kvtcore::LogError(L"Invalid complex object hog %s", scene);
        return;
    }
    if (Shows().Words == NoWords)
    {
        return;
    }
    Parts->HogWords.Fill(scene, words);
    Parts->HogWords.Update(0, Episod);

    const SListCount count = Count(words);
    ShowTextAndCount(Widgets.LOstalos, ReadFormText(Widgets.LOstalos), count.WordsLeft);
    if (Shows().Words == CountOnly && Widgets.LTextMiniGame)
    {
        ShowText(Widgets.LTextMiniGame, L"k_game_text", g_Challenge.HogItemKey);
        // Adds to the text that ShowText has just set, so the two calls belong together. Two found
        // out of five give a second line "2 / 5".
        Widgets.LTextMiniGame->SetText(Widgets.LTextMiniGame->GetText() +
                                       kvt::Format(L"\n%i / %i", count.Found, count.Things));
    }
    const bool full = Shows().Words == CountOnly || count.WordsLeft >= g_HogListCount; // a short one is no feat
    // A list that is entered again with things already found must not begin as a new one.
    if (full && count.Found == 0)
    {
        g_Challenge.BeginList(CChallenge::EList::Words);
    }
}

// Returns whether the find was on the current list. A find from another scene never reaches
// TakeFound, so it cannot strike out a word here.
bool CGamePanel::OnHogObjectFound(Str scene, int id, CBaseRegion* owner, kvtgame::CStaticObject3D* object)
{
    const CHogWords::SHogWord* word = scene == g_Challenge.HogWordsScene ? Parts->HogWords.TakeFound(id) : nullptr;
    if (word)
    {
        Parts->FloatingTexts.Add(*word, object, owner);
    }
    return word != nullptr;
}

void CGamePanel::ClearFloatingTexts()
{
    Parts->FloatingTexts.Clear();
}

void CGamePanel::SetFloatingTextHighlight(const CBaseRegion* region, float alpha)
{
    Parts->FloatingTexts.SetHighlight(region, alpha);
}
