// The films and the music. Either takes the place of the menu's music while it plays.
#include "Helpers/source/MainMenuMusic.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Gui/GUIPropertyViewerVoid.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>

namespace {

constexpr float MenuMusicFade = 1; // seconds

kvtgame::CGameSoundSystem& Sounds()
{
    return *CGlobalGameSoundSystemGetInstance();
}

}

// ---- Films

void CExtrasMenuExt::ShowVideoLock()
{
    ShowLock(!TempPlayer.IsRolikWatched(CutsceneNames[Items[Videos]]), Items[Videos] > StoryFilms);
}

void CExtrasMenuExt::PlayVideo()
{
    const std::wstring& name = CutsceneNames[Items[Videos]];
    if (!TempPlayer.IsRolikWatched(name))
    {
        ShowCaution(L"t_gmsgwnd_msg_video_not_available");
        return;
    }
    if (CBaseRolik* film = FindRolik(name); film && film->Open())
    {
        StopMainMenuMusic(MenuMusicFade);
        film->PlayMusic = 1;
        film->VolumeAmbienBack = 1;
        film->Start();
        Video = film;
    }
}

void CExtrasMenuExt::UpdateVideo(float dt, Cursor cursor)
{
    Video->Update(dt, cursor);
    if (KeyPressed(Key::Escape))
    {
        Video->Skip();
    }
    else if (!Video->IsEnd())
    {
        return;
    }
    Video->PlayMusic = 0;
    Video->VolumeAmbienBack = 0;
    std::exchange(Video, nullptr)->Close();
    PlayMainMenuMusic();
}

// ---- The list of tracks

bool CExtrasMenuExt::LoadMusic(const TiXmlElement* component, unsigned flags)
{
    const TiXmlElement* list = kvt::FirstChildElementUpper(component, "MusicTracks");
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "MusicTrack"))
    {
        if (SMusicTrack track; kvt::Read(element, "Number", track.Number) &&
                               kvt::Read(element, "MTrackLoadName", track.LoadName) &&
                               kvt::Read(element, "MTrackTitleName", track.TitleKey) &&
                               kvt::Read(element, "MTrackDuration", track.Duration))
        {
            Tracks[track.Number] = track;
        }
    }
    if (!TrackPlaces.LoadModel(L"Extras_window.KVTP", L"P_TrackName", KVT_LM_GEOMETRY))
    {
        kvtcore::LogError(L"Load from %s model %s", L"Extras_window.KVTP", L"P_TrackName");
    }

    const TiXmlElement* bar = kvt::FirstChildElementUpper(component, "ProgressBar");
    if (std::wstring name; kvt::Read(bar, "Name", name) && name == L"ExtrMExt_PrBMusic")
    {
        ProgressBar = std::make_unique<kvtgame::CGUIProgressBar>();
        if (ProgressBar->Load(bar, flags) < 0)
        {
            kvtcore::LogError(L"No load _prbProgressMusic in ExtrasMenuExt.");
            return false;
        }
    }
    return true;
}

void CExtrasMenuExt::AddTrackCommands()
{
    const auto forTrack = [this](void (CExtrasMenuExt::*action)(int)) {
        return [this, action](kvtgame::CGUIBaseObject* sender) {
            if (const auto* row = dynamic_cast<kvtgame::CGUIPropertyViewerVoid*>(sender))
            {
                (this->*action)(static_cast<const SMusicTrack*>(row->GetRecord())->Number);
            }
        };
    };
    Commands.AddWithSender(L"ExtrMExt_SelectTrack", forTrack(&CExtrasMenuExt::SelectTrackNumber));
    Commands.AddWithSender(L"ExtrMExt_PlayTrack", forTrack(&CExtrasMenuExt::PlayTrackNumber));
    Commands.Add(L"ExtrMExt_StopTrack", [this] {
        StopTrack();
        PlayMainMenuMusic();
    });
}

void CExtrasMenuExt::BuildTrackRows()
{
    RebuildRows = false;
    TrackRows.clear();
    for (auto& [number, track] : Tracks)
    {
        const int place = int(TrackRows.size());
        if (place >= TrackPlaces.GetCountPoint())
        {
            break;
        }
        auto& row = *TrackRows.emplace_back(std::make_unique<kvtgame::CGUIPropertyViewerVoid>(&track));
        AddTrackViews(row, track);
        row.SetPosition3D(TrackPlaces.GetPoint(place));
    }
}

void CExtrasMenuExt::AddTrackViews(kvtgame::CGUIPropertyViewerVoid& row, const SMusicTrack& track) const
{
    const bool playing = &track == PlayingTrack;
    row.AddView(Widget(L"BkgSubstrateMusic1"), true);
    row.AddView(Widget(L"BkgTopMusic1"), track.Number == Items[Music]);
    row.AddView(GetChild<kvtgame::CGUILabel>(L"ExtrMExt_LMusicName"),
                CGlobalTextManagerGetInstance()->GetText(L"k_extras", track.TitleKey));
    row.AddView(Widget(playing ? L"BtStop" : L"BtPlay"), true);
    if (playing)
    {
        row.AddView(Widget(L"BkgSubstrateMusic2"), true);
        row.AddView(ProgressBar.get(), &Progress);
    }
}

void CExtrasMenuExt::UpdateTrackRows(float dt, Cursor cursor)
{
    if (RebuildRows)
    {
        BuildTrackRows();
    }
    for (const auto& row : TrackRows)
    {
        row->Update(dt, cursor);
    }
}

void CExtrasMenuExt::SelectTrackNumber(int number)
{
    Items[Music] = number;
    SetPageLabel(number, int(Tracks.size()));
    RebuildRows = true;
}

// ---- The track that plays

// Before the first comes the last. Going back when none has played yet (-1) begins with the first.
void CExtrasMenuExt::PlayTrackNumber(int number)
{
    const int count = int(Tracks.size());
    LastTrackNumber = number == 0 ? count : number < 0 || number > count ? 1 : number;
    StopTrack();
    if (const auto* track = kvt::Lookup(Tracks, LastTrackNumber))
    {
        PlayingTrack = track;
        SelectTrackNumber(LastTrackNumber);
        StopMainMenuMusic(MenuMusicFade);
        Sounds().Play(PlayingTrack->LoadName);
    }
}

void CExtrasMenuExt::UpdatePlayingTrack(float dt)
{
    if (!PlayingTrack)
    {
        return;
    }
    const float duration = PlayingTrack->Duration;
    Elapsed = std::min(Elapsed + dt, duration);
    Progress = duration > 0 ? Elapsed / duration : 0;
    if (Elapsed >= duration && Sounds().GetState(PlayingTrack->LoadName) == kvtgame::CGameSoundSystem::Silent)
    {
        StopTrack();
        PlayMainMenuMusic();
    }
}

void CExtrasMenuExt::StopTrack()
{
    if (PlayingTrack)
    {
        Sounds().Stop(std::exchange(PlayingTrack, nullptr)->LoadName);
        Elapsed = Progress = 0;
        RebuildRows = true;
    }
}
