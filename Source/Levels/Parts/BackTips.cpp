#include "Levels/Parts/BackTips.h"

#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/Parts/BackSounds.h"
#include "Logic/Logic.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/DialogManager.h"

#include <utility>

namespace {

constexpr const wchar_t* PlainBox = L"tips_gp";
constexpr const wchar_t* TextBox = L"tips2_gp";
constexpr const wchar_t* CountBox = L"tips_gp_count_predmets"; // not all pieces yet

const std::wstring& GetText(Str section, Str key)
{
    static const std::wstring none;
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    return texts ? texts->GetText(section, key) : none;
}

}

void CBackTips::RequestTip(STipRequest request)
{
    if (g_pDialogManager)
    {
        Tip = std::move(request);
    }
}

void CBackTips::ShowTip(Str key, Str section, const wchar_t* box)
{
    if (key.empty())
    {
        RequestTip({.Window = PlainBox});
        ForgetRefusal();
    }
    else if (!GetText(section, key).empty())
    {
        RequestTip({.Window = box ? box : TextBox, .Key = key, .Section = section});
        ForgetRefusal();
    }
}

void CBackTips::ShowTipRaw(Str text)
{
    if (!text.empty())
    {
        RequestTip({.Window = TextBox, .Text = text});
    }
}

// An item has a hint, and words for places where it does not belong (second). Those would be wrong where it does, but
// some of its pieces are still missing (count).
void CBackTips::ShowItemCountTip(Str item, bool second, bool count)
{
    const std::wstring text = g_pLogic ? g_pLogic->GetPredmetText(item, second) : L"";
    if (second && (count || text.empty()))
    {
        RequestTip({.Window = count ? CountBox : PlainBox});
        return;
    }
    ShowTipRaw(text);
}

void CBackTips::TellRefusal()
{
    if (Refusal)
    {
        ShowItemCountTip(Refusal->Item, true, Refusal->TooFewPieces);
        Tip.Refuses = true;
    }
}

void CBackTips::ClearTips(bool stopDialogs)
{
    Tip = {};
    if (stopDialogs && g_pDialogManager)
    {
        g_pDialogManager->Stop();
    }
}

void CBackTips::UpdateHintAppearance(CBackSounds& sounds)
{
    const STipRequest tip = std::exchange(Tip, {});
    CHelpMessageWindow* window = g_pHelpMessageWindow;
    if (tip.Window.empty() || !g_pDialogManager || (window && window->IsBlocking()))
    {
        return;
    }
    sounds.AddSound(tip.Refuses ? L"I_Poyavlenie_podskazki_2" : L"I_Remark");
    if (tip.Key.empty())
    {
        g_pDialogManager->StartDialog(tip.Window, tip.Text.empty() ? nullptr : &tip.Text, nullptr);
    }
    else
    {
        const kvtgame::SInitInfoKeyText key{tip.Section, tip.Key};
        g_pDialogManager->StartDialog(tip.Window, nullptr, &key);
    }
    if (window)
    {
        window->Close();
    }
}
