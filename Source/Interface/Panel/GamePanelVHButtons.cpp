/*
 * Steps the buttons once a frame, turns clicks into commands for the episode and the sub-menu, and
 * answers where the cursor is. UpdateFrame packs its arguments into an SFrame and hands it to one
 * method per button. The diary goes before the satchel, because CursorOverDiary, which it sets,
 * keeps the satchel from reacting in the same frame. The episode's state decides whether a diary
 * or map click opens or closes; if the other window is open, that one is closed and the wanted one
 * is noted in NextWindowState. DiaryHighlight is a countdown shared by the click test, the cursor
 * test and the drawing.
 */
#include "Interface/Panel/GamePanelVH.h"

#include "App/Source/DevConsole.h"
#include "Helpers/source/Motion.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Objects/source/MaxAnim.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/MouseCursor.h"

#include <algorithm>
#include <utility>

struct CGamePanelVH::SFrame
{
    float Dt;
    Cursor Pointer;
    CBaseEpisod* Episod;
    Str BoxKey;
    bool BoxOpen;

    // Without an episode the state is NoLevel, which neither opens nor closes anything below. That
    // is why UpdateDiaryButton may dereference Episod after a click without testing it.
    int GetState() const { return Episod ? Episod->GetState() : CBaseEpisod::NoLevel; }
    bool TipAllows(const wchar_t* key) const { return !BoxOpen || BoxKey == key; }
};

namespace {

using kvtgame::CGUIBaseObject;

constexpr float HighlightFade = 1;     // seconds, at both ends
constexpr float ParticlesAhead = 0.5f; // seconds

struct SButtonInput
{
    bool Hovered = false, Pressed = false, Clicked = false;
};

SButtonInput Poll(CGUIBaseObject* button, float dt, Cursor cursor)
{
    if (!button)
    {
        // A missing button reads as not hovered, pressed or clicked, so callers need no null test
        // of their own.
        return {};
    }
    button->Update(dt, cursor);
    const int events = button->GetEvent();
    return {.Hovered = button->GetActive(),
            .Pressed = (events & (CGUIBaseObject::EventDown | CGUIBaseObject::EventHeld)) != 0,
            .Clicked = Clicked(button, dt, cursor)};
}

void UpdateName(CGUIBaseObject* name, const SButtonInput& input, float dt)
{
    // A click or a finger hides the name at once; otherwise it fades in or out with the hover. An
    // empty input therefore fades it out.
    if (input.Clicked || IsFinger())
    {
        HideName(name);
        return;
    }
    FadeName(name, input.Hovered, dt);
}

bool IsOver(const CGUIBaseObject* button, Cursor cursor)
{
    return button && button->TestPickCursor(cursor);
}

void PlayLoops(const std::vector<std::unique_ptr<CMaxAnim>>& anims)
{
    for (const auto& anim : anims)
    {
        anim->PlayLoop();
    }
}

void UpdateAnims(const std::vector<std::unique_ptr<CMaxAnim>>& anims, float dt)
{
    for (const auto& anim : anims)
    {
        anim->Update(dt, nullptr);
    }
}

// A finger has no room for the guide's button beside what fills the screen.
bool HasRoomForStrategy(const CBaseEpisod* episode)
{
    if (!episode || !IsFinger())
    {
        return true;
    }
    const int state = episode->GetState();
    const bool window = state == CBaseEpisod::DiaryOpens || state == CBaseEpisod::DiaryOpen ||
                        state == CBaseEpisod::MapOpens || state == CBaseEpisod::MapOpen;
    return !window && !IsInMagicMachine(*episode);
}

bool TakesAdditions(const CBaseEpisod& episode)
{
    // While this function says no, the sub-menu is not stepped either, because its Update is
    // called from UpdateAdditionsButton.
    if (episode.GetLevelBlockingMode() == CBaseBack::ModeWait || g_AutoPlayMode != 0)
    {
        return false;
    }
    // Decided before the general test below, so that a closing map takes the satchel in the main
    // game but not in the extras.
    if (episode.GetState() == CBaseEpisod::MapCloses)
    {
        return !TempPlayer.IsExtras();
    }
    return episode.GetState() == CBaseEpisod::Playing || episode.IsDiaryOrMapState();
}

// Before diary or map open: the satchel folds away, and the tip that asked for the click has done its work.
void AnswerClick(CBaseEpisod& episode, Str hideTip)
{
    FoldSatchel();
    episode.RunAction(hideTip);
}

void EmptyHands()
{
    // Called where a window opens straight from play; a switch between diary and map goes without
    // it.
    if (g_pGamePanel)
    {
        g_pGamePanel->StopHintParticles();
        g_pGamePanel->ReturnCarriedItem();
    }
}

void OpenMap(CBaseEpisod& episode)
{
    AnswerClick(episode, L"a_hide_HintMap");
    if (episode.GetState() == CBaseEpisod::Playing)
    {
        if (g_pMap)
        {
            g_pMap->RefreshLocations(&episode);
        }
        episode.OpenMap();
        EmptyHands();
    }
    else if (episode.GetState() == CBaseEpisod::DiaryOpen)
    {
        // Noted before the closing starts, so that it is in place by the time the episode looks
        // for what comes next.
        episode.NextWindowState = CBaseEpisod::MapOpens;
        episode.CloseDiary();
    }
}

}

// ---- What the panel tells it

void CGamePanelVH::ResetForEpisode(const CBaseEpisod* episode)
{
    HideNames();
    CursorOverDiary = false;
    PlayLoops(MapAnims);
    PlayLoops(MapHoverAnims);
    AdditionsState = AdditionsFolded;
    // Worked out here as well as in UpdateFrame, so that a draw before the next frame step already
    // suits the new episode.
    StrategyShown = HasRoomForStrategy(episode);
}

void CGamePanelVH::HideNames()
{
    for (Widget* name : {DiaryName, MapName, AdditionsOpen.Label, AdditionsClose.Label})
    {
        HideName(name);
    }
}

void CGamePanelVH::ApplyPanelMode(bool reloadAllowed, bool hideDiaryAndMap)
{
    for (Widget* button : {DiaryButton, MapButton})
    {
        if (button)
        {
            // RenderMap asks the button for its visibility, so hiding it also takes away the map's
            // animations and name.
            button->SetVisible(!hideDiaryAndMap);
        }
    }
    ReloadAllowed = reloadAllowed;
    // Holds only until the next UpdateFrame, which reads it from the episode again.
    FullScreenOpen = false;
}

void CGamePanelVH::HighlightDiaryButton()
{
    DiaryHighlight = HighlightTime;
    DiaryParticles.Start(true, ParticlesAhead);
    PlayLoops(DiaryAnims);
    // Tells OpenDiary that the loops are already running, so that opening the book does not start
    // them over.
    DiaryAnimsStarted = true;
    // A step of 0 seconds takes no time off but sets the alphas: the smallest of 5, 5 - 5 and 1 is
    // 0, so glow and particles start out transparent instead of with the last highlight's value.
    UpdateDiaryHighlight(0);
}

void CGamePanelVH::OnDiaryClosed()
{
    // This skips the grace second too, so the open book's shape stops taking the pointer at once.
    DiaryHighlight = -HighlightGrace; // the small book shuts with the large one, and is heard
}

// ---- Frame

void CGamePanelVH::UpdateFrame(float dt, Cursor cursor, CBaseEpisod* episode, Str boxKey, bool boxOpen)
{
    const SFrame frame{dt, cursor, episode, boxKey, boxOpen};
    StrategyShown = HasRoomForStrategy(episode);
    FullScreenOpen = episode && episode->IsDiaryOrMapState();
    UpdateReloadButton(frame);
    UpdateStrategyButton(frame);

    UpdateDiaryButton(frame);
    if (g_pGPSubMenuVH)
    {
        // The sub-menu is switched off while the pointer is on the diary or on the satchel's
        // button, so that it does not react to the same pointer.
        g_pGPSubMenuVH->SetEnabled(!CursorOverDiary && !IsOverAdditionsButton(cursor));
    }
    // Counted down after the diary button, so that a click is judged by the value the last frame
    // was drawn with.
    UpdateDiaryHighlight(dt);
    if (g_pGPSubMenuVH && episode && TakesAdditions(*episode))
    {
        UpdateAdditionsButton(frame);
    }
    UpdateMapButton(frame);
}

void CGamePanelVH::UpdateReloadButton(const SFrame& frame)
{
    // The button is polled only while it is shown, so a hidden one cannot be clicked.
    if (IsReloadShown() && Clicked(ReloadButton, frame.Dt, frame.Pointer))
    {
        RunOnInnermostScene(L"a_reload_minigame");
    }
}

void CGamePanelVH::UpdateStrategyButton(const SFrame& frame)
{
    if (!StrategyShown || !Clicked(StrategyButton, frame.Dt, frame.Pointer))
    {
        return;
    }
    // With a guide window the click needs an episode to pass the request to, and without one does
    // nothing. With no guide window the player gets a message and the game pauses for it.
    if (g_pGuideWnd && frame.Episod)
    {
        frame.Episod->RequestGuide();
    }
    else if (!g_pGuideWnd && g_pGameMsgWnd2 && g_pLogic)
    {
        g_pGameMsgWnd2->ShowMessage(L"t_gmsgwnd_title_caution", L"t_gmsgwnd_msg_content_after_main_game");
        g_pLogic->PauseForWindow();
    }
}

// ---- Diary

void CGamePanelVH::UpdateDiaryButton(const SFrame& frame)
{
    const int state = frame.GetState();
    const bool closes = state == CBaseEpisod::DiaryOpen;
    const bool opens =
        (state == CBaseEpisod::Playing || state == CBaseEpisod::MapOpen) && frame.TipAllows(L"HintOpenDiary");

    SButtonInput input;
    // Only an opening click comes this way. Once the diary is open its close button is polled,
    // even if the countdown still runs.
    if (HasDiary() && opens && DiaryHighlight > -HighlightGrace) // the open book lies where the button was
    {
        input.Hovered = IsOverDiaryHighlight(frame.Pointer);
        input.Clicked = input.Hovered && MousePressed();
    }
    else if (HasDiary() && (opens || closes))
    {
        input = Poll(opens ? DiaryButton : DiaryCloseButton, frame.Dt, frame.Pointer);
    }
    // When neither branch ran the input is empty, so last frame's hover does not linger.
    CursorOverDiary = input.Hovered;
    UpdateName(DiaryName, input, frame.Dt);

    // Closing also works during automatic play; opening does not.
    if (input.Clicked && closes)
    {
        frame.Episod->CloseDiary();
    }
    else if (input.Clicked && g_AutoPlayMode == 0)
    {
        OpenDiary(*frame.Episod);
    }
}

void CGamePanelVH::OpenDiary(CBaseEpisod& episode)
{
    AnswerClick(episode, L"a_hide_HintOpenDiary");
    if (episode.GetState() == CBaseEpisod::MapOpen)
    {
        // The same hand-over as in OpenMap, the other way round: the map closes first, and the
        // diary is not opened here.
        episode.NextWindowState = CBaseEpisod::DiaryOpens;
        episode.CloseMap();
        return;
    }
    episode.OpenDiary();
    EmptyHands();
    if (!DiaryAnimsStarted)
    {
        PlayLoops(DiaryAnims);
    }
}

void CGamePanelVH::UpdateDiaryHighlight(float dt)
{
    if (!HasDiary()) // it begins when the book is there
    {
        return;
    }
    // Runs from 5 down to -1 and rests there: five seconds of highlight, then one of grace. The
    // drawing tests for values above 0 as well, so the alphas can be left alone below that.
    Approach(DiaryHighlight, -HighlightGrace, dt);
    if (DiaryHighlight <= 0)
    {
        return;
    }
    // Fades in over the first second and out over the last: 4.6 seconds left give 0.4, 3 give 1
    // and 0.3 give 0.3.
    const float alpha = std::min({DiaryHighlight, HighlightTime - DiaryHighlight, HighlightFade}) / HighlightFade;
    DiaryParticles.SetAlpha(alpha);
    DiaryCloseGlow.SetAlpha(alpha);
    DiaryParticles.Update(dt, nullptr);
    UpdateAnims(DiaryAnims, dt);
}

// ---- Map

void CGamePanelVH::UpdateMapButton(const SFrame& frame)
{
    const int state = frame.GetState();
    const bool free = frame.Episod && frame.Episod->GetLevelBlockingMode() != CBaseBack::ModeWait;
    const bool closes = state == CBaseEpisod::MapOpen;
    // HasMap is asked for opening only, so a map that is already open can be closed regardless.
    const bool opens =
        (state == CBaseEpisod::Playing || state == CBaseEpisod::DiaryOpen) && HasMap() && frame.TipAllows(L"HintMap");
    if (!free || !(opens || closes))
    {
        MapHover = false;
        UpdateName(MapName, {}, frame.Dt);
        return;
    }

    const SButtonInput input = Poll(opens ? MapButton : MapCloseButton, frame.Dt, frame.Pointer);
    // The new hover is stored while the old one is compared, so a sound plays only when the
    // pointer enters or leaves.
    if (std::exchange(CursorOverMap, input.Hovered) != input.Hovered)
    {
        PlaySound(input.Hovered ? L"I_Map_on" : L"I_Map_off");
    }
    UpdateName(MapName, input, frame.Dt);
    MapHover = input.Hovered && !input.Pressed && !input.Clicked;
    // A step of 0 holds the animations in their pose. MapAnims are drawn without hover too, so
    // they stand still rather than vanish.
    UpdateAnims(MapAnims, MapHover ? frame.Dt : 0);
    UpdateAnims(MapHoverAnims, MapHover ? frame.Dt : 0);

    if (input.Clicked && closes)
    {
        frame.Episod->CloseMap();
    }
    else if (input.Clicked)
    {
        OpenMap(*frame.Episod);
    }
}

// ---- Satchel

void CGamePanelVH::UpdateAdditionsButton(const SFrame& frame)
{
    // UpdateFrame has tested both the sub-menu and the episode, so neither is tested again here.
    CGPSubMenuVH* const menu = g_pGPSubMenuVH;
    if (CursorOverDiary)
    {
        menu->SetAutoClose(true);
    }
    if (!frame.BoxOpen)
    {
        menu->Update(frame.Dt, frame.Pointer);
    }

    // A tip box with the satchel's key still lets it open, but any open box prevents closing by
    // the button.
    const bool opens = !CursorOverDiary && AdditionsState == AdditionsFolded && frame.TipAllows(L"HintAdditional");
    const bool closes = !CursorOverDiary && AdditionsState == AdditionsUnfolded && !frame.BoxOpen;
    // Both buttons are stepped each time; the one that is out of turn gets no cursor and so cannot
    // be hovered or clicked.
    const SButtonInput open = Poll(AdditionsOpen.Button, frame.Dt, opens ? frame.Pointer : nullptr);
    const SButtonInput close = Poll(AdditionsClose.Button, frame.Dt, closes ? frame.Pointer : nullptr);
    UpdateName(AdditionsOpen.Label, open, frame.Dt);
    UpdateName(AdditionsClose.Label, close, frame.Dt);

    if (closes)
    {
        // Resting on the close button holds off the automatic closing, which leaves the decision
        // to the click.
        menu->SetAutoClose(!close.Hovered);
    }
    if (open.Clicked)
    {
        frame.Episod->RunAction(L"a_hide_HintAdditional");
        menu->Open();
        // In this state neither button takes the pointer, so further clicks are ignored until the
        // sub-menu reports the next state.
        AdditionsState = AdditionsUnfold;
    }
    else if (close.Clicked)
    {
        menu->Close();
        AdditionsState = AdditionsFold;
    }
}

// ---- Cursor

bool CGamePanelVH::IsCursorOverPanel(Cursor cursor, const CBaseEpisod* episode) const
{
    if (IsCursorOverAdditions(cursor))
    {
        return true;
    }
    if (episode)
    {
        // A null pointer makes IsOver say no, so a button that is not offered yet does not catch
        // the cursor.
        const Widget* diary = HasDiary() ? DiaryButton : nullptr;
        const Widget* map = HasMap() ? MapButton : nullptr;
        if (IsOver(episode->GetState() == CBaseEpisod::DiaryOpen ? DiaryCloseButton : diary, cursor) ||
            IsOver(episode->GetState() == CBaseEpisod::MapOpen ? MapCloseButton : map, cursor))
        {
            return true;
        }
    }
    return (StrategyShown && IsOver(StrategyButton, cursor)) || (IsReloadShown() && IsOver(ReloadButton, cursor)) ||
           IsOverDiaryHighlight(cursor);
}

bool CGamePanelVH::IsCursorOverAdditions(Cursor cursor) const
{
    if (!cursor || !g_pGPSubMenuVH || TempPlayer.IsExtras())
    {
        return false;
    }
    // Any state but folded counts the sub-menu's area in, so this holds during the folding and
    // unfolding animations too.
    return IsOverAdditionsButton(cursor) || (AdditionsState != AdditionsFolded && g_pGPSubMenuVH->IsCursorOver(cursor));
}

bool CGamePanelVH::IsOverAdditionsButton(Cursor cursor) const
{
    return IsOver(AdditionsState == AdditionsFolded ? AdditionsOpen.Button : AdditionsClose.Button, cursor);
}

bool CGamePanelVH::IsOverDiaryHighlight(Cursor cursor) const
{
    // UpdateDiaryButton takes its hover from here, so cursor and click agree, the grace second
    // included.
    return HasDiary() && DiaryHighlight > -HighlightGrace && cursor &&
           DiaryCloseShape.PickOrthoPointY(cursor->GetPosition3D());
}
