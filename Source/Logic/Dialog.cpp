#include "Logic/Dialog.h"

#include "Helpers/source/Flurry.h"
#include "Helpers/source/TextTools.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Logic/ActionRunner.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <tinyxml.h>

namespace {

constexpr float MarkLead = 0.1f;     // seconds; a click leads to just before the next line
constexpr float MarkGuard = 0.33f;   // seconds after a mark: a click was meant for the line before, or is a double one
constexpr float NextLineFade = 0.3f; // seconds in which a voice falls silent
constexpr float SkipFade = 1;

void LoadText(kvtgame::SInitInfoKeyText& key, std::wstring& text, const TiXmlElement* element)
{
    if (!kvt::FindUpper(element, "Text"))
    {
        return;
    }
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    for (const wchar_t* section : {L"k_dialog_cut", L"k_dialog_for_translation", L"k_dialog"})
    {
        kvtgame::LoadKeyText(key, element, section, "Text");
        text = texts ? texts->GetText(key) : L"";
        if (!text.empty())
        {
            break;
        }
    }
    if (g_pGamePanel && g_pGamePanel->IsLogTexts())
    {
        kvtcore::LogInfo(
            L"**************************************************************FOR_MAKE_SOUND DIALOG TEXT = %s",
            key.NameText);
    }
}

}

bool CDialog::LoadFromXML(Str path)
{
    TiXmlDocument document;
    const TiXmlElement* root =
        kvt::LoadXml(document, path) ? kvt::FirstChildElementUpper(&document, "Dialog") : nullptr;
    if (!root)
    {
        kvtcore::LogError(L"Load dialog %s", path);
        Ended = true;
        return false;
    }
    Name = path;
    kvt::Read(root, "EndTime", EndTime);
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Talk"))
    {
        STalk& talk = Talks.emplace_back();
        kvt::Read(element, "Time1", talk.Time1);
        kvt::Read(element, "Time2", talk.Time2);
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "Text"))
    {
        SText& text = Texts.emplace_back();
        kvt::Read(element, "Time1", text.Time1);
        kvt::Read(element, "Time2", text.Time2);
        LoadText(text.KeyText, text.Text, element);
    }
    LoadEvents(Sounds, root, "Sound");
    LoadEvents(Actions, root, "Action");
    SkipMarks = {0};
    for (const TiXmlElement* element : kvt::ElementsUpper(root, "SkipTime"))
    {
        float time = 0;
        if (kvt::Read(element, "Time", time))
        {
            SkipMarks.push_back(time - MarkLead);
        }
    }
    return true;
}

void CDialog::LoadEvents(std::vector<SEvent>& events, const TiXmlElement* root, std::string_view name)
{
    for (const TiXmlElement* element : kvt::ElementsUpper(root, name))
    {
        SEvent& event = events.emplace_back();
        kvt::Read(element, "Time", event.Time);
        kvt::Read(element, "Name", event.Name);
    }
}

void CDialog::Update(float dt, CActionHost* episode)
{
    TalkStarted = TalkStopped = false;
    if (!Running)
    {
        return;
    }
    const float before = Time;
    Time += dt;
    ClickGuard = std::max(0.0f, ClickGuard - dt);
    // A click leads right onto a mark: its line is guarded as well.
    if (std::ranges::any_of(SkipMarks, [&](float mark) { return mark > 0 && before <= mark && mark < Time; }))
    {
        ClickGuard = MarkGuard;
    }
    for (const std::wstring& sound : GetDue(Sounds, before))
    {
        PlaySound(sound.c_str());
    }
    UpdateTalk();
    if (Time > EndTime)
    {
        End("Dialog");
    }
    // Last: an action may begin another dialog, and the owner then deletes this one.
    for (const std::wstring& action : GetDue(Actions, before))
    {
        if (episode)
        {
            episode->RunList(action, RunType::Run, nullptr);
        }
    }
}

// Those between the two times, with the earlier one and without the later: each plays once, also the one at time 0.
std::vector<std::wstring> CDialog::GetDue(const std::vector<SEvent>& events, float before) const
{
    std::vector<std::wstring> names;
    for (const SEvent& event : events)
    {
        if (before <= event.Time && event.Time < Time)
        {
            names.push_back(event.Name);
        }
    }
    return names;
}

void CDialog::UpdateTalk()
{
    const auto holdsTime = [this](const STalk& talk) { return talk.Time1 <= Time && Time <= talk.Time2; };
    const bool talking = std::ranges::any_of(Talks, holdsTime);
    TalkStarted = talking && !Talking;
    TalkStopped = !talking && Talking;
    Talking = talking;
}

void CDialog::SkipToNextMark()
{
    if (!Running || Ended || ClickGuard > 0)
    {
        return;
    }
    for (size_t i = 1; i < SkipMarks.size(); ++i)
    {
        if (SkipMarks[i - 1] < Time && Time <= SkipMarks[i])
        {
            Time = SkipMarks[i];
            StopVoices(NextLineFade);
            return;
        }
    }
    End("Dialog");
    StopVoices(SkipFade);
}

void CDialog::Skip()
{
    End("DialogSkip");
    ClickGuard = 0;
    StopVoices(SkipFade);
}

void CDialog::End(const char* event)
{
    if (!Ended)
    {
        Ended = true;
        ReportName(event, Name);
    }
}

void CDialog::StopVoices(float fade) const
{
    if (kvtgame::CGameSoundSystem* sounds = CGlobalGameSoundSystemGetInstance())
    {
        for (const SEvent& sound : Sounds)
        {
            sounds->Stop(sound.Name, fade);
        }
    }
}

const std::wstring& CDialog::GetCurrentText() const
{
    static const std::wstring nothing;
    const SText* shown =
        kvt::FindIf(Texts, [this](const SText& text) { return text.Time1 <= Time && Time <= text.Time2; });
    return shown ? shown->Text : nothing;
}

void CDialog::ReLoadTexts()
{
    for (SText& text : Texts)
    {
        FetchText(text.Text, text.KeyText);
    }
}
