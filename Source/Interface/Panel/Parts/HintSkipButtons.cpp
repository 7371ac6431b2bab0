#include "Interface/Panel/Parts/HintSkipButtons.h"

#include "App/Source/DevConsole.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/GamePanelVH.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/Dnevnik.h"
#include "Levels/BaseLevel.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/HintSearch.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Logic/Merits.h"
#include "Players/Collectibles.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <iterator>

namespace {

bool IsSwitchedOn(CRecharge::ETimer timer)
{
    return timer == CRecharge::Skip ? TempPlayer.Skip : TempPlayer.Hint;
}

CGamePanelVH::EBar GetBar(CRecharge::ETimer timer)
{
    return timer == CRecharge::Skip ? CGamePanelVH::SkipBar : CGamePanelVH::HintBar;
}

void SetShown(kvtgame::CGUIBaseObject* button, bool shown)
{
    if (button)
    {
        button->SetVisible(shown);
    }
}

// A scene is on show, and nothing lies over it.
bool IsPlaying(const CBaseEpisod& episode)
{
    const bool diaryShown = g_pDnevnik && g_pDnevnik->GetOpenProgress() > 0.01f;
    return episode.GetState() == CBaseEpisod::Playing && !diaryShown && !episode.IsItemMenuOpen();
}

// In seconds; the texts are numbered from 1.
void SayWhenItIsReady(const CBaseEpisod& episode, Str what, float wait)
{
    constexpr float upTo[] = {10, 40, 80}; // a moment, half a minute, a minute; else two
    const auto text = std::ranges::lower_bound(upTo, wait) - std::begin(upTo) + 1;
    if (const CBaseLevel* level = episode.GetLevel())
    {
        level->GetFrontView().ShowTipText(what + std::to_wstring(text));
    }
}

// On the walk after the end. No hint leads to the pages.
bool SayThatNothingIsLeft(const CBaseEpisod& episode)
{
    const bool bonusChapter = TempPlayer.IsBonusChapter();
    const int pages = bonusChapter ? 0
                                   : Collectibles::Totals[Collectibles::Pages] -
                                         CBonusGameWindow::CountFound(Collectibles::Pages);
    if (CBonusGameWindow::CountLeft(bonusChapter) > pages)
    {
        return false;
    }
    CBaseBack& view = episode.GetLevel()->GetFrontView();
    pages > 0 ? view.ShowTipText(L"t_pages_left") : view.ShowTip(L"t_nothing_left", L"k_play_menu");
    return true;
}

void SayThatItIsOff(Str what)
{
    if (g_pGameMsgWnd2 && g_pLogic)
    {
        g_pGameMsgWnd2->ShowMessage(L"t_gmsgwnd_title_dis_" + what, L"t_gmsgwnd_msg_dis_" + what);
        g_pLogic->PauseForWindow();
    }
}

}

void CHintSkipButtons::Load(const kvtgame::CGUIBaseObject& form)
{
    BHint = form.GetChild(L"BHint");
    BHintDisable = form.GetChild(L"BHintDisable");
    BSkip = form.GetChild(L"BSkip");
    BSkipDisable = form.GetChild(L"BSkipDisable");
}

// ---- Recharging

void CHintSkipButtons::ApplyDifficulty()
{
    for (const CRecharge::ETimer timer : {CRecharge::Hint, CRecharge::HogHint, CRecharge::Skip})
    {
        Get(timer).SetLength(float(timer == CRecharge::Skip ? TempPlayer.SkipTime : TempPlayer.HintTime));
        if (!IsSwitchedOn(timer))
        {
            Get(timer).SetTime(0);
        }
    }
    SetShown(BHint, TempPlayer.Hint);
    SetShown(BSkip, TempPlayer.Skip);
}

void CHintSkipButtons::SetAllLengths(float seconds)
{
    for (CRecharge& recharge : Recharges)
    {
        recharge.SetLength(seconds);
    }
}

void CHintSkipButtons::UpdateRecharge(CRecharge::ETimer timer, float dt)
{
    const bool isSkip = timer == CRecharge::Skip;
    CRecharge& recharge = Get(timer);
    if (AreCheatsOn() && KeyPressed(isSkip ? 'S' : 'H'))
    {
        recharge.SetTime(recharge.GetLength());
    }
    recharge.SetTime(recharge.GetTime() + dt);

    const bool ready = recharge.IsReady() && IsSwitchedOn(timer);
    SetShown(isSkip ? BSkip : BHint, ready);
    if (ready && recharge.Park())
    {
        PlaySound(L"I_Podskazka_gotova");
    }
    ready ? Bars.SetBarFull(GetBar(timer)) : Bars.SetBarFill(GetBar(timer), recharge.GetMissing());
}

// ---- Clicks

void CHintSkipButtons::Update(CRecharge::ETimer timer, const SFrame& frame)
{
    SincePress += frame.Dt;
    if (timer == CRecharge::Skip)
    {
        UpdateSkip(frame);
    }
    else
    {
        UpdateHint(timer, frame);
    }
}

// Automatic play does not wait for the recharge.
bool CHintSkipButtons::IsPressed(kvtgame::CGUIBaseObject* button, const SFrame& frame, float autoPlayPause)
{
    const bool byItself = g_AutoPlayMode != 0 && SincePress > autoPlayPause && !frame.AutoPlayIsBusy;
    if (!Clicked(button, frame.Dt, frame.Pointer) && !byItself)
    {
        return false;
    }
    SincePress = 0;
    FoldSatchel();
    return true;
}

void CHintSkipButtons::UpdateHint(CRecharge::ETimer timer, const SFrame& frame)
{
    constexpr float autoPlayPause = 0.5f; // seconds
    const CBaseEpisod& episode = frame.Episode;
    const bool free = (!frame.TipOpen || frame.TipKey == L"HintHintButton") && IsPlaying(episode) &&
                      episode.GetLevelBlockingMode() != CBaseBack::ModeWait &&
                      episode.GetNextState() == episode.GetState();
    HintAvailable = free && TempPlayer.Hint && BHint;
    if (HintAvailable && IsPressed(frame.NoHints ? nullptr : BHint, frame, autoPlayPause) && episode.CanShowHint())
    {
        GiveHint(timer, frame);
    }
    else if (free && !frame.NoHints)
    {
        ExplainAbsence(timer, frame);
    }
}

void CHintSkipButtons::GiveHint(CRecharge::ETimer timer, const SFrame& frame)
{
    constexpr int collectibles = CHintSearch::HintCollection | CHintSearch::HintMorph;
    constexpr float shortWait = 2; // seconds
    CBaseEpisod& episode = frame.Episode;
    const bool replay = TempPlayer.IsPartReplay(); // only what can be collected is left there
    if (replay && SayThatNothingIsLeft(episode))
    {
        return;
    }

    const int result = episode.ShowHint(replay ? collectibles : int(CHintSearch::HintStory));
    if (result == CHintSearch::HintFound && (!replay || timer == CRecharge::Hint))
    {
        Get(timer).SetTime(0);
    }
    if (result == CHintSearch::HintNothing)
    {
        Get(CRecharge::Hint).SetTime(Get(CRecharge::Hint).GetLength() - shortWait);
    }
    if (replay)
    {
        return;
    }

    episode.RunAction(L"a_hide_HintHintButton");
    episode.ClickHint();
    if (g_AutoPlayMode == 0)
    {
        Merits::NoteHelp(Merits::NoHint);
    }
    if (g_AutoPlayMode == 0 && timer == CRecharge::HogHint)
    {
        Merits::NoteHelp(Merits::NoHogHint);
    }
}

void CHintSkipButtons::UpdateSkip(const SFrame& frame)
{
    constexpr float autoPlayPause = 0.1f; // seconds
    const CBaseLevel* level = frame.Episode.GetLevel();
    const bool closes = level && level->GetRegionOpenState() == CBaseRegion::Closing;
    const bool free = !frame.TipOpen && IsPlaying(frame.Episode) && !closes;
    HintAvailable = free && TempPlayer.Skip && BSkip && !TempPlayer.IsPartReplay();
    if (HintAvailable && IsPressed(BSkip, frame, autoPlayPause))
    {
        g_Challenge.SkipPuzzle();
        Get(CRecharge::Skip).SetTime(0);
        RunOnInnermostScene(L"a_skip");
        g_MouseOwner.Rest(); // the hint may come back in its place
    }
    else if (free)
    {
        ExplainAbsence(CRecharge::Skip, frame);
    }
}

// To a click where the button would be, unless it is the second one of a double-click that has used it.
void CHintSkipButtons::ExplainAbsence(CRecharge::ETimer timer, const SFrame& frame)
{
    constexpr float doubleClick = 0.5f; // seconds
    const bool isSkip = timer == CRecharge::Skip;
    const kvtgame::CGUIBaseObject* button = isSkip ? BSkip : BHint;
    if (SincePress < doubleClick || (IsSwitchedOn(timer) && button && button->GetVisible()) ||
        !Clicked(isSkip ? BSkipDisable : BHintDisable, frame.Dt, frame.Pointer))
    {
        return;
    }
    if (IsSwitchedOn(timer))
    {
        SayWhenItIsReady(frame.Episode, isSkip ? L"t_wait_skip_" : L"t_wait_hint_",
                         Get(timer).GetLength() - Get(timer).GetTime());
    }
    else
    {
        SayThatItIsOff(isSkip ? L"skip" : L"hint");
    }
}

// ---- Drawing and places

void CHintSkipButtons::Render(CRecharge::ETimer timer, bool noHints)
{
    const bool isSkip = timer == CRecharge::Skip;
    kvtgame::CGUIBaseObject* button = isSkip ? BSkip : BHint;
    Bars.RenderHintSkipBar(HintAvailable, button, noHints && !isSkip, GetBar(timer), Get(timer).GetLength(),
                           Get(timer).GetTime());
}

bool CHintSkipButtons::IsCursorOnHint(Cursor cursor) const
{
    return (BHint && BHint->TestPickCursor(cursor)) || (BHintDisable && BHintDisable->TestPickCursor(cursor));
}

kvtmath::Vec3 CHintSkipButtons::GetHintPos() const
{
    return BHint ? BHint->GetPosition3D() : kvtmath::Vec3{};
}
