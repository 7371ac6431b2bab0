#include "Interface/Menus/PlayMenu.h"

#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Logic/Logic.h"
#include "Players/Ending.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Input/Key.h"

#include <algorithm>

namespace {

constexpr float HaloAlpha = 0.56f, DisabledTextAlpha = 0.55f;
constexpr auto DisabledText = L"TextBonus_dis";

// Without steps of its own it would only be the main story once more.
bool HasBonusChapter()
{
    return !g_pLogic || std::ranges::count(g_pLogic->GetSteps(), SLogicStep::BonusChapter, &SLogicStep::GamePart) > 0;
}

std::wstring DescribeLeft(bool bonusChapter)
{
    const int left = CBonusGameWindow::CountLeft(bonusChapter);
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    return left == 0 ? texts->GetText(L"k_play_menu", L"t_nothing_left")
                     : texts->GetText(L"k_play_menu", L"t_left") + L" " + std::to_wstring(left);
}

void StartGame(int slot)
{
    TempPlayer.ProgressIndex = slot;
    g_NextGameState = GameState::InGame;
}

void StartReplay(int slot, const wchar_t* step)
{
    StartGame(slot);
    TempPlayer.GetCurrentProgress().StepName = step;
    TempPlayer.ExtrasReplay = L"BonusPart";
}

}

CPlayMenu::CPlayMenu() : CMenuWindow(EKind::Popup, {.startScale = 1, .endScale = 1}) {}

int32_t CPlayMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    Load(KVT_LM_TEXTURES); // they are large: read at the first draw, they would make the opening stutter
    const kvtgame::CGUIBaseObject* bonus = GetChild(BonusCard.Button);
    if (bonus && Effect.LoadEffect(L"DataCE\\Particles\\PlayWindow", KVT_LM_TEXTURES))
    {
        Effect.SetPosition3D(bonus->GetPosition3D());
    }
    return result;
}

// Only its own pictures, which are large: the others it shares with the windows of the game.
int CPlayMenu::UnLoad(unsigned flags)
{
    for (const SCard& card : {StoryCard, BonusCard})
    {
        for (const wchar_t* name : {card.Button, card.Halo})
        {
            if (kvtgame::CGUIBaseObject* widget = GetChild(name))
            {
                widget->UnLoad(flags);
            }
        }
    }
    return 1;
}

void CPlayMenu::Release()
{
    Effect.Release();
    CMenuWindow::Release();
}

void CPlayMenu::Open(EMode mode)
{
    Mode = mode;
    const bool bonusOpen = TempPlayer.BonusChapterOpen != 0 && HasBonusChapter();
    const bool playable = mode == Replay ? TempPlayer.BonusChapterEnded != Ending::NotReached : bonusOpen;
    SetEnabled(*this, BonusCard.Button, playable);
    SetShown(*this, L"BonusImage", playable);
    SetShown(*this, L"TextBonus", bonusOpen);
    SetShown(*this, DisabledText, !bonusOpen);
    SetShown(*this, L"IbbyHome", TempPlayer.MainStoryEnded != Ending::NotReached); // in the coat that she came home in
    SetShown(*this, L"TitlePlay", mode == Main);
    SetShown(*this, L"TitleSearch", mode == Replay);
    SetShown(*this, L"TextAgain", mode == Main && TempPlayer.AskDifficulty);
    const SProgressInfo& bonus = TempPlayer.Progress[ProgressSlot::BonusChapter];
    SetShown(*this, L"TextBonusAgain", mode == Main && playable && bonus.FinishCount > 0 && bonus.StepName.empty());
    SetShown(*this, L"TextUnfinished", bonusOpen && !playable);
    SetShown(*this, L"LeftStory", mode == Replay);
    SetShown(*this, L"LeftBonus", mode == Replay && (playable || CBonusGameWindow::CountLeft(true) > 0));
    if (mode == Replay)
    {
        SetLabel(*this, L"LeftStory", DescribeLeft(false));
        SetLabel(*this, L"LeftBonus", DescribeLeft(true));
    }
    SetShown(*this, StoryCard.Halo, false);
    SetShown(*this, BonusCard.Halo, false);

    ShowEffect = mode == Main && playable && TempPlayer.MainStoryEnded == Ending::Announced;
    if (ShowEffect)
    {
        TempPlayer.MainStoryEnded = Ending::BonusOffered;
    }
    Show();
}

void CPlayMenu::SetAlpha(float alpha)
{
    CMenuWindow::SetAlpha(alpha);
    Effect.SetAlpha(alpha);
    SetFaint(*this, StoryCard.Halo, HaloAlpha);
    SetFaint(*this, BonusCard.Halo, HaloAlpha);
    SetFaint(*this, DisabledText, DisabledTextAlpha);
}

int CPlayMenu::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    if (AreCheatsOn() && KeyPressed('U'))
    {
        TempPlayer.BonusChapterOpen = 1;
        Open(Main);
    }
    if (ShowEffect)
    {
        Effect.Update(dt, nullptr);
    }
    return CMenuWindow::Update(dt, cursor);
}

int CPlayMenu::UpdateShown(float dt, Cursor cursor)
{
    if (IsChosen(StoryCard, dt, cursor))
    {
        StartStory();
    }
    else if (IsChosen(BonusCard, dt, cursor))
    {
        StartBonus();
    }
    else if (Clicked(GetChild(L"BCancel"), dt, cursor))
    {
        Close();
    }
    return CMenuWindow::UpdateShown(dt, cursor);
}

bool CPlayMenu::IsChosen(const SCard& card, float dt, Cursor cursor)
{
    kvtgame::CGUIBaseObject* button = GetChild(card.Button);
    const bool clicked = Clicked(button, dt, cursor);
    const bool hovered = button && button->GetEnable() && button->GetActive();
    SetShown(*this, card.Halo, Mode == Main && hovered && !MouseDown());
    return clicked;
}

void CPlayMenu::StartStory()
{
    if (Mode == Replay)
    {
        StartReplay(ProgressSlot::StoryReplay, L"Step_002");
        return;
    }
    StartGame(ProgressSlot::MainStory);
    if (TempPlayer.AskDifficulty) // the story begins anew
    {
        g_ReturnGameState = GameState::MainMenu;
        g_NextGameState = GameState::Difficulty;
        SetVisible(false); // that window is smaller than the pictures
    }
}

void CPlayMenu::StartBonus() const
{
    if (Mode == Replay)
    {
        StartReplay(ProgressSlot::BonusReplay, L"Step_005");
        return;
    }
    StartGame(ProgressSlot::BonusChapter);
}

int CPlayMenu::Render()
{
    CMenuWindow::Render();
    if (GetVisible() && ShowEffect)
    {
        Effect.Render();
    }
    return 0;
}
