// The merits, a few to a page.
#include "Interface/WindowKit/FormControls.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

namespace {

constexpr int AchievementCount = 22;
constexpr float PaleMedal = 0.4f, PaleText = 0.75f; // of a merit that is not earned yet

std::unique_ptr<kvtgame::CStaticObject3D> LoadPart(const wchar_t* name, const kvtmath::Vec3& place, unsigned flags)
{
    auto model = std::make_unique<kvtgame::CStaticObject3D>();
    if (!model->LoadModel(L"Extras_window.KVTM", name, flags))
    {
        return nullptr;
    }
    model->SetPosition3D(place);
    return model;
}

}

void CExtrasMenuExt::LoadAchievements(unsigned flags)
{
    AchievementGrid.Load(L"Extras_window.KVTP", L"P_ICO_Achievements");
    AchievementGrid.SetCount(AchievementCount);
    for (int point = 0; point < AchievementGrid.GetPointCount(); ++point)
    {
        const kvtmath::Vec3 place = AchievementGrid.GetPlace(point);
        AchievementRows.push_back({.Icon = LoadPart(L"ICO_Achievements", place, flags),
                                   .Line = LoadPart(L"S_Line_Achievements", place, flags),
                                   .Title = CopyLabel(GetChild<kvtgame::CGUILabel>(L"TitleAchievements"), place),
                                   .Text = CopyLabel(GetChild<kvtgame::CGUILabel>(L"TextAchievements"), place)});
    }
}

void CExtrasMenuExt::ShowAchievementPage()
{
    SetPageLabel(AchievementGrid.GetPage() + 1, AchievementGrid.GetPageCount());
    for (int point = 0; AchievementGrid.GetEntry(point) >= 0; ++point)
    {
        const SListCaption caption = CAchievement::GetCaption(AchievementGrid.GetEntry(point) + 1);
        const SAchievementEntry& row = AchievementRows[size_t(point)];
        Content.ShowPicture(row.Icon.get(), caption.Picture);
        Content.ShowText(row.Title.get(), caption.Section, caption.TitleKey);
        Content.ShowText(row.Text.get(), caption.Section, caption.TextKey);
    }
}

void CExtrasMenuExt::RenderAchievements()
{
    for (int point = 0; AchievementGrid.GetEntry(point) >= 0; ++point)
    {
        const bool earned = std::ranges::count(TempPlayer.Achievements, AchievementGrid.GetEntry(point) + 1) > 0;
        const SAchievementEntry& row = AchievementRows[size_t(point)];
        RenderWithWindow(row.Icon.get(), earned ? 1 : PaleMedal);
        RenderWithWindow(row.Line.get(), earned ? 1 : PaleMedal);
        RenderWithWindow(row.Text.get(), earned ? 1 : PaleText);
        RenderWithWindow(row.Title.get(), earned ? 1 : PaleText);
    }
}
