#include "Interface/Menus/SelectHintMenu.h"

#include "App/Source/DevConsole.h"
#include "Helpers/source/Flurry.h"
#include "Interface/Panel/GamePanel.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"

namespace {

// The tips that are on show belong to the old choice.
void RestartTutorial(bool anyTips)
{
    g_pGamePanel->ApplyDifficulty();
    CBaseEpisod* episod = g_pGamePanel->GetEpisod();
    if (!episod)
    {
        return;
    }
    episod->RunAction(L"a_HintTotalEndTutorial_Back_1");
    if (anyTips)
    {
        episod->RunAction(L"a_HintReloadTutorial_Back_1");
    }
}

}

CSelectHintMenu::CSelectHintMenu() : CMenuWindow(EKind::Popup, MenuWay::FromAbove)
{
    Commands.Add(L"BCasualClick", [this] { Choose(EChoice::Everything); });
    Commands.Add(L"BOnlyFeaturesClick", [this] { Choose(EChoice::OnlyFeatures); });
    Commands.Add(L"BExpertClick", [this] { Choose(EChoice::Nothing); });
}

int CSelectHintMenu::UpdateShown(float dt, Cursor cursor)
{
    if (g_AutoPlayMode)
    {
        Choose(EChoice::Nothing);
    }
    return CMenuWindow::UpdateShown(dt, cursor);
}

void CSelectHintMenu::Choose(EChoice choice)
{
    Close();
    const bool anyTips = choice != EChoice::Nothing;
    TempPlayer.Tutorial = choice == EChoice::Everything;
    TempPlayer.TutorialFeatures = anyTips;
    RestartTutorial(anyTips);
    GetFlurry()->LogEvent("Tutor", anyTips ? "Select|Yes" : "Select|No");
}
