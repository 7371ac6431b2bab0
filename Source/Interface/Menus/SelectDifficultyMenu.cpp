#include "Interface/Menus/SelectDifficultyMenu.h"

#include "GameState.h"
#include "Helpers/source/Flurry.h"
#include "Interface/Menus/CustomDifficultyMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/Difficulty.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUILabel.h"

#include <algorithm>

namespace {

struct SChoice
{
    int Mode;
    const wchar_t* Key;             // its texts are "t_title_" and "t_text_" with this
    const wchar_t *Button, *Effect; // the effect marks it as chosen
    void (CCustomDifficultyMenu::*Choose)();
};

constexpr SChoice Choices[] = {
    {DifficultyMode::Casual, L"casual", L"BCasual", L"ButtonEffectCasual", &CCustomDifficultyMenu::ApplyCasualPreset},
    {DifficultyMode::Medium, L"medium", L"BMedium", L"ButtonEffectMedium", &CCustomDifficultyMenu::ApplyMediumPreset},
    {DifficultyMode::Expert, L"expert", L"BExpert", L"ButtonEffectExpert", &CCustomDifficultyMenu::ApplyExpertPreset},
    {DifficultyMode::Custom, L"custom", L"BCustom", L"ButtonEffectCustom", &CCustomDifficultyMenu::Open},
};

void ReportDifficulty()
{
    if (!GetFlurry()->IsActive())
    {
        return;
    }
    const SInfoPlayer& p = TempPlayer;
    const std::wstring settings = kvt::Format(
        L"tutor|%d|task|%d|map|%d|morph|%d|sparkle|%d|hint|%d|hinttime|%d|hog|%d|skip|%d|skiptime|%d", p.Tutorial,
        p.TaskList, p.ActiveLocation, p.Morf, p.ActiveZones, p.Hint, p.HintTime, p.Hog, p.Skip, p.SkipTime);
    GetFlurry()->LogEvent("Difficulty", kvt::ToUtf8(settings));
}

}

CSelectDifficultyMenu::CSelectDifficultyMenu() : CMenuWindow(EKind::Screen, MenuWay::FromAbove) {}

int32_t CSelectDifficultyMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    for (const SChoice& choice : Choices)
    {
        AddCaption(L"DifficultName", choice.Button, std::wstring(L"t_title_") + choice.Key);
        AddCaption(L"DifficultText", choice.Button, std::wstring(L"t_text_") + choice.Key);
    }
    return result;
}

// A copy of a hidden label, as far from the button as that is from the middle of the window.
void CSelectDifficultyMenu::AddCaption(const wchar_t* pattern, const wchar_t* button, const std::wstring& key)
{
    const kvtgame::CGUIBaseObject* owner = GetChild(button);
    std::unique_ptr<kvtgame::CGUILabel> caption = kvtgame::KVTFactory::Clone(GetChild<kvtgame::CGUILabel>(pattern));
    if (owner && caption)
    {
        caption->AddPosition3D(owner->GetPosition3D());
        caption->SetTextKey(key);
        AddWidget(std::move(caption));
    }
}

void CSelectDifficultyMenu::Open(bool fromPause)
{
    Before = TempPlayer;
    if (TempPlayer.DifficultyMode == DifficultyMode::Unset)
    {
        TempPlayer.DifficultyMode = DifficultyMode::Casual; // a new record already holds its settings
    }
    ShowSelectedEffect();
    g_pCustomDifficultyMenu->LoadFromPlayer();
    Tween = fromPause ? MenuWay::OverPause : MenuWay::FromAbove;
    Show();
}

int CSelectDifficultyMenu::UpdateShown(float dt, Cursor cursor)
{
    if (IsShown(g_pCustomDifficultyMenu))
    {
        g_pCustomDifficultyMenu->Update(dt, cursor);
        ShowSelectedEffect(); // Esc brings back the one before
        return 0;
    }
    if (Clicked(GetChild(L"BApply"), dt, cursor))
    {
        ApplyAndClose();
        return 0;
    }
    const auto* choice =
        kvt::FindIf(Choices, [&](const SChoice& c) { return Clicked(GetChild(c.Button), dt, cursor); });
    if (choice)
    {
        (g_pCustomDifficultyMenu->*choice->Choose)();
        ShowSelectedEffect();
    }
    return CMenuWindow::UpdateShown(dt, cursor);
}

int CSelectDifficultyMenu::Render()
{
    CMenuWindow::Render();
    RenderShown(g_pCustomDifficultyMenu);
    return 0;
}

void CSelectDifficultyMenu::ShowSelectedEffect()
{
    const int mode = TempPlayer.DifficultyMode;
    const int chosen = mode == DifficultyMode::CustomExpert ? DifficultyMode::Custom : mode;
    for (const SChoice& choice : Choices)
    {
        SetShown(*this, choice.Effect, choice.Mode == chosen);
    }
}

void CSelectDifficultyMenu::ApplyAndClose()
{
    const bool changes = g_ReturnGameState == GameState::PauseMenu; // else the choice starts the game
    if (!changes)
    {
        TempPlayer.AskDifficulty = 0;
    }
    CloseToState(changes ? GameState::PauseMenu : GameState::InGame);
    ReportDifficulty();
}

void CSelectDifficultyMenu::OnEscape()
{
    g_pCustomDifficultyMenu->TakeBack(Before);
    CloseToState(g_ReturnGameState);
}
