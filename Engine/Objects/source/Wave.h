#pragma once

class TiXmlElement;

// The sine wave of things that swing or float. Each begins at a point of its own, so neighbours do not move in step.
class Wave
{
public:
    Wave(float amplitude, float frequency);

    void Read(const TiXmlElement* element); // Amplituda, Chastota, and dAlpha for a fixed beginning
    void Step(float dt);
    float Value() const;

private:
    float Amplitude;
    float Frequency; // radians a second
    float Phase;
};
