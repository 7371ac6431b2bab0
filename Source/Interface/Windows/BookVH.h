#pragma once

#include "Interface/Windows/TurningPages.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <vector>

class CBaseEpisod;

// The book of the Returning Engine, with the pages that the player has found, in the order of their finding. It lies
// shut in the Engine's scene until she clicks it. That scene calls Init and Update, and draws the shut book and the
// open one each where it belongs among its own things.
class CBookVH : public kvtgame::CGUIForm
{
public:
    // ---- Form
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int32_t ReInit() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;
    int Update(float dt, Cursor cursor) override; // 0: it is hidden
    int Render() override { return 0; }

    // ---- For its owner
    void Init(CBaseEpisod* owner, bool open, bool frozen); // open: the shut book appears. frozen: it takes no input
    int Step(float dt);                                    // Update without input. 1: it has come or gone
    void ReturnToCover();
    void Close(); // it disappears
    void ForgetOwner() { Owner = nullptr; }
    bool IsBusy() const { return BookState != EBook::None && BookState != EBook::Cover; } // it hides the scene
    void SetWorldMatrixAll(const kvtmath::Mat4& world);
    void RenderOpenButton();
    void RenderBook();

    const CTurningPages& GetPages() const { return Pages; }

private:
    enum class EShow
    {
        Hidden,
        Appears,
        Shown,
        ReturnsToCover,
        Disappears
    };
    enum class EBook
    {
        None,
        Cover,
        Opens,
        Open,
        Closes
    };
    using Widgets = std::vector<kvtgame::CGUIBaseObject*>;

    Widgets FindModels(const TiXmlElement* form, std::string_view element) const;
    template <class Call> void ForEachContent(Call call);
    void SetVisibility(bool cover, bool content);
    void ShowPage(int page);
    void ApplyAlphas(float cover, float content);
    void ApplyShow();
    void Leave(EShow how);
    void Interact(float dt, Cursor cursor);
    void StartCrossFade(EBook state);
    void UpdateCrossFade(float dt);
    void UpdatePages(float dt, Cursor cursor);
    bool IsOnShow() const { return ShowState != EShow::Hidden && GetVisible(); }

    std::unique_ptr<kvtgame::CStaticObject3D> Dimmer; // over the scene behind the open book
    std::unique_ptr<kvtgame::CGUIBaseObject> OpenBookButton;
    kvtgame::CGUIBaseObject *BCloseBook = nullptr, *BookNumerationBottom = nullptr;
    Widgets BottomModels, TopModels; // under the page, and over everything
    CTurningPages Pages;
    float PageAlphaCap = 1; // a page that was shut in the middle of a turn does not flash up

    CBaseEpisod* Owner = nullptr;
    EShow ShowState = EShow::Hidden;
    EBook BookState = EBook::None;
    bool Frozen = false;
    float ShowTime = 0; // 0 gone, 1 there
    float BookFade = 0; // 0 to 1, while it opens or closes
};

inline CBookVH* g_pBookVH = nullptr; // null: its form could not be loaded

// The running episode has the Engine's scene. Without it, the buttons that lead there are hidden or deaf.
bool CanVisitTheEngine();
