#include "Interface/Windows/Map/HelpPage.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Map/MapGlobalIco.h"
#include "Players/InfoPlayer.h"

namespace {

constexpr const wchar_t* WorkQuestion = L"BWork";

bool HasLanterns()
{
    return TempPlayer.ActiveLocation != 0;
}

// Learners see all lanterns anyway, and only read what these mean.
bool MayAsk()
{
    return HasLanterns() && !TempPlayer.Tutorial;
}

const wchar_t* GetWorkLine()
{
    return MayAsk() ? WorkQuestion : HasLanterns() ? L"LActive" : L"NoWork";
}

bool HasFidgets()
{
    return TempPlayer.IsMainStory();
}

struct SSample
{
    const wchar_t* Point;
    void (CMapGlobalIco::*Render)(const kvtmath::Vec3& point, const kvtmath::Vec3& scale);
    float Size;
    bool (*IsShown)() = nullptr; // null: always
};

constexpr SSample Samples[] = {
    {L"PointActive", &CMapGlobalIco::RenderOpenMark, 0.57f, HasLanterns},
    {L"PointActive", &CMapGlobalIco::RenderLantern, 0.57f, HasLanterns},
    {L"PointCurrent", &CMapGlobalIco::RenderPlayerMarker, 0.75f},
    {L"PointMorf", &CMapGlobalIco::RenderMorphIcon, 1, HasFidgets},
    {L"PointCollection", &CMapGlobalIco::RenderCollectionIcon, 1},
};

}

int CHelpPage::Render()
{
    RenderShown(FindWidget(L"HelpOpen"));
    return 0;
}

bool CHelpPage::UpdateOpenButton(float dt, kvtgame::CMouseCursor* cursor, bool blocked)
{
    if (blocked || !Clicked(FindWidget(L"HelpOpen"), dt, cursor))
    {
        return false;
    }
    PlaySound(L"I_Open_miniwindow");
    return true;
}

bool CHelpPage::UpdateWorkQuestion(float dt, Cursor cursor)
{
    CGUIBaseObject* question = MayAsk() ? FindWidget(WorkQuestion) : nullptr;
    KeepsAsking |= Clicked(question, dt, cursor);
    return KeepsAsking || (question && question->GetActive());
}

kvtmath::Vec3 CHelpPage::GetQuestionEnd() const
{
    const CGUIBaseObject* question = FindWidget(WorkQuestion);
    const kvtmath::AABBox3 area = question ? question->GetAABBox(kvtgame::ESpace::View) : kvtmath::AABBox3{};
    return {area.max.x, 0, (area.min.z + area.max.z) / 2};
}

void CHelpPage::SetLegendAlpha(float alpha)
{
    for (const wchar_t* name : {L"HelpOpen", L"BottomShadow", L"Bottom", L"NoWork", L"LActive", WorkQuestion,
                                L"LCurrent", L"LMorf", L"LCollection"})
    {
        FadeEach(alpha, FindWidget(name));
    }
}

void CHelpPage::RenderLegend(CMapGlobalIco& icons)
{
    for (const wchar_t* name : {L"BottomShadow", L"Bottom", L"HelpClose", GetWorkLine(), L"LCurrent", L"LCollection"})
    {
        RenderShown(FindWidget(name));
    }
    if (HasFidgets())
    {
        RenderShown(FindWidget(L"LMorf"));
    }

    icons.SetWorldMatrix(GetTempMatrix3D());
    for (const SSample& sample : Samples)
    {
        const CGUIBaseObject* point = FindWidget(sample.Point);
        if (point && (!sample.IsShown || sample.IsShown()))
        {
            (icons.*sample.Render)(point->GetPosition3D(), {sample.Size, 1, sample.Size});
        }
    }
}
