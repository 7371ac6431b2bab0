/*
 * Fills a panel item from the story's tables and moves it between three places: the slot it
 * belongs to, a rest position that scrolls towards that slot, and the drawn position, which
 * follows the rest position or flies to it. Fly and Scroll advance these, and the drawing
 * functions work from the State and Progress left behind. Read must come before MakeModel, and
 * MakeModel before Scroll, RenderFlying or a flying PutBack, which use Model without a check.
 */
#include "Interface/Panel/Parts/PanelItem.h"

#include "Helpers/source/Motion.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"

using kvtmath::Vec3;

namespace {

struct STableEntry
{
    SPanelItem::EKind Kind = SPanelItem::Push;
    const kvtcore::CMesh* Model = nullptr; // null: there is no such item
    std::wstring Text, Target;
    bool MiniGamePush = false;
};

// A name that stands in several tables counts as Push first, then Region, then Back. Model points
// into the table itself, so the result must not outlive it.
STableEntry FindInTables(Str name)
{
    if (!g_pLogic)
    {
        return {};
    }
    const SPredmetTables& tables = g_pLogic->GetPredmets();
    if (const auto* item = kvt::Lookup(tables.PushPredmets, name))
    {
        return {SPanelItem::Push, &item->Model, item->TextPanel, {}, item->MiniGamePush};
    }
    for (const auto& [kind, table] :
         {std::pair(SPanelItem::Region, &tables.RegionPredmets), std::pair(SPanelItem::Back, &tables.BackPredmets)})
    {
        if (const auto* item = kvt::Lookup(*table, name))
        {
            return {kind, &item->Model, item->TextPanel, item->PlaceName};
        }
    }
    return {};
}

}

bool SPanelItem::Read(Str name)
{
    const STableEntry entry = FindInTables(name);
    // An unknown name leaves the item exactly as it was.
    if (!entry.Model)
    {
        return false;
    }
    Name = name;
    Text = entry.Text;
    Kind = entry.Kind;
    Target = entry.Target;
    MiniGamePush = entry.MiniGamePush;
    return true;
}

void SPanelItem::MakeModel()
{
    Model = std::make_unique<kvtgame::CStaticObject3D>();
    // Looked up anew, as the item keeps only its name. If the lookup fails, Model is an empty
    // object and not null.
    if (const kvtcore::CMesh* mesh = FindInTables(Name).Model)
    {
        Model->LoadModel(*mesh);
    }
}

void SPanelItem::PutAt(const Vec3& slot)
{
    SlotPos = RestPos = FromPos = slot;
    Arrive();
}

// RestPos stays untouched, so the flight ends wherever the row has scrolled by then.
void SPanelItem::FlyFrom(const Vec3& start, float scale)
{
    FromScale = scale;
    State = Flying;
    Progress = 0;
    Pos = FromPos = start;
}

bool SPanelItem::Fly(float dt)
{
    constexpr float duration = 1;   // seconds
    constexpr float height = 0.35f; // of the distance
    if (State != Flying)
    {
        return false;
    }
    Progress += dt / duration;
    if (Progress < 1)
    {
        Pos = GetHopPlace(FromPos, RestPos, EaseCos(Progress), height);
        return false;
    }
    Arrive();
    FormPending = false;
    return true;
}

void SPanelItem::Arrive()
{
    State = Resting;
    Pos = RestPos;
    AddCount = 0;
}

void SPanelItem::PutBack(bool flying)
{
    if (!flying)
    {
        Arrive();
        return;
    }
    FlyFrom(Model->GetPosition3D());
    AddCount = Held;
    // Has to follow FlyFrom, which sets Progress to 0. At 1 the next Fly arrives at once.
    Progress = IsFinger() ? 1 : 0; // under a finger it has never left its slot
}

void SPanelItem::Scroll(float step)
{
    Approach(RestPos.x, SlotPos.x, step);
    if (State != Flying)
    {
        Pos = RestPos;
    }
    Model->SetRender2D(State == Resting && RestPos.x == SlotPos.x); // sharp at rest, smooth in motion
}

kvtgame::CGUIBaseObject* SPanelItem::GetBadge() const
{
    return BadgeActive && TempPlayer.ActiveZones ? PlusBadge.get() : PlusBadgeInactive.get();
}

// A flight begins in the scene and ends on the panel, wherever that is by then.
Vec3 SPanelItem::GetDrawPlace(float slideOffset) const
{
    // With Progress 0.25 and an offset of -80, a flying item is shifted by only -20.
    return Pos + Vec3{0, 0, State == Flying ? Progress * slideOffset : slideOffset};
}

void SPanelItem::RenderFlying(const Vec3& place) const
{
    const float scale = FromScale + (1 - FromScale) * EaseCos(Progress);
    Model->SetScale({scale, 1, scale});
    RenderAt(Model.get(), place);
    // The model keeps its scale, and the same one is drawn at rest.
    Model->SetScale({1, 1, 1});
    RenderCount(FlightLabel.get(), AddCount, place, 1);
}

void SPanelItem::RenderCount(kvtgame::CGUILabel* label, int pieces, const Vec3& place, float alpha) const
{
    if (!label || !IsCounted(pieces))
    {
        return;
    }
    // 2 pieces of 3 give a reddish text with both numbers, 3 of 3 a plain white "3". With Total 0
    // nothing counts as incomplete.
    const bool incomplete = pieces < Total;
    const float greenAndBlue = incomplete ? 0.2078f : 1;
    label->SetText(incomplete ? CountText(pieces, Total) : std::to_wstring(pieces));
    label->SetColorText(1, greenAndBlue, greenAndBlue, 1);
    RenderAt(label, place + Vec3{0, 1, 0}, alpha);
}
