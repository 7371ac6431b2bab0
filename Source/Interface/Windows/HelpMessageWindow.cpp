#include "Interface/Windows/HelpMessageWindow.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/ClearPlace.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Dialog.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int Portraits = 22; // those that a message may name
constexpr auto OwnSection = L"k_help_message_window", ShortSection = L"k_help_message_window_cut";
constexpr auto Sheet = L"Window_01", Words = L"LHelpMessage_01", CloseButton = L"BClose_01";
constexpr float FadeRate = 3;          // a second
constexpr float FirstBreath = 0.1f;    // seconds between the message and its voice
constexpr float TimeWithoutVoice = 15; // seconds

// While the story has a flag open, somebody wears something else or has changed. The first that fits holds.
constexpr struct
{
    int Number;
    const wchar_t* Flag;
    int Portrait;
} Costumes[] = {
    {1, L"irena_umilas_magie_no_ne_pereodelas_B19", 21},
    {1, WearsShoreCoat, 11},
    {1, L"irena_umilas_magie_pereodelas_povarom_B24", 12},
    {1, L"irena_pereodelas_povarom_bez_shapki_B24", 22},
    {4, L"B42Colours", 25},
    {4, L"B42Relieved", 25},
    {8, L"tevan_teper_bez_slema_B22", 17},
    {8, L"tevan_teper_krestyanin_B21_MG", 18},
    {9, L"tolvo_teper_bez_slema_B22", 19},
    {9, L"tolvo_teper_krestyanin_B21_MG", 20},
    {10, L"B42Glad", 24},
    {15, L"B31Drowsy", 23},
};

int ChoosePortrait(int number)
{
    const auto* worn =
        kvt::FindIf(Costumes, [=](const auto& costume) { return costume.Number == number && IsOpen(costume.Flag); });
    return worn ? worn->Portrait : number;
}

std::wstring NameOfPortrait(int portrait)
{
    return kvt::Format(L"ICO_%.2i", portrait);
}

bool IsOver(const kvtgame::CGUIBaseObject* part, Cursor cursor)
{
    return part && cursor && part->TestPickCursor(cursor);
}

}

CHelpMessageWindow::CHelpMessageWindow()
{
    Commands.Add(L"CloseHelpMessage", [this] { Close(); });
}

CHelpMessageWindow::~CHelpMessageWindow() = default;

int32_t CHelpMessageWindow::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    SetVisible(false);
    return result;
}

void CHelpMessageWindow::Release()
{
    Portrait = nullptr;
    Dialog.reset();
    CGUIForm::Release();
}

CHelpMessageWindow::SMessage CHelpMessageWindow::MakeMessage(int number, Str key, Str section, Str voice)
{
    return {number >= 1 && number <= Portraits ? number : 1, key, section.empty() ? OwnSection : section, voice};
}

void CHelpMessageWindow::Show(CBaseEpisod* episode, int number, Str key, Str section, Str voice, bool blocking)
{
    Episode = episode;
    Blocking = blocking;
    Message = MakeMessage(number, key, section, voice);
    Portrait = GetChild(NameOfPortrait(ChoosePortrait(Message.Number)));
    Fade = EFade::Opening;
    FadeProgress = AutoCloseTime = 0;
    VoiceDelay = voice.empty() ? 0 : FirstBreath;
    VoiceHeard = false;
    Dialog.reset();
    if (g_pDialogManager)
    {
        g_pDialogManager->GiveWay(); // one speaks at a time
    }

    SetVisible(false);
    Step = {};
    ReInitLayout();
    Step = ChooseStep();
    ReInitLayout();
    SetVisible(true);
    SetAlpha(0);
    ShowText();
}

bool CHelpMessageWindow::IsSameMessage(int number, Str key, Str section, Str voice)
{
    if (!GetVisible())
    {
        return false;
    }
    if (Message == MakeMessage(number, key, section, voice))
    {
        return true;
    }
    Fade = EFade::Closing;
    StopVoice(0.5f);
    return false;
}

bool CHelpMessageWindow::IsBeingRead(float sinceClick, bool isLongDue) const
{
    return GetVisible() && Fade != EFade::Closing && !Reading.IsOver(sinceClick, isLongDue);
}

bool CHelpMessageWindow::IsCursorOver(Cursor cursor) const
{
    return GetVisible() && (IsOver(GetChild(Sheet), cursor) || IsOver(GetChild(CloseButton), cursor));
}

void CHelpMessageWindow::Close()
{
    if (GetVisible())
    {
        ClearState();
        SetVisible(false);
        StopVoice();
    }
    Dialog.reset();
}

void CHelpMessageWindow::GiveWay()
{
    if (GetVisible() && !Blocking && !Dialog)
    {
        Fade = EFade::Closing;
        StopVoice(0.5f);
    }
}

void CHelpMessageWindow::StopVoice(float fade) const
{
    if (kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance(); sounds && !Message.Voice.empty())
    {
        sounds->Stop(Message.Voice, fade);
    }
}

void CHelpMessageWindow::ShowText()
{
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    if (!texts)
    {
        return;
    }
    const bool shortened = Message.Section == OwnSection && !texts->GetText(ShortSection, Message.Key).empty();
    const std::wstring& words = texts->GetText(shortened ? ShortSection : Message.Section, Message.Key);
    SetLabel(*this, Words, words);
    Reading = kvtgame::CReading(words);
    if (g_pGamePanel && g_pGamePanel->IsLogTexts())
    {
        kvtcore::LogInfo(
            L"**************************************************************FOR_MAKE_SOUND HELP_MESSAGE = %s",
            Message.Key);
    }
}

void CHelpMessageWindow::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    ShowText();
}

int CHelpMessageWindow::ReInitLayout()
{
    PinToEdge(this, -1, 1);
    SetPosition3D(GetPosition3D() + Step);
    return 1;
}

// Along the edges of the view, as far as the button for advice and those of the panel.
kvtmath::Vec3 CHelpMessageWindow::ChooseStep() const
{
    constexpr float besideAdvice = 70, abovePanel = 165; // units
    constexpr int stops = 8;                             // on each edge
    const kvtmath::AABBox3 box = GetAABBox(kvtgame::ESpace::Parent);
    const float right = BaseAppSettings.ScreenWidth / 2 - besideAdvice - box.max.x;
    const float down = abovePanel - BaseAppSettings.ScreenHeight / 2 - box.min.z;
    std::vector<kvtmath::Vec3> steps;
    for (int stop = 0; stop <= stops; stop++)
    {
        const float x = right * float(stop) / stops, z = down * float(stop) / stops;
        steps.insert(steps.end(), {{x, 0, 0}, {0, 0, z}, {right, 0, z}, {x, 0, down}});
    }
    return ClearPlace::ChooseStep(box, steps, ClearPlace::FindAll(ClearPlace::EClicks::Stay));
}

// ---- A frame

int CHelpMessageWindow::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    Reading.Step(dt);
    if (Fade != EFade::Shown)
    {
        UpdateFade(dt);
        return 0;
    }
    const int result = CGUIForm::Update(dt, cursor);
    if (MousePressed() && IsOver(GetChild(Sheet), cursor) && !IsOver(GetChild(CloseButton), cursor)) // it has been read
    {
        GiveWay();
    }
    UpdateDialog(dt);
    if (GetVisible() && Fade == EFade::Shown) // its button or an action may have closed or replaced it
    {
        UpdateVoice(dt);
    }
    return result;
}

void CHelpMessageWindow::UpdateFade(float dt)
{
    FadeProgress = std::clamp(FadeProgress + (Fade == EFade::Opening ? dt : -dt) * FadeRate, 0.f, 1.f);
    SetAlpha(FadeProgress);
    if (Fade == EFade::Opening && FadeProgress == 1)
    {
        Fade = EFade::Shown;
    }
    else if (Fade == EFade::Closing && FadeProgress == 0)
    {
        UnLoad(KVT_LM_TEXTURES);
        Close();
    }
}

void CHelpMessageWindow::UpdateVoice(float dt)
{
    using kvtgame::CGameSoundSystem;
    const CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance();
    if (!sounds || Message.Voice.empty())
    {
        return;
    }
    if (AutoCloseTime > 0 && (AutoCloseTime -= dt) <= 0)
    {
        Fade = EFade::Closing;
    }
    if (VoiceDelay > 0 && (VoiceDelay -= dt) <= 0)
    {
        StartVoice();
        AutoCloseTime = sounds->GetState(Message.Voice) == CGameSoundSystem::Never ? TimeWithoutVoice : 0;
    }
    const CGameSoundSystem::EState state = sounds->GetState(Message.Voice);
    if (std::exchange(VoiceHeard, state == CGameSoundSystem::Sounding) && state == CGameSoundSystem::Silent)
    {
        Fade = EFade::Closing;
    }
}

// In the rooms of hide-and-seek a message outlasts the way into the next one, so its voice cannot be the scene's.
void CHelpMessageWindow::StartVoice()
{
    CBaseLevel* scene = Episode ? Episode->GetLevel() : nullptr;
    if (scene && !scene->GetName().starts_with(L"Back_14_MG2_"))
    {
        scene->GetSounds().AddSound(Message.Voice);
    }
    else
    {
        PlaySound(Message.Voice.c_str());
    }
}

int CHelpMessageWindow::Render()
{
    if (GetVisible())
    {
        for (CGUIBaseObject* part : {GetChild(Sheet), Portrait, GetChild(Words), GetChild(CloseButton)})
        {
            RenderShown(part);
        }
    }
    return 0;
}

// ---- A conversation

void CHelpMessageWindow::StartDialog(Str file)
{
    Dialog = std::make_shared<CDialog>();
    if (!Dialog->LoadFromXML(file))
    {
        Dialog.reset();
    }
}

void CHelpMessageWindow::ResumeDialog()
{
    if (Dialog)
    {
        Dialog->Running = true;
    }
}

void CHelpMessageWindow::ResumeDialogClearGuard()
{
    ResumeDialog();
    if (Dialog)
    {
        Dialog->ClickGuard = 0;
    }
}

void CHelpMessageWindow::UpdateDialog(float dt)
{
    const std::shared_ptr<CDialog> playing = Dialog;
    if (!playing)
    {
        return;
    }
    playing->Update(dt, Episode);
    const bool ended = playing->Ended && playing == Dialog;
    if (ended)
    {
        Dialog.reset(); // so that its end is told once
    }
    for (const auto& [happened, action] : {std::pair{playing->TalkStarted, L"a_dialog_start_talk"},
                                           {playing->TalkStopped, L"a_dialog_stop_talk"},
                                           {ended, L"a_dialog_end"}})
    {
        if (happened && Episode)
        {
            Episode->RunLevelAction(action);
        }
    }
}

void CloseHelpMessage()
{
    if (g_pHelpMessageWindow)
    {
        g_pHelpMessageWindow->Close();
    }
}
