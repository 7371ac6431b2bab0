#include "Interface/Panel/ClearPlace.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Gui/Reading.h"

#include <algorithm>
#include <cmath>
#include <limits>

using kvtmath::AABBox3;
using kvtmath::Vec3;

namespace ClearPlace {
namespace {

// How bad it is to hide...
constexpr float Pointed = 20, KeptClear = 10;
constexpr float CloseUp = 20;    // it is large: a corner of it counts for little
constexpr float OtherWords = 60; // a slip is large, too, but the first line that is hidden spoils it
constexpr float SearchedFor = 3; // a thing of the word list
constexpr float Usable = 1;      // whatever the story needs, and the ways out
constexpr float Piece = 1;       // of a puzzle
constexpr float Scenery = 0.5f;  // what is only looked at; what can move, come or go
constexpr float LostClick = 5;   // more for what she could click, if the words take the click

struct SClick
{
    const CBaseBack* Scene = nullptr; // only compared
    Vec3 Point;
    AABBox3 Thing; // with the zone below it; empty: there is none
    float Age = 0; // seconds
} LastClick;

struct SEdgePlace
{
    const CBaseBack* Scene = nullptr; // only compared
    Vec3 Point;                       // as far up or down as the view goes
} LastAtEdge;

// Words that come later tell what has come of it, perhaps in the very place of the click: a door that has opened.
constexpr float AnswersWithin = kvtgame::CReading::AnswersWithin;

AABBox3 GetPointerArea(const Vec3& point)
{
    return {point - Vec3{40, 0, 50}, point + Vec3{40, 0, 30}}; // its picture hangs below it
}

constexpr const wchar_t* PanelButtons[] = {L"BMenu", L"BHint", L"BAdditions", L"BMap", L"BStrategy"};

// Words that jump about are overlooked: this is what it costs them to leave their usual place. They seem to speak of
// what their middle is nearest to: if they answer something, it costs more, above all to stand apart from it.
constexpr float Leaving = 0.2f, EachUnit = 0.001f, EachUnitFromSubject = 0.006f, EachUnitApart = 0.01f;

float GetArea(const AABBox3& box)
{
    return std::max(box.max.x - box.min.x, 0.f) * std::max(box.max.z - box.min.z, 0.f);
}

const CBaseBack* FindFrontView()
{
    const CBaseEpisod* episode = g_pGamePanel ? g_pGamePanel->GetEpisod() : nullptr;
    const CBaseLevel* level = episode ? episode->GetLevel() : nullptr;
    return level ? &level->GetFrontView() : nullptr;
}

bool IsItemShown()
{
    return g_pGamePanel && g_pGamePanel->GetParts().PredmetMenu.GetVisible();
}

struct SSubject
{
    Vec3 Point;
    AABBox3 Area;
};

// Of a large thing only as much counts as lets the words stay near the pointer.
SSubject FindSubject()
{
    constexpr AABBox3 itemWindow{{-200, 0, -256}, {200, 0, 302}}; // from its porthole to its feather
    constexpr Vec3 farthest{240, 0, 130};
    if (IsItemShown())
    {
        return {{}, itemWindow};
    }
    const Vec3 point = LastClick.Point, least = point - farthest, most = point + farthest;
    AABBox3 area = GetPointerArea(point);
    if (const AABBox3& thing = LastClick.Thing; thing != AABBox3{})
    {
        area = {{std::clamp(thing.min.x, least.x, area.min.x), 0, std::clamp(thing.min.z, least.z, area.min.z)},
                {std::clamp(thing.max.x, area.max.x, most.x), 0, std::clamp(thing.max.z, area.max.z, most.z)}};
    }
    return {point, area};
}

bool KeepsToEdges()
{
    const bool isPuzzle = g_pGamePanel->Shows().Play == SPanelMode::Solve;
    return !IsItemShown() && (isPuzzle || dynamic_cast<const CBaseRegion*>(FindFrontView()));
}

// Half of it hidden is as bad as all.
float GetHiddenShare(const AABBox3& thing, const AABBox3& box)
{
    const AABBox3 common{{std::max(thing.min.x, box.min.x), 0, std::max(thing.min.z, box.min.z)},
                         {std::min(thing.max.x, box.max.x), 0, std::min(thing.max.z, box.max.z)}};
    const float area = GetArea(thing);
    return area > 0 ? std::min(GetArea(common) / area * 2, 1.f) : 0;
}

float WeighHidden(const std::vector<SThing>& things, const AABBox3& box)
{
    float hidden = 0;
    for (const SThing& thing : things)
    {
        hidden += thing.Weight * GetHiddenShare(thing.Area, box);
    }
    return hidden;
}

// Between the two, to the side, upwards or both; 0 where they touch.
float GetGap(const AABBox3& a, const AABBox3& b)
{
    const Vec3 gap{std::max({a.min.x - b.max.x, b.min.x - a.max.x, 0.f}), 0,
                   std::max({a.min.z - b.max.z, b.min.z - a.max.z, 0.f})};
    return kvtmath::Distance2D(gap, {});
}

float WeighEntry(const CBaseBack& scene, int index, EClicks clicks)
{
    const SBackObject& entry = *scene.GetEntry(index);
    if (entry.Triangle && entry.TriangleModel.starts_with(L"TKC_"))
    {
        return entry.Object && !entry.Visible ? 0 : KeptClear;
    }
    if (!entry.CanBePicked() || !entry.Triangle)
    {
        return 0;
    }
    const SClickedZone zone = scene.GetZones().FindClickedZone(index);
    if (zone.Kind == EZoneKind::Free)
    {
        return Scenery;
    }
    return (zone.Class == ComplexZone ? SearchedFor : Usable) + (clicks == EClicks::Stay ? LostClick : 0);
}

// Not the background, nor a haze over all of it.
bool IsSmallPicture(const SBackObject& entry, const AABBox3& area)
{
    constexpr float largest = 0.1f; // of the view
    return entry.Visible && !entry.FromEffects &&
           GetArea(area) < largest * BaseAppSettings.ScreenWidth * BaseAppSettings.ScreenHeight;
}

void NoteClick(Cursor cursor)
{
    const CBaseBack* scene = cursor ? FindFrontView() : nullptr;
    LastClick = {scene};
    if (!scene)
    {
        return;
    }
    LastClick.Point = cursor->GetPosition3D();
    float nearest = std::numeric_limits<float>::lowest();
    for (int i = 0; i < int(scene->GetEntryCount()); ++i)
    {
        const SBackObject& entry = *scene->GetEntry(i);
        float y = 0;
        if (entry.CanBePicked() && entry.Triangle && entry.Triangle->PickOrthoPointY(LastClick.Point, y) && y > nearest)
        {
            nearest = y;
            LastClick.Thing = entry.Triangle->GetAABBox(kvtgame::ESpace::View);
        }
    }
}

}

void Update(float dt, Cursor cursor)
{
    LastClick.Age += dt;
    if (MousePressed() || (MouseReleased() && LastClick.Age >= AnswersWithin)) // a short click is one
    {
        NoteClick(cursor);
    }
}

float GetTimeSinceClick(float waited)
{
    const bool isAnswerDue = LastClick.Age < AnswersWithin && waited >= AnswersWithin;
    return MouseDown() || MouseReleased() || isAnswerDue ? std::numeric_limits<float>::infinity() : LastClick.Age;
}

bool HasSubject()
{
    const bool isHere = LastClick.Scene && LastClick.Scene == FindFrontView();
    return IsItemShown() || (isHere && (LastClick.Age < AnswersWithin || KeepsToEdges()));
}

std::vector<SThing> FindPointed()
{
    std::vector<SThing> things;
    if (const kvtgame::CMouseCursor* cursor = BaseAppSettings.MouseCursor)
    {
        things.push_back({GetPointerArea(cursor->GetPosition3D()), Pointed});
    }
    if (HasSubject())
    {
        things.push_back({FindSubject().Area, Pointed});
    }
    for (const CHintMenu* tip : {g_pHintMenu1, g_pHintMenu2, g_pHintMenu3})
    {
        if (tip && tip->IsShown())
        {
            things.push_back({tip->GetAABBox(), OtherWords});
            things.push_back({tip->GetArrowArea(), OtherWords}); // it would lie on the words
        }
    }
    return things;
}

std::vector<SThing> FindAll(EClicks clicks)
{
    const CBaseBack* scene = FindFrontView();
    if (!scene)
    {
        return {};
    }
    const bool isPuzzle = g_pGamePanel->Shows().Play == SPanelMode::Solve;
    std::vector<SThing> things = FindPointed();
    for (int i = 0; !IsItemShown() && i < int(scene->GetEntryCount()); ++i)
    {
        const SBackObject& entry = *scene->GetEntry(i);
        if (const float weight = WeighEntry(*scene, i, clicks); weight > 0)
        {
            things.push_back({entry.Triangle->GetAABBox(kvtgame::ESpace::View), weight});
        }
        else if (const AABBox3 area = entry.Object ? entry.Object->GetAABBox(kvtgame::ESpace::View) : AABBox3{};
                 IsSmallPicture(entry, area))
        {
            things.push_back({area, isPuzzle ? Piece : Scenery});
        }
    }
    for (const wchar_t* name : PanelButtons)
    {
        if (const kvtgame::CGUIBaseObject* button = g_pGamePanel->GetChild(name))
        {
            things.push_back({button->GetAABBox(kvtgame::ESpace::View), KeptClear});
        }
    }
    if (g_pPortalTriangle) // the arrow: in a close-up it is no entry
    {
        things.push_back({g_pPortalTriangle->GetAABBox(kvtgame::ESpace::View), KeptClear});
    }
    const auto* closeUp = dynamic_cast<const CBaseRegion*>(scene);
    if (closeUp)
    {
        constexpr Vec3 half{428, 0, 268}; // what its frame leaves free
        const Vec3 middle{0, 0, closeUp->GetViewOffsetY()};
        things.push_back({{middle - half, middle + half}, CloseUp});
    }
    if (const auto button = closeUp ? closeUp->GetCloseButtonPlace() : std::nullopt)
    {
        constexpr Vec3 reach{25, 0, 25};
        things.push_back({{*button - reach, *button + reach}, KeptClear});
    }
    for (const AABBox3& area : PanelNotices::GetAreas())
    {
        things.push_back({area, OtherWords});
    }
    for (const kvtgame::CGUIForm* window :
         std::initializer_list<kvtgame::CGUIForm*>{g_pHelpMessageWindow, g_pBonusGameWindow})
    {
        if (window && window->GetVisible())
        {
            things.push_back({window->GetAABBox(kvtgame::ESpace::View), OtherWords});
        }
    }
    if (clicks == EClicks::Stay && g_pDialogManager) // else it is the remark itself that looks for its place
    {
        things.push_back({g_pDialogManager->GetBox(), OtherWords});
    }
    return things;
}

Vec3 ChooseStep(const AABBox3& box, const std::vector<Vec3>& steps, const std::vector<SThing>& things,
                const AABBox3* subject)
{
    Vec3 best;
    float least = std::numeric_limits<float>::max();
    for (const Vec3& step : steps)
    {
        const AABBox3 there{box.min + step, box.max + step};
        const float way = kvtmath::Distance2D(step, {});
        const float cost = (way > 0 ? Leaving + way * (subject ? EachUnitFromSubject : EachUnit) : 0) +
                           (subject ? GetGap(*subject, there) * EachUnitApart : 0) + WeighHidden(things, there);
        if (cost < least)
        {
            least = cost;
            best = step;
        }
    }
    return best;
}

// Above and below it the words may stand a little to the left or right, beside it a little higher or lower. In a
// close-up and over a puzzle everything belongs together, and the pieces are drawn by their class: there they keep to
// the edge of the view that is nearer, and then to the place that they have had, while it hides nothing.
Vec3 ChooseStepToSubject(const AABBox3& box)
{
    constexpr float gap = 8, edge = 8, panel = 85; // units
    const auto [point, area] = FindSubject();
    const Vec3 half = (box.max - box.min) * 0.5f;

    std::vector<Vec3> steps;
    const auto add = [&](const Vec3& middle) {
        const AABBox3 there{middle - half - Vec3{0, 0, panel}, middle + half};
        steps.push_back(middle + GetStepIntoView(there, edge) - box.min - half);
    };
    const auto addLine = [&](float height) {
        for (const float share : {0.f, -0.5f, 0.5f, -1.2f, 1.2f, -1.7f, 1.7f})
        {
            add({point.x + half.x * share, 0, height});
        }
    };
    if (KeepsToEdges())
    {
        if (LastAtEdge.Scene == FindFrontView())
        {
            add(LastAtEdge.Point);
        }
        const float nearer = std::copysign(BaseAppSettings.ScreenHeight, point.z);
        addLine(nearer);
        addLine(-nearer);
    }
    else
    {
        addLine(area.max.z + gap + half.z);
        addLine(area.min.z - gap - half.z);
        for (const float side : {area.max.x + gap + half.x, area.min.x - gap - half.x})
        {
            for (const float height : {0.f, 2 * half.z, -2 * half.z})
            {
                add({side, 0, point.z + height});
            }
        }
    }
    const Vec3 first = steps.front();
    for (Vec3& step : steps)
    {
        step -= first;
    }
    const Vec3 step = first + ChooseStep({box.min + first, box.max + first}, steps, FindAll(EClicks::GoThrough),
                                         KeepsToEdges() ? nullptr : &area);
    const Vec3 middle = box.min + half + step;
    LastAtEdge = {FindFrontView(), {middle.x, 0, std::copysign(BaseAppSettings.ScreenHeight, middle.z)}};
    return step;
}

Vec3 GetStepIntoView(const AABBox3& box, float margin)
{
    const auto step = [=](float from, float to, float size) {
        const float edge = size / 2 - margin;
        return std::max(-edge - from, 0.f) - std::max(to - edge, 0.f);
    };
    return {step(box.min.x, box.max.x, BaseAppSettings.ScreenWidth), 0,
            step(box.min.z, box.max.z, BaseAppSettings.ScreenHeight)};
}

}
