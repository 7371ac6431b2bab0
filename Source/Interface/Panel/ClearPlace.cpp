#include "Interface/Panel/ClearPlace.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Gui/MouseCursor.h"

#include <algorithm>
#include <limits>

using kvtmath::AABBox3;
using kvtmath::Vec3;

namespace ClearPlace {
namespace {

// How bad it is to hide...
constexpr float Pointed = 20, OtherWords = 10, KeptClear = 10;
constexpr float SearchedFor = 3; // a thing of the word list
constexpr float Usable = 1;      // whatever the story needs, and the ways out
constexpr float Piece = 1;       // of a puzzle
constexpr float Scenery = 0.5f;  // what is only looked at; what can move, come or go

// Words that jump about are overlooked: this is what it costs them to leave their usual place.
constexpr float Leaving = 0.2f, EachUnit = 0.001f;

float GetArea(const AABBox3& box)
{
    return std::max(box.max.x - box.min.x, 0.f) * std::max(box.max.z - box.min.z, 0.f);
}

// Half of it hidden is as bad as all.
float GetHiddenShare(const AABBox3& thing, const AABBox3& box)
{
    const AABBox3 common{{std::max(thing.min.x, box.min.x), 0, std::max(thing.min.z, box.min.z)},
                         {std::min(thing.max.x, box.max.x), 0, std::min(thing.max.z, box.max.z)}};
    const float area = GetArea(thing);
    return area > 0 ? std::min(GetArea(common) / area * 2, 1.f) : 0;
}

float WeighEntry(const CBaseBack& scene, int index)
{
    const SBackObject& entry = *scene.GetEntry(index);
    if (entry.Triangle && entry.TriangleModel.starts_with(L"TKC_"))
    {
        return KeptClear;
    }
    if (!entry.CanBePicked() || !entry.Triangle)
    {
        return 0;
    }
    const SClickedZone zone = scene.GetZones().FindClickedZone(index);
    return zone.Class == ComplexZone ? SearchedFor : zone.Kind == EZoneKind::Free ? Scenery : Usable;
}

// Not the background, nor a haze over all of it.
bool IsSmallPicture(const SBackObject& entry, const AABBox3& area)
{
    constexpr float largest = 0.1f; // of the view
    return entry.Visible && !entry.FromEffects &&
           GetArea(area) < largest * BaseAppSettings.ScreenWidth * BaseAppSettings.ScreenHeight;
}

}

std::vector<SThing> FindPointed(const CBaseBack& scene)
{
    const kvtgame::CMouseCursor* cursor = BaseAppSettings.MouseCursor;
    if (!cursor)
    {
        return {};
    }
    constexpr Vec3 reach{30, 0, 30}; // of the pointer, units
    const Vec3 point = cursor->GetPosition3D();
    std::vector<SThing> things{{{point - reach, point + reach}, Pointed}};
    float nearest = std::numeric_limits<float>::lowest();
    for (int i = 0; i < int(scene.GetEntryCount()); ++i)
    {
        const SBackObject& entry = *scene.GetEntry(i);
        float y = 0;
        if (entry.CanBePicked() && entry.Triangle && entry.Triangle->PickOrthoPointY(point, y) && y > nearest)
        {
            nearest = y;
            things.resize(1);
            things.push_back({entry.Triangle->GetAABBox(1), Pointed});
        }
    }
    return things;
}

std::vector<SThing> FindAll(const CBaseBack& scene)
{
    const bool isPuzzle = g_pGamePanel && g_pGamePanel->Shows().Play == SPanelMode::Solve;
    std::vector<SThing> things = FindPointed(scene);
    for (int i = 0; i < int(scene.GetEntryCount()); ++i)
    {
        const SBackObject& entry = *scene.GetEntry(i);
        if (const float weight = WeighEntry(scene, i); weight > 0)
        {
            things.push_back({entry.Triangle->GetAABBox(1), weight});
        }
        else if (const AABBox3 area = entry.Object ? entry.Object->GetAABBox(1) : AABBox3{};
                 IsSmallPicture(entry, area))
        {
            things.push_back({area, isPuzzle ? Piece : Scenery});
        }
    }
    for (const AABBox3& area : PanelNotices::GetAreas())
    {
        things.push_back({area, OtherWords});
    }
    if (g_pHelpMessageWindow && g_pHelpMessageWindow->GetVisible())
    {
        things.push_back({g_pHelpMessageWindow->GetAABBox(1), OtherWords});
    }
    return things;
}

std::vector<SThing> FindAll()
{
    const CBaseEpisod* episode = g_pGamePanel ? g_pGamePanel->GetEpisod() : nullptr;
    const CBaseLevel* level = episode ? episode->GetLevel() : nullptr;
    return level ? FindAll(level->GetFrontView()) : std::vector<SThing>{};
}

Vec3 ChooseStep(const AABBox3& box, const std::vector<Vec3>& steps, const std::vector<SThing>& things)
{
    Vec3 best;
    float least = std::numeric_limits<float>::max();
    for (const Vec3& step : steps)
    {
        const float way = kvtmath::Distance2D(step, {});
        float hidden = way > 0 ? Leaving + way * EachUnit : 0;
        for (const SThing& thing : things)
        {
            hidden += thing.Weight * GetHiddenShare(thing.Area, {box.min + step, box.max + step});
        }
        if (hidden < least)
        {
            least = hidden;
            best = step;
        }
    }
    return best;
}

}
