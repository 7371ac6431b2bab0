#pragma once

#include "Objects/source/ModelSet.h"
#include "Objects/source/Playable.h"

namespace kvtgame {
class CTriangleObject3D;
}

// Type "FRAME_ANIM": a flip-book of models, such as wings or a flame. A phase from 0 to 1 chooses the frame on show.
// Scripts start and stop it; puzzles, the map's marks and the jellyfish place, update and draw one themselves.
class CSimpleFrameAnim : public CModelSet, public CPlayable
{
public:
    enum class EMode
    {
        Stopped,
        Forward,
        Back,
        Loop,
        UpDown,
        LoopBack
    };
    EMode GetPlayMode() const { return Mode; }
    void Play();     // from the first frame, unless it plays so already; the last one stays
    void PlayBack(); // likewise from the last

    // These go on from the frame on show.
    void Resume() { Mode = EMode::Forward; }
    void PlayLoop() { Mode = EMode::Loop; }
    void PlayLoopBack() { Mode = EMode::LoopBack; }
    void PlayLoopUpDown() { Mode = EMode::UpDown; }

    void StopAtStart();
    void StopAtEnd();
    void Stop(int mode) override;     // to the first frame, and on as its properties started it
    void PlayMode(int mode) override; // 0 once, 1 back, 2 and 5 loop, 3 up and down, 4 resume, 6 loop back
    void StopMode(int mode) override; // 1 at the end, 2 at the start, else where it is

    void SetFactorSpeed(float speed) { Speed = speed; }
    float GetOverlayAlpha() const { return OverlayAlpha; }
    void SetOverlayAlpha(float alpha); // above 0 the frames are added as light; ignored outside 0 to 1
    void SetScaleFactor(float factor) { SetScale({factor, 1, factor}); }
    bool HitTest(const kvtmath::Vec3& point) const; // the hit mesh of the frame on show

    using CModelSet::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void LoadAnimationFile(const std::wstring& path, unsigned flags);                      // frames with hit meshes
    bool LoadFromFile(const std::wstring& path, const std::wstring& name, unsigned flags); // out of an objects file
    void LoadFrames(const TiXmlElement* list, unsigned flags);                             // appends
    void AddFrameCopy(const kvtgame::CStaticObject3D* model);
    void AddHitFrameCopy(const kvtgame::CTriangleObject3D* mesh);
    void ClearFrames();
    void ClearHitFrames();

    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void SetScale(const kvtmath::Vec3& scale) override; // mirrored frames stay mirrored
    kvtmath::Vec3 GetScale() const override;
    void SetRender2D(bool on) override { SetModelsRender2D(on && !Smooth); }

private:
    void LoadHitFrames(const TiXmlElement* list, unsigned flags);
    void ReadStartMode(const TiXmlElement* properties);
    void StepPhase(float step);
    size_t GetFrame() const;

    std::vector<bool> Mirrored; // for each of Models
    std::vector<kvtgame::CTriangleObject3D*> HitFrames;
    EMode Mode = EMode::Stopped, StartMode = EMode::Stopped;
    float Phase = 0;
    float Speed = 0.66f; // passes a second
    bool Rising = true;  // of UpDown
    float OverlayAlpha = 0;
    bool Smooth = false; // moved by somebody: never on whole pixels
};
