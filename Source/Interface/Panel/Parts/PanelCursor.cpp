/*
 * Holds the chosen cursor kind, the last cursor position and the clocks for everything that
 * pulses, rocks or spins. Update advances the clocks, stores the position and passes the look on
 * to the engine's cursor; the render methods then draw the gear and the exit arrow at the stored
 * position. The kind and the portal arrow should therefore be set before Update, and drawing
 * should follow it.
 */
#include "Interface/Panel/Parts/PanelCursor.h"

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

// The entries of Looks must stay in the order of ECursorKind: FindKind casts an index to a kind,
// and Apply uses the kind as an index. A null Cursor means that no engine cursor is set for the
// kind.
struct SLook
{
    const wchar_t* Word;   // in scripts
    const wchar_t* Cursor; // of the engine
};

// By kind
constexpr SLook Looks[] = {{L"", nullptr},         {L"shesterni", L"cur_shesternya"},
                           {L"push", L"cur_vzat"}, {L"click", L"cur_click"},
                           {L"glaz", L"cur_glaz"}, {L"lupa", L"cur_lupa"},
                           {L"portal", nullptr}};

// A missing render system is treated like a failed load: the file is logged and loading goes on.
void LoadTexture(kvtcore::CTexture& texture, const wchar_t* file, unsigned flags)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || render->LoadTextureFile(file, texture, flags) < 0)
    {
        kvtcore::LogError(L"%s", file);
    }
}

}

void CPanelCursor::Load(unsigned flags)
{
    constexpr float gearSize = 0.8f;
    LoadTexture(ArrowTexture, L"Strelki_system.tga", flags);
    LoadTexture(ArrowTextureAlt, L"Strelki.tga", flags);
    for (size_t frame = 0; frame < CursorIcons.size(); ++frame)
    {
        // Frames count from 0 but the models from 1, so the four are Cur_1 to Cur_4.
        if (!CursorIcons[frame].LoadModel(L"Cur_shest.KVTM", kvt::Format(L"Cur_%i", frame + 1), flags))
        {
            kvtcore::LogError(L"Load Cur_shest: Cur_1");
        }
        CursorIcons[frame].SetScale({gearSize, 1, gearSize});
    }
}

ECursorKind CPanelCursor::FindKind(Str word)
{
    // "GLAZ" matches the entry at index 4 and gives kind 4; an unknown word gives Plain.
    const int kind = kvt::IndexIf(Looks, [&](const SLook& look) { return kvt::EqualNoCase(look.Word, word); });
    return kind == kvt::None ? ECursorKind::Plain : ECursorKind(kind);
}

void CPanelCursor::SetPortal(std::optional<kvtgame::CStaticObject3D> arrow, const Vec3& direction)
{
    // An empty arrow drops the previous one, and Apply then leaves the pointer visible.
    PortalModel = std::move(arrow);
    PortalDirection = direction;
}

// ---- Arrows

std::optional<kvtgame::CStaticObject3D> CPanelCursor::MakeArrow(const kvtgame::CBaseGeometryObject* exit) const
{
    // The cast gives null for a null exit as well as for one that is not a model, so both end
    // here.
    const auto* model = dynamic_cast<const kvtgame::CStaticObject3D*>(exit);
    if (!model)
    {
        return std::nullopt;
    }
    kvtgame::CStaticObject3D arrow = *model;
    arrow.LoadTransformForMesh();
    arrow.SetRender2D(false);
    arrow.SetTexture(TempPlayer.CursorWindows ? ArrowTexture : ArrowTextureAlt);
    return arrow;
}

Vec3 CPanelCursor::Rock(const Vec3& place, const Vec3& direction) const
{
    constexpr float swing = 5; // units
    // The sine runs from -1 to 1: a place at z = 100 with direction (0, 0, -1) rocks between 95
    // and 105. The height is replaced, so the arrow always lies at CursorDepth.
    const Vec3 rocked = place + direction * (swing * std::sin(WobblePhase));
    return {rocked.x, CursorDepth, rocked.z};
}

// ---- Frame

void CPanelCursor::Update(float dt, Cursor cursor)
{
    constexpr float pulseSpeed = 4; // radians a second
    constexpr float gearSpeed = 18; // frames a second
    CursorPhase = std::fmod(CursorPhase + pulseSpeed * dt, FullTurn);
    WobblePhase = std::fmod(WobblePhase + FullTurn * dt, FullTurn);
    // The remainder keeps the frame below 4, so that it can index CursorIcons: at 60 frames a
    // second, 3.9 + 0.3 wraps to 0.2. The two phases above wrap at a full turn in the same way.
    GearIconFrame = std::fmod(GearIconFrame + gearSpeed * dt, float(CursorIcons.size()));
    // Without a cursor the last known point stays in use.
    if (cursor)
    {
        CursorPoint = cursor->GetPosition3D();
        Apply(*cursor);
    }
}

void CPanelCursor::Apply(kvtgame::CMouseCursor& cursor)
{
    if (const wchar_t* look = Looks[size_t(CursorKind)].Cursor)
    {
        // The second argument is true just in the step in which the kind changes, and never for
        // the gears. That is why AppliedCursorKind is updated last.
        cursor.SetCursor(look, CursorKind != AppliedCursorKind && CursorKind != ECursorKind::Gears);
    }
    else if (CursorKind == ECursorKind::Portal && PortalModel)
    {
        cursor.SetVisible(false); // the arrow stands for it; an exit without one must not take the pointer away
    }
    AppliedCursorKind = CursorKind;
}

void CPanelCursor::RenderGearIcon()
{
    constexpr Vec3 offset{91, 0, -19};
    if (ShowCursorIcon)
    {
        RenderAt(&CursorIcons[size_t(GearIconFrame)], CursorPoint + offset);
    }
}

void CPanelCursor::RenderPortalArrow()
{
    if (CursorKind == ECursorKind::Portal && PortalModel)
    {
        RenderAt(&*PortalModel, Rock(CursorPoint, PortalDirection));
    }
}
