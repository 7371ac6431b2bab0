#pragma once

#include <numbers>

// Angles are radians, unless a name says degrees.
namespace kvtmath {

inline constexpr float HalfTurn = std::numbers::pi_v<float>, FullTurn = 2 * HalfTurn, QuarterTurn = HalfTurn / 2;
inline constexpr float Degree = HalfTurn / 180;

}
