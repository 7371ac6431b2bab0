/*
 * Helpers that the panel's parts share, for loading models with a logged failure, composing label
 * texts and drawing things at a place. They keep no state of their own, but the drawing ones
 * change the object they are given: RenderAt moves it and hands it to RenderFaded, which sets its
 * alpha.
 */
#include "Interface/Panel/Parts/PanelTools.h"

#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <cmath>

using kvtmath::Vec3;

namespace {

// Passes the result through, so that a loader can report and return in one expression.
bool Loaded(bool success, Str name)
{
    if (!success)
    {
        kvtcore::LogError(L"Load game panel %s", name);
    }
    return success;
}

}

bool IsInMagicMachine(const CBaseEpisod& episode)
{
    return episode.GetLevel() && episode.GetLevel()->GetName() == MagicMachineScene;
}

std::wstring GetTipKey(const CHintMenu* box)
{
    return box && box->IsShown() ? box->GetMessageKey() : L"";
}

void FoldSatchel()
{
    if (g_pGPSubMenuVH)
    {
        g_pGPSubMenuVH->FoldAway();
    }
}

bool LoadPanelModel(kvtgame::CStaticObject3D& model, Str name, unsigned flags)
{
    return Loaded(model.LoadModel(L"I_Game_panel.KVTM", name, flags), name);
}

bool LoadPanelMesh(kvtgame::CTriangleObject3D& mesh, Str name, const wchar_t* logName)
{
    return Loaded(mesh.LoadModel(L"I_Game_panel.KVTT", name, KVT_LM_GEOMETRY), logName ? logName : name);
}

std::wstring ReadFormText(kvtgame::CGUILabel* label)
{
    if (!label)
    {
        return {};
    }
    label->SetText(L""); // a label without a key would keep the last number
    label->ReLoadTexts();
    return label->GetText();
}

void ShowTextAndCount(kvtgame::CGUILabel* label, Str text, int count)
{
    if (label)
    {
        // "Left" and 3 give "Left 3"; an empty text gives "3" without a leading space.
        label->SetText((text.empty() ? text : text + L" ") + std::to_wstring(count));
    }
}

void RenderAt(kvtgame::CBaseGeometryObject* object, const Vec3& place, float alpha)
{
    if (object)
    {
        object->SetPosition3D(place);
        RenderFaded(object, alpha);
    }
}

void RenderFaded(kvtgame::CBaseGeometryObject* object, float alpha)
{
    // At alpha 0 or below nothing is drawn and the object keeps its earlier alpha, though RenderAt
    // has already moved it.
    if (object && alpha > 0)
    {
        object->SetAlpha(alpha);
        object->Render();
    }
}

void RenderLifted(kvtgame::CStaticObject3D& model, const Vec3& home, float pulsePhase)
{
    constexpr float lift = 20, size = 1.2f, glow = 0.4f;
    const Vec3 scale = model.GetScale();
    model.SetScale({scale.x * size, scale.y, scale.z * size});
    RenderAt(&model, {home.x, CursorDepth, home.z + lift});
    model.RenderAsOverlay(glow * (1 + std::sin(pulsePhase)));
    // Without this the size would grow by 1.2 with each call. The overlay above swings between 0
    // and 0.8.
    model.SetScale(scale);
}

Vec3 GetHopPlace(const Vec3& from, const Vec3& to, float t, float height)
{
    // The factor 4t(1 - t) is 0 at both ends and 1 at t = 0.5, so a distance of 200 with height
    // 0.35 rises by 70 halfway.
    return kvtmath::Lerp(from, to, t) + Vec3{0, 0, 4 * t * (1 - t) * height * kvtmath::Distance2D(from, to)};
}
