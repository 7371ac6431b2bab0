/*
 * Loads the panel's widgets, models and animations, keeps them at the edges of the view and
 * prepares them for sliding out. Load finds the widgets and models first, because GetCornerObjects
 * gathers what those steps have filled. That one list serves both the pinning and the slide, so an
 * object left out of it gets neither. RegisterSlideObjects runs before ReInitLayout, which pins
 * everything and then lets the slide take the resulting places as homes. HasDiary and HasMap are
 * the gates that the frame step and the drawing ask before they offer a button.
 */
#include "Interface/Panel/GamePanelVH.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Objects/source/MaxAnim.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"

namespace {

constexpr const wchar_t* ModelFile = L"I_Game_panel.KVTM";
constexpr const wchar_t* MeshFile = L"I_Game_panel.KVTT";
constexpr const wchar_t* AnimationFile = L"Data\\Interface\\game_panel_anim.xml";

constexpr float HintBarDepth = 800, SkipBarDepth = 900;
constexpr float BarMargin = 10;                             // units that a mask goes beyond its bar
constexpr kvtmath::Vec3 DiaryParticlesPlace{-453, 0, -252}; // in the design area
constexpr int Left = -1, Right = 1, Down = -1, Up = 1;

}

CGamePanelVH::CGamePanelVH() = default;

CGamePanelVH::~CGamePanelVH() = default;

// ---- Loading

void CGamePanelVH::Load(const kvtgame::CGUIBaseObject& form, unsigned flags)
{
    PlotTimeChange.Load(flags);
    FindWidgets(form);
    LoadDiary(flags);
    if (!MapCloseShape.LoadModel(MeshFile, L"B_MapClose_T", flags))
    {
        kvtcore::LogError(L"Load game panel TPanelButtonOpenMap");
    }
    LoadAnimations();
    Bars[HintBar].Load(ModelFile, L"S_Hint", HintBarDepth, flags);
    Bars[SkipBar].Load(ModelFile, L"S_Skip", SkipBarDepth, flags);
    if (const Widget* size = form.GetChild(L"HintSkipSizeModel"))
    {
        // A model 92 wide gives 102. Without the widget the member keeps its default, so
        // SetBarFill has a size to work with either way.
        BarSize = size->GetRectRender().width + BarMargin;
    }

    RegisterSlideObjects();
    ReInitLayout();
}

void CGamePanelVH::FindWidgets(const kvtgame::CGUIBaseObject& form)
{
    // These pointers are borrowed: nothing here deletes them, so the form has to live as long as
    // this object uses them.
    StrategyButton = form.GetChild(L"BStrategy");
    ReloadButton = form.GetChild(L"BReload");
    DiaryButton = form.GetChild(L"BDnevnik");
    DiaryCloseButton = form.GetChild(L"BDnevnikClose");
    DiaryName = form.GetChild(L"BDnevnikName");
    DiaryTop = form.GetChild(L"gp_dnevnik_Top");
    MapButton = form.GetChild(L"BMap");
    MapCloseButton = form.GetChild(L"BMapClose");
    MapName = form.GetChild(L"BMapName");
    BarText = form.GetChild(L"gp_right_Top_bottomText");
    AdditionsOpen = {form.GetChild(L"BAdditions"), form.GetChild(L"BAdditionsNameOpen"),
                     form.GetChild(L"BAdditionsOpenShadow"), form.GetChild(L"BAdditionsOpenShadowTap")};
    AdditionsClose = {form.GetChild(L"BAdditionsClose"), form.GetChild(L"BAdditionsNameClose"),
                      form.GetChild(L"BAdditionsCloseShadow"), form.GetChild(L"BAdditionsCloseShadowTap")};
    // Comes after the lookups, since it goes through the label pointers that were just found.
    HideNames();
}

void CGamePanelVH::LoadDiary(unsigned flags)
{
    for (size_t i = 0; i < DiaryFrames.size(); ++i)
    {
        // Names count from 1 and are padded to two digits: index 0 loads O_DnevnikAnim_01, index
        // 23 loads O_DnevnikAnim_24.
        DiaryFrames[i].LoadModel(ModelFile, kvt::Format(L"O_DnevnikAnim_%.2d", int(i) + 1), flags);
    }
    DiaryCloseGlow.LoadModel(ModelFile, L"B_DnevnikClose_sel", flags);
    // This mesh is for picking, not drawing: IsOverDiaryHighlight tests the pointer against it
    // while the highlighted book lies open.
    if (!DiaryCloseShape.LoadModel(MeshFile, L"B_DnevnikClose_T", flags))
    {
        kvtcore::LogError(L"Load game panel TPanelButtonOpenDiary");
    }
    DiaryParticles.LoadEffect(L"Data\\Particles\\Game_panel_diary", KVT_LM_GEOMETRY | KVT_LM_TEXTURES);
}

void CGamePanelVH::LoadAnimations()
{
    // All three lists come from the same file, so when the first load fails the other two are not
    // tried. The map's lists then stay empty and the loops over them do nothing.
    if (LoadMaxAnims(DiaryAnims, AnimationFile, "MaxAnim", ModelFile)) // else the file has been complained of
    {
        LoadMaxAnims(MapAnims, AnimationFile, "MapMaxAnim", ModelFile);
        LoadMaxAnims(MapHoverAnims, AnimationFile, "MapSelMaxAnim", ModelFile);
    }
}

// ---- Layout and slide

// The names are not among them: they are drawn wherever their buttons are.
std::vector<CGamePanelVH::SCornerObject> CGamePanelVH::GetCornerObjects()
{
    std::vector<SCornerObject> objects{{StrategyButton, Right, Up}, {ReloadButton, 0, Down}};
    const auto add = [&](int side, const auto& group) {
        // A group holds either plain or unique pointers; std::to_address turns both into the plain
        // pointer that the list stores.
        for (const auto& object : group)
        {
            objects.push_back({std::to_address(object), side, Down});
        }
    };
    using Group = std::initializer_list<kvtgame::CBaseGeometryObject*>;

    add(Left, Group{DiaryButton, DiaryCloseButton, DiaryTop, &DiaryCloseGlow, &DiaryCloseShape});
    add(Left, DiaryAnims);
    // The frames are stored by value, so each goes in by address as a group of one.
    for (kvtgame::CStaticObject3D& frame : DiaryFrames)
    {
        add(Left, Group{&frame});
    }
    add(Left, Group{AdditionsOpen.Button, AdditionsOpen.Shadow, AdditionsOpen.TapShadow});
    add(Left, Group{AdditionsClose.Button, AdditionsClose.Shadow, AdditionsClose.TapShadow});

    add(Right, Group{MapButton, MapCloseButton, &MapCloseShape, BarText});
    add(Right, MapAnims);
    add(Right, MapHoverAnims);
    add(Right, Bars[HintBar].GetModels());
    add(Right, Bars[SkipBar].GetModels());
    return objects;
}

void CGamePanelVH::ReInitLayout()
{
    for (const SCornerObject& corner : GetCornerObjects())
    {
        PinToEdge(corner.Object, corner.SignX, corner.SignZ);
    }
    const float extraX = BaseAppSettings.InterfaceOffsetX, extraZ = BaseAppSettings.InterfaceOffsetY;
    // The particles are not a corner object, so they are moved by hand, left and down. Offsets of
    // 100 and 20 put them at (-553, 0, -272). They take no part in the slide.
    DiaryParticles.SetPosition3DWithParticles(DiaryParticlesPlace + kvtmath::Vec3{-extraX, 0, -extraZ});
    Slide.TakeHomes();
}

void CGamePanelVH::RegisterSlideObjects()
{
    for (const SCornerObject& corner : GetCornerObjects())
    {
        // Only the vertical sign is passed on: the guide's button leaves upwards, everything else
        // downwards.
        Slide.Add(corner.Object, corner.SignZ);
    }
}

// ---- Questions and small commands

kvtmath::Vec3 CGamePanelVH::GetDiaryButtonPos() const
{
    return DiaryButton ? DiaryButton->GetPosition3D() : kvtmath::Vec3{};
}

kvtmath::Vec3 CGamePanelVH::GetMapButtonPos() const
{
    return MapButton ? MapButton->GetPosition3D() : kvtmath::Vec3{};
}

void CGamePanelVH::SetBarFill(EBar bar, float fill)
{
    // With a size of 102, a fill of 1 gives a shift of 0, 0.25 gives 76.5 and 0 gives the full
    // 102. The fill is not clamped, so callers keep it between 0 and 1.
    Bars[bar].SetMaskShift((1 - fill) * BarSize);
}

// No button is shown that would lead nowhere, or before the notebook has flown there.
bool CGamePanelVH::HasDiary()
{
    // While the book is still being carried the answer is no, which also holds back the countdown
    // in UpdateDiaryHighlight.
    const bool arrives = g_pBookVHMove && g_pBookVHMove->IsCarryingDiary();
    return g_pDnevnik && TempPlayer.GetCurrentProgress().DiaryOpened && !arrives;
}

bool CGamePanelVH::HasMap()
{
    return g_pMap && TempPlayer.GetCurrentProgress().MapOpened;
}
