#include "Levels/SceneKit/Tutorial.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Levels/MouseOwner.h"
#include "Levels/SceneKit/Pointer.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

constexpr float PanelTop = -200; // a tip that points below this stands where remarks do

bool IsWanted(const STip& tip)
{
    return tip.Feature ? TempPlayer.TutorialFeatures && !TempPlayer.Tutorial : bool(TempPlayer.Tutorial);
}

bool MayTeach()
{
    return g_AutoPlayMode == 0 && IsDone(L"HintStartMenuSelect");
}

bool IsStillToCome(const STip& tip)
{
    return IsOpen(tip.Value.empty() ? tip.Name : tip.Value);
}

std::wstring ReadKey(Str tip) // done: she has said "I see"
{
    return L"read_" + tip;
}

// Scripts ask this value before a remark that leads a beginner further.
void TellScripts()
{
    constexpr const wchar_t* key = L"TutorialOn";
    const bool on = TempPlayer.Tutorial && MayTeach();
    if (IsOpen(key) != on)
    {
        CurrentLogic().SetLogicValue(L"find", key, on ? ZoneActive : ZoneAbsent);
    }
}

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
    return [&scene, mesh = std::wstring(mesh), shift] {
        const kvtgame::CTriangleObject3D* found = scene.GetTriangleObject(mesh);
        return found ? Vec3{found->GetPosition3D().x, 0, found->GetPosition3D().z} + shift : Vec3{};
    };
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

void CTutorial::Begin()
{
    NoteSwitches();
    Resting.clear();
    Next.clear();
}

bool CTutorial::IsDue(const STip& tip) const
{
    const bool closed = kvt::Find(Resting, tip.Name) || IsDone(ReadKey(tip.Name));
    return tip.When && IsWanted(tip) && MayTeach() && IsStillToCome(tip) && !closed && tip.When();
}

const STip* CTutorial::FindNext() const
{
    return kvt::FindIf(Tips, [this](const STip& tip) { return IsDue(tip); });
}

void CTutorial::Refresh()
{
    if (const STip* next = FindNext(); !next || next->Name != GetShown())
    {
        Hide();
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

// What Ibby says, which the box might hide.
bool CTutorial::IsReading() const
{
    return Scene.MustWait({{.Operation = Op::Run, .Type = ActionType::Tips}});
}

void CTutorial::Update(float dt, Cursor cursor)
{
    TellScripts();
    const STip* shown = Find(GetShown());
    if (!shown)
    {
        ShowNext(dt);
    }
    else if (IsClickedBeside(*shown, cursor))
    {
        shown->ClickBeside == STip::Refused ? Show(*shown) : Rest();
    }
    else if (Point.z < PanelTop)
    {
        Scene.ClearTips(true);
    }
}

void CTutorial::ShowNext(float dt)
{
    const STip* next = FindNext();
    const std::wstring before = std::exchange(Next, next ? next->Name : L"");
    const bool waits = Next == before && !MouseDown(); // it must not come between a press and its release
    DueFor = waits ? DueFor + dt : 0;
    if (next && DueFor >= next->Delay && HasRoom() && !IsReading())
    {
        Show(*next);
    }
}

// A click that counts must find the box gone at its press: while it is open, most of the panel's buttons do not work.
// One that does not count has been refused by the time of its release.
bool CTutorial::IsClickedBeside(const STip& tip, Cursor cursor) const
{
    const bool clicked = tip.ClickBeside == STip::OnlyCloses ? MouseReleased() : MousePressed();
    const bool onBox = g_MouseOwner.Pass(BaseAppSettings.MouseCursor, EMouseOwner::TipBox) != nullptr;
    const bool onPanel = tip.ClickBeside == STip::Refused && !cursor; // which may be what it speaks of
    if (!clicked || onBox || onPanel)
    {
        return false;
    }
    constexpr float nearMiss = 40; // units: the arrow may stop short of the thing
    const Pointer pointer(Scene, cursor);
    const bool near = pointer && kvtmath::Distance2D(pointer.View, Point) < nearMiss;
    return tip.Target.Zone.empty() ||
           !(near || pointer.Over(Scene.GetTriangleObject(tip.Target.MeshPrefix + tip.Target.Zone)));
}

void CTutorial::NoteSwitches()
{
    Seen = {TempPlayer.Tutorial, TempPlayer.TutorialFeatures, g_AutoPlayMode};
    TellScripts();
}

// Whoever switches tips on wants to hear those again that she has closed.
void CTutorial::FollowSwitches()
{
    const SSwitches before = Seen;
    NoteSwitches();
    if (Seen == before)
    {
        return;
    }
    Resting.clear();
    for (const STip& tip : Tips)
    {
        CurrentLogic().SetLogicValue(L"find", ReadKey(tip.Name), ZoneAbsent);
    }
    Refresh();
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
    if (!(tip ? IsWanted(*tip) : TempPlayer.Tutorial))
    {
        return false;
    }
    Shown = name;
    Point = tip ? tip->Point() : Vec3{};
    if (CHintMenu* box = GetBox(); box && tip && box->SelectMessage(name))
    {
        box->ShowMessage({.Point = Point,
                          .AlignH = tip->AlignH,
                          .AlignV = tip->AlignV,
                          .WithArrow = tip->WithArrow,
                          .AnyClickCloses = tip->ClickBeside != STip::Refused});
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

void CTutorial::Rest()
{
    Resting.push_back(Shown);
    Hide();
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

void CTutorial::OnRead(Str name)
{
    SetDone(ReadKey(name));
}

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
    return tip->ClickBeside == STip::Counts || CBaseBack::IsNotMouseActionName(action) ||
           (!zone.empty() && CBaseBack::RunObjectActionNames(action, SimpleZone, kind, zone, meshPrefix + zone));
}

bool CTutorial::LeavesClickTo(Str kind, Str zone) const
{
    const STip* tip = Find(GetShown());
    return !tip || tip->ClickBeside == STip::Counts || (tip->Target.Kind == kind && tip->Target.Zone == zone);
}

// The click that has put it back may have sent the tip away before.
void CTutorial::OnItemPutBack(Str item)
{
    if (const STip* tip = kvt::Find(Tips, item, &STip::Item); tip && IsStillToCome(*tip))
    {
        Hide();
        Resting.clear(); // the one before is due again
        Scene.RunAction(tip->OnPutBack);
    }
}

// ---- Tips that several scenes have

void AddItemLesson(CTutorial& tips, SItemLesson lesson)
{
    auto& [item, endedBy, onPutBack, take, apply] = lesson;
    take.When = [item = lesson.Item] { return TempPlayer.HasPredmet(item) && !IsInHand(item); };
    apply.When = [item = lesson.Item] { return TempPlayer.HasPredmet(item) && IsInHand(item); };
    take.ClickBeside = apply.ClickBeside = STip::Counts;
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
            .EndedBy = L"a_hide_HintPMPlus"};
}

STip LongShelfTip()
{
    return {L"HintHogZone", At(-335, 200), CHintMenu::Left, CHintMenu::Top};
}
