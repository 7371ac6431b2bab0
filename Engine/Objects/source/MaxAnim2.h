#pragma once

#include "Objects/source/KeyframePlayer.h"
#include "Tavo/Objects/Borrowed.h"

#include <vector>

// Type "MAX_ANIM2", the second player of keyframe animations. It changes only what its animation has a track for, and
// takes any number of scene objects along, which stay the scene's to draw. Scripts, puzzles and the main menu start it.
class CMaxAnim2 : public CKeyframePlayer
{
public:
    enum : int
    {
        ModeBackLoop = 6
    };
    enum : int // what an attached object takes over
    {
        TakesPosition = 1,
        TakesDirection = 2,
        TakesUp = 4,
        TakesScale = 8,
        TakesAlpha = 16,
        TakesAll = -1
    };

    // The object follows from the next merge on. Not `pending`: if it follows already, it stops until then.
    void AttachObject(kvtgame::CBaseGeometryObject* object, int mask, bool pending);
    // Starts in this mode; before that, `clear` lets go of all that follow, and `merge` takes up the attached ones.
    void MergeAttachedObjects(int mode, bool clear, bool merge);
    void PlayBackLoop() { Start(KeyframeClock::LoopBack); }
    void Stop(int mode) override; // 0: at the first frame, 2: at the last, else where it is
    bool IsPlaying() const { return Clock.State != KeyframeClock::Idle && Clock.State != KeyframeClock::Held; }

    // For scripts.
    void PlayMode(int mode) override { MergeAttachedObjects(mode, true, true); }
    void StopMode(int) override { Stop(0); }
    void SetTargetModel(kvtgame::CBaseGeometryObject* target) override { AttachObject(target, TakesAll, true); }
    void SetRenderModel(bool render) override { SetRenderEnabled(render); }

    const kvtmath::Vec3& GetAnimDirection() const { return Direction; }
    const kvtmath::Vec3& GetAnimUp() const { return Up; }
    float GetTime() const { return Clock.Time; }
    void SetTime(float time);
    void SetSpeed(float speed) override; // a negative one is 0
    void SetRenderEnabled(bool enabled) { RenderEnabled = enabled; }
    bool GetAlwaysVisible() const { return AlwaysVisible; }
    void SetAlwaysVisible(bool always) { AlwaysVisible = always; }
    float GetOverlayAlpha() const { return OverlayAlpha; }
    void SetOverlayAlpha(float alpha) { OverlayAlpha = alpha; }

    bool Init(const std::wstring& modelFile, const std::wstring& model, const std::wstring& file,
              const std::wstring& node, unsigned flags); // without XML
    bool LoadAnimation(const std::wstring& file, const std::wstring& node) override;
    void SetModelCopy(const kvtgame::CStaticObject3D* model);

    using CKeyframePlayer::Load;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int Render() override;
    void RenderAsOverlay(float factor); // times the alpha of the frame; above 1 counts as 1
    void RenderTruncateTexture();
    void SetAlpha(float alpha) override;
    void LoadTransformForMesh() override;
    kvtgame::AABBox3 GetAABBoxPr() const override;
    bool InRect(const kvtgame::Rect2& rect) const override; // model and followers, all of them

private:
    struct SAttached
    {
        kvtgame::Borrowed<kvtgame::CBaseGeometryObject> Object;
        int Mask = TakesAll;
    };

    std::vector<const kvtgame::CBaseGeometryObject*> GetTargets() const override;
    std::vector<kvtgame::CBaseGeometryObject*> GetMoved() const; // the model and all that follow
    void FreeAnimation();
    bool LoadAnimationFromBinFile(const std::wstring& file);
    void PrepareModel();
    void ApplyFrame() override;
    void Move(kvtgame::CBaseGeometryObject* object, int mask) const;
    bool IsDrawn() const { return Model && RenderEnabled && IsShown(); }

    std::vector<SAttached> Pending, Active;
    std::vector<std::pair<size_t, size_t>> Corners;                // a vertex of the model, and the track that moves it
    kvtmath::Vec3 Direction{0, 0, 1}, Up{0, 1, 0}, Scale{1, 1, 1}; // of the last frame shown
    bool RenderEnabled = true;
};
