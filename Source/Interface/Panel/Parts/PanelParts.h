#pragma once

#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/GamePanelVH.h"
#include "Interface/Panel/Parts/CarriedItem.h"
#include "Interface/Panel/Parts/FloatingTexts.h"
#include "Interface/Panel/Parts/HintMarkers.h"
#include "Interface/Panel/Parts/HintSkipButtons.h"
#include "Interface/Panel/Parts/HogRows.h"
#include "Interface/Panel/Parts/InventoryRow.h"
#include "Interface/Panel/Parts/PanelCheats.h"
#include "Interface/Panel/Parts/PanelDialog.h"
#include "Interface/Panel/Parts/PanelExits.h"
#include "Interface/Panel/Parts/PanelSlide.h"
#include "Interface/Windows/PredmetMenu.h"
#include "Tavo/Particles/ParticleSystem.h"

// What the game panel is made of. The parts do not know one another; CGamePanel passes between them what they need.
// They stand here and not in its header, so that the many scenes that call the panel need not know them.
struct SPanelParts
{
    CGamePanelVH Companion;
    const CGamePanelVH::SLayout& Layout = Companion.GetLayout();
    CPanelSlide Slide;
    SlideAway Corners; // leave the view while people talk

    CInventoryRow Inventory;
    CHogPushRow HogPush;
    CHog2PushRow Hog2Push;
    CCarriedItem Carried;
    CPredmetMenu PredmetMenu;

    CHogWords HogWords;
    CFloatingTexts FloatingTexts;

    CHintSkipButtons HintSkip{Companion};
    CHintMarkers HintMarkers;

    CPanelCursor Pointer;
    CPortalButton PortalButton;
    CMoveArrows MoveArrows;

    CPanelDialog Dialog;
    CPanelCheats Cheats;
};

// What episode and scenes borrow from the panel. They keep plain pointers, so it stays where it is when the panel is
// loaded anew.
struct SPanelLoans
{
    std::array<kvtgame::CStaticObject3D, 5> DarkScreens;
    kvtgame::CStaticObject3D HoleModel;
    kvtgame::CParticleSystem LevelParticlesA, LevelParticlesB, RegionParticlesA, RegionParticlesB;
    kvtgame::CParticleSystem GlobalRegionParticlesA, GlobalRegionParticlesB;
};
