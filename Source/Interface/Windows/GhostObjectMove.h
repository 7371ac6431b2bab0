#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

// Announces a found fidget, a thing that flits between two shapes. The scene draws its swirl.
// Until it joins the game its pointer stays null, and everybody does without it.
class CGhostObjectMove : public kvtgame::CGUIForm
{
public:
    virtual void Show(CBaseEpisod*) {}
    virtual void StartOverlay(const kvtmath::Vec3&, kvtgame::CBaseGeometryObject*) {}
    virtual bool RenderOverlay(const kvtmath::Mat4&) { return false; } // false: it has ended
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void ForgetOwner() {}
    virtual void UpdateOverlay(float /*dt*/) {}
    virtual void ResetOverlay() {}
    virtual void Hide() {}
};

inline CGhostObjectMove* g_pGhostObjectMove = nullptr;
