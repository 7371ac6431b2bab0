#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Core/TextManager.h"

#include <string>
#include <vector>

class CActionHost;
class TiXmlElement;

// A conversation over the scene on show: voices, subtitles, and actions that make the figures move, all at their times.
// The game panel and the help-message window each play one: they step it once a frame, show its text, hand it the
// player's clicks and run the scene's actions when somebody begins to talk, falls silent or has said everything.
class CDialog
{
public:
    bool LoadFromXML(Str path); // false: no dialog there, which is logged; it has ended then

    // Without an episode its actions do not run. One of them may begin another dialog: whoever owns this one looks at
    // its pointer again afterwards.
    void Update(float dt, CActionHost* episode);
    void SkipToNextMark();                      // the player clicked: on to the next line
    void Skip();                                // the player skipped the whole dialog
    const std::wstring& GetCurrentText() const; // the subtitle; empty when nobody speaks
    void ReLoadTexts();

    bool TalkStarted = false, TalkStopped = false; // by the last Update
    bool Ended = false;
    bool Running = true;  // while false it neither goes on nor takes clicks
    float ClickGuard = 0; // seconds in which clicks are ignored: the next line has just begun by itself

private:
    struct STalk // somebody moves the lips
    {
        float Time1 = 0, Time2 = 0;
    };
    struct SText
    {
        float Time1 = 0, Time2 = 0;
        kvtgame::SInitInfoKeyText KeyText;
        std::wstring Text;
    };
    struct SEvent // a voice begins, an action runs
    {
        float Time = 0;
        std::wstring Name;
    };

    static void LoadEvents(std::vector<SEvent>& events, const TiXmlElement* root, std::string_view name);
    std::vector<std::wstring> GetDue(const std::vector<SEvent>& events, float before) const;
    void UpdateTalk();
    void End(const char* event); // reports it
    void StopVoices(float fade) const;

    std::wstring Name; // its file
    std::vector<STalk> Talks;
    std::vector<SText> Texts;
    std::vector<SEvent> Sounds, Actions;
    std::vector<float> SkipMarks; // where clicks lead
    float Time = 0, EndTime = 0;
    bool Talking = false;
};
