#pragma once

#include "Helpers/source/PanZoom.h"
#include "Interface/Windows/MapAnimation.h"
#include "Interface/Windows/TurningPages.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <string>
#include <vector>

// The diary: the notes that the story has given, one on each double page. It opens at a new note, else at the page that
// was read last.
//
// The episode drives it: OpenForEpisod, UpdateOpenClose until it answers 1, Update until it answers 1 or the episode
// calls Close, UpdateOpenClose until it answers 1.
class CDnevnik : public kvtgame::CGUIForm
{
public:
    // ---- Form
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int32_t ReInit() override;
    void ReLoadTexts() override;
    int Update(float dt, Cursor cursor) override; // 1: it has begun to close
    int Render() override;

    // ---- Opening and closing, a second each
    void Prepare(); // reads its largest picture ahead, while the screen is black: it takes several frames
    void OpenForEpisod();
    void Close();
    virtual int UpdateOpenClose(float dt);                 // 1: it is open now, or gone
    float GetOpenProgress() const { return OpenProgress; } // 0 shut, 1 open
    void SetOpenProgress(float progress) { OpenProgress = progress; }

    bool ExecuteCommand(const std::vector<std::wstring>& words); // developers: "open" gives all notes
    const CTurningPages& GetPages() const { return Pages; }

private:
    enum class EOpenState
    {
        Rests, // open or shut
        Opens,
        CloseRequested,
        Closes
    };

    void ShowContents();
    void ShowPage(int page);
    void GiveNotes(int first, int last);
    void ApplyAlpha();
    void SetPageAlpha(float alpha);
    void UpdateButtons(float dt, Cursor cursor);
    void UpdateZoom(Cursor cursor);
    void ApplyZoom();
    void RenderContents();

    CMapAnimation SceneAnim;
    CTurningPages Pages;
    kvtgame::CGUIBaseObject* CloseButton = nullptr;
    std::unique_ptr<kvtgame::CStaticObject3D> PortalCursorModel; // the cursor over the way back
    PanZoom View;

    EOpenState OpenState = EOpenState::Rests;
    float OpenProgress = 0;
};

inline CDnevnik* g_pDnevnik = nullptr; // null: its form could not be loaded
