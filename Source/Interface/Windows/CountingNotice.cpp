/*
 * Adds to a collectible's count and slides in a slip that shows the new number. Subclasses name
 * the widgets, texts and sounds in SSlip, and set Owner before they count, since actions run
 * there. CountForEngine joins the steps: it counts, explains the first or last find, and then
 * shows the slip.
 */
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
    // Success is reported even for a damaged form, which is merely hidden, so counting can go on.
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
    // A hidden slip needs no new text here, because ShowCount sets the line before each start.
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
    // A counter without a total shows its bare number.
    SetLabel(*this, Slip.Count, total > 0 ? CountText(count, total) : std::to_wstring(count));
    ShowLine();
    Start();
}

void CCountingNotice::RunAction(Str name)
{
    // After ForgetOwner there is no episode to act in, and the action is dropped.
    if (Owner)
    {
        Owner->RunAction(name);
    }
}

void CCountingNotice::Explain(CTextNotice* window, Str section, Str title, Str text)
{
    // The story is paused only if the window really opens; either tip setting is enough for that.
    if (window && (TempPlayer.Tutorial || TempPlayer.TutorialFeatures))
    {
        window->SetTexts(section, title, section, text);
        window->Open();
        PauseStory();
    }
}

void CCountingNotice::CountForEngine(int counter)
{
    Count(counter);
    // Read after counting, so the first find gives 1. With a total of 1 it is first and last at
    // once, and the texts for the first are shown.
    const int count = TempPlayer.GetCollectibleCount(counter);
    const bool first = count == 1, last = count == Collectibles::Totals[size_t(counter)];
    if (first)
    {
        RunAction(L"a_hide_HintMagicMachine");
        TempPlayer.MagicMachineOpened = 1;
    }
    if (first || last)
    {
        Explain(g_pCongratulationsMenu, L"k_mm_bonus", first ? L"t_title_mm" : L"t_title_mm_all",
                first ? L"t_text_mm" : L"t_text_mm_all");
    }
    ShowCount(counter);
}
