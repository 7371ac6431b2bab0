/*
 * Loads the panel's two forms, hands widgets, layout and models to the small parts that do the
 * work, and keeps them in step with changes of display and language. Load fills the form first,
 * since widgets are looked up in it, and ends with the same layout pass that a change of display
 * needs. Parts holds the working pieces, Loans the lent models and particle systems; Release
 * renews the first as a whole but keeps the second. The remaining methods pass a call on to a part
 * or lend out a pointer.
 */
#include "Interface/Panel/GamePanel.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/ClearPlace.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/MouseCursor.h"

using kvtgame::CStaticObject3D;
using kvtmath::Vec3;

namespace {

// Rows are looked up by name each time the table is walked, once for picking and again at every
// layout, so both uses stay in step.
struct SCornerWidget
{
    const wchar_t* Name;
    int Side; // -1 left, 1 right
};

// They keep to the lower corners of the view, and do not slide with the board.
constexpr SCornerWidget CornerWidgets[] = {
    {L"gp_left_side", -1}, {L"BMenu", -1},       {L"gp_right_side", 1}, {L"gp_right_Top", 1},
    {L"BHint", 1},         {L"BHintDisable", 1}, {L"BSkip", 1},         {L"BSkipDisable", 1},
};

// Lets borrowers test the pointer alone instead of asking about the mesh.
CStaticObject3D* IfLoaded(CStaticObject3D& model)
{
    return model.GetMesh().IsEmpty() ? nullptr : &model;
}

}

// Both exist from the start because methods such as IsHidden and the getters below follow them
// without a check, even before Load.
CGamePanel::CGamePanel() : Parts(std::make_unique<SPanelParts>()), Loans(std::make_unique<SPanelLoans>()) {}

CGamePanel::~CGamePanel()
{
    // It points into Parts, which is destroyed right after this body.
    g_pGamePanelVH = nullptr;
}

// ---- Loading. Only the two forms are needed: the game goes on without any model, mesh or text.

int32_t CGamePanel::Load(const std::wstring& file, unsigned flags)
{
    // A failure of either form ends the load before the global pointer is set and before
    // FindWidgets runs.
    if (CGUIForm::Load(file, flags) < 0)
    {
        kvtcore::LogError(L"Init form game panel");
        return KVT_FAIL;
    }
    if (Parts->PredmetMenu.Load(L"Data\\Interface\\PredmetMenu.xml", flags) < 0)
    {
        kvtcore::LogError(L"Load predmet menu.");
        return KVT_FAIL;
    }
    Parts->Companion.Load(*this, flags);
    g_pGamePanelVH = &Parts->Companion;
    const CGamePanelVH::SLayout& layout = Parts->Layout;
    PanelHeight = layout.PanelHeight;

    FindWidgets();
    LoadLentModels(flags);
    Parts->Slide.Load(*this);
    Parts->Inventory.Load(*this, {layout.InvSlot0Default, layout.InvSlotStepDefault});
    Parts->HogPush.Load(*this);
    Parts->HogWords.Load(*this, layout.WordColor, layout.WordColorComplex);
    Parts->FloatingTexts.Load(flags);
    Parts->HintSkip.Load(*this);
    Parts->Pointer.Load(flags);
    Parts->PortalButton.Load(flags);
    // The button must be loaded by now, because half its height goes to the markers: a height of
    // 60 gives 30.
    Parts->HintMarkers.Load(layout.HintCircleRadius, Parts->PortalButton.GetHeight() / 2);
    RegisterPickObjects();
    // Comes last, as it places what the steps above have loaded and registered.
    ReInitLayout();
    return 0;
}

void CGamePanel::FindWidgets()
{
    using kvtgame::CGUILabel;
    Widgets = {.Board = GetChild(L"gp_bottom"),
               .HogBoard = GetChild(L"gp_hog_panel"),
               .DarkBoard = GetChild(L"gp_hog_panel_dark"),
               .MinigameSlot = GetChild(L"gp_mini_game_push_decor"),
               .LeftSide = GetChild(L"gp_left_side"),
               .RightSide = GetChild(L"gp_right_side"),
               .RightTop = GetChild(L"gp_right_Top"),
               .BMenu = GetChild(L"BMenu"),
               .BMove = GetChild(L"B_Move"),
               .LInventory = GetChild<CGUILabel>(L"LInventory"),
               .LOstalos = GetChild<CGUILabel>(L"LOstalos"),
               .LOstalosUse = GetChild<CGUILabel>(L"LOstalosUse"),
               .LTextMiniGame = GetChild<CGUILabel>(L"LTextMiniGame"),
               .LTextMiniGamePush = GetChild<CGUILabel>(L"LTextMiniGamePush")};
}

void CGamePanel::LoadLentModels(unsigned flags)
{
    constexpr float darkSize = 1.7f; // covers the view also while a scene is zoomed out
    CStaticObject3D dark;
    if (!dark.LoadModel(L"DialogInterface.KVTM", L"S_GlobalDark", flags))
    {
        kvtcore::LogError(L"Load game panel ObjectBlack");
    }
    // Scaled before the fill, so that each copy has it: 1.7 times the size along X and Z,
    // unchanged in Y. After a failed load the copies are made all the same.
    dark.SetScale({darkSize, 1, darkSize});
    Loans->DarkScreens.fill(dark);
    LoadPanelModel(Loans->HoleModel, L"S_Hole", flags);
}

void CGamePanel::RegisterPickObjects()
{
    // Emptied first, so that loading again does not enter the widgets twice.
    Parts->Corners.Clear();
    for (const SCornerWidget& widget : CornerWidgets)
    {
        Parts->Corners.Add(GetChild(widget.Name), -1);
    }
}

// The parts point at widgets of the form, so they go with it.
void CGamePanel::Release()
{
    g_pGamePanelVH = nullptr;
    // A fresh set and not null, because other methods follow Parts without a check. The global is
    // cleared above since it points into the old set.
    Parts = std::make_unique<SPanelParts>();
    Widgets = {};
    Loans->DarkScreens = {};
    Loans->HoleModel.Release();
    CGUIForm::Release();
}

// ---- Changes of display and language

int CGamePanel::ReInit()
{
    CGUIForm::ReInit();
    Parts->PredmetMenu.ReInit();
    return 0;
}

int CGamePanel::ReInitLayout()
{
    // The pinning comes before TakeHomes, which so meets the widgets at their new places.
    for (const SCornerWidget& widget : CornerWidgets)
    {
        PinToEdge(GetChild(widget.Name), widget.Side, -1);
    }
    // Side 0 is neither left nor right, and 1 is the edge opposite to that of the corner widgets.
    PinToEdge(g_pDialogManager.get(), 0, 1);
    Parts->Companion.ReInitLayout();
    Parts->Corners.TakeHomes();
    Parts->Slide.Layout();
    Parts->PortalButton.Layout();
    // Follows the slide's layout, so that the button gets the offset that holds now.
    Parts->PortalButton.Follow(GetSlideOffset());
    // Offsets of 10 and 20 add 10 to X and take 20 from Z; Y stays as it is.
    Parts->HintMarkers.SetAnchor(Parts->Layout.SlideAnchorBase +
                                 Vec3{BaseAppSettings.InterfaceOffsetX, 0, -BaseAppSettings.InterfaceOffsetY});
    Parts->PredmetMenu.ReInitLayout();
    return 1;
}

void CGamePanel::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    Parts->Inventory.ReLoadTexts();
    Parts->HogPush.ReLoadTexts();
    Parts->Hog2Push.ReLoadTexts();
    Parts->PredmetMenu.ReLoadTexts();
    Parts->Dialog.ReLoadTexts();
    ShowMinigameTitle();
    // Set again for the scene that g_Challenge names, so the words come in the new language.
    SetHogList(g_Challenge.HogWordsScene);
    if (BaseAppSettings.MouseCursor)
    {
        // A hint on show would still be in the old language.
        BaseAppSettings.MouseCursor->ClearHint();
    }
}

// ---- Who plays, and the developers' switches

CBaseRegion* CGamePanel::GetOpenRegion() const
{
    // Null passes through both steps, so callers may ask without an episode or a level.
    const CBaseLevel* level = Episod ? Episod->GetLevel() : nullptr;
    return level ? level->GetCurrentRegion() : nullptr;
}

void CGamePanel::OpenMagicMachineBack()
{
    if (Episod)
    {
        Episod->OpenLevelFrom(MagicMachineScene);
        Episod->CloseDiary(); // the pause menu leads there from diary and map too
        Episod->CloseMap();
    }
}

void CGamePanel::SetHidden(bool hidden)
{
    // With cheats off, even SetHidden(true) stores false, so the panel cannot be hidden by
    // accident.
    Parts->Cheats.Hidden = hidden && AreCheatsOn();
}

bool CGamePanel::IsHidden() const
{
    return Parts->Cheats.Hidden;
}

bool CGamePanel::IsTapMove() const
{
    return Parts->Cheats.TapMove;
}

bool CGamePanel::IsLogTexts() const
{
    return Parts->Cheats.LogTexts;
}

// ---- The received item

bool CGamePanel::ShowReceivedItem(Str name, int count)
{
    // Without an episode SetPredmet is not called at all, and the answer is false.
    const bool opens = Episod && Parts->PredmetMenu.SetPredmet(name, count);
    if (opens && g_pDialogManager) // the words on show stand where it comes up
    {
        g_pDialogManager->MoveBox(ClearPlace::ChooseStepToSubject(g_pDialogManager->GetBox()));
    }
    return opens;
}

int CGamePanel::UpdatePredmetMenu(float dt, Cursor cursor)
{
    return Parts->PredmetMenu.Update(dt, cursor);
}

void CGamePanel::RenderPredmetMenu()
{
    Parts->PredmetMenu.Render();
}

// ---- What the companion does

void CGamePanel::StartPlotTimeChange()
{
    // Callers need not ask whether a change is due; without one, this and UpdatePlotTimeChange do
    // nothing.
    if (TempPlayer.IsPlotTimeChangePending())
    {
        Parts->Companion.StartPlotTimeChange();
    }
}

void CGamePanel::UpdatePlotTimeChange(float dt)
{
    if (TempPlayer.IsPlotTimeChangePending())
    {
        Parts->Companion.UpdatePlotTimeChange(dt);
    }
}

void CGamePanel::HighlightDiaryButton()
{
    Parts->Companion.HighlightDiaryButton();
}

void CGamePanel::OnDiaryClosed()
{
    Parts->Companion.OnDiaryClosed();
}

Vec3 CGamePanel::GetDiaryButtonPos() const
{
    return Parts->Companion.GetDiaryButtonPos();
}

Vec3 CGamePanel::GetMapButtonPos() const
{
    return Parts->Companion.GetMapButtonPos();
}

// ---- What is lent

CStaticObject3D* CGamePanel::GetDarkScreen() const
{
    // Each of the five getters lends an object of its own, so two borrowers with different screens
    // do not overwrite each other's settings.
    return IfLoaded(Loans->DarkScreens[0]);
}

CStaticObject3D* CGamePanel::GetDarkScreen1() const
{
    return IfLoaded(Loans->DarkScreens[1]);
}

CStaticObject3D* CGamePanel::GetDarkScreen2() const
{
    return IfLoaded(Loans->DarkScreens[2]);
}

CStaticObject3D* CGamePanel::GetDarkScreen3() const
{
    return IfLoaded(Loans->DarkScreens[3]);
}

CStaticObject3D* CGamePanel::GetDarkScreen4() const
{
    return IfLoaded(Loans->DarkScreens[4]);
}

CStaticObject3D* CGamePanel::GetHoleModel() const
{
    return IfLoaded(Loans->HoleModel);
}

kvtgame::CTriangleObject3D* CGamePanel::GetPortalTrig() const
{
    // This shape lies in Parts, not in Loans: a pointer to it dies with Release and must be
    // fetched again after the next Load.
    kvtgame::CTriangleObject3D& shape = Parts->PortalButton.GetPortalTrig();
    return shape.GetMesh().IsEmpty() ? nullptr : &shape;
}

kvtgame::CParticleSystem* CGamePanel::GetLevelParticleSystemA() const
{
    // The address of a member, so unlike the model getters this one does not return null.
    return &Loans->LevelParticlesA;
}

kvtgame::CParticleSystem* CGamePanel::GetLevelParticleSystemB() const
{
    return &Loans->LevelParticlesB;
}

kvtgame::CParticleSystem* CGamePanel::GetRegionParticleSystemA(bool global) const
{
    // Global and ordinary regions have separate systems, so that one can be open over the other
    // without sharing particles.
    return global ? &Loans->GlobalRegionParticlesA : &Loans->RegionParticlesA;
}

kvtgame::CParticleSystem* CGamePanel::GetRegionParticleSystemB(bool global) const
{
    return global ? &Loans->GlobalRegionParticlesB : &Loans->RegionParticlesB;
}
