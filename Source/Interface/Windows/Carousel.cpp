/*
 * Moves pages along a row of places and works out their poses and drawing layers. LoadPlaces sets
 * up the row, and Turn only sets Direction. Update then raises Progress until Arrive makes each
 * page's target its new place. Until that moment Place still holds the start, and poses are
 * blended from there to GetTarget. TurnTo just notes a page in Wanted, and Update starts one turn
 * after another towards it.
 */
#include "Interface/Windows/Carousel.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <numeric>

using kvtmath::Vec3;

namespace {

constexpr float TurnSpeed = 1.7f;    // places a second
constexpr float LayerChange = 0.49f; // of the way: where two pages pass each other

Vec3 ReadVector(const TiXmlElement* element, const std::string& name, Vec3 vector)
{
    kvt::Read(element, name + 'X', vector.x);
    kvt::Read(element, name + 'Y', vector.y);
    kvt::Read(element, name + 'Z', vector.z);
    return vector;
}

}

// ---- Loading

void CCarousel::LoadPlaces(const TiXmlElement* component, int generatedFor, const Vec3& offset)
{
    if (generatedFor > 0)
    {
        GeneratePlaces(generatedFor);
    }
    else
    {
        ReadPlaces(component, offset);
    }
    // Comes after the places, because the default order and the final check both need their
    // number.
    LoadDrawList(component);
}

// There is room for all pages on either side. Beyond the centre's neighbours they lie in two small piles.
void CCarousel::GeneratePlaces(int pages)
{
    constexpr struct
    {
        float X, Z, Scale;
    } byDistance[] = {{0, 0, 1}, {375, 50, 0.5f}, {500, 150, 0.2f}};

    // With 3 pages the centre is place 2 and the row has 5 places, at x -500, -375, 0, 375 and
    // 500. Farther places share the last entry of the table.
    Centre = pages - 1;
    for (int offset = -Centre; offset <= Centre; ++offset)
    {
        const auto& [x, z, scale] = byDistance[std::min(std::abs(offset), 2)];
        Places.push_back({.Position = {offset < 0 ? -x : x, 1, z}, .Scale = {scale, 1, scale}});
    }
}

void CCarousel::ReadPlaces(const TiXmlElement* component, const Vec3& offset)
{
    for (const TiXmlElement* place : kvt::ElementsUpper(component, "Place"))
    {
        if (kvt::FindUpper(place, "Active"))
        {
            // Taken before the place is added, so it is this place's own index. If several are
            // marked, the last one counts.
            Centre = int(Places.size());
        }
        const Vec3 position = ReadVector(place, "Pos", {});
        Places.push_back({{offset.x + position.x, 0, offset.z + position.z},
                          ReadVector(place, "Scale", {1, 1, 1}),
                          ReadVector(place, "Angle", {})});
    }
}

void CCarousel::LoadDrawList(const TiXmlElement* component)
{
    const int last = int(Places.size()) - 1;
    for (const TiXmlElement* entry : kvt::ElementsUpper(component, "RenderList"))
    {
        if (kvt::FindUpper(entry, "Default"))
        {
            // From both ends inwards, so the middle is drawn last: 5 places give 0, 4, 1, 3, 2.
            for (int place = 0; place < last / 2; ++place)
            {
                DrawList.insert(DrawList.end(), {place, last - place});
            }
            DrawList.push_back(last / 2);
        }
        else if (int place = -1; kvt::Read(entry, "Number", place))
        {
            DrawList.push_back(place);
        }
    }
    // A -1 left in the list would match the pages whose key says that they are not drawn.
    std::erase_if(DrawList, [this](int place) { return !IsPlace(place); });
}

// ---- Turning

void CCarousel::Reset()
{
    for (SPage& page : Pages)
    {
        page.Place = page.InitialPlace;
        page.DrawKey = IsPlace(page.Place) ? page.InitialDrawKey : -1;
    }
    Direction = 0;
    Progress = 0;
    Wanted = -1;
}

// A page that was given no place of the row stays out of it.
int CCarousel::GetTarget(const SPage& page) const
{
    // Direction 1 takes a page from place 3 to 2. A page at the end of the row has nowhere to go
    // and stays, so several can gather there.
    return IsPlace(page.Place) && IsPlace(page.Place - Direction) ? page.Place - Direction : page.Place;
}

bool CCarousel::CanTurn(int by) const
{
    // Judged by targets, not by present places. With the centre at 2, pages at 2 and 3 and a turn
    // of 1 under way, the targets are 1 and 2, so another turn of 1 is refused.
    return std::ranges::any_of(
        Pages, [&](const SPage& page) { return IsPlace(page.Place) && (GetTarget(page) - Centre) * by > 0; });
}

void CCarousel::Turn(int by)
{
    if (Direction == 0 && CanTurn(by))
    {
        Direction = by;
    }
}

void CCarousel::StartTowardsWanted()
{
    if (!IsInCentre(Wanted))
    {
        Turn(Pages[Wanted].Place > Centre ? 1 : -1);
    }
    // No turn has begun: the page is in the centre or the row cannot move further. Wanted must go,
    // or IsTurning would stay true.
    if (Direction == 0)
    {
        Wanted = -1;
    }
}

void CCarousel::Update(float dt)
{
    if (Direction == 0 && Wanted >= 0)
    {
        StartTowardsWanted();
    }
    if (Direction == 0)
    {
        return;
    }
    Progress = std::min(1.f, Progress + TurnSpeed * dt);
    // Uses the same easing as GetPose, so the layers change when the pages have covered that share
    // of the way. Repeating it in later steps changes nothing, as targets hold until Arrive.
    if (EaseCos(Progress) >= LayerChange)
    {
        ChangeLayers();
    }
    if (Progress >= 1)
    {
        Arrive();
    }
}

void CCarousel::ChangeLayers()
{
    for (SPage& page : Pages)
    {
        if (const int target = GetTarget(page); std::ranges::count(DrawList, target))
        {
            page.DrawKey = target;
        }
    }
}

void CCarousel::Arrive()
{
    for (SPage& page : Pages)
    {
        page.Place = GetTarget(page);
        // A page that comes to rest at either end is not drawn. A later turn gives it a key again
        // in ChangeLayers, once it has a target in the draw list.
        if (page.Place == 0 || page.Place == int(Places.size()) - 1)
        {
            page.DrawKey = -1;
        }
    }
    Direction = 0;
    Progress = 0;
}

// ---- How it stands

CCarousel::SPose CCarousel::GetPose(int page) const
{
    if (!IsPlace(Pages[page].Place))
    {
        return {};
    }
    const SPose &from = Places[Pages[page].Place], &to = Places[GetTarget(Pages[page])];
    const float t = EaseCos(Progress);
    return {kvtmath::Lerp(from.Position, to.Position, t), kvtmath::Lerp(from.Scale, to.Scale, t),
            kvtmath::Lerp(from.Angles, to.Angles, t)};
}

float CCarousel::GetCentreShare(int page) const
{
    // Linear, unlike the pose. At Progress 0.3 the page that leaves has 0.7 and the one that
    // arrives 0.3; a page that stays in the centre adds up to 1.
    return (IsInCentre(page) ? 1 - Progress : 0) + (GetTarget(Pages[page]) == Centre ? Progress : 0);
}

std::vector<int> CCarousel::GetPageOrder() const
{
    std::vector<int> order(Pages.size());
    std::iota(order.begin(), order.end(), 0);
    std::erase_if(order, [this](int page) { return !IsPlace(Pages[page].Place); });
    // With the centre at 2, places 2, 1, 0, 3, 4 get the keys 0 to 4. Pages on the same place keep
    // their index order.
    std::ranges::stable_sort(order, {}, [this](int page) {
        const int place = Pages[page].Place;
        return place <= Centre ? Centre - place : place;
    });
    return order;
}
