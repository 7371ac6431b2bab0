/*
 * Draws the buttons, the book, the map and the bars in separate pieces, so that the panel can put
 * its own drawing between them. What appears follows from the episode's state and from the values
 * left by the frame step, mainly DiaryHighlight, MapHover and AdditionsState. RenderDiaryButton
 * and RenderDiaryOpening exclude each other: the small button gives way as soon as a highlight
 * runs or the diary's state begins. Drawing also changes a little: RenderDiaryOpening remembers
 * its last frame to time the sounds, and names are moved to their buttons.
 */
#include "Interface/Panel/GamePanelVH.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Logic/BaseEpisod.h"
#include "Objects/source/MaxAnim.h"
#include "Players/InfoPlayer.h"

#include <algorithm>

namespace {

using kvtgame::CGUIBaseObject;

constexpr float DiaryLead = 1.5f;         // the small book is open before the large one
constexpr float HighlightOpenTime = 0.5f; // seconds; it shuts as quickly

void Show(CGUIBaseObject* widget)
{
    if (widget)
    {
        widget->Render();
    }
}

void Show(const std::vector<std::unique_ptr<CMaxAnim>>& anims)
{
    for (const auto& anim : anims)
    {
        anim->Render();
    }
}

void ShowName(CGUIBaseObject* name, const CGUIBaseObject* button)
{
    // A name that has faded out fully is skipped, and so is one whose button is missing.
    if (name && button && name->GetAlpha() > 0 && !IsFinger())
    {
        name->SetPosition3D(button->GetPosition3D());
        name->Render();
    }
}

bool ShowsDiary(const CBaseEpisod* episode)
{
    return episode && episode->IsDiaryState();
}

bool ShowsMap(const CBaseEpisod* episode)
{
    return episode && episode->IsMapState();
}

}

// ---- Diary

void CGamePanelVH::RenderDiaryButton(const CBaseEpisod* episode)
{
    if (HasDiary() && !ShowsDiary(episode) && DiaryHighlight <= 0)
    {
        Show(DiaryButton);
    }
}

int CGamePanelVH::GetDiaryFrame() const
{
    // The window's progress counts one and a half times, so the small book is fully open at two
    // thirds of it; 0.5 gives 0.75 and frame 18.
    const float withWindow = g_pDnevnik ? g_pDnevnik->GetOpenProgress() * DiaryLead : 0;
    // The highlight opens the book in its first half second and shuts it in its last: with 4.75
    // seconds left, 0.25 / 0.5 gives frame 12. When it is over the value is negative and the
    // window's progress decides.
    const float withHighlight = std::min(DiaryHighlight, HighlightTime - DiaryHighlight) / HighlightOpenTime;
    // The larger value wins, so a diary opened during the highlight does not shut the small book.
    // A full progress would give 36 and is cut to 23.
    return std::clamp(int(std::max(withWindow, withHighlight) * DiaryFrameCount), 0, DiaryFrameCount - 1);
}

void CGamePanelVH::RenderDiaryOpening(const CBaseEpisod* episode)
{
    if (!HasDiary() || (!ShowsDiary(episode) && DiaryHighlight <= 0))
    {
        // Starts over silently, so that the next opening is heard again.
        DiaryFrame = 0;
        return;
    }
    constexpr int open = DiaryFrameCount - 1;
    const int frame = GetDiaryFrame();
    // The sounds belong to leaving either end, frame 0 or frame 23, so a book that turns back
    // halfway makes none. DiaryFrame must still hold the previous frame here.
    if (DiaryFrame == 0 && frame > 0)
    {
        PlaySound(L"I_Otkrytie_dnevnika");
    }
    else if (DiaryFrame == open && frame < open)
    {
        PlaySound(L"I_Zakrytie_dnevnika");
    }
    DiaryFrame = frame;

    if (frame < open)
    {
        DiaryFrames[size_t(frame)].Render();
        return;
    }
    // Fully open, the still frame gives way to the real close button, with the glow and the
    // looping animations over it.
    Show(DiaryCloseButton);
    if (DiaryHighlight > 0)
    {
        DiaryCloseGlow.Render();
    }
    Show(DiaryAnims);
}

void CGamePanelVH::RenderDiaryTop()
{
    Show(DiaryTop);
}

void CGamePanelVH::RenderDiaryParticles()
{
    if (DiaryHighlight > 0 && HasDiary())
    {
        DiaryParticles.Render();
    }
}

void CGamePanelVH::RenderDiaryName()
{
    ShowName(DiaryName, DiaryButton);
}

// ---- Map

void CGamePanelVH::RenderMapButton(const CBaseEpisod* episode)
{
    if (HasMap() && !ShowsMap(episode))
    {
        RenderMap(MapButton);
    }
}

void CGamePanelVH::RenderMapOpen(const CBaseEpisod* episode)
{
    if (ShowsMap(episode))
    {
        RenderMap(MapCloseButton);
    }
}

void CGamePanelVH::RenderMap(Widget* button)
{
    if (!button || !button->GetVisible())
    {
        return;
    }
    button->Render();
    Show(MapAnims);
    if (MapHover && button == MapButton) // they are drawn for the map, not for the scroll
    {
        Show(MapHoverAnims);
    }
    ShowName(MapName, button);
}

// ---- Hint and skip

void CGamePanelVH::RenderHintSkipBar(bool usable, Widget* button, bool suppress, EBar bar, float length, float time)
{
    const bool switchedOn = (bar == HintBar ? TempPlayer.Hint : TempPlayer.Skip) != 0;
    const bool active = switchedOn && !suppress;
    const bool charged = button && button->GetVisible();
    if (active && charged)
    {
        // The button is made transparent rather than hidden, because its visibility is what tells
        // that it has charged.
        button->SetAlpha(usable ? 1 : 0);
    }

    if (active && charged && usable)
    {
        button->Render();
        return;
    }
    // The bar fills only while the button is still hidden; switched off, suppressed or charged but
    // unusable, it is drawn empty. A length of 30 with a time of 12 passes 18.
    active && !charged && Bars[bar].CanFill() ? Bars[bar].RenderFilling(length - time) : Bars[bar].RenderEmpty();
    Show(BarText);
}

// ---- Satchel, guide, restart

// While the satchel folds or unfolds, its own animation stands in for the button.
void CGamePanelVH::RenderAdditions()
{
    if (!g_pGPSubMenuVH)
    {
        return;
    }
    // In the two moving states the look is all null pointers, which Show and ShowName skip, while
    // the sub-menu is still drawn.
    const SAdditions look = AdditionsState == AdditionsFolded     ? AdditionsOpen
                            : AdditionsState == AdditionsUnfolded ? AdditionsClose
                                                                  : SAdditions{};
    Show(IsFinger() ? look.TapShadow : look.Shadow);
    g_pGPSubMenuVH->RenderCycleBottom();
    Show(look.Button);
    ShowName(look.Label, look.Button);
    g_pGPSubMenuVH->Render();
}

void CGamePanelVH::RenderStrategyButton()
{
    if (StrategyShown)
    {
        Show(StrategyButton);
    }
}

void CGamePanelVH::RenderReloadButton(float slideOffset)
{
    if (!ReloadButton || !IsReloadShown())
    {
        return;
    }
    // The shift is for this drawing only. Without putting the button back, the offsets would add
    // up from frame to frame.
    const kvtmath::Vec3 place = ReloadButton->GetPosition3D();
    ReloadButton->AddPositionZ3D(BaseAppSettings.InterfaceOffsetY + slideOffset);
    ReloadButton->Render();
    ReloadButton->SetPosition3D(place);
}
