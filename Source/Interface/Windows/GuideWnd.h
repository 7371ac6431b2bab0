#pragma once

#include "Interface/WindowKit/MenuWindow.h"
#include "Interface/Windows/GuidePages.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <array>

// The strategy guide: a list of chapters, and for each place a page that tells the whole way, with pictures that grow
// when they are clicked. The panel's button and the pause menu open it, at the page that was read last.
class CGuideWnd : public CMenuWindow
{
public:
    CGuideWnd();

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void ReLoadTexts() override;
    int Render() override;
    void Open();

private:
    struct SShot
    {
        kvtgame::CStaticObject3D Model;
        kvtgame::CGUIBaseObject* Label = nullptr; // its frame, which takes the click
        bool Shown = false;
    };

    void AddCommands();
    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override { Close(); }
    void OnClosed() override;

    void ShowPage(const SGuidePage* page); // null: the contents
    void TurnTo(const SGuidePage* page);   // null: stays where it is
    void ShowTexts();
    void ShowShots();
    kvtmath::Vec3 GetShotPlace(int shot, int count) const;
    void RenderInWindow(kvtgame::CStaticObject3D& model);

    void OpenBigShot(int index);
    void UpdateZoom(float dt);
    void EndZoom();

    CGuidePages Pages;
    const SGuidePage* CurrentPage = nullptr; // null: the contents
    std::array<SShot, CGuidePages::MostShots> SmallShots;
    int HighlightShot = -1; // for one frame

    kvtgame::CStaticObject3D BigShot;
    kvtmath::Vec3 BigHome;
    kvtmath::Vec3 ShotHome;           // of a picture that has the page to itself
    kvtmath::Vec3 ShotRatio{1, 1, 1}; // its size, as a scale of the big one
    float ShotScale = 1;              // of this page's pictures: several are smaller
    int BigShotIndex = -1;            // -1: none is enlarged
    float Zoom = 0;                   // 0 small, 1 full size
    bool CloseBigRequested = false;
};

inline CGuideWnd* g_pGuideWnd = nullptr;
