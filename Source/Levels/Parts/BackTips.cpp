#include "Levels/Parts/BackTips.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/ClearPlace.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/BackSounds.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/DialogManager.h"

#include <algorithm>
#include <utility>

namespace {

using kvtmath::AABBox3;
using kvtmath::Vec3;

constexpr const wchar_t* PlainBox = L"tips_gp";
constexpr const wchar_t* TextBox = L"tips2_gp";
constexpr const wchar_t* CountBox = L"tips_gp_count_predmets"; // not all pieces yet
constexpr const wchar_t* ChosenBoxes[] = {L"tips_low", L"tips_high", L"tips_side"};

const std::wstring& GetText(Str section, Str key)
{
    static const std::wstring none;
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    return texts ? texts->GetText(section, key) : none;
}

// In the walk after the end a remark may have other words: those with "_walk" behind its key.
std::wstring ChooseKey(Str section, Str key)
{
    const std::wstring afterTheEnd = key + L"_walk";
    return TempPlayer.IsPartReplay() && !GetText(section, afterTheEnd).empty() ? afterTheEnd : key;
}

// Over a puzzle or a search the story may choose the place: the painted ground holds something that no zone tells of.
bool IsPlacedByStory(Str window)
{
    return std::ranges::count(ChosenBoxes, window) && g_pGamePanel && g_pGamePanel->Shows().Play != SPanelMode::Story;
}

// Where the box belongs, or a little further in, or to both sides of that.
Vec3 ChooseStep(const AABBox3& box, const std::vector<ClearPlace::SThing>& things)
{
    constexpr float besideButtons = 150, aLine = 36; // units
    const float aside = std::max(BaseAppSettings.ScreenWidth / 2 - besideButtons - box.max.x, 0.f);
    std::vector<Vec3> steps;
    for (const float height : {0.f, box.min.z < 0 ? aLine : -aLine})
    {
        for (const float share : {0.f, -0.25f, 0.25f, -0.5f, 0.5f, -0.75f, 0.75f, -1.f, 1.f})
        {
            const Vec3 step{aside * share, 0, height};
            steps.push_back(step + ClearPlace::GetStepIntoView({box.min + step, box.max + step}));
        }
    }
    return ClearPlace::ChooseStep(box, steps, things);
}

// Words that answer a click stand beside what was clicked, all others where their box belongs.
void PutInPlace(Str window)
{
    const AABBox3 box = g_pDialogManager->GetBox();
    g_pDialogManager->MoveBox(IsPlacedByStory(window) ? ChooseStep(box, ClearPlace::FindPointed())
                              : ClearPlace::HasSubject()
                                  ? ClearPlace::ChooseStepToSubject(box)
                                  : ChooseStep(box, ClearPlace::FindAll(ClearPlace::EClicks::GoThrough)));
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
        RequestTip({.Window = box ? box : TextBox, .Key = ChooseKey(section, key), .Section = section});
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

// Whoever looks at one thing after the other holds the story up for a few seconds, not for as long as she does so.
bool CBackTips::IsBeingRead(float age, float late) const
{
    constexpr float mostForAnswers = 5; // seconds
    const float sinceClick = ClearPlace::GetTimeSinceClick(age);
    const bool isLongDue = late > std::max(mostForAnswers, sinceClick);
    return IsAsked() || (g_pDialogManager && g_pDialogManager->IsBeingRead(sinceClick, isLongDue)) ||
           (g_pHelpMessageWindow && g_pHelpMessageWindow->IsBeingRead(sinceClick, isLongDue));
}

void CBackTips::ClearTips(bool stopDialogs)
{
    Tip = {};
    if (stopDialogs && g_pDialogManager)
    {
        g_pDialogManager->Stop();
    }
}

void CBackTips::UpdateHintAppearance(const CBaseBack& scene)
{
    const STipRequest tip = std::exchange(Tip, {});
    CHelpMessageWindow* window = g_pHelpMessageWindow;
    if (tip.Window.empty() || !g_pDialogManager || (window && window->IsBlocking()))
    {
        return;
    }
    scene.GetSounds().AddSound(tip.Refuses ? L"I_Poyavlenie_podskazki_2" : L"I_Remark");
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
    PutInPlace(tip.Window);
}
