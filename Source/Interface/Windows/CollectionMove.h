#pragma once

#include "Cursor.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

// Announces a found piece of a collection. The scene draws its swirl.
// Until it joins the game its pointer stays null, and everybody does without it.
class CCollectionMove : public kvtgame::CGUIForm
{
public:
    virtual void Show(CBaseEpisod*, int /*kind*/, Str /*name*/) {}
    virtual void StartOverlay(const kvtmath::Vec3&, kvtgame::CBaseGeometryObject*) {}
    virtual bool RenderOverlay(const kvtmath::Mat4&) { return false; } // false: it has ended
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void ForgetOwner() {}
    virtual void UpdateOverlay(float /*dt*/) {}
    virtual void ResetOverlay() {}
    virtual void Hide() {}
};

inline CCollectionMove* g_pCollectionMove = nullptr;
