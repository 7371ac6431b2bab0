#include "Interface/Windows/CountingNotice.h"

#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Logic/BaseEpisod.h"
#include "Players/Collectibles.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/GUILabel.h"

CCountingNotice::CCountingNotice(SSlip slip)
    : CSlideNotice(slip.Side, slip.SoundsIn, slip.SoundOut), Slip(std::move(slip))
{}

int32_t CCountingNotice::Load(const std::wstring& file, unsigned flags)
{
    if (CSlideNotice::Load(file, flags) < 0)
    {
        Hide();
    }
    return 0;
}

int32_t CCountingNotice::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CSlideNotice::LoadProperty(form, flags);
    for (const wchar_t* widget : {L"Window", L"ICOBottom", L"CloseWindow"})
    {
        AddObject(widget);
    }
    AddLabel(Slip.Line);
    AddLabel(Slip.Count);
    for (int id = 0; const wchar_t* picture : Slip.Pictures)
    {
        AddObject(picture, L"", ++id);
    }
    Layout();
    return result;
}

void CCountingNotice::ReLoadTexts()
{
    CSlideNotice::ReLoadTexts();
    if (GetVisible())
    {
        ShowLine();
    }
}

void CCountingNotice::ShowLine()
{
    Content.ShowText(GetChild<kvtgame::CGUILabel>(Slip.Line), Slip.Section, LineKey);
}

void CCountingNotice::Count(int counter)
{
    TempPlayer.AddCollectible(counter, Collectibles::Totals[size_t(counter)], 1);
    if (g_pBonusGameWindow)
    {
        g_pBonusGameWindow->UpdateTexts();
    }
}

void CCountingNotice::ShowCount(int counter)
{
    const int count = TempPlayer.GetCollectibleCount(counter), total = Collectibles::Totals[size_t(counter)];
    SetLabel(*this, Slip.Count, total > 0 ? CountText(count, total) : std::to_wstring(count));
    ShowLine();
    Start();
}

void CCountingNotice::RunAction(Str name)
{
    if (Owner)
    {
        Owner->RunAction(name);
    }
}

bool CCountingNotice::WantsWords(const CTextNotice* window)
{
    return window && (TempPlayer.Tutorial || TempPlayer.TutorialFeatures);
}

void CCountingNotice::OpenWords(CTextNotice& window)
{
    window.Open();
    PauseStory();
}

void CCountingNotice::GreetEngine(bool first, bool last)
{
    if (first)
    {
        RunAction(L"a_hide_HintMagicMachine");
        TempPlayer.MagicMachineOpened = 1;
    }
    if ((first || last) && WantsWords(g_pCongratulationsMenu))
    {
        g_pCongratulationsMenu->SetBonusTexts(first ? L"t_title_mm" : L"t_title_mm_all",
                                              first ? L"t_text_mm" : L"t_text_mm_all");
        OpenWords(*g_pCongratulationsMenu);
    }
}
