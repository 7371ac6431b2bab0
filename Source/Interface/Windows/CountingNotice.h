#pragma once

#include "Interface/WindowKit/ContentFinder.h"
#include "Interface/WindowKit/SlideNotice.h"
#include "Logic/LogicDefine.h"

class CBaseEpisod;
class CTextNotice;

// A slip that announces one more of something that the player gathers: a picture, a line and a count. Scenes start it,
// the game panel steps and draws it. It also does the counting, so it works on, unseen, when its form is damaged.
class CCountingNotice : public CSlideNotice
{
public:
    using CSlideNotice::Load;
    int32_t Load(const std::wstring& file, unsigned flags) override;
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void ReLoadTexts() override;
    void ForgetOwner() { Owner = nullptr; } // its episode closes

protected:
    struct SSlip
    {
        int Side;                             // 1 right edge, -1 left
        const wchar_t *Line, *Count;          // its labels
        const wchar_t* Section;               // of the line
        std::vector<const wchar_t*> Pictures; // widgets; their Id is their place here, from 1
        std::vector<const wchar_t*> SoundsIn;
        const wchar_t* SoundOut;
    };

    explicit CCountingNotice(SSlip slip);

    void Count(int counter);     // one more of these Collectibles
    void ShowCount(int counter); // slides in
    void RunAction(Str name);    // in the owner

    // The first and the last of a set stop the story for a few words, unless the player wants no tips.
    static void Explain(CTextNotice* window, Str section, Str title, Str text);
    void CountForEngine(int counter); // all of these steps, for what wakes the Returning Engine

    CBaseEpisod* Owner = nullptr;
    std::wstring LineKey = L"t_text";

private:
    void ShowLine();

    SSlip Slip;
    CContentFinder Content;
};
