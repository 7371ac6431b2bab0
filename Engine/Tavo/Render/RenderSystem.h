#pragma once

#include "Tavo/Core/Service.h"
#include "Tavo/Math/Math.h"
#include "Tavo/Render/DrawQueue.h"
#include "Tavo/Render/Texture.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace kvtgame {
class CCamera;
}

namespace kvtcore {

class CContainers;
class CHitMesh;
class CMesh;
class CMeshPoint;
class CPictures;
class CRenderSettings;
class CWindow;
struct SVertex;

enum class EDraw
{
    Plain,
    Overlay,
    Color,
    Shadow,
    Mask,
    Triangles,
    Text
};

// One draw as tests see it.
struct SDraw
{
    EDraw Kind;
    std::wstring Model; // of a text: the text
    std::wstring Texture, Settings;
    kvtmath::Mat4 World;
    float Alpha;
    int Count;                           // triangles
    std::vector<SQueuedVertex> Vertices; // as drawn: placed by World, tinted, their pictures shifted
};

// Draws the game's picture, and reads the containers that hold its models, hit meshes and point sets. Drawing is
// immediate and in call order: a model may be moved, drawn, moved and drawn again within a frame. Models load their
// geometry at once and their pictures at the first draw; without a window everything loads and nothing is drawn.
class CRenderSystem : public kvt::CService<CRenderSystem>
{
public:
    CRenderSystem();
    ~CRenderSystem();

    int32_t Init(CWindow* window);                  // null: everything loads, nothing is drawn
    int32_t LoadSettings(const std::wstring& file); // "Data/XML/BaseSettings_WinPC.xml"

    // The view: the part of the scene that the window shows, in units, 1024 by 768 to 1366 by 900.
    void UpdateView(); // after each change of the window's size
    float GetViewWidth() const { return ViewWidth; }
    float GetViewHeight() const { return ViewHeight; }
    float GetPixelScale() const { return PixelScale; } // window pixels for one unit
    // Large pictures are held in about the size in which it shows them: a computer with such a screen has little
    // memory, and often no graphics card.
    bool IsWindowSmall() const { return PixelScale < 1.05f; }
    // The placement, moved by less than a pixel so that this point of its own frame stands on a corner of a window
    // pixel: what is at rest looks sharp. Placements that turn or scale stay as they are.
    kvtmath::Mat4 AlignToPixels(const kvtmath::Mat4& world, const kvtmath::Vec3& corner) const;

    // A frame.
    void BeginFrame();                        // black, default camera, nothing set
    void EndFrame();                          // shows the picture
    std::vector<uint32_t> ReadScreen() const; // the drawn picture, 0xAARRGGBB, rows from the top
    void Record(std::vector<SDraw>* list);    // tests: notes every draw; null ends it

    // What the next draws use.
    void SetCamera(const kvtgame::CCamera& camera);
    void SetWorldMatrix(const kvtmath::Mat4& m);
    int32_t FindRenderSettings(const std::wstring& name) const; // negative: unknown
    void SetRenderSettings(int32_t id);                         // negative: the default
    void SetTexture(int stage, const CTexture& texture);        // stage 0 or 1
    void SetTextureMatrix(int stage, const kvtmath::Mat4& m);   // u' = u m0 + v m4 + m8, v' = u m1 + v m5 + m9
    void ClearTextureMatrix(int stage);
    // (true, false): what follows stays behind what was drawn nearer. (true, true): the same on an empty depth buffer.
    // (false, false): the normal state, everything in call order.
    void SetDepthMode(bool test, bool clear);
    bool IsDepthTest() const { return DepthTest; }
    // What grows or shrinks is small for a moment only: no mip maps are made for it, since that takes most of a frame.
    void SetChangingSize(bool on) { ChangingSize = on; }

    // Draws. A mesh brings its own colour and picture.
    void DrawMesh(const CMesh& mesh);                                      // its own setting too
    void DrawMeshWith(const CMesh& mesh);                                  // the setting stays as set
    void DrawOverlay(const CMesh& mesh, float k);                          // added as light; k alone is its strength
    void DrawColor(const CMesh& mesh, float r, float g, float b, float a); // times a colour, a times its own alpha
    void DrawShadow(const CMesh& mesh, float k, const kvtmath::Vec3& color = {}); // silhouette in one colour, k opaque
    void DrawMask(const CMesh& mesh);               // no colour: hides what is drawn behind it while depth is tested
    void DrawTriangles(std::span<const SVertex> v); // three for each triangle; setting and textures as set
    void DrawText(const std::wstring& text, const CTexture& picture, std::span<const SVertex> v);

    // Containers: parsed at the first question about them, and kept. An empty name takes the first thing of its kind.
    int32_t LoadMesh(const std::wstring& file, CMesh& mesh, const std::wstring& name, unsigned flags);
    int32_t LoadMeshPoint(const std::wstring& file, CMeshPoint& points, const std::wstring& name);
    int32_t LoadHitMesh(const std::wstring& file, CHitMesh& mesh, const std::wstring& name);
    // Place and box of a model or a hit mesh.
    int32_t LoadModelTransform(kvtmath::Mat4& m, const std::wstring& file, const std::wstring& name);
    int32_t LoadModelBox(kvtmath::AABBox3& box, const std::wstring& file, const std::wstring& name);
    int GetModelCount(const std::wstring& file); // 0: no such file
    bool HasModel(const std::wstring& file, const std::wstring& name);
    int32_t LoadTextureFile(const std::wstring& file, CTexture& texture, unsigned flags); // negative: no such file

    // For pictures on their way to the graphics card.
    CDrawQueue* GetQueue() const { return Queue.get(); } // null without a window
    CPictures& GetPictures() { return *Pictures; }

private:
    struct SLook;
    using Color = std::array<float, 3>; // red, green, blue

    void Draw(EDraw kind, const CMesh& mesh, int32_t setting, const Color& color, float alpha);
    void Draw(const SLook& look, std::span<const SVertex> vertices, std::span<const uint16_t> triangles);
    void PlaceVertices(const SLook& look, std::span<const SVertex> vertices, SQueuedVertex* placed) const;
    bool MakeState(const SLook& look, SDrawState& state) const;
    bool UsePicture(SDrawState& state, int stage, const CTexture& texture, bool waits) const;
    bool IsMuchSmaller(const CTexture& texture, const SVertex& a, const SVertex& b) const;
    void FollowLanguage();

    CWindow* Window = nullptr;
    float ViewWidth = 1024, ViewHeight = 768, PixelScale = 1;
    std::wstring Language; // of the pictures on show
    std::unique_ptr<CRenderSettings> Settings;
    std::unique_ptr<CContainers> Containers;
    std::unique_ptr<CPictures> Pictures;
    std::unique_ptr<CDrawQueue> Queue;
    std::vector<SDraw>* Records = nullptr;

    // What the next draws use.
    kvtmath::Mat4 World;
    std::optional<kvtmath::Mat4> TextureMatrix[2];
    CTexture Textures[2];
    int32_t Setting = -1;
    bool DepthTest = false;
    bool ChangingSize = false;
};

}

inline kvtcore::CRenderSystem* CGlobalRenderSystemGetInstance2()
{
    return kvtcore::CRenderSystem::Get();
}
