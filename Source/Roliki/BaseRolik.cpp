#include "Roliki/BaseRolik.h"

#include "Helpers/source/Flurry.h"
#include "Helpers/source/TextTools.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"
#include "Tavo/Video/VideoObject3D.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float SkipFade = 1; // seconds in which the sounds of a skipped cut-scene fall silent

template <class F> void ForSound(Str name, F action)
{
    kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    if (sounds && !name.empty())
    {
        action(*sounds);
    }
}

float GetViewHeight()
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    constexpr float designHeight = 768;
    return render ? render->GetViewHeight() : designHeight;
}

}

CBaseRolik::CBaseRolik(Str name, Str file) : File(file)
{
    SetName(name);
}

CBaseRolik::~CBaseRolik() = default;

bool CBaseRolik::Open()
{
    if (IsLoad() ? Load(KVT_LM_TEXTURES) : LoadFile(KVT_LM_TEXTURES))
    {
        return true;
    }
    kvtcore::LogError(L"Load rolik %s", GetName());
    return false;
}

void CBaseRolik::Close()
{
    StopVideo();
    UnLoad(KVT_LM_TEXTURES);
    if (g_pRolikInterfaceMenu)
    {
        g_pRolikInterfaceMenu->SetVisible(false);
    }
}

bool CBaseRolik::LoadFile(unsigned flags)
{
    Release();
    TiXmlDocument document;
    const TiXmlElement* root = kvt::LoadXml(document, File) ? kvt::FirstChildElementUpper(&document, "Rolik") : nullptr;
    if (!root)
    {
        return false;
    }
    LoadProperties(root);
    LoadTexts(root);
    Loaded = true;
    Load(flags);
    return true;
}

void CBaseRolik::LoadProperties(const TiXmlElement* root)
{
    const TiXmlElement* video = kvt::FirstChildElementUpper(root, "Video");
    kvt::Read(video, "Name", VideoName);
    kvt::Read(video, "File", VideoFile);
    kvt::Read(video, "Width", Width);
    kvt::Read(video, "Height", Height);

    SkipGroup = L"Video";
    SkipName = L"skip";
    const std::pair<const char*, std::wstring*> names[] = {{"Sound", &Sound},
                                                           {"Music", &Music},
                                                           {"Voiceover", &Voiceover},
                                                           {"SkipGrop", &SkipGroup},
                                                           {"SkipName", &SkipName}};
    for (const auto& [element, name] : names)
    {
        kvt::Read(kvt::FirstChildElementUpper(root, element), "Name", *name);
    }

    const std::pair<const char*, int*> numbers[] = {
        {"HideOnLevel", &HideOnLevel}, {"BlackEnd", &BlackEnd},   {"Loop", &Loop},
        {"LastRolik", &LastRolik},     {"RateRolik", &RateRolik}, {"PlayMusic", &PlayMusic}};
    for (const auto& [element, number] : numbers)
    {
        kvt::Read(kvt::FirstChildElementUpper(root, element), "Value", *number);
    }
    kvt::Read(kvt::FirstChildElementUpper(root, "VolumeAmbienBack"), "Value", VolumeAmbienBack);
}

void CBaseRolik::LoadTexts(const TiXmlElement* root)
{
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Text"))
    {
        SRolikText& text = Texts.emplace_back();
        kvtgame::LoadKeyText(text.KeyText, element, L"Video", "Key");
        kvt::Read(element, "Time1", text.Time1);
        kvt::Read(element, "Time2", text.Time2);
        if (g_pGamePanel && g_pGamePanel->IsLogTexts())
        {
            kvtcore::LogInfo(
                L"**************************************************************FOR_MAKE_SOUND ROLIC TEXT = %s",
                text.KeyText.NameText);
        }
    }
    ReLoadTexts();
}

int CBaseRolik::Load(unsigned)
{
    if (!Video)
    {
        Video = std::make_unique<kvtgame::CVideoObject3D>();
        ClipHeight = GetViewHeight();
        // A film of no given shape keeps the size in which it was drawn: the view then cuts it as it cuts a scene.
        const bool shaped = Width > 0 && Height > 0;
        const int width = shaped ? int(ClipHeight / Height * Width) : -1;
        if (!Video->CreateClip(width, shaped ? int(ClipHeight) : -1, VideoName, VideoFile))
        {
            Video.reset();
        }
    }
    return 1;
}

int CBaseRolik::UnLoad(unsigned)
{
    Video.reset();
    State = EState::Idle;
    Loaded = false; // the file is read again: what the episode has changed holds for one time only
    return 1;
}

void CBaseRolik::Release()
{
    Video.reset();
    Texts.clear();
    CurrentText = -1;
    State = EState::Idle;
    Loaded = false;
}

void CBaseRolik::Start()
{
    State = EState::Started;
    CurrentText = -1;
    Time = 0;
    Skipped = Reported = false;
    if (g_pRolikInterfaceMenu)
    {
        g_pRolikInterfaceMenu->StartRolik(SkipGroup, SkipName);
    }
    CloseHelpMessage();
}

int CBaseRolik::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (kvtcore::CDeviceBackLightWinPC* light = CGlobalDeviceBackLightGetInstance2())
    {
        light->KeepOn();
    }
    if (State == EState::Started)
    {
        Begin();
        dt = 0;
    }
    Time = Video ? std::max(Time, Video->GetTimeToDisplay()) : Time + dt;
    if (Video)
    {
        Video->Update(dt, nullptr);
    }
    ShowText();
    if (g_pRolikInterfaceMenu && g_pRolikInterfaceMenu->Update(dt, cursor))
    {
        Skip();
    }
    if (Video && Video->IsStopped())
    {
        OnStopped();
    }
    return 0;
}

void CBaseRolik::Begin()
{
    State = EState::Playing;
    if (!Video)
    {
        return;
    }
    Video->SetSound(Sound);
    Loop ? Video->PlayLoop() : Video->Play();
    ForSound(Voiceover, [this](auto& sounds) { Loop ? sounds.PlayLoop(Voiceover) : sounds.Play(Voiceover); });
    kvtcore::LogInfo(L"CBaseRolik::Update Video->SetSound(Sound.c_str()) and Video->Play");
}

// Of texts that overlap the later one is shown.
void CBaseRolik::ShowText()
{
    int text = int(Texts.size()) - 1;
    while (text >= 0 && !(Texts[text].Time1 < Time && Time < Texts[text].Time2))
    {
        --text;
    }
    if (text != CurrentText)
    {
        CurrentText = text;
        HandOverText();
    }
}

void CBaseRolik::HandOverText() const
{
    if (g_pRolikInterfaceMenu)
    {
        g_pRolikInterfaceMenu->SetMislya(CurrentText < 0 ? L"" : Texts[CurrentText].Text);
    }
}

void CBaseRolik::Skip()
{
    Skipped = true;
    const auto fade = [](Str name) { ForSound(name, [&](auto& sounds) { sounds.Stop(name, SkipFade); }); };
    fade(Sound);
    fade(Voiceover);
    if (!PlayMusic)
    {
        fade(Music);
    }
    StopVideo();
}

void CBaseRolik::OnStopped()
{
    if (g_pRolikInterfaceMenu)
    {
        g_pRolikInterfaceMenu->Skip(); // the black comes
    }
    if (!Reported)
    {
        Reported = true;
        ReportName(Skipped ? "RolikSkip" : "Rolik", VideoName);
    }
}

bool CBaseRolik::IsEnd()
{
    if (!Video)
    {
        return true; // there was nothing to watch
    }
    const bool over = g_pRolikInterfaceMenu ? g_pRolikInterfaceMenu->IsSkipFinished()
                                            : State == EState::Playing && Video->IsStopped();
    if (over && !VideoName.empty() && !TempPlayer.IsRolikWatched(VideoName))
    {
        TempPlayer.WatchedRoliki.push_back(VideoName);
    }
    return over;
}

int CBaseRolik::Render()
{
    if (State != EState::Playing)
    {
        return 0;
    }
    if (Video)
    {
        Video->Render();
    }
    if (g_pRolikInterfaceMenu)
    {
        g_pRolikInterfaceMenu->SetBlackShown(BlackEnd != 0);
        g_pRolikInterfaceMenu->Render();
    }
    return 0;
}

void CBaseRolik::StopVideo()
{
    if (Video)
    {
        Video->Stop();
    }
}

void CBaseRolik::Pause()
{
    if (Video)
    {
        Video->Pause();
        for (Str name : {Sound, Voiceover, Music})
        {
            ForSound(name, [&](auto& sounds) { sounds.Pause(name); });
        }
    }
}

void CBaseRolik::UnPause()
{
    if (Video)
    {
        Video->UnPause();
        for (Str name : {Sound, Voiceover, Music})
        {
            ForSound(name, [&](auto& sounds) { sounds.UnPause(name); });
        }
    }
}

void CBaseRolik::SetAlpha(float alpha)
{
    if (Video)
    {
        Video->SetAlpha(alpha);
    }
}

int CBaseRolik::ReInitLayout()
{
    if (Video && Width > 0 && Height > 0)
    {
        const float scale = GetViewHeight() / ClipHeight;
        Video->SetScale({scale, 1, scale});
    }
    return 1;
}

void CBaseRolik::ReLoadTexts()
{
    for (SRolikText& text : Texts)
    {
        FetchText(text.Text, text.KeyText);
    }
    if (CurrentText >= 0)
    {
        HandOverText();
    }
}
