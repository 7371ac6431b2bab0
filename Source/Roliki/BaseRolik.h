#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Objects/BaseObject.h"

#include <memory>
#include <string>
#include <vector>

namespace kvtgame {
class CVideoObject3D;
}

// A cut-scene: a film over the whole view with voices and subtitles, which the player may skip. CLogic makes one for
// each entry of the list. Story, episode and extras play it in the same way: Open, Start, then Update and Render
// until IsEnd, then Close.
class CBaseRolik : public kvtgame::CBaseObject
{
public:
    CBaseRolik(Str name, Str file);
    ~CBaseRolik() override;

    bool Open();  // false: no such cut-scene; logged
    void Close(); // stops and drops the film

    bool IsLoad() const { return Loaded; } // its file is read: Load is enough
    bool LoadFile(unsigned flags);         // false: no such cut-scene
    int Load(unsigned flags) override;     // the film
    using kvtgame::CBaseObject::Load;
    int UnLoad(unsigned flags) override; // drops the film
    void Release() override;

    void Start();
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    bool IsEnd(); // and notes it as watched
    void Skip();  // stops the film; its sounds fade
    void StopVideo();
    void Pause() override;
    void UnPause() override;
    void SetAlpha(float alpha) override;

    int ReInitLayout() override;
    void ReLoadTexts() override;
    int GetLastRolik() const { return LastRolik; }
    int GetRateRolik() const { return RateRolik; }

    // For the episode and the extras.
    int PlayMusic = 0;          // 1: music and ambience of the scene go on
    float VolumeAmbienBack = 0; // how loud the episode's background sounds stay meanwhile
    int HideOnLevel = 0;

private:
    struct SRolikText
    {
        kvtgame::SInitInfoKeyText KeyText;
        std::wstring Text;
        float Time1 = 0, Time2 = 0;
    };
    enum class EState
    {
        Idle,
        Started, // the first Update begins film and voices
        Playing
    };

    void LoadProperties(const TiXmlElement* root);
    void LoadTexts(const TiXmlElement* root);
    void Begin();
    void ShowText();
    void HandOverText() const;
    void OnStopped();

    std::wstring File;
    bool Loaded = false;
    std::unique_ptr<kvtgame::CVideoObject3D> Video; // null: it could not be read
    std::wstring VideoName, VideoFile;
    float ClipHeight = 0;          // view height when the film was made
    float Width = -1, Height = -1; // its shape; -1: as large as it was drawn
    std::wstring Sound, Music, Voiceover;
    std::wstring SkipGroup, SkipName;
    std::vector<SRolikText> Texts;
    int CurrentText = -1;
    float Time = 0;
    EState State = EState::Idle;
    int Loop = 0, LastRolik = 0, RateRolik = 0, BlackEnd = 1;
    bool Skipped = false, Reported = false;
};
