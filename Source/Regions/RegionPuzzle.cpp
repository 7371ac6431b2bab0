#include "Regions/RegionPuzzle.h"

#include "Tavo/Core/Find.h"

// A scene offers its names to all its close-ups: the skip of another puzzle must not win this one.
int CRegionPuzzle::OnActionEvent(Str name, int type)
{
    const auto whenShown = [this](void (CRegionPuzzle::*act)()) {
        return [this, act] { IsOpened() ? (this->*act)() : void(); };
    };
    return RunEvent(name, type,
                    {{L"a_back_start", whenShown(&CRegionPuzzle::Begin)},
                     {L"a_skip", whenShown(&CRegionPuzzle::Skip)},
                     {L"a_reload_minigame", whenShown(&CRegionPuzzle::Reset)},
                     {name.c_str(), [&] { Event(name); }}});
}

void CRegionPuzzle::Begin()
{
    Start();
    for (const Anchor& anchor : Anchors)
    {
        SetCustomRender(anchor.Name, 1);
    }
}

void CRegionPuzzle::RenderEntry(SBackObject& entry)
{
    const Anchor* anchor =
        kvt::FindIf(Anchors, [&](const Anchor& one) { return kvt::EqualNoCase(one.Name, entry.NameModel); });
    if (!anchor || anchor->Pieces == Anchor::After)
    {
        CBaseRegion::RenderEntry(entry);
    }
    if (!anchor)
    {
        return;
    }
    DrawPieces(*anchor);
    if (anchor->Pieces == Anchor::Before)
    {
        CBaseRegion::RenderEntry(entry);
    }
}

void CRegionPuzzle::UpdateLogic(float dt, Cursor cursor)
{
    if (GetOpenState() == Open)
    {
        Step(dt, Pointer(*this, cursor));
    }
    CBaseRegion::UpdateLogic(dt, cursor);
}
