#include "Interface/Panel/GamePanel.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/MouseCursor.h"

using kvtmath::Vec3;

namespace {

// What an item leads to must be up to date, since its badge shows whether something can be done there.
void RestorePlaceOf(const SPanelItem& item, const CBaseEpisod& episode)
{
    if (item.Kind == SPanelItem::Region)
    {
        episode.RestoreClosedRegion(item.Target);
    }
    else if (item.Kind == SPanelItem::Back)
    {
        episode.RestoreOtherLevel(item.Target);
    }
}

}

// ---- The rows are filled and emptied

void CGamePanel::RestoreInventory()
{
    EmptyRow(Parts->Inventory);
    const std::vector<SPredmetInfo> held = TempPlayer.GetCurrentProgress().Predmets; // adding may wake scripts
    for (const SPredmetInfo& item : held)
    {
        AddInventoryItem(item.Name, item.Count, item.Total, L"start");
    }
    Parts->Inventory.Settle();
}

void CGamePanel::AddInventoryItem(Str name, int count, int total, Str origin)
{
    std::optional<CInventoryRow::SStart> start;
    if (origin == L"p_menu")
    {
        start = {Parts->PredmetMenu.GetItemPoint(), Parts->PredmetMenu.GetItemScale()};
    }
    else if (origin == L"found" && BaseAppSettings.MouseCursor) // where she has just clicked
    {
        start = {BaseAppSettings.MouseCursor->GetPosition3D(), 1};
    }
    if (const SPanelItem* item = Parts->Inventory.Add(name, count, total, start); item && Episod)
    {
        RestorePlaceOf(*item, *Episod);
    }
}

void CGamePanel::AddHogPushItem(Str name, const std::optional<Vec3>& foundAt)
{
    if (Parts->HogPush.Add(name, Shows().Row == SPanelMode::Outlines, foundAt))
    {
        g_Challenge.BeginList(CChallenge::EList::Things);
    }
}

void CGamePanel::AddHog2PushItem(Str name, const std::optional<Vec3>& foundAt)
{
    Parts->Hog2Push.Add(name, foundAt);
}

void CGamePanel::UseItem(Str name, int count)
{
    const std::wstring used = name; // it may be the name of the carried item itself
    TempPlayer.RemovePredmet(used, count);
    if (IsCarrying(used))
    {
        ReturnCarriedItem(EPutBack::UsedUp);
    }
    Parts->Inventory.Use(used);
    Parts->Hog2Push.Use(used);
    if (Parts->HogPush.Use(used))
    {
        g_Challenge.FinishList(CChallenge::EList::Things);
    }
}

void CGamePanel::RunDelHPushActions()
{
    for (size_t index = 0; Episod && index < Parts->HogPush.GetItems().size(); ++index) // the lists may change the row
    {
        Episod->RunAction(L"del_hpush_" + Parts->HogPush.GetItems()[index].Name);
    }
}

void CGamePanel::ClearLists()
{
    ClearState();
    EmptyRow(Parts->Inventory);
    EmptyRow(Parts->HogPush);
    EmptyRow(Parts->Hog2Push);
}

void CGamePanel::EmptyRow(CItemRow& row)
{
    const SPanelItem* namesake = row.Find(GetCarriedItem()); // the one in her hand may be of another row
    if (namesake && namesake->State == SPanelItem::Lifted)
    {
        Parts->Carried.Drop();
    }
    row.Clear();
}

// ---- Questions

CItemRow& CGamePanel::GetShownRow() const
{
    if (Shows().ListsThings())
    {
        return Parts->HogPush;
    }
    if (Shows().Row == SPanelMode::Finds)
    {
        return Parts->Hog2Push;
    }
    return Parts->Inventory;
}

// An item may stand in two rows; the player means the one that she sees.
SPanelItem* CGamePanel::FindItem(Str name) const
{
    for (CItemRow* row :
         std::initializer_list<CItemRow*>{&GetShownRow(), &Parts->Inventory, &Parts->HogPush, &Parts->Hog2Push})
    {
        if (SPanelItem* item = row->Find(name))
        {
            return item;
        }
    }
    return nullptr;
}

bool CGamePanel::HasItem(Str name) const
{
    return FindItem(name) != nullptr;
}

bool CGamePanel::IsInHogPushList(Str name) const
{
    return Parts->HogPush.Find(name) != nullptr;
}

bool CGamePanel::IsInHog2PushList(Str name) const
{
    return Parts->Hog2Push.Find(name) != nullptr;
}

bool CGamePanel::IsHogPushItemLeft(Str name) const
{
    const SPanelItem* item = Parts->HogPush.Find(name);
    return item && !item->FormPending;
}

Vec3 CGamePanel::GetItemScreenPos(Str name, bool scrollThere)
{
    if (scrollThere)
    {
        Parts->Inventory.ScrollTo(name);
    }
    const SPanelItem* item = FindItem(name);
    return (item ? item->SlotPos : Vec3{}) - Vec3{0, 0, BaseAppSettings.InterfaceOffsetY};
}

const std::wstring& CGamePanel::GetCarriedItem() const
{
    return Parts->Carried.GetName();
}

bool CGamePanel::IsCarryingNothing() const
{
    return GetCarriedItem().empty();
}

bool CGamePanel::IsCarrying(Str name) const
{
    return GetCarriedItem() == name;
}

bool CGamePanel::IsCarryingActiveItem() const
{
    return Parts->Carried.IsSceneObject();
}

// ---- Onto the cursor and back

void CGamePanel::TakeItemOnCursor(Str name, kvtgame::CStaticObject3D* object, kvtgame::CTriangleObject3D* source)
{
    if (!IsCarryingNothing() && !IsCarrying(name)) // else the other one would be lost from its slot, or from its scene
    {
        ReturnCarriedItem();
    }
    SPanelItem* item = FindItem(name);
    if (!item)
    {
        Parts->Carried.TakeFromScene(name, object, source);
        return;
    }
    item->Arrive();
    item->State = SPanelItem::Lifted;
    item->Model->SetPosition3D(item->GetDrawPlace(GetSlideOffset()));
    Parts->Carried.TakeFromPanel(name, *item->Model);
}

void CGamePanel::ReturnCarriedItem(EPutBack how)
{
    const std::wstring name = GetCarriedItem();
    if (name.empty())
    {
        return;
    }
    if (Episod)
    {
        Episod->OnPredmetSelected(name);
    }
    const bool listed = HasItem(name);
    for (CItemRow* row : std::initializer_list<CItemRow*>{&Parts->Inventory, &Parts->HogPush, &Parts->Hog2Push})
    {
        SPanelItem* item = row->Find(name);
        if (item && item->State == SPanelItem::Lifted && (how != EPutBack::UsedUp || item->Held > 1))
        {
            item->PutBack(how == EPutBack::Flying);
        }
    }

    const bool goesHome = !listed && how != EPutBack::UsedUp;
    if (goesHome)
    {
        Parts->Carried.SendHome();
    }
    Parts->Carried.Drop();
    if (goesHome && Episod)
    {
        Episod->OpenSimpleObject(ToWord(EZoneKind::SceneFind), name, {}, {}, false, 0);
        Episod->RunAction(L"a_return_sfind_" + name);
    }
}

// ---- Frame

void CGamePanel::UpdateItems(float dt, Cursor cursor)
{
    if (Parts->Companion.IsCursorOverAdditions(cursor)) // the satchel lies over the board
    {
        cursor = nullptr;
    }
    if (Shows().Row == SPanelMode::Inventory)
    {
        Parts->Inventory.UpdateArrows(dt, cursor);
    }
    GetShownRow().Update(dt);
    ShowArrows();

    if (Shows().Row == SPanelMode::Inventory || Shows().Row == SPanelMode::PuzzleItem)
    {
        Parts->Inventory.UpdateBadges(dt, cursor, *Episod, GetSlideOffset());
    }
    if (cursor && Shows().Row != SPanelMode::NoRow)
    {
        UpdateItemClicks(cursor);
    }
}

// The things beside the words are taken when the button comes up, or before that when they are dragged away.
void CGamePanel::UpdateItemClicks(Cursor cursor)
{
    const bool finds = Shows().Row == SPanelMode::Finds;
    const bool clicked = finds ? MouseReleased() : MousePressed();
    const SPanelItem* pointed =
        cursor->IsWindow() ? GetShownRow().Point(cursor->GetPosition3D(), GetSlideOffset()) : nullptr;
    if (MousePressed())
    {
        PressedItem = pointed ? pointed->Name : L"";
        PressedFind = finds && IsCarryingNothing() ? PressedItem : L"";
        PressedOwnSlot = false;
    }
    if (IsCarryingNothing())
    {
        if (MouseDown() && !PressedFind.empty() && (!pointed || pointed->Name != PressedFind))
        {
            return ClickItem(std::exchange(PressedFind, {}));
        }
        if (pointed && (!IsFinger() || finds))
        {
            ShowItemName(*pointed, cursor);
        }
        if (pointed && clicked)
        {
            ClickItem(pointed->Name);
        }
        return;
    }

    // A click on its empty slot puts it back; whoever drags from there has it in her hand still.
    const SPanelItem* carried = GetShownRow().Find(GetCarriedItem());
    const bool onOwnSlot =
        carried && !IsFinger() && GetShownRow().IsOnSlot(*carried, cursor->GetPosition3D(), GetSlideOffset());
    PressedOwnSlot = MousePressed() ? onOwnSlot : PressedOwnSlot;
    const bool dropped = MouseReleased() && pointed && pointed->Name != PressedItem; // dragged there
    const bool tried = dropped || (PressedOwnSlot ? MouseReleased() && onOwnSlot : clicked);
    if (tried && pointed && !pointed->Target.empty()) // she takes what she carries there
    {
        OpenPlaceOf(*pointed);
    }
    else if (tried && IsCursorOverInterface(cursor, PanelArea::Board))
    {
        const std::wstring next = pointed && pointed != carried && !dropped ? pointed->Name : L"";
        if (pointed && pointed != carried) // a word on the two together
        {
            Episod->RunActionInViews(L"gpanel_mc_" + GetCarriedItem() + L"_" + pointed->Name);
        }
        ReturnCarriedItem();
        if (!next.empty()) // she changes her mind, and may be dragging that one already
        {
            ClickItem(next);
        }
    }
    else if (carried && IsFinger() && !finds && Episod->GetState() == CBaseEpisod::Playing)
    {
        ShowItemName(*carried, cursor);
    }
}

void CGamePanel::ShowItemName(const SPanelItem& item, Cursor cursor) const
{
    constexpr float aboveSlot = 60, halfName = 60, nameHeight = 36;
    if (item.Text.empty())
    {
        return;
    }
    Vec3 point = item.SlotPos + Vec3{0, 0, aboveSlot - BaseAppSettings.InterfaceOffsetY};
    const kvtmath::AABBox3 words = g_pDialogManager ? g_pDialogManager->GetBox() : kvtmath::AABBox3{};
    if (words.min.x < point.x + halfName && point.x - halfName < words.max.x && words.min.z < point.z + nameHeight &&
        point.z < words.max.z) // she may be reading them
    {
        point.z = words.max.z;
    }
    cursor->SetHint(point, L"hint_def", item.Text, kvtgame::CTextBox::Centre, kvtgame::CTextBox::Bottom);
}

// The scripts may refuse, and may change the rows: the item is looked up anew after each of them.
void CGamePanel::ClickItem(const std::wstring name)
{
    FoldSatchel();
    const SPanelItem* item = Episod->RunActionInViews(L"gpanel_mc_" + name) ? FindItem(name) : nullptr;
    if (!item)
    {
        return;
    }
    if (item->Kind != SPanelItem::Push)
    {
        OpenPlaceOf(*item);
    }
    else if (Episod->RunActionInViews(L"gpanel_in_cursor_" + name) && HasItem(name))
    {
        TakeItemOnCursor(name);
        PlaySound(L"I_Vzyatie_obekta");
    }
}

// A second click leads back; automatic play would go to and fro for ever.
void CGamePanel::OpenPlaceOf(const SPanelItem& item)
{
    const std::wstring target = item.Target;
    const Vec3 slot{item.SlotPos.x, 0, item.SlotPos.z};
    const bool isRegion = item.Kind == SPanelItem::Region;
    if (isRegion ? Episod->IsGlobalRegionOpen(target) : Episod->IsLevelFromOtherBack(target))
    {
        if (g_AutoPlayMode == 0 && (!isRegion || Episod->GetGlobalRegion()->IsClosable()))
        {
            isRegion ? Episod->CloseGlobalRegion() : Episod->ReturnToPreviousLevel();
        }
        return;
    }
    Episod->RunAction(L"a_hide_HintPMPlus");
    if (isRegion)
    {
        Episod->OpenGlobalRegion(target, slot, true, true);
    }
    else if (Episod->GetLevel() && Episod->GetLevel()->GetName() != target)
    {
        Episod->OpenLevelFrom(target);
    }
}

void CGamePanel::UpdateCarriedItem(float dt, Cursor cursor)
{
    // The right button puts it back wherever the pointer is.
    const bool cancelled = cursor && RightMouseReleased() && !MouseReleased();
    const bool home = cursor && Parts->Carried.IsClickedHome(cursor->GetPosition3D());
    if (cancelled || (home && g_MouseOwner.Pass(cursor, EMouseOwner::Scene)))
    {
        ReturnCarriedItem();
    }
    Parts->Carried.UpdateFlights(dt);
}
