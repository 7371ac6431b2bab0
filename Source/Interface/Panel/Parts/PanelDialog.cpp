/*
 * Steps one conversation and tells the scene of its end once. Update plays the dialog, fills the
 * frame and then handles the skip button or a click. The natural end and a skip both lead to
 * ReportEnd, where EndReported blocks a second report until Reset clears it. Actions run in the
 * middle of a step and may start another conversation, so Dialog can change during Play.
 */
#include "Interface/Panel/Parts/PanelDialog.h"

#include "App/Source/DevConsole.h"
#include "Interface/Panel/DialogInterface.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Dialog.h"
#include "Logic/Merits.h"

#include <utility>

void CPanelDialog::Start(Str file)
{
    Reset();
    Dialog = std::make_shared<CDialog>();
    Dialog->LoadFromXML(file); // one that cannot be read has ended, and the story goes on
}

void CPanelDialog::Enter()
{
    DialogClickGuard = 3;
    // A conversation that has already been reported is dropped; one started just before has the
    // flag cleared and stays.
    if (EndReported)
    {
        Reset();
    }
}

void CPanelDialog::Resume(bool clearGuard)
{
    if (Dialog)
    {
        Dialog->Running = true;
        Dialog->ClickGuard = clearGuard ? 0 : Dialog->ClickGuard;
    }
}

void CPanelDialog::Reset()
{
    Dialog.reset();
    EndReported = false;
}

void CPanelDialog::ReLoadTexts()
{
    if (Dialog)
    {
        Dialog->ReLoadTexts();
    }
}

void CPanelDialog::Update(float dt, Cursor cursor, CBaseEpisod& episode)
{
    Play(dt, episode);
    if (g_pDialogInterface)
    {
        g_pDialogInterface->SetThought(Dialog ? Dialog->GetCurrentText() : L"");
        g_pDialogInterface->Update(dt, cursor);
        if (g_pDialogInterface->IsSkipClicked() || AutoPlay::SkipsTalk())
        {
            Skip(episode);
            // Leaves at once, so that the click on the skip button does not also turn a line.
            return;
        }
    }
    // A click during the guard is lost, not kept for later; this includes the step in which the
    // guard runs out.
    if (DialogClickGuard > 0)
    {
        DialogClickGuard -= dt;
    }
    else if (Dialog && cursor && MousePressed())
    {
        Dialog->SkipToNextMark();
        if (g_pDialogInterface)
        {
            g_pDialogInterface->OnDialogClick(Dialog.get());
        }
    }
}

void CPanelDialog::Play(float dt, CBaseEpisod& episode)
{
    // This second owner keeps the conversation alive if one of its actions replaces Dialog during
    // the update.
    const std::shared_ptr<CDialog> playing = Dialog;
    if (!playing)
    {
        return;
    }
    playing->Update(dt, &episode);
    if (playing->TalkStarted)
    {
        episode.RunLevelAction(L"a_dialog_start_talk");
    }
    if (playing->TalkStopped)
    {
        episode.RunLevelAction(L"a_dialog_stop_talk");
    }
    // If an action has begun another conversation, the end of the old one must not be reported as
    // the end of the new one.
    if (playing->Ended && playing == Dialog)
    {
        ReportEnd(episode);
    }
}

void CPanelDialog::Skip(CBaseEpisod& episode)
{
    if (EndReported)
    {
        return;
    }
    if (Dialog)
    {
        Dialog->Skip();
    }
    Merits::NoteHelp(Merits::NothingSkipped);
    // Reported even without a conversation, so that the scene can go on from an empty frame.
    ReportEnd(episode);
}

void CPanelDialog::ReportEnd(CBaseEpisod& episode)
{
    // The flag is set before the action runs. An action that leads back here is not run twice, and
    // one that calls Start leaves the flag cleared for the new conversation.
    if (!std::exchange(EndReported, true))
    {
        episode.RunLevelAction(L"a_dialog_end");
    }
}
