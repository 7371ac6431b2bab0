/*
 * Lets the player set each kind of help for herself, and holds the values of the ready-made
 * difficulties. Two tables, Aids and Recharges, tie widgets to members of the player's record, and
 * loading, applying, presets and taking back are loops over them. While the window is open, the
 * choices live in the ticks and in SRecharge::Index; of the record only DifficultyMode changes,
 * once a frame. "Apply" writes the rest and Esc puts the old mode back. Presets and TakeBack() go
 * past the window and write TempPlayer directly. Whatever writes the times tells the panel
 * afterwards.
 */
#include "Interface/Menus/CustomDifficultyMenu.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/Difficulty.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <utility>

namespace {

constexpr WindowTween Way{.from = {20, 0, -20}, .to = {20, 0, -20}};

// Help that is simply on or off. An expert does without all of it.
struct SAid
{
    const wchar_t* Box;
    // A pointer to a member, not to a value, so that one table serves TempPlayer as well as the
    // older record given to TakeBack().
    int SInfoPlayer::*On;
};

// These two have names because UpdateTutorialFeaturesBox() needs them outside the table.
constexpr auto TutorialBox = L"CheckTutorial", FeaturesBox = L"CheckTutorialFeatures";
// A row here is enough for an aid to be loaded, applied, preset and taken back. DetectMode()
// counts it too: ticked, it makes the game easier than expert.
constexpr SAid Aids[] = {
    {TutorialBox, &SInfoPlayer::Tutorial},
    {FeaturesBox, &SInfoPlayer::TutorialFeatures},
    {L"CheckTaskList", &SInfoPlayer::TaskList},
    {L"CheckActiveLocation", &SInfoPlayer::ActiveLocation},
    {L"CheckActiveZones", &SInfoPlayer::ActiveZones},
    {L"CheckHog", &SInfoPlayer::Hog},
    {L"CheckMorf", &SInfoPlayer::Morf},
    {L"CheckMorfCursor", &SInfoPlayer::MorfCursor},
};

// Casual gives 15 seconds for the hint and 30 for the skip, medium 30 and 60, expert 60 and 120.
// DetectMode() also takes ExpertTime as its limit, so moving it changes what counts as expert.
constexpr int CasualTime = 1, MediumTime = 2, ExpertTime = 4;      // places in both tables of times
constexpr float UnusedTimeAlpha = 1 / 3.f, ForcedBoxAlpha = 0.45f; // of the window's

// Comes after the new values are in TempPlayer, since the calls hand none over. The panel must
// exist by then.
void TellPanel()
{
    g_pGamePanel->ApplyHintTime();
    g_pGamePanel->ApplyHintTimeHog();
    g_pGamePanel->ApplySkipTime();
    g_pGamePanel->ApplyDifficulty();
}

}

// Both tables of times have six rising places, which lets a preset use one index for the two.
// Index stays 0 until LoadFromPlayer() finds the player's own time.
CCustomDifficultyMenu::CCustomDifficultyMenu()
    : CMenuWindow(EKind::Popup, Way), Recharges{{{.Box = L"CheckHint",
                                                  .Label = L"HintSet",
                                                  .Shorter = L"BHintLeft",
                                                  .Longer = L"BHintRight",
                                                  .Offered = &SInfoPlayer::Hint,
                                                  .Time = &SInfoPlayer::HintTime,
                                                  .Times = {5, 15, 30, 45, 60, 90}},
                                                 {.Box = L"CheckSkip",
                                                  .Label = L"SkipSet",
                                                  .Shorter = L"BSkipLeft",
                                                  .Longer = L"BSkipRight",
                                                  .Offered = &SInfoPlayer::Skip,
                                                  .Time = &SInfoPlayer::SkipTime,
                                                  .Times = {5, 30, 60, 90, 120, 150}}}}
{
    // Closes without touching the mode, so the one that UpdateShown() detected last remains in the
    // record.
    Commands.Add(L"CustomDifficultyApply", [this] {
        ApplyToPlayer();
        Close();
    });
}

void CCustomDifficultyMenu::Open()
{
    // The old mode has to be kept before it is overwritten, for OnEscape() has no other source for
    // it.
    ModeBefore = std::exchange(TempPlayer.DifficultyMode, DifficultyMode::Custom);
    LoadFromPlayer();
    Show();
}

void CCustomDifficultyMenu::OnEscape()
{
    TempPlayer.DifficultyMode = ModeBefore; // all else waits for Apply
    Close();
}

// ---- The player's record

void CCustomDifficultyMenu::ApplyCasualPreset()
{
    ApplyPreset(DifficultyMode::Casual, true, CasualTime);
}

void CCustomDifficultyMenu::ApplyMediumPreset()
{
    ApplyPreset(DifficultyMode::Medium, true, MediumTime);
}

void CCustomDifficultyMenu::ApplyExpertPreset()
{
    ApplyPreset(DifficultyMode::Expert, false, ExpertTime);
}

// Hint and skip stay on offer even for the expert, who only waits longer for them. The mode
// written here lasts while the window is closed, because DetectMode() runs only from
// UpdateShown().
void CCustomDifficultyMenu::ApplyPreset(int mode, bool aids, int timeIndex)
{
    TempPlayer.DifficultyMode = mode;
    for (const SAid& aid : Aids)
    {
        TempPlayer.*aid.On = aids;
    }
    for (const SRecharge& recharge : Recharges)
    {
        TempPlayer.*recharge.Offered = 1;
        TempPlayer.*recharge.Time = recharge.Times[size_t(timeIndex)];
    }
    // Ticks and indexes must follow the record, or a later "Apply" would write the former choice
    // over the preset.
    LoadFromPlayer();
    TellPanel();
}

// Undoes a preset with a copy of the record made before it. Only the members that ApplyPreset()
// writes are copied back, so other changes to the record survive. The widgets keep the preset's
// values until LoadFromPlayer() runs, as it does in Open().
void CCustomDifficultyMenu::TakeBack(const SInfoPlayer& before)
{
    TempPlayer.DifficultyMode = before.DifficultyMode;
    for (const SAid& aid : Aids)
    {
        TempPlayer.*aid.On = before.*aid.On;
    }
    for (const SRecharge& recharge : Recharges)
    {
        TempPlayer.*recharge.Offered = before.*recharge.Offered;
        TempPlayer.*recharge.Time = before.*recharge.Time;
    }
    TellPanel();
}

void CCustomDifficultyMenu::LoadFromPlayer()
{
    for (const SAid& aid : Aids)
    {
        SetTicked(*this, aid.Box, TempPlayer.*aid.On);
    }
    for (SRecharge& recharge : Recharges)
    {
        SetTicked(*this, recharge.Box, TempPlayer.*recharge.Offered);
        // A stored time that the table lacks, such as 20 for the hint, leaves the index where it
        // was. It therefore stays a valid place, and "Apply" will write the time of that place.
        if (const int index = kvt::IndexOf(recharge.Times, TempPlayer.*recharge.Time); index != kvt::None)
        {
            recharge.Index = index;
        }
    }
    UpdateControls();
}

// The counterpart of LoadFromPlayer(). The mode is left out, since UpdateShown() keeps it up to
// date.
void CCustomDifficultyMenu::ApplyToPlayer()
{
    for (const SAid& aid : Aids)
    {
        TempPlayer.*aid.On = IsTicked(*this, aid.Box, TempPlayer.*aid.On);
    }
    for (const SRecharge& recharge : Recharges)
    {
        TempPlayer.*recharge.Offered = IsTicked(*this, recharge.Box, TempPlayer.*recharge.Offered);
        TempPlayer.*recharge.Time = recharge.Times[size_t(recharge.Index)];
    }
    TellPanel();
}

// Custom expert means no aid at all and no button that recharges faster than the expert's. With
// all aids off and the skip unticked, a hint at 60 seconds (place 4) still passes, while 45
// seconds (place 3) makes it plain custom. A button that is not offered does not count, however
// short its time.
int CCustomDifficultyMenu::DetectMode() const
{
    const auto isOn = [this](const SAid& aid) { return IsTicked(*this, aid.Box); };
    const auto isQuick = [this](const SRecharge& r) { return IsTicked(*this, r.Box) && r.Index < ExpertTime; };
    const bool easier = std::ranges::any_of(Aids, isOn) || std::ranges::any_of(Recharges, isQuick);
    return easier ? DifficultyMode::Custom : DifficultyMode::CustomExpert;
}

// ---- The controls

int CCustomDifficultyMenu::UpdateShown(float dt, Cursor cursor)
{
    // The times step first, so that the mode and the labels below already go by this frame's
    // clicks.
    for (SRecharge& recharge : Recharges)
    {
        StepTime(recharge, dt, cursor);
    }
    TempPlayer.DifficultyMode = DetectMode();
    UpdateControls();
    return CMenuWindow::UpdateShown(dt, cursor);
}

void CCustomDifficultyMenu::StepTime(SRecharge& recharge, float dt, Cursor cursor)
{
    // The difference is 1, -1 or 0, and clicks on both arrows cancel out. At either end the clamp
    // holds the index, which ShowTime() and ApplyToPlayer() use without a check of their own.
    const int step = Clicked(GetChild(recharge.Longer), dt, cursor) - Clicked(GetChild(recharge.Shorter), dt, cursor);
    recharge.Index = std::clamp(recharge.Index + step, 0, int(recharge.Times.size()) - 1);
}

void CCustomDifficultyMenu::SetAlpha(float alpha)
{
    // The window's alpha has to be set first: the faint widgets take a share of it, and the other
    // way round they would lose theirs.
    CMenuWindow::SetAlpha(alpha);
    UpdateControls(); // what is greyed stays so while the window fades
}

void CCustomDifficultyMenu::UpdateControls()
{
    UpdateTutorialFeaturesBox();
    for (const SRecharge& recharge : Recharges)
    {
        ShowTime(recharge);
    }
}

void CCustomDifficultyMenu::ShowTime(const SRecharge& recharge)
{
    const bool offered = IsTicked(*this, recharge.Box);
    // Place 0 has nothing shorter and place 5 nothing longer. Without its tick the row loses both
    // arrows, yet goes on showing its time, at a third of the alpha.
    SetEnabled(*this, recharge.Shorter, offered && recharge.Index > 0);
    SetEnabled(*this, recharge.Longer, offered && recharge.Index + 1 < int(recharge.Times.size()));
    SetLabel(*this, recharge.Label, std::to_wstring(recharge.Times[size_t(recharge.Index)]));
    SetFaint(*this, recharge.Label, offered ? 1 : UnusedTimeAlpha);
}

// The tutorial includes the tips about features.
void CCustomDifficultyMenu::UpdateTutorialFeaturesBox()
{
    // Unticking the tutorial frees the features box but leaves it ticked, because its earlier
    // state is not kept.
    const bool forced = IsTicked(*this, TutorialBox);
    if (forced)
    {
        SetTicked(*this, FeaturesBox, true);
    }
    SetEnabled(*this, FeaturesBox, !forced);
    SetFaint(*this, FeaturesBox, forced ? ForcedBoxAlpha : 1);
}
