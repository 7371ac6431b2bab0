#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"

#include <memory>
#include <string>
#include <vector>

namespace kvtgame {

class CMediaReader;

// A film in a scene or over the whole screen, drawn centred on its place. Before the first Play it shows nothing;
// when it has ended or was stopped, its last picture stays on show, so that the owner can fade it out.
class CVideoObject3D : public CBaseGeometryObject
{
public:
    CVideoObject3D();
    ~CVideoObject3D() override;

    bool CreateClip(int width, int height, const std::wstring& name, const std::wstring& file,
                    const std::wstring& alphaFile = L""); // units; -1, -1: the film's size
    using CBaseGeometryObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void SetSound(const std::wstring& name); // starts, pauses and stops with the film; may be empty

    void Play(); // from the start
    void PlayLoop();
    void Stop(int mode = 0) override;
    void Pause() override;
    void UnPause() override;
    bool IsPaused() const { return Paused; }
    bool IsStopped() const { return !Playing; } // before Play, after the end, after Stop, after a damaged frame
    float GetTimeToDisplay() const { return float(Time); } // seconds shown; subtitles follow it

    int Update(float dt, CMouseCursor* cursor) override;
    int Render() override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    AABBox3 GetAABBoxPr() const override;

private:
    struct SPicture;

    void Begin(bool loop);
    void AdvanceClock(float dt);
    bool Decode(); // the next picture, of film and alpha
    void Show();

    std::unique_ptr<CMediaReader> Film, Alpha;
    std::unique_ptr<SPicture> Picture; // on show
    std::wstring Sound;
    float Width = 0, Height = 0; // units
    double Time = 0;             // the film's clock
    bool Waiting = false;        // a picture is decoded whose time has not come
    bool Playing = false;
    bool Loop = false;
    bool Paused = false;
};

}
