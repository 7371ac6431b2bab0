#include "Logic/BaseEpisod.h"

#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackSounds.h"
#include "Logic/Logic.h"
#include "Players/PlayerSaver.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

#include <utility>

// Cut-scenes between two frames of the story.

void CBaseEpisod::SetRolik(Str name, int playMusic)
{
    CBaseRolik* rolik = FindRolik(name);
    if (!rolik)
    {
        EndRolik(name); // the story goes on without it
        return;
    }
    if (State != RolikPlays) // else it follows the one that plays
    {
        Change.Film = rolik;
    }
    rolik->PlayMusic = playMusic;
    TempPlayer.GetCurrentProgress().PendingRolik = name;
}

// The cut-scene stays pending in the saved game until it has ended: who stops in the middle sees it again. Each step
// leaves its fixed words in the log: if a player's game ends here, the last of them say how far it came.
void CBaseEpisod::EnterRolik()
{
    const auto note = [](const wchar_t* step) { kvtcore::LogInfo(L"CutSceneBug: NextState - %s", step); };
    note(L"Start");
    if (Level)
    {
        CloseGlobalRegionNow();
        Level->CloseOverlays();
        Level->UnLoad(KVT_LM_TEXTURES);
        note(L"pTempLevel->UnLoad(KVT_LM_TEXTURES)");
    }
    if (Change.Level)
    {
        WarnOfDropped(*Change.Level);
    }
    Rolik = Change.Film;
    Change = {.Ends = Change.Ends};
    EnterNow(RolikPlays);
    const bool wasLoaded = Rolik->IsLoad();
    if (!Rolik->Open())
    {
        return; // it is at its end at once
    }
    note(wasLoaded ? L"pTempRolik->IsLoad()" : L"pTempRolik->LoadFromXML is OK");
    if (Rolik->HideOnLevel)
    {
        note(L"HideOnLevel");
    }
    Blackout.Go();
    note(L"StartBlack(2.0f)");
    HushForRolik();
    if (g_pSaver)
    {
        g_pSaver->SaveSoon();
    }
    note(L"BaseP->SetInfoPlayer(TempPlayer)");
    Rolik->Start();
}

void CBaseEpisod::LeaveRolik()
{
    EndRolik(Rolik->GetName());
    TempPlayer.GetCurrentProgress().MusicPause = 0; // it goes on with the level
    DropRolik();
    Ambience->StartSounds();
    Music->StartSounds();
    Time = 0;
    Change.Level = FindOwnLevel(CurrentLogic().CurrentBack);
    IsBroken = !Change.Level && !Change.Ends;
}

void CBaseEpisod::HushForRolik()
{
    constexpr float fade = 1, trackFade = 0.15f; // seconds; the film's music begins with its first picture
    if (Level)
    {
        Level->GetSounds().StopAmbientSounds(fade);
    }
    Ambience->StopSounds(fade);
    Sounds->StopSounds(fade / 2);
    if (Rolik->PlayMusic)
    {
        return;
    }
    if (Level)
    {
        Level->GetSounds().StopMusic(fade);
    }
    Music->StopSounds(fade);
    StopMusic(trackFade, false);
}

void CBaseEpisod::EndRolik(Str name)
{
    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    slot.PendingAction = L"a_end_rolik_" + name;
    if (slot.PendingRolik == name)
    {
        slot.PendingRolik.clear();
    }
}

void CBaseEpisod::DropRolik()
{
    if (Rolik)
    {
        std::exchange(Rolik, nullptr)->Close();
    }
}
