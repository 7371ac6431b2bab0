/*
 * Lists the merits from 1 to AchievementCount, with picture and texts derived from the number.
 * LoadProperty has to run before Open, since it reads the count and sets up the rows. Open builds
 * the entries anew from TempPlayer, so a merit earned while the list is up appears as earned at
 * the next Open.
 */
#include "Interface/Windows/Achievement.h"

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"

#include <algorithm>

SListCaption CAchievement::GetCaption(int id)
{
    // The picture number is not padded but the text keys have at least three digits: id 7 gives
    // "Achievements_window_ico_7.tga", "t_title_007" and "t_text_007".
    return {.Picture = kvt::Format(L"Achievements_window_ico_%.1d.tga", id),
            .Section = L"k_achievement_window",
            .TitleKey = kvt::Format(L"t_title_%.3d", id),
            .TextKey = kvt::Format(L"t_text_%.3d", id)};
}

int32_t CAchievement::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CListWindow::LoadProperty(form, flags);
    AchievementCount = ReadCount(form, "AchievementCount", 21);
    SDesign design{.Drawing = L"Achievements_window",
                   .Models = {L"ICO", L"S_Line"},
                   .TitlePattern = L"TitleAchievements",
                   .TextPattern = L"TextAchievements",
                   .Wraps = true};
    for (const wchar_t* model : {L"ICOFinBottom", L"ICOFin", L"ICOBottom", L"ICOTop"})
    {
        if (GetChild(model)) // the form asks for it by a widget of its name
        {
            design.Models.push_back(model);
        }
    }
    // Comes last because the optional models have to be in the design by then.
    LoadRows(design, flags);
    return result;
}

void CAchievement::Open()
{
    constexpr float paleMedal = 0.45f, paleText = 0.55f;
    std::vector<SEntry> entries;
    for (int id = 1; id <= AchievementCount; ++id)
    {
        const bool earned = std::ranges::count(TempPlayer.Achievements, id) > 0;
        entries.push_back({.Caption = GetCaption(id),
                           .Finished = earned,
                           .PictureAlpha = earned ? 1 : paleMedal,
                           .TextAlpha = earned ? 1 : paleText});
    }
    SetEntries(std::move(entries), 0);
    Show();
}
