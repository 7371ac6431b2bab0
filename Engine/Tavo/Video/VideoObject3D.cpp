#include "Tavo/Video/VideoObject3D.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"
#include "Tavo/Video/FilmTrack.h"

#include <algorithm>
#include <tinyxml.h>

namespace kvtgame {

namespace {

constexpr float SoundEnd = 0.3f; // seconds in which the sound fades when it is longer than the film

}

CVideoObject3D::CVideoObject3D() = default;

CVideoObject3D::~CVideoObject3D()
{
    Release();
}

bool CVideoObject3D::CreateClip(int width, int height, const std::wstring& name, const std::wstring& file,
                                const std::wstring& alphaFile)
{
    Release();
    SetName(name);
    auto film = std::make_unique<CFilmTrack>();
    auto alpha = alphaFile.empty() ? nullptr : std::make_unique<CFilmTrack>();
    if (!film->Open(file) || (alpha && !alpha->Open(alphaFile)))
    {
        return false;
    }
    if (alpha && (alpha->GetWidth() != film->GetWidth() || alpha->GetHeight() != film->GetHeight()))
    {
        kvtcore::LogError(kvtcore::ELog::Video, L"%s has another size than %s", alphaFile, file);
        return false;
    }
    const float x = (width > 0 ? width : film->GetWidth()) / 2.0f;
    const float z = (height > 0 ? height : film->GetHeight()) / 2.0f;
    Mesh.SetNet({{{-x, 0, z}, 0xFFFFFFFF, 0, 0},
                 {{x, 0, z}, 0xFFFFFFFF, 1, 0},
                 {{x, 0, -z}, 0xFFFFFFFF, 1, 1},
                 {{-x, 0, -z}, 0xFFFFFFFF, 0, 1}},
                {0, 1, 2, 0, 2, 3});
    Film = std::move(film);
    Alpha = std::move(alpha);
    SaveHome();
    return true;
}

int32_t CVideoObject3D::Load(const TiXmlElement* properties, const std::wstring&, unsigned)
{
    const TiXmlElement* video = kvt::FirstChildElementUpper(properties, "Video");
    const TiXmlElement* size = kvt::FirstChildElementUpper(properties, "Size");
    const TiXmlElement* pivot = kvt::FirstChildElementUpper(properties, "OpornPoint");
    std::wstring name, file, alphaFile;
    kvt::Read(video, "Name", name);
    kvt::Read(video, "File", file);
    kvt::Read(video, "FileAlpha", alphaFile);
    int width = -1, height = -1;
    kvt::Read(size, "SizeX", width);
    kvt::Read(size, "SizeZ", height);
    if (!CreateClip(width, height, name, file, alphaFile))
    {
        return KVT_FAIL;
    }
    Vec3 place;
    kvt::Read(pivot, "ValueX", place.x);
    kvt::Read(pivot, "ValueZ", place.z);
    SetPosition3D(place);
    bool active = true;
    kvt::Read(kvt::FirstChildElementUpper(properties, "Active"), "Value", active);
    if (active)
    {
        PlayLoop();
    }
    SaveHome();
    return 0;
}

void CVideoObject3D::Release()
{
    Stop();
    Film.reset();
    Alpha.reset();
    Mesh.Release();
    Picture.Release();
    Time = 0;
}

void CVideoObject3D::Play()
{
    Begin(false);
}

void CVideoObject3D::PlayLoop()
{
    Begin(true);
}

void CVideoObject3D::Begin(bool loop)
{
    Stop();
    if (!Film || !Film->Rewind() || (Alpha && !Alpha->Rewind()))
    {
        return;
    }
    Playing = true;
    Loop = loop;
    Time = 0;
    Show(); // at once, so that nothing else is seen in this frame
    if (CGameSoundSystem* sounds = GetSounds())
    {
        sounds->Play(Sound);
    }
}

void CVideoObject3D::Stop(int)
{
    if (CGameSoundSystem* sounds = GetSounds(); sounds && Playing)
    {
        sounds->Stop(Sound);
    }
    Playing = false;
    Paused = false;
}

void CVideoObject3D::End()
{
    if (Loop)
    {
        Begin(true);
        return;
    }
    if (CGameSoundSystem* sounds = GetSounds())
    {
        sounds->Stop(Sound, SoundEnd);
    }
    Playing = false;
}

void CVideoObject3D::Pause()
{
    if (!Playing || Paused)
    {
        return;
    }
    Paused = true;
    if (CGameSoundSystem* sounds = GetSounds())
    {
        sounds->Pause(Sound);
    }
}

void CVideoObject3D::UnPause()
{
    if (!Paused)
    {
        return;
    }
    Paused = false;
    if (CGameSoundSystem* sounds = GetSounds())
    {
        sounds->UnPause(Sound);
    }
}

// Picture and voice stay together: the clock is the sound's, while there is one.
void CVideoObject3D::AdvanceClock(float dt)
{
    const CGameSoundSystem* sounds = GetSounds();
    const float heard = sounds ? sounds->GetTime(Sound) : -1;
    Time = heard < 0 ? Time + dt : std::max(Time, double(heard));
}

// Null when the film has no sound.
CGameSoundSystem* CVideoObject3D::GetSounds() const
{
    return Sound.empty() ? nullptr : CGlobalGameSoundSystemGetInstance();
}

int CVideoObject3D::Update(float dt, CMouseCursor*)
{
    if (!Playing || Paused)
    {
        return 0;
    }
    AdvanceClock(dt);
    Show();
    if (Film->IsOver(Time))
    {
        End();
    }
    return 0;
}

void CVideoObject3D::Show()
{
    const bool newFilm = Film->Advance(Time);
    const bool newAlpha = Alpha && Alpha->Advance(Time);
    if (!newFilm && !newAlpha)
    {
        return;
    }
    if (!Alpha)
    {
        Picture.SetPixels(Film->GetPixels(), Film->GetWidth(), Film->GetHeight());
    }
    else
    {
        std::vector<uint32_t> pixels = Film->GetPixels();
        const std::vector<uint32_t>& alpha = Alpha->GetPixels(); // grey: all its colours are equal
        for (size_t i = 0; i < std::min(pixels.size(), alpha.size()); ++i)
        {
            pixels[i] = (pixels[i] & 0x00FFFFFF) | alpha[i] << 24;
        }
        Picture.SetPixels(pixels, Film->GetWidth(), Film->GetHeight());
    }
    Mesh.SetTexture(Picture);
}

int CVideoObject3D::Render()
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (render && !Picture.IsEmpty() && GetAlpha() > 0)
    {
        Mesh.SetAlphaAll(GetAlpha());
        render->SetWorldMatrix(GetTempMatrix3D());
        render->DrawMesh(Mesh);
    }
    return 1;
}

AABBox3 CVideoObject3D::GetAABBoxPr() const
{
    return Mesh.GetBox();
}

}
