/*
 * Keeps the two rows of things a hidden-object scene shows on the panel, on top of what CItemRow
 * does for both. In the first, Add lists a thing, takes its state from the saved logic, and starts
 * a flight if it has just been found; Use marks it Done, and the label's count is worked out again
 * from those states. Its Done things stay in Items, so the others keep their slots. The second row
 * drops Done things in Update and moves the rest to wider slots.
 */
#include "Interface/Panel/Parts/HogRows.h"

#include "Interface/Windows/HintMenu.h"
#include "Levels/BackObject.h"
#include "Levels/ZoneKind.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

constexpr CItemRow::SSlots SmallSlots{{-297, 0, -341}, 66};
constexpr CItemRow::SSlots SpreadSlots{{-226, 0, -342}, 91}; // the second row, once a thing has left it
constexpr float SmallScrollSpeed = 500;
constexpr int FullList = 10; // the board has room for no more

bool IsDone(EZoneKind category, Str name)
{
    return CurrentLogic().GetLogicValue(ToWord(category), name) == ZoneDone;
}

// Another look of an item, from a container of its own. Null: it does without, as most items do.
std::unique_ptr<kvtgame::CStaticObject3D> LoadLook(const SPanelItem& item, const wchar_t* suffix)
{
    // An item named Key with the suffix _small is looked for as model P_Key_small in
    // P_Key_small.KVTM.
    const std::wstring name = L"P_" + item.Name + suffix, file = name + L".KVTM";
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    auto look = std::make_unique<kvtgame::CStaticObject3D>();
    // The order matters: without a renderer there is nothing to ask, and a look that the renderer
    // does not know is not even tried.
    if (!render || !render->HasModel(file, name) || !look->LoadModel(file, name, KVT_LM_TEXTURES))
    {
        return nullptr;
    }
    look->SetRender2D(true);
    return look;
}

// Never null: an item without a small look of its own gets a second object on the mesh of its full
// model, so item.Model must be loaded by then.
std::unique_ptr<kvtgame::CStaticObject3D> LoadSmallLook(const SPanelItem& item)
{
    std::unique_ptr<kvtgame::CStaticObject3D> look = LoadLook(item, L"_small");
    if (!look)
    {
        look = std::make_unique<kvtgame::CStaticObject3D>();
        look->LoadModel(item.Model->GetMesh());
        look->SetRender2D(true);
    }
    return look;
}

// A form model is drawn as it is; otherwise the small model's shadow in ink colour serves as the
// outline. RenderShadow is given no place, so the model has to be moved there first.
void RenderOutline(const SPanelItem& item, const Vec3& place, float alpha)
{
    constexpr Vec3 ink{0.03f, 0.04f, 0.09f}; // red, green, blue
    if (item.FormModel)
    {
        RenderAt(item.FormModel.get(), place, alpha);
        return;
    }
    item.SmallModel->SetPosition3D(place);
    item.SmallModel->RenderShadow(0, 0, alpha, ink);
}

}

CHogPushRow::CHogPushRow()
    : CItemRow({.Capacity = 50, .FullMessage = L"Too many HogPushPredmet", .ScrollSpeed = SmallScrollSpeed}),
      Slots(SmallSlots)
{}

// The label must be found before ReLoadTexts, which reads the words of the count from it. The
// slots hold SmallSlots until the two named points are loaded.
void CHogPushRow::Load(const kvtgame::CGUIBaseObject& form)
{
    Slots.Load(L"PredmetSmall_01_T", L"PredmetSmall_02_T");
    LOstalosUse = form.GetChild<kvtgame::CGUILabel>(L"LOstalosUse");
    ReLoadTexts();
}

void CHogPushRow::ReLoadTexts()
{
    CItemRow::ReLoadTexts();
    OstalosUseText = ReadFormText(LOstalosUse);
    ShowCount();
}

void CHogPushRow::Clear()
{
    CItemRow::Clear();
    ShowCount();
}

// Scenes name all their things again whenever they bring the list up to date: only a find moves one.
bool CHogPushRow::Add(Str name, bool asForm, const std::optional<Vec3>& foundAt)
{
    // Asked before List, which appends the name and would make it look old. A name seen before is
    // not listed again, so a scene may repeat its whole list without doubling anything.
    const bool isNew = !Find(name);
    SPanelItem* item = isNew ? List(name, asForm) : Find(name);
    // Null means that the row refused it. A thing in flight, on the cursor or used is left alone,
    // so a find reported twice during the flight counts once in FoundCount.
    if (!item || item->State != SPanelItem::Resting)
    {
        return false;
    }
    if (foundAt)
    {
        item->FlyFrom(*foundAt);
        TempPlayer.GetCurrentProgress().FoundCount++;
    }
    else if (IsDone(EZoneKind::Find, name)) // a script has found it for her
    {
        item->FormPending = false;
    }
    // True for one call at most per filling: the tenth new thing, if none of the ten had been
    // found or used on an earlier visit.
    return isNew && AllFresh && GetCount() == FullList;
}

SPanelItem* CHogPushRow::List(Str name, bool asForm)
{
    // An empty row starts afresh, so Clear need not reset the flag; after that, one thing already
    // begun turns it off until the row is empty again.
    AllFresh = AllFresh || Items.empty();
    SPanelItem* item = Append(name);
    if (item)
    {
        item->PutAt(Slots.Get(GetCount() - 1));
        item->SmallModel = LoadSmallLook(*item);
        item->FormModel = asForm ? LoadLook(*item, L"_form") : nullptr;
        TakeSavedState(*item, asForm);
    }
    // The eleventh thing is still listed and can be used; the log only tells that it has no place
    // on the board.
    if (item && GetCount() > FullList)
    {
        kvtcore::LogWarning(L"The board holds %d things of the kind hpush: %s lies beside it", FullList, name);
    }
    // Counted after the saved state is in, since a thing used on an earlier visit must not add to
    // what is left.
    ShowCount();
    return item;
}

// The player may have been in the scene before.
void CHogPushRow::TakeSavedState(SPanelItem& item, bool asForm)
{
    const bool used = IsDone(EZoneKind::HogPush, item.Name);
    // Finding matters only for things listed as outlines. Used: Done, no outline. Outline already
    // found: Resting, drawn as a picture. Outline not found: Resting and FormPending. Listed as a
    // picture and unused: Resting, and still fresh.
    const bool begun = used || (asForm && IsDone(EZoneKind::Find, item.Name));
    item.State = used ? SPanelItem::Done : SPanelItem::Resting;
    item.FormPending = asForm && !begun;
    AllFresh = AllFresh && !begun;
}

// An unknown name gives false even when nothing is left, so true is tied to a thing of this row.
bool CHogPushRow::Use(Str name)
{
    SPanelItem* item = Find(name);
    if (!item)
    {
        return false;
    }
    item->State = SPanelItem::Done;
    item->FormPending = false;
    ShowCount();
    return CountLeft() == 0;
}

// Works because used things stay in Items: ten listed and three Done leave 7. An empty row gives
// 0.
int CHogPushRow::CountLeft() const
{
    return GetCount() - int(std::ranges::count(Items, SPanelItem::Done, &SPanelItem::State));
}

void CHogPushRow::ShowCount()
{
    ShowTextAndCount(LOstalosUse, OstalosUseText, CountLeft());
}

bool CHogPushRow::CanPoint(int index) const
{
    constexpr int tutorialsItem = 7; // the one that the tip points at
    // An outline cannot be pointed at before its thing is found. While the tip HintPredmPanel is
    // open, index 7, the eighth thing, is the only one that can.
    return !Items[size_t(index)].FormPending &&
           (index == tutorialsItem || GetTipKey(g_pHintMenu1) != L"HintPredmPanel");
}

void CHogPushRow::RenderBack(float slideOffset)
{
    for (const SPanelItem& item : Items)
    {
        const Vec3 place = item.RestPos + Vec3{0, 0, slideOffset};
        if (item.FormPending)
        {
            // The outline fades as its thing flies in: at Progress 0.25 it is drawn with alpha
            // 0.75.
            RenderOutline(item, place, item.State == SPanelItem::Flying ? 1 - item.Progress : 1);
        }
        else if (item.State == SPanelItem::Resting)
        {
            // Things that are lifted, or fly without an outline, are not drawn here, and a Done
            // one leaves its slot bare.
            RenderAt(item.ShowFull ? item.Model.get() : item.SmallModel.get(), place);
        }
    }
}

// ---- The second row

CHog2PushRow::CHog2PushRow()
    : CItemRow({.Capacity = 4, .FullMessage = L"Too many Hog2PushPredmet", .ScrollSpeed = SmallScrollSpeed})
{}

void CHog2PushRow::Add(Str name, const std::optional<Vec3>& foundAt)
{
    // Nothing happens for a name already in the row or a thing already used in the scene, so
    // repeated calls do no harm.
    SPanelItem* item = Find(name) || IsDone(EZoneKind::Push, name) ? nullptr : Append(name);
    if (!item)
    {
        return;
    }
    // All of them: the others may have spread out, and one would lie in the new thing's slot.
    for (int index = 0; index < GetCount(); ++index)
    {
        Items[size_t(index)].SlotPos = SmallSlots.Get(index);
    }
    // The new thing is put straight into its slot; the others only got a new SlotPos as their
    // goal.
    item->PutAt(item->SlotPos);
    if (foundAt)
    {
        item->FlyFrom(*foundAt);
    }
}

void CHog2PushRow::Use(Str name)
{
    if (SPanelItem* item = Find(name))
    {
        item->State = SPanelItem::Done;
    }
}

// Use only marks a thing; it leaves the row here, after the base class has had its turn. The
// spread slots hold until the next Add puts all back to SmallSlots.
void CHog2PushRow::Update(float dt)
{
    CItemRow::Update(dt);
    if (!RemoveDone())
    {
        return;
    }
    for (int index = 0; index < GetCount(); ++index)
    {
        Items[size_t(index)].SlotPos = SpreadSlots.Get(index);
    }
}
