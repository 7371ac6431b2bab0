#pragma once

#include "Objects/source/Keyframes.h"
#include "Objects/source/Playable.h"
#include "Tavo/Objects/BaseGeometryObject.h"

#include <memory>

namespace kvtgame {
class CStaticObject3D;
}

// What the two players of keyframe animations share: their properties, their own model, and the ways to start them.
// They differ in their binary files, in what they do with a frame, and in how they move other objects.
class CKeyframePlayer : public kvtgame::CBaseGeometryObject, public CPlayable
{
public:
    CKeyframePlayer();
    ~CKeyframePlayer() override;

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
    void Play() { Start(KeyframeClock::Once); } // from the first frame, then idle: gone unless AlwaysVisible
    void PlayAndHold() { Start(KeyframeClock::OnceAndHold); }
    void PlayBack() { Start(KeyframeClock::Back); }
    void PlayLoop() { Start(KeyframeClock::Loop); }
    void SetToEnd(); // shows the last frame at once
    void PlayMode(int mode) override;

    int GetState() const { return Clock.State; }                       // those of KeyframeClock
    kvtgame::CStaticObject3D* GetModel() const { return Model.get(); } // its own; may be null
    const kvtmath::Vec3& GetAnimPosition() const { return Position; }  // of the last frame shown
    float GetSpeed() const { return Clock.Speed; }
    virtual void SetSpeed(float speed) = 0;

    using CBaseGeometryObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    void UpdateTempMatrix() override;
    void LoadTransformForMesh() override;

protected:
    virtual bool LoadModel(const std::wstring& file, const std::wstring& name, unsigned flags);
    virtual bool LoadAnimation(const std::wstring& file, const std::wstring& node) = 0;
    virtual void ApplyFrame() = 0;

    // The tracks of a node, worked out beforehand, lie beside its XAF file: "door.Lid.anim" for "door.xaf".
    static std::wstring GetBakedFile(const std::wstring& file, const std::wstring& node, const std::wstring& extension);
    void Start(int state);
    bool IsShown() const { return AlwaysVisible || Clock.State != KeyframeClock::Idle; }
    bool IsOverlay() const { return OverlayAlpha > 0.01f; }

    std::unique_ptr<kvtgame::CStaticObject3D> Model;
    KeyTracks Tracks;
    KeyframeClock Clock;

    // Of the last frame shown.
    kvtmath::Vec3 Position;
    float FrameAlpha = 1;
    float U = 0, V = 0;

    bool AlwaysVisible = false, Rotate = true, OverlayWithNormal = false;
    float OverlayAlpha = 0;
};
