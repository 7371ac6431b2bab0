// What can be played again, and the locks on what has still to be earned.
#include "GameState.h"
#include "Helpers/source/MainMenuMusic.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/Extras/BonusRecord.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

namespace {

struct SPoster
{
    int Counter; // all of these open it
    const wchar_t* MessageKey;
};
constexpr SPoster Posters[] = {{Collectibles::FirstKind, L"t_gmsgwnd_msg_collect_ItemTypeFirst"},
                               {Collectibles::FirstKind + 1, L"t_gmsgwnd_msg_collect_ItemTypeSecond"},
                               {Collectibles::FirstKind + 2, L"t_gmsgwnd_msg_collect_ItemTypeThird"},
                               {Collectibles::FirstKind + 3, L"t_gmsgwnd_msg_collect_ItemTypeFourth"},
                               {Collectibles::Pages, L"t_gmsgwnd_msg_collect_BonusGame"},
                               {Collectibles::FirstKind + 4, L"t_gmsgwnd_msg_collect_ItemTypeFifth"},
                               {Collectibles::Fidgets, L"t_gmsgwnd_msg_collect_ghost"}};

constexpr float PaleAction = 0.55f; // of a button that only says why not yet

// Of the Engine's picture in the album: its middle there, what it shows in the middle, and its scale
constexpr kvtmath::Vec3 PictureMiddle{100, 0, 50}, SceneMiddle{0, 0, 60};
constexpr float PictureScale = 528 / 1120.f;

// The board of what is still overdue counts in the order of the posters, with a gap before the fidgets.
constexpr int NoCounter = -1;
constexpr int BoardCounters[] = {Posters[0].Counter, Posters[1].Counter, Posters[2].Counter, Posters[3].Counter,
                                 Posters[4].Counter, Posters[5].Counter, NoCounter,          Posters[6].Counter};

int GetTotal(int counter)
{
    return Collectibles::Totals[size_t(counter)];
}

bool IsGathered(int counter)
{
    return CBonusGameWindow::CountFound(counter) == GetTotal(counter) || TempPlayer.IsCollectibleComplete(counter);
}

const wchar_t* GetWish(int counter)
{
    return std::ranges::find(Posters, counter, &SPoster::Counter)->MessageKey;
}

std::wstring GetBoardText(size_t entry)
{
    const int counter = entry < std::size(BoardCounters) ? BoardCounters[entry] : NoCounter;
    return counter == NoCounter ? L""
                                : kvt::Format(L"%i / %i", CBonusGameWindow::CountFound(counter), GetTotal(counter));
}

// The step runs the list "a_open_E2_" with this name.
void StartReplay(const std::wstring& name)
{
    g_NextGameState = GameState::InGame;
    TempPlayer.GetCurrentProgress().StepName = L"Step_007";
    TempPlayer.ExtrasReplay = name;
}

}

// ---- Locks

void CExtrasMenuExt::HideLock()
{
    ShowLock(false);
    ShowWidgets({L"BgPodlogkaNumPuzzles", L"LTitle_puzzles", L"LWanted", L"BgMachinaICO", L"BgIconMorfingPuzzles1",
                 L"BgIconMorfingPuzzles2"},
                false);
    for (int poster = 1; poster <= Pages[Puzzles].Count; ++poster)
    {
        ShowWidgets({kvt::Format(L"BgIconPuzzles%i", poster)}, false);
    }
}

void CExtrasMenuExt::ShowLock(bool locked, bool ofBonusChapter)
{
    ShowWidgets({L"BgLockBackground", L"BgLock", L"BgLockedLabel", L"LLocked"}, locked);
    SetCaption(L"LLocked", ofBonusChapter ? L"locked_bonus" : L"locked");
}

void CExtrasMenuExt::ShowCountingLock(int counter, std::initializer_list<std::wstring> icons)
{
    if (!IsGathered(counter))
    {
        ShowLock(true);
        ShowWidgets({L"BgLockedLabel", L"LLocked"}, false); // its own label counts
        ShowWidgets({L"BgPodlogkaNumPuzzles", L"LTitle_puzzles", L"LWanted"}, true);
        ShowWidgets(icons, true);
        SetLabel(*this, L"ExtrMExt_LTitle_puzzles",
                 CountText(CBonusGameWindow::CountFound(counter), GetTotal(counter)));
        ShowText(GetChild<kvtgame::CGUILabel>(L"ExtrMExt_LWanted"), L"k_game_message", GetWish(counter));
    }
}

void CExtrasMenuExt::ApplyIconCrossFade()
{
    const auto apply = [this](const std::wstring& first, const std::wstring& second) {
        SetFaint(*this, first, 1 - Fidget.Second());
        SetFaint(*this, second, Fidget.Second());
    };
    apply(L"ExtrMExt_BgIconMorfingPuzzles1", L"ExtrMExt_BgIconMorfingPuzzles2");
    for (const SBonusPartEntry& entry : BonusParts)
    {
        if (!entry.Icon2.empty())
        {
            apply(entry.Icon, entry.Icon2);
        }
    }
}

void CExtrasMenuExt::PaleWhatIsLocked()
{
    const bool locked = IsShown(Widget(L"BgLock")) || (Page == BonusPart && !TempPlayer.BonusChapterOpen);
    SetFaint(*this, L"ExtrMExt_BtSetSaveEtc", locked ? PaleAction : 1);
}

// ---- The story's puzzles

void CExtrasMenuExt::ShowMinigameLock()
{
    ShowLock(!TempPlayer.IsMinigameCompleted(MinigameNames[Items[Minigames]]), Items[Minigames] > StoryPuzzles);
}

void CExtrasMenuExt::TryMinigameReplay()
{
    const std::wstring& name = MinigameNames[Items[Minigames]];
    if (!TempPlayer.IsMinigameCompleted(name))
    {
        ShowCaution(Items[Minigames] > StoryPuzzles ? L"t_gmsgwnd_msg_mg_of_bonus_chapter"
                                                    : L"t_gmsgwnd_msg_mg_after_end_mg");
        return;
    }
    StartReplay(name);
    StopMainMenuMusic(1); // it has its own; posters and Engine keep the menu's
}

// ---- Posters

void CExtrasMenuExt::ShowPuzzleLock()
{
    if (std::ranges::count(TempPlayer.BonusPuzzlesDone, GetPosterRecord(Items[Puzzles])) > 0)
    {
        ShowWidgets({L"LWanted"}, true);
        SetCaption(L"LWanted", L"poster_done");
    }
    const int counter = Posters[Items[Puzzles] - 1].Counter;
    if (counter == Collectibles::Fidgets)
    {
        ShowCountingLock(counter, {L"BgIconMorfingPuzzles1", L"BgIconMorfingPuzzles2"});
        return;
    }
    ShowCountingLock(counter, {kvt::Format(L"BgIconPuzzles%i", Items[Puzzles])});
}

void CExtrasMenuExt::TryPuzzleReplay()
{
    const int counter = Posters[Items[Puzzles] - 1].Counter;
    IsGathered(counter) ? StartReplay(PuzzleNames[Items[Puzzles]]) : ShowCaution(GetWish(counter));
}

// ---- The Engine

void CExtrasMenuExt::ShowMachineLock()
{
    ShowCountingLock(Collectibles::Pages, {L"BgMachinaICO"});
    Tray = IsGathered(Collectibles::Pages) ? ParcelTray::LoadStage(Items[Machine]) : ParcelTray();
}

void CExtrasMenuExt::LoadParcels(unsigned flags)
{
    for (int type = 0; auto& parcel : Parcels)
    {
        parcel = std::make_unique<kvtgame::CStaticObject3D>();
        parcel->LoadModel(L"Back_Extras_MG.KVTM", L"S_" + ParcelTray::GetLook(type++), flags);
        parcel->SetScale({PictureScale, 1, PictureScale});
    }
}

// The album's picture shows the Engine empty.
void CExtrasMenuExt::RenderParcels()
{
    for (const ParcelTray::SStone& stone : Tray.GetStones())
    {
        if (0 <= stone.Type && stone.Type < ParcelTray::Types)
        {
            kvtgame::CStaticObject3D& parcel = *Parcels[size_t(stone.Type)];
            const kvtmath::Vec3 place = ParcelTray::GetCellPlace(stone.Cell) - SceneMiddle;
            parcel.SetPosition3D(PictureMiddle + place * PictureScale);
            RenderWithWindow(&parcel);
        }
    }
}

// Forwards no further than the first stage that is not solved.
void CExtrasMenuExt::EnableStageArrows(bool back)
{
    SetEnabled(*this, L"ExtrMExt_BtPrevImg", back);
    SetEnabled(*this, L"ExtrMExt_BtNextImg", Items[Machine] <= TempPlayer.MachineStagesDone);
}

void CExtrasMenuExt::NextMGStage()
{
    Items[Machine] = Items[Machine] % Pages[Machine].Count + 1; // ShowWhatIsNew shows it
}

void CExtrasMenuExt::TryMagicMachineReplay()
{
    IsGathered(Collectibles::Pages) ? StartReplay(L"BMM_MG") : ShowCaution(GetWish(Collectibles::Pages));
}

// ---- What is still overdue, and the walk to find it

void CExtrasMenuExt::LoadBonusParts(const TiXmlElement* component)
{
    const TiXmlElement* list = kvt::FirstChildElementUpper(component, "BonusParts");
    for (const TiXmlElement* element : kvt::ElementsUpper(list, "BonusPart"))
    {
        SBonusPartEntry& entry = BonusParts.emplace_back();
        kvt::Read(element, "NameICO", entry.Icon);
        kvt::Read(element, "NameICO2", entry.Icon2);
        kvt::Read(element, "NameLabel", entry.Label);
        kvt::Read(element, "NameTitle", entry.Title);
    }
}

void CExtrasMenuExt::ShowBonusParts(bool shown)
{
    ShowWidgets({L"BgBonusPartField", L"BgBonusMorfing"}, shown);
    for (size_t index = 0; index < BonusParts.size(); ++index)
    {
        const SBonusPartEntry& entry = BonusParts[index];
        for (const std::wstring& name : {entry.Icon, entry.Icon2, entry.Label, entry.Title})
        {
            if (!name.empty()) // that would be any widget without a name
            {
                SetShown(*this, name, shown);
            }
        }
        if (!entry.Label.empty())
        {
            SetLabel(*this, entry.Label, GetBoardText(index));
        }
    }
}

// Once all is found, the places are still worth a visit.
void CExtrasMenuExt::ShowWayToTheWalk()
{
    const bool left = CBonusGameWindow::CountLeft(false) + CBonusGameWindow::CountLeft(true) > 0;
    SetCaption(L"BtSetSaveEtc", left ? Pages[BonusPart].ActionKey : L"walk");
}

void CExtrasMenuExt::TryBonusPartReplay()
{
    if (!TempPlayer.BonusChapterOpen)
    {
        ShowCaution(L"t_gmsgwnd_msg_complete_se_part");
    }
    else
    {
        g_pPlayMenu->Open(CPlayMenu::Replay);
    }
}
