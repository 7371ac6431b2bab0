/*
 * Fades and draws the map's legend, whose base and labels are the form's own widgets, while the
 * marks are the map's shared icons, moved to sample widgets that serve as points.
 */
#include "Interface/Windows/Map/HelpPage.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Map/MapGlobalIco.h"
#include "Players/InfoPlayer.h"

namespace {

struct SSample
{
    const wchar_t* Point;
    void (CMapGlobalIco::*Render)(const kvtmath::Vec3& point, const kvtmath::Vec3& scale);
    float Size;
    bool OnlyMainStory = false;
};

// Shown whatever the player's options hide on the map itself.
constexpr SSample Samples[] = {
    {L"PointActive", &CMapGlobalIco::RenderOpenMark, 0.57f},
    {L"PointActive", &CMapGlobalIco::RenderLantern, 0.57f},
    {L"PointCurrent", &CMapGlobalIco::RenderPlayerMarker, 0.75f},
    {L"PointMorf", &CMapGlobalIco::RenderMorphIcon, 1, true},
    {L"PointCollection", &CMapGlobalIco::RenderCollectionIcon, 1},
};

}

void CHelpPage::SetLegendAlpha(float alpha)
{
    for (const wchar_t* name : {L"BottomShadow", L"Bottom", L"LActive", L"LCurrent", L"LMorf", L"LCollection"})
    {
        FadeEach(alpha, FindWidget(name));
    }
}

void CHelpPage::RenderLegend(CMapGlobalIco& icons)
{
    const bool mainStory = TempPlayer.IsMainStory();
    for (const wchar_t* name : {L"BottomShadow", L"Bottom", L"LActive", L"LCurrent", L"LCollection"})
    {
        RenderShown(FindWidget(name));
    }
    if (mainStory)
    {
        RenderShown(FindWidget(L"LMorf"));
    }

    // The sample points are positions within this form, so the icons take its matrix before the
    // first one is drawn. They keep it afterwards, and their alpha is whatever was last set on
    // them, since SetLegendAlpha fades widgets only.
    icons.SetWorldMatrix(GetTempMatrix3D());
    for (const SSample& sample : Samples)
    {
        const CGUIBaseObject* point = FindWidget(sample.Point);
        if (point && (mainStory || !sample.OnlyMainStory))
        {
            (icons.*sample.Render)(point->GetPosition3D(), {sample.Size, 1, sample.Size});
        }
    }
}
