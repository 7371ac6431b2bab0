#pragma once

#include "Tavo/Gui/TextBox.h"

namespace kvtgame {

// The thought bubble: subtitles of dialogs and cut-scenes.
class CMislya : public CTextBox
{
public:
    void GenMislya(const std::wstring& text, EAlignH alignH, EAlignV alignV, float maxLength);
    void StartMislya(float fadeTime) { Show(fadeTime); }
    void EndMislya(float fadeTime) { Hide(fadeTime); }
    using CTextBox::Stop;
    void Stop() { Hide(0); } // gone at once
};

}
