#include "Levels/Parts/ZoneClicks.h"

#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/ZoneHighlights.h"
#include "Levels/SceneKit/Pointer.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Gui/DialogManager.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {

constexpr const wchar_t* FoundSound = L"I_Klik_po_iskomomu_obektu";
constexpr const wchar_t* VainSound = L"I_ClickInVain"; // there is nothing to find

// The list that hears of its end.
std::wstring GetDoneName(const SClickedZone& zone)
{
    return L"del_" + ToWord(zone.Kind) + L"_" + zone.Name;
}

// Whoever drops an item there means it: on its place, on the way into a nearer view of it, on what only wants to be
// touched, on what has words for it.
bool AnswersDrop(const SClickedZone& zone)
{
    using enum EZoneKind;
    const bool simple = zone.Class == SimpleZone && (zone.Kind == Region || zone.Kind == Hog || zone.Kind == Mouse);
    return simple || zone.Kind == Free || Describe(zone.Kind).TakesItems();
}

bool IsSearching()
{
    return g_pGamePanel && g_pGamePanel->Shows().Play == SPanelMode::Search && g_pGamePanel->IsCarryingNothing();
}

bool IsCarrying(Str item)
{
    return g_pGamePanel && g_pGamePanel->IsCarrying(item);
}

}

void CZoneClicks::UpdateMouse(Cursor cursor)
{
    Scene.Tips->ForgetRefusal();
    Scene.Debug->FindAllPieces();
    const Pointer pointer(Scene, cursor);
    if (pointer.Pressed)
    {
        g_Challenge.TurnBack();
    }
    const int nearest = FollowPointer(cursor);
    if (pointer.Pressed && IsSearching() && Scene.Zones->FindClickedZone(nearest).Kind == EZoneKind::None)
    {
        Scene.Sounds->AddSound(VainSound);
    }
    Scene.Tips->TellRefusal();
}

// Of all meshes under the cursor the nearest one gets the mouse, those marked so also behind others.
int CZoneClicks::FollowPointer(Cursor cursor)
{
    const Pointer pointer(Scene, cursor);
    const SPicked picked = Pick(pointer);
    if (pointer.Down && picked.Nearest != PressedThing && g_MouseOwner.WasPressed(PressedThing)) // she drags it away
    {
        OnEmptyClick(std::exchange(PressedThing, -1));
    }
    for (const int entry : picked.Always)
    {
        if (entry != picked.Nearest)
        {
            OnMouseClick(entry, cursor);
        }
    }
    if (Scene.CanPick()) // the others may have started something
    {
        OnMouseClick(picked.Nearest, cursor);
    }
    return picked.Nearest;
}

CZoneClicks::SPicked CZoneClicks::Pick(const Pointer& pointer) const
{
    const bool clicks = pointer.Down || pointer.Released;
    SPicked picked;
    float nearestY = std::numeric_limits<float>::lowest();
    for (int i = 0; i < int(Scene.Entries.size()); ++i)
    {
        const SBackObject& entry = Scene.Entries[i];
        float y = 0;
        if (!entry.CanBePicked() || !entry.Update || !entry.Triangle ||
            !entry.Triangle->PickOrthoPointY(pointer.View, y))
        {
            continue;
        }
        if (entry.PickAlways)
        {
            picked.Always.push_back(i);
        }
        // The way back may lie over other things; automatic play takes it only when it was sent there.
        const bool wayBack = g_AutoPlayMode != 0 && clicks && entry.Triangle.get() == g_pPortalTriangle;
        if (y > nearestY && (!wayBack || i == AutoPlayTarget))
        {
            picked.Nearest = i;
            nearestY = y;
        }
    }
    return picked;
}

void CZoneClicks::OnMouseClick(int entry, Cursor cursor)
{
    if (!Scene.GetEntry(entry))
    {
        return;
    }
    const SClickedZone zone = Scene.Zones->FindClickedZone(entry);
    if (Answers(entry, zone))
    {
        if (zone.Class != ComplexZone || zone.Kind != EZoneKind::Hog) // the cursor does not betray hidden objects
        {
            Scene.GetZoneCursor(zone.Kind, entry);
        }
        Scene.Highlights->RequestZoneHighlight(entry);
    }
    RunMouseMoveAction(entry, zone);

    const Pointer pointer(Scene, cursor);
    if (pointer.Pressed)
    {
        g_MouseOwner.NotePress(entry);
        PressedThing = Describe(zone.Kind).OnClick == SZoneKind::Carries ? entry : PressedThing;
    }
    const bool dropped = g_MouseOwner.IsDraggingItem() && AnswersDrop(zone);
    if (pointer.Released && (dropped || g_MouseOwner.WasPressed(entry)))
    {
        OnEmptyClick(entry);
    }
}

// A list that is named after the mesh runs in any case.
bool CZoneClicks::Answers(int entry, const SClickedZone& zone) const
{
    return Scene.TakesClick(zone.Kind, zone.Name) || Scene.FindAction(L"mc_" + Scene.Entries[entry].TriangleModel);
}

void CZoneClicks::RunMouseMoveAction(int entry, const SClickedZone& zone)
{
    Scene.RunBackAction(L"mm_" + Scene.Entries[entry].TriangleModel);
    if (zone.Kind != EZoneKind::None)
    {
        Scene.RunBackAction(L"mm_" + ToWord(zone.Kind) + L"_" + zone.Name);
        Scene.RunBackAction(L"mm_" + ToWord(zone.Kind));
        Scene.RunBackAction(L"mm_" + zone.Class);
    }
}

void CZoneClicks::OnEmptyClick(int entry)
{
    const SClickedZone zone = Scene.Zones->FindClickedZone(entry);
    const bool goesOn = Scene.RunZoneClick(entry, zone.Class, zone.Kind, zone.Name) != 0;
    TellThatItemIsNothingHere(entry, zone);
    if (!goesOn || zone.Name.empty())
    {
        return;
    }
    if (zone.Class == ComplexZone)
    {
        TakePiece(entry, zone);
        return;
    }
    switch (Describe(zone.Kind).OnClick)
    {
    case SZoneKind::Takes:
        TakeZone(entry, zone);
        break;
    case SZoneKind::UsesItem:
        if (CanUseCarriedItem(entry, zone))
        {
            TakeZone(entry, zone);
        }
        break;
    case SZoneKind::UsesNamesake:
        if (IsCarrying(zone.Name) && TakeZone(entry, zone) && zone.Kind == EZoneKind::ScenePush && Scene.Episode)
        {
            Scene.Episode->SetLogicComplete(ToWord(EZoneKind::SceneFind), zone.Name);
        }
        break;
    case SZoneKind::Carries:
        CarryObject(entry, zone);
        break;
    case SZoneKind::LeadsOn:
        Scene.RunAction(GetDoneName(zone));
        break;
    }
}

// What is only looked at says what it says to an empty hand. Whoever offers it something wants to hear of that.
void CZoneClicks::TellThatItemIsNothingHere(int entry, const SClickedZone& zone)
{
    if (zone.Kind != EZoneKind::Free || !g_pGamePanel || g_pGamePanel->IsCarryingNothing() || !Scene.Tips->IsAsked())
    {
        return;
    }
    const std::wstring item = g_pGamePanel->GetCarriedItem();
    if (!HasWordsFor(item, L"mc_" + Scene.Entries[entry].TriangleModel) && !HasWordsFor(item, L"mc_free_" + zone.Name))
    {
        Scene.Tips->NoteRefusal(item, false);
    }
}

bool CZoneClicks::HasWordsFor(Str item, Str list) const
{
    const SBackActionList* found = Scene.FindAction(list);
    return found && std::ranges::any_of(found->Branches, [&](const SBackActionIf& branch) {
               return std::ranges::any_of(branch.Conditions, [&](const SBackCondition& asked) {
                   return asked.Condition == Condition::Cursor &&
                          (kvt::EqualNoCase(asked.par1, item) || kvt::EqualNoCase(asked.par1, L"NotEmpty"));
               });
           });
}

// The level and all its close-ups hear it exactly once, through the episode.
bool CZoneClicks::TakeZone(int index, const SClickedZone& zone)
{
    // What was said of another thing would stand above the card of this one, and what was said of this place before the
    // item came may be true no longer.
    if (g_pDialogManager && (zone.Kind == EZoneKind::Find || Describe(zone.Kind).TakesItems()))
    {
        g_pDialogManager->GiveWay();
        Scene.ForgetLateWords();
    }
    if (!Scene.Episode || !Scene.Episode->RunAction(GetDoneName(zone)))
    {
        return false;
    }
    kvtmath::Vec3 place;
    Scene.Entries[index].FindHintPlace(place);
    const bool endedByList = CurrentLogic().GetLogicValue(ToWord(zone.Kind), zone.Name) == ZoneDone;
    Scene.Episode->MarkSimpleFound(ToWord(zone.Kind), zone.Name, true);
    if (!endedByList)
    {
        Scene.Zones->UseLupa(zone.Kind, zone.Name);
    }
    if (zone.Kind == EZoneKind::Find)
    {
        Scene.Sounds->AddSound(FoundSound);
        FlyToPanel(zone.Name, place);
    }
    return true;
}

// In scenes whose list of things is also a list of uses, what is found flies there: if its use is in a close-up, only
// the list knows of it.
void CZoneClicks::FlyToPanel(Str name, const kvtmath::Vec3& from)
{
    if (g_pGamePanel && g_pGamePanel->Shows().ListsThings() &&
        (Scene.Zones->FindZoneEx(EZoneKind::HogPush, name) || g_pGamePanel->IsInHogPushList(name)))
    {
        g_pGamePanel->AddHogPushItem(name, from);
    }
    if (g_pGamePanel && g_pGamePanel->Shows().Row == SPanelMode::Finds &&
        Scene.Zones->FindZoneEx(EZoneKind::Push, name))
    {
        g_pGamePanel->AddHog2PushItem(name, from);
    }
}

// False tells the player why: another item, or not all pieces yet.
bool CZoneClicks::CanUseCarriedItem(int entry, const SClickedZone& zone)
{
    if (!g_pGamePanel || g_pGamePanel->IsCarryingNothing())
    {
        return false;
    }
    const std::wstring item = g_pGamePanel->GetCarriedItem();
    const auto can = [&](bool all) {
        return Scene.Hints->CanUseItemOnZone(item, entry, zone.Class, zone.Kind, zone.Name, all);
    };
    if (can(true))
    {
        return true;
    }
    Scene.Tips->NoteRefusal(item, can(false));
    return false;
}

// It hangs on the cursor until it is used; else the panel gives it back.
void CZoneClicks::CarryObject(int index, const SClickedZone& zone)
{
    SBackObject& entry = Scene.Entries[index];
    if (!g_pGamePanel)
    {
        return;
    }
    g_pGamePanel->TakeItemOnCursor(zone.Name, dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get()),
                                   entry.Triangle.get());
    entry.Visible = entry.Open = 0;
}

void CZoneClicks::TakePiece(int index, const SClickedZone& zone)
{
    const SBackObject& entry = Scene.Entries[index];
    const std::wstring done = GetDoneName(zone);
    const bool uses = zone.Kind == EZoneKind::Push;
    if (!Scene.Episode || (uses && !CanUseCarriedItem(index, zone)))
    {
        return;
    }
    if ((uses || zone.Kind == EZoneKind::Find) &&
        !(Scene.Episode->RunAction(L"del_" + entry.TriangleModel) && Scene.Episode->RunAction(done + L"_kus")))
    {
        return;
    }
    const bool last = Scene.Zones->IsComplexPieceState(zone.Kind, zone.Name, index);
    auto* object = dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get());
    if (!Scene.Episode->MarkPieceFound(ToWord(zone.Kind), zone.Name, zone.Piece, dynamic_cast<CBaseRegion*>(&Scene),
                                       object, true))
    {
        return;
    }
    if (!uses)
    {
        Scene.Sounds->AddSound(FoundSound);
    }
    Scene.Zones->OpenPushZone(zone.Kind, zone.Name, zone.Piece);
    if (last)
    {
        Scene.Episode->RunAction(done);
        Scene.Zones->ClosePushZone(zone.Kind, zone.Name);
    }
}
