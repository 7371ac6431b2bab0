#include "Interface/Panel/GamePanel.h"

#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Merits.h"
#include "Regions/BaseRegion.h"

#include <algorithm>
#include <utility>

namespace {

struct SModeWord
{
    const wchar_t* Word;
    CGamePanel::EMode Mode;
    std::optional<CDialogInterface::ELook> Look = {}; // of the dialog frame; none: it is not shown
};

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
    return level && std::ranges::count(stages, level->GetName()) > 0;
}

void ShowDialogFrame(std::optional<CDialogInterface::ELook> look)
{
    if (g_pDialogInterface)
    {
        look ? g_pDialogInterface->SetLook(*look) : g_pDialogInterface->Hide();
    }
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
    ClearState();
    Episod = episode;
}

void CGamePanel::ResetPanel()
{
    ApplyDifficulty();
    SetMode(L"push");
    PushAlpha = 1;
    IsMagicMachineBack = false;

    Parts->Carried.Reset();
    Parts->HogPush.Clear();
    Parts->Hog2Push.Clear();
    RestoreInventory();

    HogWordsScene.clear();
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
    if (g_pDnevnik)
    {
        g_pDnevnik->SetOpenProgress(0);
    }
    if (g_pMap)
    {
        g_pMap->SetFade(0);
    }
    if (!Episod || !KeepsHelpMessage(Episod->GetLevel()))
    {
        CloseHelpMessage();
    }
    if (TempPlayer.IsPartReplay() && g_pBonusGameWindow)
    {
        g_pBonusGameWindow->Show();
    }
    HideSatchel();
    if (g_pGamePanelVH)
    {
        g_pGamePanelVH->ResetForEpisode(Episod);
    }
}

void CGamePanel::ForgetScene(const CBaseBack* scene)
{
    Parts->HintMarkers.Forget(scene);
    Parts->FloatingTexts.Forget(scene);
}

// ---- Modes

bool CGamePanel::IsHogMode() const
{
    return Mode == Hog || Mode == Hog2 || Mode == HogSame || Mode == HogPush || Mode == HogPushForm;
}

void CGamePanel::SetMode(Str word, Str key, Str extra, Str option)
{
    constexpr kvtmath::Vec3 minigameSlot{35, 0, -5}; // from the first small one
    ExtrasMinigame = word == ExtrasMinigameWord;
    if (const auto known = std::ranges::find(ModeWords, word, &SModeWord::Word); known != std::end(ModeWords))
    {
        const EMode before = std::exchange(Mode, known->Mode);
        Parts->Inventory.SetMinigameSlot(
            Mode == MinigamePush ? std::optional(Parts->HogPush.GetFirstSlot() + minigameSlot) : std::nullopt);
        ShowDialogFrame(known->Look);
        if (IsHogMode())
        {
            EnterHogMode(before, key);
        }
        else if (IsMinigameMode())
        {
            EnterMinigameMode(key, option);
        }
        else if (Mode != Push)
        {
            EnterDialogMode(word);
        }
    }
    if (g_pGamePanelVH && !IsDialogSlideMode()) // what leaves and comes back stays as it is
    {
        g_pGamePanelVH->ApplyPanelMode(word, extra, ExtrasMinigame);
    }
    Parts->Inventory.ShowArrows(IsInventoryMode(), Mode == Push);
    UpdateHintSkipRecharge(0);
}

void CGamePanel::EnterHogMode(EMode before, Str key)
{
    // A minigame may interrupt the search; everything else ends it. Two of the lists are stages of a longer search.
    const bool goesOn =
        before == Mode || before == Minigame || before == MinigamePush || Mode == HogPush || Mode == Hog2;
    if (!goesOn)
    {
        TempPlayer.QuickFindRunning = 0;
    }
    PushAlpha = 0;
    if (Mode == HogPush || Mode == HogPushForm)
    {
        EmptyRow(Parts->HogPush);
        return;
    }
    if (Mode == HogSame)
    {
        HogItemKey = key;
    }
    const bool namesScene = !key.empty() && (Mode != HogSame || CurrentLogic().FindComplexObject(L"hog", key));
    SetHogList(namesScene ? key : HogWordsScene);
}

void CGamePanel::EnterMinigameMode(Str key, Str option)
{
    if (Mode == Minigame || option == L"restart")
    {
        Parts->HintSkip.Get(CRecharge::Skip).SetTime(0);
    }
    MinigameTitleKey = key;
    ShowMinigameTitle();
    if (ExtrasMinigame)
    {
        return;
    }
    ReturnCarriedItem();
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    if (!texts || texts->GetText(L"k_minigame", key).size() < 2)
    {
        kvtcore::LogWarning(L"No text for the mini-game [%s]", key);
    }
    if (Mode == MinigamePush)
    {
        RestoreInventory();
    }
}

void CGamePanel::ShowMinigameTitle()
{
    if (IsMinigameMode())
    {
        ShowText(Mode == Minigame ? Widgets.LTextMiniGame : Widgets.LTextMiniGamePush, L"k_minigame", MinigameTitleKey);
    }
}

void CGamePanel::EnterDialogMode(Str word)
{
    if (Mode == Dialog)
    {
        StopHintParticles();
        Parts->Dialog.Enter();
    }
    else
    {
        HideHintMarkers();
    }
    if (!word.starts_with(L"dialog_dark")) // dark bars leave room for it
    {
        CloseHelpMessage();
    }
    DialogSlide = 0;
    if (Mode == DialogDown)
    {
        HideSatchel();
        if (g_pGamePanelVH)
        {
            g_pGamePanelVH->SetAdditionsState(CGamePanelVH::AdditionsFolded);
        }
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
    HogWordsScene = scene;
    std::vector<SHogWordSlot> words;
    if (Episod)
    {
        Episod->BuildHogWordList(words, HogWordsScene);
    }
    if (words.empty())
    {
        kvtcore::LogError(L"Invalid complex object hog %s", HogWordsScene);
        return;
    }
    if (Mode != Hog && Mode != Hog2 && Mode != HogSame)
    {
        return;
    }
    Parts->HogWords.Fill(HogWordsScene, words);
    Parts->HogWords.Update(0, Episod);

    // A word is left while it stands on a line, or waits for one.
    const auto isLeft = [](const SHogWordSlot& word) { return word.ShownIds.empty() == (word.Slot == 0); };
    const int left = int(std::ranges::count_if(words, isLeft));
    const int found = int(words.size()) - left;
    if (Mode == Hog)
    {
        ShowTextAndCount(Widgets.LOstalos, ReadFormText(Widgets.LOstalos), left);
    }
    if (Mode == HogSame && Widgets.LTextMiniGame)
    {
        ShowText(Widgets.LTextMiniGame, L"k_game_text", HogItemKey);
        Widgets.LTextMiniGame->SetText(Widgets.LTextMiniGame->GetText() +
                                       kvt::Format(L"\n%i / %i", found, g_HogListCount));
    }
    if ((Mode == Hog && left == g_HogListCount) || (Mode == HogSame && found == 0))
    {
        StartHogTimer();
    }
}

bool CGamePanel::OnHogObjectFound(Str scene, int id, CBaseRegion* owner, kvtgame::CStaticObject3D* object)
{
    const CHogWords::SHogWord* word = scene == HogWordsScene ? Parts->HogWords.TakeFound(id) : nullptr;
    if (word)
    {
        Parts->FloatingTexts.Add(*word, object, owner);
    }
    return word != nullptr;
}

void CGamePanel::StartHogTimer()
{
    TempPlayer.QuickFindMiss = 0;
    TempPlayer.QuickFindRunning = 1;
    QuickFindTime = 0;
}

void CGamePanel::EndHogTimer()
{
    constexpr float quickEnough = 120; // seconds
    if (TempPlayer.QuickFindRunning && QuickFindTime < quickEnough)
    {
        TempPlayer.AddAchievement(Merits::QuickFinder);
    }
    TempPlayer.QuickFindRunning = 0;
    QuickFindTime = 0;
}

void CGamePanel::ClearFloatingTexts()
{
    Parts->FloatingTexts.Clear();
}

void CGamePanel::SetFloatingTextHighlight(const CBaseRegion* region, float alpha)
{
    Parts->FloatingTexts.SetHighlight(region, alpha);
}
