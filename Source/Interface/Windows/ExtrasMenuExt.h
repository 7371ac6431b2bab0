#pragma once

#include "Interface/WindowKit/ContentFinder.h"
#include "Interface/WindowKit/MenuWindow.h"
#include "Interface/WindowKit/PagedGrid.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/ParcelTray.h"

#include <array>
#include <map>

class CBaseRolik;

namespace kvtgame {
class CGUIProgressBar;
class CGUIPropertyViewerVoid;
}

// The extras, Mrs. Lantry's album: pictures and music to take home, the films, the merits, and all that can be played
// again. All pages are widgets of one form. The main menu updates and draws it while it is visible; during a replay it
// keeps its page, and CGame shows it again afterwards.
class CExtrasMenuExt : public CMenuWindow
{
public:
    CExtrasMenuExt();
    ~CExtrasMenuExt() override;

    void SetOpenAnimated(int flag) { OpenAnimated = flag != 0; } // for the next opening
    void Open();
    void ShowWhatIsNew(); // after a replay, which may have solved or found something
    void Close() override;
    bool IsVideoPlaying() const { return Video != nullptr; } // a film covers the main menu

    // What the scenes of the Engine and the posters ask.
    int GetMGStageIndex() const { return Items[Machine] - 1; } // 0 to 19
    void NextMGStage();
    int GetPuzzleNumber() const { return Items[Puzzles]; } // 1 to 7

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Release() override;
    int Render() override;
    void SetVisible(bool visible) override;
    int ReInitLayout() override;
    void ReLoadTexts() override;

private:
    enum EPage : size_t
    {
        Wallpapers,
        Concept,
        Videos,
        Music,
        Minigames,
        Puzzles,
        Achievements,
        Collection, // empty
        Machine,
        BonusPart,
        PageCount
    };
    struct SPage
    {
        const wchar_t* Tab; // ends the names of its three widgets
        const wchar_t* Command;
        const wchar_t *TitleKey, *ActionKey; // no action: no button
        const wchar_t* Picture = nullptr;    // begins the names of its items' widgets
        int Count = 0;                       // of these
        void (CExtrasMenuExt::*Show)() = nullptr;
        void (CExtrasMenuExt::*Action)() = nullptr;
        void (CExtrasMenuExt::*SaveAll)() = nullptr;
    };
    struct SMusicTrack
    {
        int Number = 0;
        std::wstring LoadName, TitleKey;
        float Duration = 0; // seconds
    };
    struct SAchievementEntry // one place of the list
    {
        std::unique_ptr<kvtgame::CStaticObject3D> Icon, Line;
        std::unique_ptr<kvtgame::CGUILabel> Title, Text;
    };
    struct SBonusPartEntry // names of widgets; two icons turn into each other
    {
        std::wstring Icon, Icon2, Label, Title;
    };

    static const std::array<SPage, PageCount> Pages;
    static constexpr int StoryFilms = 11, StoryPuzzles = 18; // all after these belong to the bonus chapter

    // The frame. Widgets are named without their "ExtrMExt_".
    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override { Close(); }
    void OnClosed() override;
    void ShowPage(EPage page);
    void ShowItem();
    void ShowPicture(kvtgame::CGUIBaseObject* picture);
    void StepItem(int by);
    void SetPageLabel(int current, int total);
    void RunButton(const wchar_t* button, void (CExtrasMenuExt::*action)());
    void ApplyOpenCommand();
    void RenderWithWindow(kvtgame::CBaseGeometryObject* part, float alpha = 1);
    kvtgame::CGUIBaseObject* Widget(const std::wstring& name) const;
    void ShowWidgets(std::initializer_list<std::wstring> names, bool shown);
    void SetCaption(const wchar_t* name, const wchar_t* key); // null: it keeps its words
    static void ShowCaution(const wchar_t* messageKey);

    // Files for the player
    void ShowWallpaperLogo();
    std::wstring GetFolder() const;
    std::wstring GetFileEnding() const;
    std::wstring GetCurrentFilePath() const;
    void SetWallpaper();
    void SaveCurrentFile();
    void SaveAllFiles();
    void SaveFiles(const std::vector<std::wstring>& paths) const;

    // Films
    void ShowVideoLock();
    void PlayVideo();
    void UpdateVideo(float dt, Cursor cursor);

    // Music
    bool LoadMusic(const TiXmlElement* component, unsigned flags);
    void AddTrackCommands();
    void BuildTrackRows();
    void AddTrackViews(kvtgame::CGUIPropertyViewerVoid& row, const SMusicTrack& track) const;
    void UpdateTrackRows(float dt, Cursor cursor);
    void UpdatePlayingTrack(float dt);
    void SelectTrackNumber(int number);
    void PlayTrackNumber(int number);
    void StopTrack();

    // Replays
    void LoadBonusParts(const TiXmlElement* component);
    void HideLock();
    void ShowLock(bool locked, bool ofBonusChapter = false);
    void ShowCountingLock(int counter, std::initializer_list<std::wstring> icons);
    void ShowMinigameLock();
    void ShowPuzzleLock();
    void ShowMachineLock();
    void EnableStageArrows(bool back);
    void ShowBonusParts(bool shown);
    void ShowWayToTheWalk();
    void ApplyIconCrossFade();
    void PaleWhatIsLocked();
    void LoadParcels(unsigned flags);
    void RenderParcels();
    void TryMinigameReplay();
    void TryPuzzleReplay();
    void TryMagicMachineReplay();
    void TryBonusPartReplay();

    // Merits
    void LoadAchievements(unsigned flags);
    void ShowAchievementPage();
    void RenderAchievements();

    EPage Page = Wallpapers;
    std::array<int, PageCount> Items; // the current one of each page, from 1; of the music, the selected track
    kvtgame::CGUIBaseObject* ShownPicture = nullptr;
    bool OpenAnimated = false;
    std::wstring Project; // begins the names of the files
    std::map<int, std::wstring> CutsceneNames, MinigameNames, PuzzleNames;

    CBaseRolik* Video = nullptr; // while it plays

    std::map<int, SMusicTrack> Tracks;
    kvtgame::CPointObject3D TrackPlaces;
    std::unique_ptr<kvtgame::CGUIProgressBar> ProgressBar;
    std::vector<std::unique_ptr<kvtgame::CGUIPropertyViewerVoid>> TrackRows;
    bool RebuildRows = false; // not at once: a row's own button may be asking for it
    const SMusicTrack* PlayingTrack = nullptr;
    int LastTrackNumber = 0; // the arrows go on from it
    float Elapsed = 0, Progress = 0;

    std::vector<SBonusPartEntry> BonusParts;
    std::array<std::unique_ptr<kvtgame::CStaticObject3D>, ParcelTray::Types> Parcels;
    ParcelTray Tray; // of the Engine's stage on show; empty while that is locked
    CrossFade Fidget;

    PagedGrid AchievementGrid;
    std::vector<SAchievementEntry> AchievementRows;
    CContentFinder Content;
};

inline CExtrasMenuExt* g_pExtrasMenuExt = nullptr;
