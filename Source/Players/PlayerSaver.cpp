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
    to.Progress[size_t(from.ProgressIndex)].MusicPause = from.GetCurrentProgress().MusicPause;
    to.Progress[size_t(from.ProgressIndex)].MusicVolume = from.GetCurrentProgress().MusicVolume;
}

}

CPlayerSaver::CPlayerSaver(CBasePlayers& players, std::function<bool()> isSettled)
    : Players(players), IsSettled(std::move(isSettled))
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
    if (SinceLook >= LookEvery && IsSettled())
    {
        Look();
    }
    if (Due && !Writing && SinceWrite >= WriteEvery && Kept.Name == TempPlayer.Name)
    {
        StartWriting();
    }
}

void CPlayerSaver::SaveSoon()
{
    if (!TempPlayer.Name.empty())
    {
        TakeWhatCanBeKept();
        StartWriting();
    }
}

bool CPlayerSaver::SaveNow()
{
    if (TempPlayer.Name.empty())
    {
        return false;
    }
    const bool whole = TakeWhatCanBeKept();
    StartWriting();
    NoteResult(Players.FinishWriting());
    return whole && !Due;
}

bool CPlayerSaver::TakeFailure()
{
    return std::exchange(FailureIsNew, false);
}

void CPlayerSaver::Look()
{
    SinceLook = 0;
    CopyClocks(TempPlayer, Kept);
    if (Kept != TempPlayer)
    {
        Kept = TempPlayer;
        Due = true;
    }
}

bool CPlayerSaver::TakeWhatCanBeKept()
{
    if (IsSettled())
    {
        Look();
        return true;
    }
    if (Kept.Name != TempPlayer.Name)
    {
        Kept = {.Name = TempPlayer.Name};
        Players.FindPlayer(TempPlayer.Name, Kept);
    }
    Kept.CopyOptions(TempPlayer);
    return false;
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
