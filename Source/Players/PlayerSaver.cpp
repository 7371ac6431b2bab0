#include "Players/PlayerSaver.h"

#include <algorithm>
#include <utility>

namespace {

// They run all the time. They go with every save, but are no reason for one.
void CopyClocks(const SInfoPlayer& from, SInfoPlayer& to)
{
    to.PlayTime = from.PlayTime;
    to.BonusPlayTime = from.BonusPlayTime;
    to.TotalTime = from.TotalTime;
    std::ranges::copy(from.HintTimer, to.HintTimer);
    SProgressInfo& slot = to.Progress[size_t(from.ProgressIndex)];
    slot.MusicPause = from.GetCurrentProgress().MusicPause;
    slot.MusicVolume = from.GetCurrentProgress().MusicVolume;
    slot.OpenEnds = from.GetCurrentProgress().OpenEnds;
}

}

CPlayerSaver::CPlayerSaver(CBasePlayers& players, std::function<void()> noteOpenEnds)
    : Players(players), NoteOpenEnds(std::move(noteOpenEnds))
{}

void CPlayerSaver::Update(float dt)
{
    SinceLook += dt;
    SinceWrite += dt;
    if (Writing && !Players.IsWriting())
    {
        NoteResult(Players.FinishWriting());
    }
    if (TempPlayer.Name.empty())
    {
        return;
    }
    if (SinceLook >= LookEvery)
    {
        Look();
    }
    if (Due && !Writing && SinceWrite >= WriteEvery)
    {
        SaveSoon();
    }
}

void CPlayerSaver::SaveSoon()
{
    if (!TempPlayer.Name.empty())
    {
        Look();
        StartWriting();
    }
}

bool CPlayerSaver::SaveNow()
{
    if (TempPlayer.Name.empty())
    {
        return false;
    }
    Look();
    StartWriting();
    NoteResult(Players.FinishWriting());
    return !Due;
}

bool CPlayerSaver::TakeFailure()
{
    return std::exchange(FailureIsNew, false);
}

void CPlayerSaver::Look()
{
    SinceLook = 0;
    NoteOpenEnds();
    CopyClocks(TempPlayer, Kept);
    if (Kept != TempPlayer)
    {
        Kept = TempPlayer;
        Due = true;
    }
}

void CPlayerSaver::StartWriting()
{
    Players.StartWriting(Kept);
    Due = false;
    Writing = true;
    SinceWrite = 0;
}

void CPlayerSaver::NoteResult(bool written)
{
    Writing = false;
    Due = Due || !written;
    FailureIsNew = !written && (FailureIsNew || !Failing);
    Failing = !written;
}

bool SavePlayerInfo()
{
    return g_pSaver && g_pSaver->SaveNow();
}
