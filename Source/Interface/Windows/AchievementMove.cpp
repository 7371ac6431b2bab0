/*
 * Announces earned merits one at a time in a sliding notice. Enqueue puts an id on Pending and
 * starts the notice; End takes off the one that was shown and starts the next or hides the window.
 * The id on show is the last of Pending, so ShowCaption and End need it not to be empty.
 */
#include "Interface/Windows/AchievementMove.h"

#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Achievement.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"

CAchievementMove::CAchievementMove() : CSlideNotice(1, {L"I_AchievementMoveMenu"}, L"I_AchievementMoveMenu_close") {}

int32_t CAchievementMove::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CSlideNotice::LoadProperty(form, flags);
    for (const wchar_t* widget : {L"Window", L"ICOBottom", L"CloseWindow"})
    {
        AddObject(widget);
    }
    AddLabel(L"TextAchievement");
    AddLabel(L"TitleAchievements");
    auto medal = std::make_unique<kvtgame::CStaticObject3D>();
    // A medal that can't be loaded is left out and the notice works without it.
    if (medal->LoadModel(L"Achievement_Move_Window.KVTM", L"ICO", flags))
    {
        Elements.emplace_back().Model = std::move(medal);
    }
    AddObject(L"ICOTop");
    Layout();
    return result;
}

void CAchievementMove::Enqueue(int id)
{
    Pending.push_back(id);
    ShowAchievement();
}

void CAchievementMove::End()
{
    // Pending works as a stack: if 5 arrives while 3 is on show, 5 is shown at once, and when it
    // ends 3 starts again from the beginning.
    Pending.pop_back();
    Pending.empty() ? Hide() : ShowAchievement();
}

void CAchievementMove::ShowAchievement()
{
    ShowCaption();
    Start();
}

void CAchievementMove::ShowCaption()
{
    const SListCaption caption = CAchievement::GetCaption(Pending.back());
    Content.ShowText(GetChild<kvtgame::CGUILabel>(L"TextAchievement"), caption.Section, L"t_new_achievement");
    Content.ShowText(GetChild<kvtgame::CGUILabel>(L"TitleAchievements"), caption.Section, caption.TitleKey);
    for (const SMoveMenuElement& element : Elements)
    {
        Content.ShowPicture(element.Model.get(), caption.Picture);
    }
}

bool CAchievementMove::IsWaiting() const
{
    return IsShown(g_pRolikInterfaceMenu);
}

int CAchievementMove::Render()
{
    return IsWaiting() ? 0 : CSlideNotice::Render();
}

void CAchievementMove::ReLoadTexts()
{
    CSlideNotice::ReLoadTexts();
    // Texts can be reloaded while nothing is announced, and then there is no id to take a caption
    // from.
    if (!Pending.empty())
    {
        ShowCaption();
    }
}
