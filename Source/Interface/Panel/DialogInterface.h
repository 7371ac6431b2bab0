#pragma once

#include "Interface/WindowKit/RestingPointer.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/Mislya.h"

#include <array>
#include <memory>
#include <string>

class CDialog;

// The frame of a conversation or of a dark moment of the story: subtitles and a skip button, a strip that rises from
// below, or dark bars above and below. The game panel picks the look with its mode and drives the window.
class CDialogInterface : public kvtgame::CGUIForm
{
public:
    enum ELook : int
    {
        Talk = 0,     // subtitles and skip button
        Strip = 1,    // rises from below, with a skip button
        Dark = 2,     // bars above and below
        DarkUp = 3,   // bars that grow
        DarkDown = 4, // bars that shrink
        SkipOnly = 5
    };

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Release() override;
    int UnLoad(unsigned flags) override;
    int ReInit() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;

    void SetLook(ELook look); // shows it
    void Hide();
    void SetThought(const std::wstring& text);         // the subtitle; empty: none
    void OnDialogClick(const CDialog* dialog);         // after the dialog was offered a click
    bool IsSkipClicked() const { return SkipClicked; } // in the last Update

    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;

private:
    void UpdateSkipButton(float dt, kvtgame::CMouseCursor* cursor);
    std::array<kvtgame::CGUIBaseObject*, 2> GetShown() const; // of this look, in the order of drawing; may be null
    void Move();                                              // strip and bars, as far as they have come

    // Copies of the form's widgets, which are only templates.
    std::unique_ptr<kvtgame::CGUILabel> SkipButton, StripSkipButton;
    std::unique_ptr<kvtgame::CGUIBaseObject> StripPicture, TopBar, BottomBar;
    std::unique_ptr<kvtgame::CMislya> Thought;
    std::wstring ThoughtText;
    CRestingPointer Pointer;
    ELook Look = Talk;
    float Progress = 0;                  // of strip or bars, 0 to 1
    float TopSizeZ = 0, BottomSizeZ = 0; // scale of the bars at full height
    bool SkipClicked = false, SkipLocked = false;
};

inline CDialogInterface* g_pDialogInterface = nullptr; // CGame owns it
