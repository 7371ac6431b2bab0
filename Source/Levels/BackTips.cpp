#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Helpers/source/Flurry.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/DialogManager.h"

#include <algorithm>
#include <cmath>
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

// ---- Tips: asked for during a frame, shown at its end. The last one counts.

void CBaseBack::RequestTip(STipRequest request)
{
    if (g_pDialogManager)
    {
        Tip = std::move(request);
    }
}

void CBaseBack::ShowTipText(Str key)
{
    if (!key.empty())
    {
        ShowTip(key, L"k_game_text");
    }
}

void CBaseBack::ShowTip(Str key, Str section, const wchar_t* box)
{
    if (key.empty())
    {
        RequestTip({.Window = PlainBox});
        HoverTipKind = EHoverTip::None;
    }
    else if (!GetText(section, key).empty())
    {
        RequestTip({.Window = box ? box : TextBox, .Key = key, .Section = section});
        HoverTipKind = EHoverTip::None;
    }
}

void CBaseBack::ShowTipRaw(Str text)
{
    if (!text.empty())
    {
        RequestTip({.Window = TextBox, .Text = text});
    }
}

// An item has a hint, and words for places where it does not belong (second). Those would be wrong where it does, but
// some of its pieces are still missing (count).
void CBaseBack::ShowItemCountTip(Str item, bool second, bool count)
{
    const std::wstring text = g_pLogic ? g_pLogic->GetPredmetText(item, second) : L"";
    if (second && (count || text.empty()))
    {
        RequestTip({.Window = count ? CountBox : PlainBox});
        return;
    }
    ShowTipRaw(text);
}

void CBaseBack::ClearTips(bool stopDialogs)
{
    Tip = {};
    if (stopDialogs && g_pDialogManager)
    {
        g_pDialogManager->Stop();
    }
}

void CBaseBack::UpdateHintAppearance()
{
    const STipRequest tip = std::exchange(Tip, {});
    CHelpMessageWindow* window = g_pHelpMessageWindow;
    if (tip.Window.empty() || !g_pDialogManager || (window && window->IsBlocking()))
    {
        return;
    }
    AddSound(L"I_Poyavlenie_podskazki_2");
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

// ---- Hints on objects

void CBaseBack::ShowHint(int index, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst)
{
    if (g_pGamePanel && hideFirst)
    {
        g_pGamePanel->HideHintMarkers();
    }
    const SBackObject* entry = GetEntry(index);
    if (!entry)
    {
        return;
    }
    if (g_AutoPlayMode != 0)
    {
        AutoPlayTarget = index;
    }
    if (GetFlurry()->IsActive())
    {
        GetFlurry()->LogEvent("Hint", "Value|" + kvt::ToUtf8(GetName() + L"_" + entry->TriangleModel));
    }

    kvtmath::Vec3 place;
    if (!FindHintPlace(*entry, place))
    {
        return;
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->ShowHintMarker(place, target, marker, this);
    }
    if (CameraLocked == 0)
    {
        ResetCamera(GetHintView(*entry, place), false);
    }
}

// On the model; on the hit mesh only without one, or when the model places itself and knows no place of its own.
bool CBaseBack::FindHintPlace(const SBackObject& entry, kvtmath::Vec3& place) const
{
    if (entry.Object)
    {
        place = entry.Object->GetPosition3D();
    }
    if (entry.Triangle && (!entry.Object || place == kvtmath::Vec3{}))
    {
        place = entry.Triangle->GetPosition3D();
    }
    return entry.Object || entry.Triangle;
}

// How far the view must go up (1) or down (-1) to show what is hinted at.
float CBaseBack::GetHintView(const SBackObject& entry, const kvtmath::Vec3& place) const
{
    constexpr float top = 276, bottom = -156; // what lies beyond pulls the view its way
    constexpr float worthMoving = 0.1f;
    const float height = WorldMatrix.m[14];
    const float room = BaseAppSettings.InterfaceOffsetY;
    const float now = room == 0 ? 0 : std::clamp(height / room, -1.f, 1.f);
    if (OwnerScene || (entry.Triangle && entry.Triangle.get() == g_pPortalTriangle))
    {
        return now;
    }
    const float z = height + place.z;
    const float wanted = z > top ? 1 : z < bottom ? -1 : now;
    return std::abs(wanted - now) >= worthMoving ? wanted : now;
}

void CBaseBack::ShowHintOnObject(Str name)
{
    const int entry = FindEntry(name);
    if (entry >= 0)
    {
        ShowHint(entry, nullptr, FirstMarker, true);
    }
}

// ---- Hint texts: the scene waits until the player has read them

int CBaseBack::ShowHintText(Str name)
{
    if (CameraLocked == 0)
    {
        ResetCamera(0, false);
    }
    HintTextName = name;
    PushMode(ModeHintText);
    return 1;
}

void CBaseBack::HideHintText(Str)
{
    if (!IsHintTextShown())
    {
        return;
    }
    if (HintBox && HintBox->GetCheck())
    {
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = TempPlayer.HelpTips = 0;
    }
    PopMode();
}

void CBaseBack::UpdateHintText(float dt, Cursor cursor)
{
    constexpr int nothingLeft = 0x80;
    const int answer = HintBox ? HintBox->UpdateQueue(dt, cursor) : nothingLeft;
    if (IsHintTextShown() && (answer & nothingLeft))
    {
        HideHintText(HintTextName);
    }
}

void CBaseBack::RenderHintText()
{
    if (HintBox)
    {
        HintBox->Render();
    }
}
