#pragma once

#include "Interface/WindowKit/RestingPointer.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/Mislya.h"

#include <memory>
#include <string>

// What lies over a running cut-scene: the skip button, the subtitles, and the black into which it ends. The cut-scene
// drives it: it hands over the subtitles, steps and draws it, and ends once the black is complete. It is visible from
// the start of a cut-scene until that is closed.
class CRolikInterfaceMenu : public kvtgame::CGUIForm
{
public:
    int32_t Load(const std::wstring& file, unsigned flags) override;
    using kvtgame::CGUIForm::Load;
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Release() override;
    int ReInit() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;

    void StartRolik(const std::wstring& skipSection, const std::wstring& skipKey); // the caption of the button
    void SetMislya(const std::wstring& text);                                      // the subtitle; empty: none
    void Skip();                                                                   // the black comes, once
    bool IsSkipFinished() const { return SkipProgress > 1; }

    int Update(float dt, kvtgame::CMouseCursor* cursor) override; // 1: the player has just skipped
    int Render() override;
    void SetBlackShown(bool shown) { BlackShown = shown; } // false: the next scene follows the film directly

private:
    void UpdateSkipText();

    kvtgame::CGUILabel* SkipButton = nullptr;
    std::unique_ptr<kvtgame::CMislya> Thought;
    std::unique_ptr<kvtgame::CStaticObject3D> Cover;
    std::wstring CurrentThought;
    std::wstring SkipSection, SkipKey;
    float SkipProgress = 1;
    CRestingPointer Pointer;
    bool SkipEnabled = false;
    bool Skipping = false;
    bool BlackShown = true;
};

inline CRolikInterfaceMenu* g_pRolikInterfaceMenu = nullptr; // CGame owns it
