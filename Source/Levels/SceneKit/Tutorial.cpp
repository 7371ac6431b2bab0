#include "Levels/SceneKit/Tutorial.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/MouseOwner.h"
#include "Levels/SceneKit/Pointer.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

constexpr float PanelTop = -200; // a tip that points below this stands where remarks do

bool IsWanted(bool feature)
{
    return feature ? TempPlayer.TutorialFeatures : TempPlayer.Tutorial;
}

bool MayTeach()
{
    return g_AutoPlayMode == 0 && IsDone(L"HintStartMenuSelect");
}

bool IsDue(const STip& tip)
{
    return tip.When && IsWanted(tip.Feature) && MayTeach() &&
           IsOpen(L"find", (tip.Value.empty() ? tip.Name : tip.Value).c_str()) && tip.When();
}

// While a tip box is open, most of the panel's buttons do not work. If it goes with the press, the click is theirs.
bool IsPanelPressed(const CBaseBack& scene)
{
    return Pointer(scene, g_MouseOwner.Pass(BaseAppSettings.MouseCursor, EMouseOwner::Panel)).Pressed;
}

// Scripts ask this value, and leave out the remarks that would say what a tip says.
void TellScripts()
{
    constexpr const wchar_t* key = L"TutorialOn";
    if (IsOpen(L"find", key) != TutorialOn())
    {
        CurrentLogic().SetLogicValue(L"find", key, TutorialOn() ? ZoneActive : ZoneAbsent);
    }
}

}

bool TutorialOn()
{
    return TempPlayer.Tutorial && MayTeach();
}

// ---- For the tables

STip::FPoint At(float x, float z)
{
    return [=] { return Vec3{x, 0, z}; };
}

STip::FPoint AtCorner(float x, float z)
{
    return [=] {
        const float right = BaseAppSettings.InterfaceOffsetX + 512, top = BaseAppSettings.InterfaceOffsetY + 384;
        return Vec3{x - std::copysign(right, x), 0, z - top};
    };
}

STip::FPoint AtItem(Str item, const Vec3& shift)
{
    return [item, shift] { return g_pGamePanel ? g_pGamePanel->GetItemScreenPos(item, true) + shift : Vec3{}; };
}

STip::FPoint AtMesh(const CBaseBack& scene, Str mesh, const Vec3& shift)
{
    return [&scene, mesh, shift] {
        const kvtgame::CTriangleObject3D* found = scene.GetTriangleObject(mesh);
        return found ? Vec3{found->GetPosition3D().x, 0, found->GetPosition3D().z} + shift : Vec3{};
    };
}

bool IsOpen(const wchar_t* kind, const wchar_t* name)
{
    return CurrentLogic().GetLogicValue(kind, name) == ZoneActive;
}

bool IsDone(const wchar_t* key)
{
    return FindValue(key) == ZoneDone;
}

void SetDone(Str key)
{
    CurrentLogic().SetLogicValue(L"find", key, ZoneDone);
}

bool IsInHand(Str item)
{
    return g_pGamePanel && g_pGamePanel->IsCarrying(item);
}

// ---- Which tip

void CTutorial::Refresh()
{
    if (!Scene.IsOpened()) // closed scenes hear names too, but the box is another's
    {
        return;
    }
    RefreshWanted = !HasRoom();
    if (RefreshWanted)
    {
        return;
    }
    const STip* due = kvt::FindIf(Tips, IsDue);
    if (!due)
    {
        Hide();
    }
    else if (due->Name != GetShown())
    {
        Show(*due);
    }
}

// The box would show at once, also over an item's window, a close-up or a talk.
bool CTutorial::HasRoom() const
{
    const CBaseEpisod* episode = Scene.GetEpisod();
    const bool plays =
        !episode || (episode->GetState() == CBaseEpisod::Playing && episode->GetNextState() == CBaseEpisod::Playing);
    return plays && Scene.GetLife() == CBaseBack::ELife::Shown && Scene.CanPick() && Scene.CanInteract() &&
           &Scene.GetFrontView() == &Scene;
}

void CTutorial::Update(Cursor cursor)
{
    const bool otherClicked = std::exchange(OtherClicked, false);
    TellScripts();
    if (RefreshWanted)
    {
        Refresh();
    }
    if (const STip* shown = Find(GetShown()))
    {
        if ((shown->ClickCloses && Pointer(Scene, cursor).Released) ||
            (shown->Otherwise == STip::MakesWay && (otherClicked || IsPanelPressed(Scene))))
        {
            Scene.HideHintText(Shown); // as by its button. What the click has made her say stays
        }
        else if (shown->Otherwise == STip::Insists && otherClicked)
        {
            Show(*shown);
        }
        else if (Point.z < PanelTop)
        {
            Scene.ClearTips(true);
        }
    }
    else if (HasRoom() && !Scene.IsHintTextShown())
    {
        if (const STip* due = kvt::FindIf(Tips, [](const STip& tip) { return tip.Watched && IsDue(tip); }))
        {
            Show(*due);
        }
    }
}

void CTutorial::NoteSwitches()
{
    Seen = {TempPlayer.Tutorial, TempPlayer.TutorialFeatures, g_AutoPlayMode};
    TellScripts();
}

bool CTutorial::IsSwitched()
{
    const SSwitches before = Seen;
    NoteSwitches();
    return Seen != before;
}

// ---- The box

void CTutorial::Show(const STip& tip)
{
    Hide(); // her tick on the last one may have ended the tutorial
    if (Scene.ShowHintText(tip.Name))
    {
        std::ranges::for_each(tip.UsesUp, SetDone);
    }
}

bool CTutorial::Place(Str name)
{
    const STip* tip = Find(name);
    if (!IsWanted(tip && tip->Feature))
    {
        return false;
    }
    Shown = name;
    Point = tip ? tip->Point() : Vec3{};
    if (CHintMenu* box = GetBox(); box && tip && box->SelectMessage(name))
    {
        box->ShowMessage({.Point = Point, .AlignH = tip->AlignH, .AlignV = tip->AlignV, .WithArrow = tip->WithArrow});
    }
    return true;
}

void CTutorial::PlaceAnew()
{
    if (const STip* tip = Find(GetShown()); tip && tip->Point() != Point)
    {
        Show(*tip);
    }
}

void CTutorial::Hide()
{
    if (Scene.IsHintTextShown())
    {
        Scene.HideHintText(std::exchange(Shown, {}));
    }
}

void CTutorial::End(Str name)
{
    SetDone(name);
    if (GetShown() == name)
    {
        Hide();
    }
}

std::wstring CTutorial::GetShown() const
{
    return Scene.IsHintTextShown() ? Shown : std::wstring{};
}

const STip* CTutorial::Find(Str name) const
{
    return kvt::Find(Tips, name, &STip::Name);
}

CHintMenu* CTutorial::GetBox() const
{
    return Scene.IsGlobalRegion() ? g_pHintMenu3 : dynamic_cast<CBaseRegion*>(&Scene) ? g_pHintMenu2 : g_pHintMenu1;
}

// ---- What she does meanwhile

bool CTutorial::Allows(Str action)
{
    for (const STip& tip : Tips)
    {
        if (kvt::EqualNoCase(tip.EndedBy, action))
        {
            End(tip.Name);
        }
    }
    const STip* tip = Find(GetShown());
    if (!tip)
    {
        return true;
    }
    const auto& [kind, zone, meshPrefix, listPrefix] = tip->Target;
    if (!zone.empty() && kvt::EqualNoCase(action, listPrefix + kind + L"_" + zone))
    {
        End(tip->Name);
        return true;
    }
    const bool ofTarget =
        !zone.empty() && CBaseBack::RunObjectActionNames(action, SimpleZone, kind, zone, meshPrefix + zone);
    OtherClicked = OtherClicked || (!ofTarget && kvt::EqualNoCase(action.substr(0, 3), L"mc_"));
    return tip->Otherwise != STip::Insists || ofTarget || CBaseBack::IsNotMouseActionName(action);
}

void CTutorial::OnItemPutBack(Str item)
{
    if (const STip* tip = Find(GetShown()); tip && tip->Item == item)
    {
        Hide();
        Scene.RunAction(tip->OnPutBack);
    }
}

// ---- Tips that several scenes have

void AddItemLesson(CTutorial& tips, SItemLesson lesson)
{
    auto& [item, endedBy, onPutBack, take, apply] = lesson;
    take.When = [item = lesson.Item] { return TempPlayer.HasPredmet(item) && !IsInHand(item); };
    apply.When = [item = lesson.Item] { return TempPlayer.HasPredmet(item) && IsInHand(item); };
    take.EndedBy = apply.EndedBy = endedBy;
    apply.Value = take.Name;
    apply.Item = item;
    apply.OnPutBack = onPutBack;
    tips.Add(std::move(take));
    tips.Add(std::move(apply));
}

STip HourglassTip()
{
    constexpr const wchar_t* glass = L"B100ChasyPesok";
    return {.Name = L"HintPMPlus",
            .Point =
                [] {
                    return TempPlayer.HasPredmet(glass) ? AtItem(glass, {10, 0, 10})() : Vec3{};
                },
            .When = [] { return IsDone(glass) && IsDone(L"B100PesokVremeny"); },
            .Otherwise = STip::Insists,
            .EndedBy = L"a_hide_HintPMPlus"};
}

STip LongShelfTip()
{
    return {L"HintHogZone", At(-335, 200), CHintMenu::Left, CHintMenu::Top};
}
