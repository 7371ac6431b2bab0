#include "Interface/Windows/ExtrasMenuExt.h"

#include "App/Source/DevConsole.h"
#include "Helpers/source/MainMenuMusic.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Gui/GUIPropertyViewerVoid.h"
#include "Tavo/Objects/StaticObject3D.h"

namespace {

constexpr WindowTween Way{.from = {0, 0, 600}, .to = {-600, 0, 0}, .opens = nullptr, .closes = nullptr};
constexpr float FidgetRate = 1 / 3.f; // changes a second

std::map<int, std::wstring> ReadNames(const TiXmlElement* component, const char* list, const char* entry,
                                      const char* attribute)
{
    std::map<int, std::wstring> names;
    for (const TiXmlElement* element : kvt::ElementsUpper(kvt::FirstChildElementUpper(component, list), entry))
    {
        int number = 0;
        if (std::wstring name; kvt::Read(element, "Number", number) && kvt::Read(element, attribute, name))
        {
            names[number] = name;
        }
    }
    return names;
}

std::vector<std::wstring> ListNames(const std::map<int, std::wstring>& numbered)
{
    std::vector<std::wstring> names;
    for (const auto& [number, name] : numbered)
    {
        if (!name.empty())
        {
            names.push_back(name);
        }
    }
    return names;
}

}

// clang-format off
const std::array<CExtrasMenuExt::SPage, CExtrasMenuExt::PageCount> CExtrasMenuExt::Pages{{
    {L"Wallpapers", L"ExtrMExt_OpenWallpapers", L"wallpapers", L"set", L"BgWallpaper", 10,
     nullptr, &CExtrasMenuExt::SetWallpaper, &CExtrasMenuExt::SaveAllFiles},
    {L"Concept", L"ExtrMExt_OpenConcept", L"concept", L"save", L"BgConcept", 12,
     nullptr, &CExtrasMenuExt::SaveCurrentFile, &CExtrasMenuExt::SaveAllFiles},
    {L"Video", L"ExtrMExt_OpenVideo", L"cut_scene", L"play_video", L"BgVideo", 16,
     &CExtrasMenuExt::ShowVideoLock, &CExtrasMenuExt::PlayVideo},
    {L"Music", L"ExtrMExt_OpenMusic", L"music", L"save", nullptr, 0,
     &CExtrasMenuExt::BuildTrackRows, &CExtrasMenuExt::SaveCurrentFile, &CExtrasMenuExt::SaveAllFiles},
    {L"Minigames", L"ExtrMExt_OpenMinigames", L"minigames", L"play", L"BgMinigame", 22,
     &CExtrasMenuExt::ShowMinigameLock, &CExtrasMenuExt::TryMinigameReplay},
    {L"Puzzles", L"ExtrMExt_OpenPuzzles", L"puzzles", L"play", L"BgPuzzle", 7,
     &CExtrasMenuExt::ShowPuzzleLock, &CExtrasMenuExt::TryPuzzleReplay},
    {L"Achievements", L"ExtrMExt_OpenAchievements", L"achievements", nullptr, nullptr, 0,
     &CExtrasMenuExt::ShowAchievementPage},
    {L"Collection", L"ExtrMExt_OpenCollection", L"collection", nullptr},
    {L"Machine", L"ExtrMExt_OpenMagicMachine", L"bonus_game", L"play", L"BgMashineBackground", 20,
     &CExtrasMenuExt::ShowMachineLock, &CExtrasMenuExt::TryMagicMachineReplay},
    {L"BonusPart", L"ExtrMExt_BonusPart", L"collection", L"bonus_part", nullptr, 0,
     &CExtrasMenuExt::ShowWayToTheWalk, &CExtrasMenuExt::TryBonusPartReplay},
}};
// clang-format on

CExtrasMenuExt::CExtrasMenuExt() : CMenuWindow(EKind::Popup, Way)
{
    Items.fill(1);
    for (size_t page = 0; page < PageCount; ++page)
    {
        Commands.Add(Pages[page].Command, [this, page] { ShowPage(EPage(page)); });
    }
    Commands.Add(L"ExtrMExt_CloseWindow", [this] { Close(); });
    Commands.Add(L"ExtrMExt_SetSaveEtc", [this] { RunButton(L"BtSetSaveEtc", Pages[Page].Action); });
    Commands.Add(L"ExtrMExt_SetSaveAllEtc", [this] { RunButton(L"BtSetSaveAllEtc", Pages[Page].SaveAll); });
    Commands.Add(L"ExtrMExt_NextImg", [this] { StepItem(1); });
    Commands.Add(L"ExtrMExt_PrevImg", [this] { StepItem(-1); });
    AddTrackCommands();
}

CExtrasMenuExt::~CExtrasMenuExt() = default;

// ---- Loading

int32_t CExtrasMenuExt::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    const TiXmlElement* component = kvt::FirstChildElementUpper(form, "Component");
    kvt::Read(kvt::FirstChildElementUpper(component, "Project"), "Name", Project);
    CutsceneNames = ReadNames(component, "Cutscenes", "Cutscene", "NameCutscene");
    MinigameNames = ReadNames(component, "Minigames", "Minigame", "NameMinigame");
    PuzzleNames = ReadNames(component, "Puzzles", "Puzzle", "PuzzleFileName");
    LoadAchievements(flags);
    LoadBonusParts(component);
    LoadParcels(flags);
    ReInitLayout();
    return LoadMusic(component, flags) ? result : KVT_FAIL;
}

void CExtrasMenuExt::Release()
{
    ShownPicture = nullptr;
    PlayingTrack = nullptr;
    TrackRows.clear();
    Tracks.clear();
    ProgressBar.reset();
    BonusParts.clear();
    Parcels = {};
    AchievementRows.clear();
    CMenuWindow::Release();
}

int CExtrasMenuExt::ReInitLayout()
{
    PinToEdge(Widget(L"BgTopLogo"), 0, 1);
    return 1;
}

void CExtrasMenuExt::ReLoadTexts()
{
    CMenuWindow::ReLoadTexts();
    for (const SAchievementEntry& row : AchievementRows)
    {
        for (kvtgame::CGUILabel* label : {row.Title.get(), row.Text.get()})
        {
            if (label)
            {
                label->ReLoadTexts(); // the fonts of the new language
            }
        }
    }
    if (GetVisible())
    {
        ShowItem();
    }
}

// ---- Opening and closing

void CExtrasMenuExt::Open()
{
    TempPlayer.ProgressIndex = ProgressSlot::Extras;
    Items.fill(1);
    LastTrackNumber = 0;
    ShowPage(Wallpapers);
    Show();
    if (!std::exchange(OpenAnimated, false))
    {
        Tween.Rest(*this);
    }
}

// Back from a replay. A walk has played in a slot of its own.
void CExtrasMenuExt::SetVisible(bool visible)
{
    CMenuWindow::SetVisible(visible);
    if (visible && (Page == Machine || Page == BonusPart))
    {
        TempPlayer.ProgressIndex = ProgressSlot::Extras;
    }
}

void CExtrasMenuExt::ShowWhatIsNew()
{
    if (Page == Puzzles || Page == Machine || Page == BonusPart)
    {
        ShowItem();
    }
    if (Page == Machine)
    {
        EnableStageArrows(Items[Machine] > 1 || TempPlayer.MachineStagesDone >= Pages[Machine].Count);
    }
}

void CExtrasMenuExt::Close()
{
    StopTrack();
    PlayMainMenuMusic();
    CMenuWindow::Close();
}

void CExtrasMenuExt::OnClosed()
{
    CMenuWindow::OnClosed();
    ShowPicture(nullptr);
}

// ---- Pages

void CExtrasMenuExt::ShowPage(EPage page)
{
    StopTrack();
    Page = page;
    for (size_t other = 0; other < PageCount; ++other)
    {
        const std::wstring tab = Pages[other].Tab;
        ShowWidgets({L"Bt" + tab}, other != page);
        ShowWidgets({L"BgBtAct" + tab, L"LblBtAct" + tab}, other == page);
    }
    const SPage& shown = Pages[page];
    SetCaption(L"LTitle", shown.TitleKey);
    SetCaption(L"BtSetSaveEtc", shown.ActionKey);
    ShowWidgets({L"BtSetSaveEtc"}, shown.Action != nullptr);
    ShowWidgets({L"BtSetSaveAllEtc", L"BkgS_RamkaBUTTON"}, shown.SaveAll != nullptr);
    ShowWidgets({L"BgCorners"}, shown.Picture != nullptr);
    ShowWidgets({L"BgPodlogkaAchievements"}, page == Achievements);
    ShowWidgets({L"BtPrevImg", L"BtNextImg", L"BgSubstratePage", L"LPage"}, page != Collection && page != BonusPart);
    SetEnabled(*this, L"ExtrMExt_BtPrevImg", true);
    SetEnabled(*this, L"ExtrMExt_BtNextImg", true);
    if (page == Machine)
    {
        EnableStageArrows(Items[Machine] > 1 || TempPlayer.MachineStagesDone >= shown.Count - 1);
    }
    AchievementGrid.ShowEntry(0);
    ShowItem();
}

// All that depends on the page's current item, and on what the player has earned.
void CExtrasMenuExt::ShowItem()
{
    const SPage& page = Pages[Page];
    ShowPicture(page.Picture ? Widget(page.Picture + std::to_wstring(Items[Page])) : nullptr);
    SetPageLabel(Items[Page], Page == Music ? int(Tracks.size()) : page.Count);
    ShowWallpaperLogo();
    ShowBonusParts(Page == BonusPart);
    HideLock();
    Fidget = {};
    if (page.Show)
    {
        (this->*page.Show)();
    }
}

// There are many pictures, so only the one on show stays in memory.
void CExtrasMenuExt::ShowPicture(kvtgame::CGUIBaseObject* picture)
{
    if (ShownPicture && ShownPicture != picture)
    {
        ShownPicture->SetVisible(false);
        ShownPicture->UnLoad(KVT_LM_TEXTURES);
    }
    ShownPicture = picture;
    if (picture)
    {
        picture->SetVisible(true);
    }
}

void CExtrasMenuExt::StepItem(int by)
{
    const int count = Pages[Page].Count;
    if (Page == Music)
    {
        PlayTrackNumber(LastTrackNumber + by);
        return;
    }
    if (Page == Achievements)
    {
        AchievementGrid.Turn(by, true);
    }
    else if (count > 0)
    {
        const int wanted = Items[Page] + by;
        Items[Page] = (wanted - 1 + count) % count + 1;
        if (Page == Machine)
        {
            EnableStageArrows(wanted > 1 || TempPlayer.MachineStagesDone >= count);
            if (by < 0) // also from the last stage, which may not be solved yet, round to the first
            {
                SetEnabled(*this, L"ExtrMExt_BtNextImg", true);
            }
        }
    }
    ShowItem();
}

void CExtrasMenuExt::SetPageLabel(int current, int total)
{
    SetLabel(*this, L"ExtrMExt_LPage", CountText(current, total));
}

// The button forgets the cursor: what it starts takes the frames from this window.
void CExtrasMenuExt::RunButton(const wchar_t* button, void (CExtrasMenuExt::*action)())
{
    if (kvtgame::CGUIBaseObject* pressed = Widget(button))
    {
        pressed->ClearState();
    }
    if (action)
    {
        (this->*action)();
    }
}

// ---- A frame

int CExtrasMenuExt::UpdateShown(float dt, Cursor cursor)
{
    UpdatePlayingTrack(dt); // it plays on behind a message
    if (IsShown(g_pPlayMenu))
    {
        return g_pPlayMenu->Update(dt, cursor);
    }
    if (IsShown(g_pGameMsgWnd))
    {
        return g_pGameMsgWnd->Update(dt, cursor);
    }
    ApplyOpenCommand();
    Fidget.Step(dt, FidgetRate);
    if (Video)
    {
        UpdateVideo(dt, cursor);
        return 0;
    }
    CMenuWindow::UpdateShown(dt, cursor);
    if (Page == Music)
    {
        UpdateTrackRows(dt, cursor);
    }
    return 0;
}

// The console's word that unlocks everything.
void CExtrasMenuExt::ApplyOpenCommand()
{
    if (!AreCheatsOn() || !kvt::EqualNoCase(g_CheatCommand, L"open"))
    {
        return;
    }
    for (SCollectible& counter : TempPlayer.Collectibles)
    {
        counter.Complete = 1;
    }
    TempPlayer.Collectibles[Collectibles::EngineParts].Count = 0;
    TempPlayer.MachineStagesDone = Pages[Machine].Count;
    TempPlayer.CompletedMinigames = ListNames(MinigameNames);
    TempPlayer.WatchedRoliki = ListNames(CutsceneNames);
    ShowItem();
}

int CExtrasMenuExt::Render()
{
    if (!GetVisible())
    {
        return 0;
    }
    if (Video)
    {
        return Video->Render();
    }
    ApplyIconCrossFade();
    PaleWhatIsLocked();
    CMenuWindow::Render();
    if (Page == Music)
    {
        for (const auto& row : TrackRows)
        {
            RenderWithWindow(row.get());
        }
    }
    else if (Page == Achievements)
    {
        RenderAchievements();
    }
    else if (Page == Machine)
    {
        RenderParcels();
    }
    RenderShown(g_pGameMsgWnd);
    RenderShown(g_pPlayMenu);
    return 0;
}

// What is no widget of the form flies and fades with it all the same.
void CExtrasMenuExt::RenderWithWindow(kvtgame::CBaseGeometryObject* part, float alpha)
{
    if (part && part->GetVisible())
    {
        part->SetWorldMatrix3D(GetTempMatrix3D());
        part->SetAlpha(GetAlpha() * alpha);
        part->Render();
    }
}

// ---- For all pages

kvtgame::CGUIBaseObject* CExtrasMenuExt::Widget(const std::wstring& name) const
{
    return GetChild(L"ExtrMExt_" + name);
}

void CExtrasMenuExt::ShowWidgets(std::initializer_list<std::wstring> names, bool shown)
{
    for (const std::wstring& name : names)
    {
        SetShown(*this, L"ExtrMExt_" + name, shown);
    }
}

void CExtrasMenuExt::SetCaption(const wchar_t* name, const wchar_t* key)
{
    if (auto* label = dynamic_cast<kvtgame::CGUILabel*>(Widget(name)); label && key)
    {
        label->SetTextKey(std::wstring(L"t_extr_menu_ext_") + key);
    }
}

void CExtrasMenuExt::ShowCaution(const wchar_t* messageKey)
{
    g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_caution", messageKey);
}
