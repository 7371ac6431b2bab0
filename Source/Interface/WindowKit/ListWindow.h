#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/WindowKit/ContentFinder.h"
#include "Interface/WindowKit/PagedGrid.h"
#include "Interface/WindowKit/WindowTween.h"

#include <string>
#include <vector>

struct SListCaption // what an entry shows, in its list and on the notice that announces it
{
    std::wstring Picture, Section, TitleKey, TextKey;
};

// A sheet that fades in over the story or the pause menu and lists entries page by page, each with a picture, a title
// and a text. Whoever opens it pauses the story; CGame steps and draws it while it is visible. Its class says what the
// entries are.
class CListWindow : public CBaseWindowAnimation
{
public:
    CListWindow();
    ~CListWindow() override;

    int Update(float dt, Cursor cursor) override;
    int Render() override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    void ReLoadTexts() override;
    void AnimateOpenClose(float dt) override;
    virtual void Close();
    bool IsMoving() const { return Fade.Running(); }

protected:
    struct SDesign
    {
        std::wstring Drawing;             // has the places of a page, P_ICO, and the models of an entry
        std::vector<std::wstring> Models; // those of ICOBottom, ICO, ICOTop, S_Line, ICOFinBottom, ICOFin it has
        const wchar_t *TitlePattern, *TextPattern; // hidden labels of the form, placed as seen from an entry's place
        bool Wraps;                                // after the last page comes the first; else the arrows stop
    };
    struct SEntry
    {
        SListCaption Caption;
        bool Finished = false; // bears the mark ICOFin
        float PictureAlpha = 1, TextAlpha = 1;
    };

    void LoadRows(const SDesign& design, unsigned flags); // for LoadProperty, after the base's
    static int ReadCount(const TiXmlElement* form, const char* element, int otherwise); // below its Component
    void Show();                                                                        // starts the opening
    void SetEntries(std::vector<SEntry> entries, int shown);                            // turns to the page of `shown`

private:
    struct SRow;

    void TurnPage(int by, const wchar_t* sound);
    void ShowPage();

    std::vector<SEntry> Entries;
    std::vector<SRow> Rows; // one for each place of a page
    PagedGrid Grid;
    WindowFade Fade;
    CContentFinder Content;
    bool Wraps = false;
};
