/*
 * Moves a phase on at a steady rate and gives its sine times an amplitude.
 */
#include "Objects/source/Wave.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

using kvtmath::FullTurn;

Wave::Wave(float amplitude, float frequency)
    : Amplitude(amplitude), Frequency(frequency), Phase(kvt::RandomUnit() * FullTurn)
{}

void Wave::Read(const TiXmlElement* element)
{
    kvt::Read(element, "Amplituda", Amplitude);
    kvt::Read(element, "Chastota", Frequency);
    kvt::Read(element, "dAlpha", Phase);
}

void Wave::Step(float dt)
{
    // Wrapping leaves the sine unchanged and keeps Phase small, so short steps are not lost to
    // float rounding.
    Phase = std::fmod(Phase + Frequency * dt, FullTurn);
}

float Wave::Value() const
{
    return std::sin(Phase) * Amplitude;
}
