#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Render/Texture.h"

#include <cstdint>
#include <string>
#include <vector>

namespace ParticleEngine {

// Limits of a random value.
struct SRange
{
    float From = 0, To = 0;
    float Pick() const;
};

// What the particles of one emitter look like and how they fly.
struct SEmiterSettings
{
    kvtcore::CTexture Texture;
    int Frames = 1; // side by side in the picture, shown one after the other during a life
    int32_t RenderSettings = -1;
    float Rate = 20;                         // births a second
    float Time = 0;                          // seconds of birth; 0: without end
    SRange Life{1, 1};                       // seconds
    kvtmath::Vec3 Place;                     // middle of the area of birth, seen from the effect
    float Width = 0, Height = 0, Radius = 0; // area of birth: a rectangle, or a disc if there is a radius
    SRange Angle{0, 360};                    // degrees, 0 = up, counter-clockwise
    SRange Speed;                            // units a second
    kvtmath::Vec3 Force;                     // units a second squared; never turned
    SRange Size{16, 16}, SizeEnd{16, 16};
    bool KeepsSize = true; // the size at death is that at birth, not SizeEnd
    SRange Turn;           // radians a second; what turns is born at any angle
    uint32_t Color = 0xFFFFFFFF, ColorEnd = 0x00FFFFFF;
};

struct SEffectFile
{
    bool Start = true; // runs from loading on
    std::vector<SEmiterSettings> Emiters;
};

// The path is without extension: "Data\Particles\Hint". Says in the log what is wrong; false: nothing could be shown.
bool LoadEffectFile(SEffectFile& effect, const std::wstring& path, unsigned flags);

}
