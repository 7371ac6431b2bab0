#pragma once

#include "Cursor.h"
#include "Interface/WindowKit/FormCommands.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/Reading.h"

#include <memory>

class CBaseEpisod;
class CDialog;

// A "find" value of the story: open while Ibby wears her father's coat.
inline constexpr auto WearsShoreCoat = L"irena_umilas_magie_pereodelas_krestyankoi_B21_MG";

// Somebody speaks up from the corner: a face, a few words and perhaps a voice. Scripts show it; the game panel steps
// and draws it. It stays until it is closed or its voice has ended, and meanwhile it can play a conversation.
class CHelpMessageWindow : public kvtgame::CGUIForm
{
public:
    CHelpMessageWindow();
    ~CHelpMessageWindow() override;

    // number: the face, from 1. An empty section is the window's own. Remarks are dropped while a blocking one shows.
    void Show(CBaseEpisod* episode, int number, Str key, Str section, Str voice, bool blocking);
    bool IsSameMessage(int number, Str key, Str section, Str voice); // another one that shows begins to fade
    bool IsBlocking() const { return GetVisible() && Blocking; }
    bool IsBeingRead(float sinceClick, bool isLongDue) const;
    bool Says(Str key) const { return GetVisible() && Message.Key == key; }
    bool IsCursorOver(Cursor cursor) const;
    void Close();   // at once
    void GiveWay(); // fades, because she looks at something else; what must be heard out stays
    void StopVoice(float fade = 0) const;
    void ClearEpisode() { Episode = nullptr; }

    void StartDialog(Str file);
    void ResumeDialog();
    void ResumeDialogClearGuard();

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Release() override;
    void ReLoadTexts() override;
    int ReInitLayout() override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;

private:
    struct SMessage
    {
        int Number = 1;
        std::wstring Key, Section, Voice;

        bool operator==(const SMessage&) const = default;
    };
    enum class EFade
    {
        Opening,
        Shown,
        Closing
    };

    static SMessage MakeMessage(int number, Str key, Str section, Str voice);
    void ShowText();
    kvtmath::Vec3 ChooseStep() const;
    void UpdateFade(float dt);
    void UpdateDialog(float dt);
    void UpdateVoice(float dt);
    void StartVoice();

    CFormCommands Commands;
    SMessage Message;
    kvtgame::CReading Reading;
    kvtgame::CGUIBaseObject* Portrait = nullptr; // the one on show
    kvtmath::Vec3 Step;                          // from its usual corner, to leave free what she looks at
    bool Blocking = false;
    EFade Fade = EFade::Shown;
    float FadeProgress = 0;  // 0 gone, 1 whole
    float VoiceDelay = 0;    // seconds until the voice begins; 0: it has, or there is none
    float AutoCloseTime = 0; // seconds left of a message whose voice cannot be heard; 0: no limit
    bool VoiceHeard = false; // in the last frame
    CBaseEpisod* Episode = nullptr;
    std::shared_ptr<CDialog> Dialog; // shared with its own step: an action of it may begin the next one
};

inline CHelpMessageWindow* g_pHelpMessageWindow = nullptr;

void CloseHelpMessage(); // if there is one
