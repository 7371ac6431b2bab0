#pragma once

#include "Objects/source/Keyframes.h"
#include "Objects/source/Playable.h"
#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Objects/Borrowed.h"

#include <memory>
#include <vector>

namespace kvtgame {
class CStaticObject3D;
}

// Plays a keyframe animation on a model: type "MAX_ANIM" of scenes, and the moving parts of panel, menu and map. It
// moves, turns, scales, fades and bends its own model, or another object of the scene that an action gives it.
// Started by actions or by its owner, updated and drawn once a frame.
class CMaxAnim : public kvtgame::CBaseGeometryObject, public CPlayable
{
public:
    CMaxAnim();
    ~CMaxAnim() override;

    // Modes of actions.
    enum : int
    {
        ModePlay = 0,
        ModeLoop = 1,
        ModeHold = 2,
        ModeEnd = 3,
        ModeLastPass = 4, // goes on from where it is and holds at its end
        ModeBack = 5
    };
    void Play(); // from the first frame, then idle: not drawn any more unless AlwaysVisible
    void PlayAndHold();
    void PlayBack();
    void PlayLoop();
    void SetToEnd(); // shows the last frame at once
    void PlayMode(int mode) override;
    void Stop(int mode = 0) override;

    void
    SetTargetModel(kvtgame::CBaseGeometryObject* target) override; // what the animation moves; drawn by this object
    void SetRenderModel(bool render) override { DrawTarget = render; }
    const kvtmath::Vec3& GetAnimPosition() const { return Position; }  // of the last frame shown
    int GetState() const { return Clock.State; }                       // those of KeyframeClock
    kvtgame::CStaticObject3D* GetModel() const { return Model.get(); } // its own; may be null
    float GetSpeed() const { return Clock.Speed; }
    void SetSpeed(float speed); // a negative one is ignored

    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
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
    bool LoadAnimation(const std::wstring& file, const std::wstring& node);
    bool LoadAnimFile(const std::wstring& file);
    void BindCorners();
    void ApplyFrame();
    bool IsShown() const { return AlwaysVisible || Clock.State != KeyframeClock::Idle; }

    std::unique_ptr<kvtgame::CStaticObject3D> Model;
    kvtgame::Borrowed<kvtgame::CBaseGeometryObject> Target;
    KeyTracks Tracks;
    std::vector<MovedCorner> Corners;
    KeyframeClock Clock;

    kvtmath::Vec3 Position;
    float FrameAlpha = 1;
    float U = 0, V = 0;
    bool MovesTexture = false;

    bool AlwaysVisible = false, Rotate = true, OverlayWithNormal = false;
    float OverlayAlpha = 0;
    bool DrawTarget = true;
};
