#include "Levels/Parts/BackTips.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/Logic.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/MouseCursor.h"

#include <utility>

namespace {

using kvtmath::AABBox3;
using kvtmath::Vec3;

constexpr const wchar_t* PlainBox = L"tips_gp";
constexpr const wchar_t* TextBox = L"tips2_gp";
constexpr const wchar_t* CountBox = L"tips_gp_count_predmets"; // not all pieces yet

const std::wstring& GetText(Str section, Str key)
{
    static const std::wstring none;
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    return texts ? texts->GetText(section, key) : none;
}

// What the box would hide there: the thing that she has just clicked, or words of a search that are still to be found.
int CountHidden(const CBaseBack& scene, const AABBox3& box)
{
    constexpr int clicked = 1000;
    constexpr float besidePointer = 30; // units: the pointer hides the words, too
    const kvtgame::CMouseCursor* cursor = BaseAppSettings.MouseCursor;
    const auto hides = [&box](const Vec3& point, float margin) {
        return box.min.x - margin < point.x && point.x < box.max.x + margin && box.min.z - margin < point.z &&
               point.z < box.max.z + margin;
    };
    int hidden = cursor && hides(cursor->GetPosition3D(), besidePointer) ? clicked : 0;
    for (int i = 0; i < int(scene.GetEntryCount()); ++i)
    {
        const SBackObject& entry = *scene.GetEntry(i);
        if (entry.CanBePicked() && entry.Triangle && scene.GetZones().FindComplexZoneByObjectEx(i))
        {
            const AABBox3 thing = entry.Triangle->GetAABBox(1);
            hidden += hides((thing.min + thing.max) / 2, 0);
        }
    }
    return hidden;
}

// The running box changes to the other end of the view if it hides less there.
void KeepThingsInView(const CBaseBack& scene)
{
    constexpr float margin = 8, aboveThePanel = 140; // units
    const AABBox3 box = g_pDialogManager->GetBox();
    const float edge = BaseAppSettings.ScreenHeight / 2;
    const float up = box.min.z < 0 ? edge - margin - box.max.z : aboveThePanel - edge - box.min.z;
    const Vec3 way{0, 0, up};
    if (CountHidden(scene, {box.min + way, box.max + way}) < CountHidden(scene, box))
    {
        g_pDialogManager->MoveBox(up);
    }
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
    KeepThingsInView(scene);
}
