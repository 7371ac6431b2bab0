#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Render/Mesh.h"

// FIRE: a picture of flames that is worked out while it burns. Heat is sown near the lower edge of a grid, climbs and
// cools by chance, and a palette gives each heat its colour. A model of the scene says where the picture stands.
class CFire : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    void SetAlpha(float alpha) override; // only 0 to 1
    kvtgame::AABBox3 GetAABBoxPr() const override { return Area.Box; }

    void SetKoefUgasanie(int cooling); // only 1 to 49
    kvtmath::Vec3 GetFireBase() const { return GetPosition3D() + Area.GetFoot(); }

private:
    struct SProperties
    {
        float DeltaTime = 0.1f;       // seconds for one step
        int TSizeX = 16, TSizeY = 16; // cells
        float KoefRand = 0.1f;        // chance that a seed catches in a step
        int KoefUgasanie = 1;         // heat that a cell loses when it spreads
    };

    void ReadProperties(const TiXmlElement* properties);
    void InitFire(const std::wstring& paletteFile);
    void Sow();
    void Spread();
    void Paint();

    SProperties Own;
    EffectArea Area;
    int32_t Setting = -1;
    std::vector<uint32_t> Palette;
    std::vector<int> Heat; // places in the palette, row by row from the lower edge
    std::vector<uint32_t> Colors;
    kvtcore::CTexture Picture;
    std::vector<kvtcore::SVertex> Quad;
    float Clock = 0; // seconds since the last step
};
