#include "Interface/Windows/GuideWnd.h"

#include "GameState.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <utility>

using kvtmath::Vec3;

namespace {

constexpr auto Drawing = L"Guide_window.KVTM";
constexpr auto BlackBackground = L"Guide_BkgBlackModel", CloseBigLabel = L"Guide_LCloseBigPic";
constexpr int Chapters = 8, BonusLevels = 4; // that commands can open; the bonus levels count on from the chapters
constexpr int ShotsBesideWideText = 3;
constexpr float ScaleOfSeveral = 0.6f; // pictures on one page
constexpr float ZoomSpeed = 2500;      // units a second
constexpr float LeastZoomToClose = .1; // or the click that enlarges a picture would close it again

Vec3 SizeOf(const kvtgame::CStaticObject3D& model)
{
    const kvtmath::AABBox3 box = model.GetAABBoxPr();
    return box.max - box.min;
}

void Place(kvtgame::CBaseGeometryObject& object, const Vec3& place, float scale)
{
    object.SetPosition3D(place);
    object.SetScale({scale, 1, scale});
}

}

CGuideWnd::CGuideWnd() : CMenuWindow(EKind::Popup, MenuWay::FromAbove)
{
    Tween.opens = nullptr;
    AddCommands();
}

void CGuideWnd::AddCommands()
{
    Commands.Add(L"Guide_CloseWindow", [this] { Close(); });
    Commands.Add(L"Guide_OpenContent", [this] { ShowPage(nullptr); });
    Commands.Add(L"Guide_NextImg", [this] { TurnTo(CurrentPage ? Pages.FindAfter(CurrentPage->ID) : nullptr); });
    Commands.Add(L"Guide_PrevImg", [this] { TurnTo(CurrentPage ? Pages.FindBefore(CurrentPage->ID) : nullptr); });
    Commands.Add(L"Guide_OpenChapter0", [this] { TurnTo(Pages.FindAfter(0)); });
    for (int chapter = 1; chapter <= Chapters + BonusLevels; ++chapter)
    {
        Commands.Add(chapter <= Chapters ? kvt::Format(L"Guide_OpenChapter%i", chapter)
                                         : kvt::Format(L"Guide_OpenBonusLevel%i", chapter - Chapters),
                     [this, chapter] { TurnTo(Pages.FindFirstOf(chapter)); });
    }
    for (int i = 0; i < CGuidePages::MostShots; ++i)
    {
        Commands.Add(kvt::Format(L"Guide_SelectSmallPic%i", i + 1), [this, i] { HighlightShot = i; });
        Commands.Add(kvt::Format(L"Guide_OpenSmallPic%i", i + 1), [this, i] { OpenBigShot(i); });
    }
    Commands.Add(L"Guide_CloseBigPic", [this] { CloseBigRequested = CloseBigRequested || Zoom >= LeastZoomToClose; });
}

int32_t CGuideWnd::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    for (int i = 0; i < CGuidePages::MostShots; ++i)
    {
        SShot& shot = SmallShots[i];
        shot.Model.LoadModel(Drawing, kvt::Format(L"B_Screen_small_%.2i", i + 1), flags);
        shot.Label = GetChild(kvt::Format(L"Guide_LSmallPic%i", i + 1));
    }
    ShotHome = SmallShots[0].Model.GetPosition3D();
    if (BigShot.LoadModel(Drawing, L"S_Screen_big", flags))
    {
        const Vec3 small = SizeOf(SmallShots[0].Model), big = SizeOf(BigShot);
        BigHome = BigShot.GetPosition3D();
        ShotRatio = {small.x / std::max(big.x, 1.f), 1, small.z / std::max(big.z, 1.f)};
    }
    CurrentPage = nullptr;
    Pages.Load(L"DataCE/Interface/FullGuidePage.xml");
    return result;
}

void CGuideWnd::Open()
{
    ShowPage(Pages.Find(TempPlayer.GuidePage));
    Show();
}

void CGuideWnd::OnClosed()
{
    CMenuWindow::OnClosed();
    if (g_ReturnGameState == GameState::PauseMenu && g_pEscMenu)
    {
        g_pEscMenu->Open();
    }
}

// ---- Pages

void CGuideWnd::TurnTo(const SGuidePage* page)
{
    if (page)
    {
        ShowPage(page);
    }
}

void CGuideWnd::ShowPage(const SGuidePage* page)
{
    CurrentPage = page;
    TempPlayer.GuidePage = page ? page->ID : -1;
    for (int i = 0; kvtgame::CGUIBaseObject* button = GetChild(kvt::Format(L"Guide_BtChapter%i", i)); ++i)
    {
        button->SetVisible(!page);
        button->SetEnable(Pages.FindFirstOf(i + 1));
    }
    for (const wchar_t* name :
         {L"Guide_BtNextImg", L"Guide_BtPrevImg", L"Guide_BtOpenContent", L"Guide_BkgRamkaBottom"})
    {
        SetShown(*this, name, page);
    }
    SetShown(*this, L"Guide_BgSubstratePage", page && page->Scr.size() < 2); // one picture covers it
    SetEnabled(*this, L"Guide_BtNextImg", page && Pages.FindAfter(page->ID));
    SetEnabled(*this, L"Guide_BtPrevImg", page && Pages.FindBefore(page->ID));
    EndZoom();
    ShowTexts();
    ShowShots();
}

void CGuideWnd::ShowTexts()
{
    const bool wide = CurrentPage && int(CurrentPage->Scr.size()) <= ShotsBesideWideText;
    SetShown(*this, L"Guide_LGuideText", wide);
    SetShown(*this, L"Guide_LGuideTextSmall", CurrentPage && !wide);
    SetLabel(*this, L"Guide_LPage", CurrentPage ? std::to_wstring(CurrentPage->ID) : L"");
    if (CurrentPage)
    {
        SetLabel(*this, wide ? L"Guide_LGuideText" : L"Guide_LGuideTextSmall", CGuidePages::GetSteps(*CurrentPage));
    }
    ShowText(GetChild<kvtgame::CGUILabel>(L"Guide_BtMenu"), L"k_extras", L"t_extr_menu_continue_game");
}

void CGuideWnd::ShowShots()
{
    const int count = CurrentPage ? int(CurrentPage->Scr.size()) : 0;
    ShotScale = count > 1 ? ScaleOfSeveral : 1;
    for (int i = 0; i < CGuidePages::MostShots; ++i)
    {
        SShot& shot = SmallShots[i];
        shot.Shown = i < count && shot.Model.SetTexture(kvt::Format(L"scr%.3i.jpg", CurrentPage->Scr[i]));
        Place(shot.Model, GetShotPlace(i, count), ShotScale);
        if (shot.Label)
        {
            shot.Label->SetVisible(shot.Shown);
            Place(*shot.Label, GetShotPlace(i, count), ShotScale);
        }
    }
}

// Up to three stand below each other, more in rows of two; one that is left over stands in the middle of its row.
Vec3 CGuideWnd::GetShotPlace(int shot, int count) const
{
    constexpr float width = 198, height = 132;
    const int perRow = count <= ShotsBesideWideText ? 1 : 2;
    const int row = shot / perRow, rows = (count + perRow - 1) / perRow;
    const bool alone = perRow == 1 || shot == count - 1;
    const float toTheLeft = shot % perRow != 0 ? 0 : alone ? float(perRow - 1) / 2 : 1;
    return ShotHome + Vec3{-width * toTheLeft, 0, height * (float(rows - 1) / 2 - float(row))};
}

void CGuideWnd::ReLoadTexts()
{
    CMenuWindow::ReLoadTexts();
    ShowTexts();
}

// ---- The enlarged picture

void CGuideWnd::OpenBigShot(int index)
{
    EndZoom();
    BigShotIndex = index;
    BigShot.SetTexture(SmallShots[index].Model.GetMesh().GetTexture());
    SetShown(*this, CloseBigLabel, true);
    UpdateZoom(0);
}

void CGuideWnd::UpdateZoom(float dt)
{
    const Vec3 from = SmallShots[BigShotIndex].Model.GetPosition3D();
    const float way = kvtmath::Distance2D(from, BigHome);
    const float step = way < 1 ? 1 : ZoomSpeed * dt / way;
    Zoom = std::clamp(Zoom + (CloseBigRequested ? -step : step), 0.f, 1.f);
    BigShot.SetPosition3D(kvtmath::Lerp(from, BigHome, Zoom));
    BigShot.SetScale(kvtmath::Lerp(ShotRatio * ShotScale, {1, 1, 1}, Zoom));
    SetFaint(*this, BlackBackground, Zoom);
    if (CloseBigRequested && Zoom == 0)
    {
        EndZoom();
    }
}

void CGuideWnd::EndZoom()
{
    BigShotIndex = -1;
    Zoom = 0;
    CloseBigRequested = false;
    SetShown(*this, CloseBigLabel, false);
}

// ---- A frame

int CGuideWnd::UpdateShown(float dt, Cursor cursor)
{
    if (IsShown(g_pGameMsgWnd))
    {
        return g_pGameMsgWnd->Update(dt, cursor);
    }
    if (BigShotIndex < 0)
    {
        return CMenuWindow::UpdateShown(dt, cursor);
    }
    CloseBigRequested = CloseBigRequested || KeyPressed(Key::Escape);
    UpdateZoom(dt);
    kvtgame::CGUIBaseObject* area = GetChild(CloseBigLabel);
    return area ? area->Update(dt, cursor) : 0;
}

int CGuideWnd::Render()
{
    if (!GetVisible())
    {
        return 0;
    }
    // The veil behind an enlarged picture belongs to the form, but has to lie over the small pictures too.
    SetShown(*this, BlackBackground, false);
    CMenuWindow::Render();
    for (int i = 0; i < CGuidePages::MostShots; ++i)
    {
        if (SmallShots[i].Shown && i != BigShotIndex)
        {
            RenderInWindow(SmallShots[i].Model);
        }
    }
    if (const int lit = std::exchange(HighlightShot, -1); lit >= 0 && BigShotIndex < 0)
    {
        SmallShots[lit].Model.RenderAsOverlay(.5f);
    }
    if (BigShotIndex >= 0)
    {
        SetShown(*this, BlackBackground, true);
        RenderShown(GetChild(BlackBackground));
        RenderInWindow(BigShot);
    }
    RenderShown(g_pGameMsgWnd);
    return 0;
}

void CGuideWnd::RenderInWindow(kvtgame::CStaticObject3D& model)
{
    model.SetWorldMatrix3D(GetTempMatrix3D());
    model.SetAlpha(GetAlpha());
    model.Render();
}
