#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Render/Texture.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace kvtcore {

struct SModel;

struct SVertex
{
    kvtmath::Vec3 Place;
    uint32_t Color = 0xFFFFFFFF; // 0xAARRGGBB
    float U = 0, V = 0;
};

// One picture on one net of triangles. A value: copies are cheap, since they share what was loaded, and independent.
// CRenderSystem fills it from a model container and draws it.
class CMesh
{
public:
    bool IsEmpty() const { return !Model; }
    const std::wstring& GetNameModel() const;
    const kvtmath::Mat4& GetTransform() const; // the placement stored with the model
    const kvtmath::AABBox3& GetBox() const;    // in its own frame, as loaded

    void SetAlphaAll(float alpha) { Alpha = alpha; }
    float GetAlpha() const { return Alpha; }
    void SetColor(float r, float g, float b);             // multiplies the picture
    void SetRenderSettings(int32_t id) { Settings = id; } // negative: the model's own
    int32_t GetRenderSettings() const { return Settings < 0 ? ModelSettings : Settings; }
    void SetTexture(const CTexture& texture) { Texture = texture; } // the net keeps its size
    const CTexture& GetTexture() const { return Texture; }
    void SetAllTextureClamp(bool clamp) { Clamp = clamp; } // false: the picture repeats

    std::span<const SVertex> GetVertices() const;   // each corner of the net once
    std::span<const uint16_t> GetTriangles() const; // three vertex numbers for each
    std::span<SVertex> EditVertices();              // its own copy from the first call on
    // For each vertex its number in the modelling program; may be empty.
    std::span<const int32_t> GetSourceVertices() const;
    // The program's own net in place of the loaded one, for rectangles and frames of widgets; the rest stays.
    void SetNet(std::vector<SVertex> vertices, std::vector<uint16_t> triangles);

    void Load(unsigned flags);   // KVT_LM_TEXTURES: its picture now, not at the first draw
    void UnLoad(unsigned flags); // KVT_LM_TEXTURES: drops the picture; the next draw brings it back
    void Release();

private:
    friend class CRenderSystem;
    const SModel& GetModel() const;

    std::shared_ptr<const SModel> Model;
    std::vector<SVertex> Edited; // empty: those of the model
    CTexture Texture;
    float Alpha = 1;
    std::array<float, 3> Color = {1, 1, 1};
    int32_t ModelSettings = -1;
    int32_t Settings = -1;
    bool Clamp = true;
};

}
