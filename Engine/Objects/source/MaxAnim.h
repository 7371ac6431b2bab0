#pragma once

#include "Objects/source/KeyframePlayer.h"
#include "Tavo/Objects/Borrowed.h"

#include <vector>

// Plays a keyframe animation on a model: type "MAX_ANIM" of scenes, and the moving parts of panel, menu and map. It
// moves, turns, scales, fades and bends its own model, or another object of the scene that an action gives it.
// Started by actions or by its owner, updated and drawn once a frame.
class CMaxAnim : public CKeyframePlayer
{
public:
    void Stop(int mode = 0) override;
    // What the animation moves; drawn by this object.
    void SetTargetModel(kvtgame::CBaseGeometryObject* target) override;
    void SetRenderModel(bool render) override { DrawTarget = render; }
    void SetSpeed(float speed) override; // a negative one is ignored

    using CKeyframePlayer::Load;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int Render() override;
    void RenderAsOverlay(float factor); // above 1: with the alpha of the frame
    void RenderTruncateTexture();

    void SetAlpha(float alpha) override;
    void SetRender2D(bool on) override;
    void UpdateTempMatrix() override;
    void LoadTransformForMesh() override;
    kvtgame::AABBox3 GetAABBoxPr() const override;
    bool InRect(const kvtgame::Rect2& rect) const override;

private:
    struct MovedCorner // of the model's net: a place for every frame
    {
        size_t Vertex = 0;
        std::vector<kvtmath::Vec3> Places;
    };

    std::vector<const kvtgame::CBaseGeometryObject*> GetTargets() const override { return {Target.Get()}; }
    bool LoadModel(const std::wstring& file, const std::wstring& name, unsigned flags) override;
    bool LoadAnimation(const std::wstring& file, const std::wstring& node) override;
    bool LoadAnimFile(const std::wstring& file);
    void BindCorners();
    void ApplyFrame() override;

    kvtgame::Borrowed<kvtgame::CBaseGeometryObject> Target;
    std::vector<MovedCorner> Corners;
    bool MovesTexture = false;
    bool DrawTarget = true;
};
