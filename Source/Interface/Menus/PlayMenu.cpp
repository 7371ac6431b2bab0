#include "Interface/Menus/PlayMenu.h"

#include "App/Source/AppConfig.h"
#include "Ending.h"
#include "GameState.h"
#include "InfoPlayer.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Logic/Logic.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float HaloAlpha = 0.56f, DisabledTextAlpha = 0.55f;

enum ESlot : int
{
    StorySlot = 0,
    BonusSlot = 1,
    StoryReplaySlot = 3,
    BonusReplaySlot = 4
};

void Reveal(kvtgame::CGUIBaseObject* widget, bool visible)
{
    if (widget)
    {
        widget->SetVisible(visible);
    }
}

// Without steps of its own it would only be the main story once more.
bool HasBonusChapter()
{
    return !g_pLogic || std::ranges::count(g_pLogic->GetSteps(), SLogicStep::BonusChapter, &SLogicStep::GamePart) > 0;
}

void StartGame(ESlot slot)
{
    TempPlayer.ProgressIndex = slot;
    g_NextGameState = GameState::InGame;
}

void StartReplay(ESlot slot, const wchar_t* step)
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
    Story = {GetChild(L"BGame"), GetChild(L"Game_sel")};
    Bonus = {GetChild(L"BBonus"), GetChild(L"Bonus_sel")};
    CancelButton = GetChild(L"BCancel");
    BonusImage = GetChild(L"BonusImage");
    BonusText = GetChild(L"TextBonus");
    BonusTextDisabled = GetChild(L"TextBonus_dis");
    if (Bonus.Button && Effect.LoadEffect(L"DataCE\\Particles\\PlayWindow", KVT_LM_TEXTURES))
    {
        Effect.SetPosition3D(Bonus.Button->GetPosition3D());
    }
    return result;
}

// It keeps its pictures for the next opening, and shares some with the windows of the game.
int CPlayMenu::UnLoad(unsigned)
{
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
    const bool playable = mode == Replay ? TempPlayer.BonusChapterEnded > 0 : bonusOpen;
    if (Bonus.Button)
    {
        Bonus.Button->SetEnable(playable);
    }
    Reveal(BonusImage, playable);
    Reveal(BonusText, bonusOpen);
    Reveal(BonusTextDisabled, !bonusOpen);
    Reveal(Story.Halo, false);
    Reveal(Bonus.Halo, false);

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
    for (const auto& [widget, part] :
         {std::pair{Story.Halo, HaloAlpha}, {Bonus.Halo, HaloAlpha}, {BonusTextDisabled, DisabledTextAlpha}})
    {
        if (widget)
        {
            widget->SetAlpha(alpha * part);
        }
    }
}

int CPlayMenu::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    if (GetAppConfig() && GetAppConfig()->IsCheatOn() && KeyPressed('U'))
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
    if (IsChosen(Story, dt, cursor))
    {
        StartStory();
    }
    else if (IsChosen(Bonus, dt, cursor))
    {
        StartBonus();
    }
    else if (Clicked(CancelButton, dt, cursor))
    {
        Close();
    }
    return CMenuWindow::UpdateShown(dt, cursor);
}

bool CPlayMenu::IsChosen(const SChoice& choice, float dt, Cursor cursor)
{
    const bool clicked = Clicked(choice.Button, dt, cursor);
    const bool hovered = choice.Button && choice.Button->GetEnable() && choice.Button->GetActive();
    Reveal(choice.Halo, Mode == Main && hovered && !CGlobalMouseGetInstance2()->IsButton(0, 2));
    return clicked;
}

void CPlayMenu::StartStory() const
{
    if (Mode == Replay)
    {
        StartReplay(StoryReplaySlot, L"Step_002");
        return;
    }
    StartGame(StorySlot);
    if (std::exchange(TempPlayer.AskDifficulty, 0)) // the story begins anew
    {
        g_ReturnGameState = GameState::MainMenu;
        g_NextGameState = GameState::Difficulty;
    }
}

void CPlayMenu::StartBonus() const
{
    Mode == Replay ? StartReplay(BonusReplaySlot, L"Step_005") : StartGame(BonusSlot);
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
