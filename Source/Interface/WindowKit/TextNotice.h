#pragma once

#include "Interface/WindowKit/OkWindow.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Core/TextManager.h"

// A notice whose title and text are named by whoever opens it. It keeps the keys, so it follows a change of language.
// These come up during play, so automatic play closes them.
class CTextNotice : public COkWindow
{
public:
    void SetTexts(Str titleSection, Str titleKey, Str textSection, Str textKey); // for every Open from now on
    void Open();
    void ReLoadTexts() override;

protected:
    explicit CTextNotice(const wchar_t* title = L"Title", const wchar_t* text = L"Text",
                         const wchar_t* button = L"BOk"); // names of its widgets
    bool IsDismissed(float dt, Cursor cursor) override;

private:
    void ShowTexts();

    const wchar_t *TitleLabel, *TextLabel;
    kvtgame::SInitInfoKeyText Title, Text;
};
