/*
 * Turns the motion attributes of an element into poses, each a transform and a strength for one
 * copy at a given time. CMotion reads four CTrack curves, for shift, turn, stretch and strength,
 * and tells them to close smoothly if the motion loops. GetPoses then asks GetPose for each copy
 * at its own delayed time, and GetPose reads the curves and adds chance. Chance is computed from
 * the part's number, the copy and the round, so a frame comes out the same whenever it is drawn.
 */
#include "DrawFilm/Motion.h"

#include "Support/Element.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace {
constexpr const char *Shifted = "data-shift", *Turned = "data-turn", *Stretched = "data-stretch", *Shown = "data-show";
constexpr int MostCopies = 500;

Transform Moved(Point way)
{
    return {1, 0, 0, 1, way.x, way.y};
}

Transform Rotated(double degrees)
{
    const double angle = degrees * std::numbers::pi / 180;
    return {std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle), 0, 0};
}

// The move is undone first, then the rest, since the right factor acts first. The determinant must
// not be zero.
Transform Inverse(const Transform& t)
{
    const double size = t.a * t.d - t.b * t.c;
    const Transform turned{t.d / size, -t.b / size, -t.c / size, t.a / size, 0, 0};
    return turned * Moved({-t.e, -t.f});
}

// From -1 to 1, alike in every film that is made of the same drawing.
double Draw(std::uint32_t lot)
{
    lot = (lot ^ 61) ^ (lot >> 16);
    lot *= 9;
    lot ^= lot >> 4;
    lot *= 0x27d4eb2d;
    lot ^= lot >> 15;
    return lot / 2147483647.5 - 1;
}
}

CTrack::CTrack(const CElement& element, const char* attribute, std::size_t values)
{
    const std::vector<double> numbers = element.Numbers(attribute);
    // Each moment is a time followed by its values: with two values, 0 10 20 2 30 40 gives (10,
    // 20) at 0 and (30, 40) at 2. An incomplete group at the end is left out and reported below.
    for (std::size_t i = 0; i + values < numbers.size(); i += values + 1)
        std::copy_n(&numbers[i + 1], values, Moments.emplace_back(numbers[i], std::array<double, 2>{}).Values.begin());
    if (numbers.size() % (values + 1))
        element.Report(std::string(attribute) + " needs for each moment its time and " + std::to_string(values) +
                       (values > 1 ? " values" : " value"));
    else if (std::ranges::adjacent_find(Moments, std::greater_equal(), &SMoment::Time) != Moments.end())
        element.Report(std::string(attribute) + " needs its times in order");
}

void CTrack::Repeat(double seconds)
{
    // Only a curve that ends on the values it began with and fills the whole loop can run on
    // across the seam.
    Closed = Moments.size() > 2 && Moments.front().Values == Moments.back().Values &&
             Moments.back().Time - Moments.front().Time >= seconds;
}

double CTrack::Get(double time, std::size_t value, double missing) const
{
    if (Moments.empty())
        return missing;
    const auto next = std::ranges::upper_bound(Moments, time, {}, &SMoment::Time);
    // Before the first moment and from the last one on, the nearest values hold.
    if (next == Moments.begin() || next == Moments.end())
        return (next == Moments.begin() ? Moments.front() : Moments.back()).Values[value];

    const std::size_t i = next - Moments.begin() - 1;
    const double length = next->Time - Moments[i].Time, part = (time - Moments[i].Time) / length, rest = 1 - part;
    // A cubic Hermite curve: it meets both values with the pace GetPace gives there. With only two
    // moments, 0 at time 0 and 10 at time 2, both paces are 5 and the curve is a straight line,
    // 2.5 at time 0.5.
    return Moments[i].Values[value] * rest * rest * (1 + 2 * part) +
           next->Values[value] * part * part * (1 + 2 * rest) +
           length * part * rest * (GetPace(i, value) * rest - GetPace(i + 1, value) * part);
}

double CTrack::GetSlope(std::size_t from, std::size_t value) const
{
    const SMoment &a = Moments[from], &b = Moments[from + 1];
    return (b.Values[value] - a.Values[value]) / (b.Time - a.Time);
}

// Where it turns back or stands still, it comes to rest; so no value lies beyond those that were given.
double CTrack::GetPace(std::size_t moment, std::size_t value) const
{
    const std::size_t last = Moments.size() - 1;
    const bool isEnd = moment == 0 || moment == last;
    if (isEnd && !Closed)
        return GetSlope(moment ? last - 1 : 0, value);
    // At the seam of a closed curve the last stretch comes before the first. The harmonic mean
    // leans to the slower side: slopes 2 and 6 give 3.
    const double before = GetSlope(isEnd ? last - 1 : moment - 1, value), after = GetSlope(isEnd ? 0 : moment, value);
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

double CTrack::GetLargest(double missing) const
{
    double largest = Moments.empty() ? missing : 0;
    for (const SMoment& moment : Moments)
        for (const double value : moment.Values)
            largest = std::max(largest, std::abs(value));
    return largest;
}

CMotion::CMotion(const CElement& element, std::size_t lot)
    : Shift(element, Shifted, 2), Turn(element, Turned, 1), Stretch(element, Stretched, 2), Strength(element, Shown, 1),
      ToDrawing(element.ToDrawing()), Lot(lot), Loop(element.Number("data-loop", 0))
{
    if (const auto pivot = element.Numbers("data-pivot", 2); !pivot.empty())
        Pivot = {pivot[0], pivot[1]};
    if (const auto copies = element.Numbers("data-copies", 2); !copies.empty())
        Copies = int(copies[0]), Delay = copies[1];
    if (const auto chance = element.Numbers("data-chance", 4); !chance.empty())
        std::ranges::copy(chance, Chance.begin());
    if (Loop < 0 || Copies < 1 || Copies > MostCopies)
        element.Report("data-loop must not be negative, and data-copies lie between 1 and 500");
    if (Loop > 0)
        for (CTrack* track : {&Shift, &Turn, &Stretch, &Strength})
            track->Repeat(Loop);
}

bool CMotion::IsIn(const CElement& element)
{
    return std::ranges::any_of(std::array{Shifted, Turned, Stretched, Shown},
                               [&](const char* attribute) { return element.Has(attribute); });
}

std::vector<SPose> CMotion::GetPoses(double time) const
{
    std::vector<SPose> poses;
    for (int copy = 0; copy < Copies; ++copy)
        poses.push_back(GetPose(time - copy * Delay, copy));
    return poses;
}

SPose CMotion::GetPose(double time, int copy) const
{
    // Rounding down also suits copies whose delayed time is negative: -0.5 in a loop of 2 is round
    // -1 at time 1.5.
    const double round = Loop > 0 ? std::floor(time / Loop) : 0;
    time -= round * Loop;
    const auto chance = [&](std::uint32_t of) {
        // Gives each of the four draws its own lot: for part 0, copy 1, round 2 and draw 3 it is
        // (1000 + 2) * 4 + 3 = 4011. Within a round the result stays the same.
        return Chance[of] * Draw(((Lot * MostCopies + copy) * 1000 + int(round)) * 4 + of);
    };

    const double size = 1 + chance(3), x = Stretch.Get(time, 0, 1), y = Stretch.Get(time, 1, 1);
    // Read from right to left: the pivot goes to the origin, then come stretch, turn, and the way
    // back with the shift added. Chance acts last and turns and scales about the origin, not the
    // pivot.
    const Transform motion = Moved({chance(0), chance(1)}) * Rotated(chance(2)) * Transform{size, 0, 0, size, 0, 0} *
                             Moved(Point{Shift.Get(time, 0, 0), Shift.Get(time, 1, 0)} + Pivot) *
                             Rotated(Turn.Get(time, 0, 0)) * Transform{x, 0, 0, y, 0, 0} * Moved(Pivot * -1);
    const double strength = std::clamp(Strength.Get(time, 0, 1), 0.0, 1.0);
    // What has shrunk to nothing cannot be drawn.
    return {ToDrawing * motion * Inverse(ToDrawing), size * x * y == 0 ? 0 : strength};
}

double CMotion::GetLargest() const
{
    // Chance can add at most its whole share: a stretch of 2 with a chance of 0.25 gives 2.5.
    return Stretch.GetLargest(1) * (1 + Chance[3]);
}
