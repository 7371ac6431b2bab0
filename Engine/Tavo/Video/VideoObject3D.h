#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/Mesh.h"

#include <memory>
#include <string>

namespace kvtgame {

class CGameSoundSystem;
class CFilmTrack;

// A film in a scene or over the whole screen, drawn centred on its place. Before the first Play it shows nothing;
// when it has ended or was stopped, its last picture stays on show, so that the owner can fade it out.
class CVideoObject3D : public CBaseGeometryObject
{
public:
    CVideoObject3D();
    ~CVideoObject3D() override;

    // In units; -1, -1: the film's size. The brightness of the second film is the first one's alpha.
    bool CreateClip(int width, int height, const std::wstring& name, const std::wstring& file,
                    const std::wstring& alphaFile = L"");
    using CBaseGeometryObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void SetSound(const std::wstring& name) { Sound = name; } // starts, pauses and stops with the film; may be empty

    void Play(); // from the start
    void PlayLoop();
    void Stop(int mode = 0) override;
    void Pause() override;
    void UnPause() override;
    bool IsStopped() const { return !Playing; } // before Play, after the end, after Stop, after a damaged frame
    float GetTimeToDisplay() const { return float(Time); } // seconds shown; subtitles follow it

    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    AABBox3 GetAABBoxPr() const override;

private:
    void Begin(bool loop);
    void End();
    void AdvanceClock(float dt);
    void Show(); // the picture that is due
    CGameSoundSystem* GetSounds() const;

    std::unique_ptr<CFilmTrack> Film, Alpha;
    kvtcore::CMesh Mesh;
    kvtcore::CTexture Picture; // on show
    std::wstring Sound;
    double Time = 0; // the film's clock
    bool Playing = false;
    bool Loop = false;
    bool Paused = false;
};

}
