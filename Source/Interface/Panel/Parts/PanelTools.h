#pragma once

#include "Cursor.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Math/Math.h"

class CBaseEpisod;
class CHintMenu;

namespace kvtgame {
class CStaticObject3D;
class CTriangleObject3D;
}

// What the parts of the game panel share: what they ask of the rest of the game, and how they find and draw their
// models.

inline constexpr float CursorDepth = 249; // of what hangs on the cursor: before everything in a scene
inline constexpr const wchar_t* MagicMachineScene = L"Back_MM.xml"; // it has neither inventory nor hints

bool IsInMagicMachine(const CBaseEpisod& episode);

std::wstring GetTipKey(const CHintMenu* box); // of the message on show; empty: none
void FoldSatchel();                           // the player has turned to something else

// From the panel's own containers. A failure is logged as "Load game panel <logName>" and leaves the object empty.
bool LoadPanelModel(kvtgame::CStaticObject3D& model, Str name, unsigned flags);
bool LoadPanelMesh(kvtgame::CTriangleObject3D& mesh, Str name, const wchar_t* logName = nullptr);

// Labels that show their own text with a number behind it. Both accept null.
std::wstring ReadFormText(kvtgame::CGUILabel* label); // in the current language, without any number
void ShowTextAndCount(kvtgame::CGUILabel* label, Str text, int count);

// Both accept null, and leave the object with this place and alpha.
void RenderAt(kvtgame::CBaseGeometryObject* object, const kvtmath::Vec3& place, float alpha = 1);
void RenderFaded(kvtgame::CBaseGeometryObject* object, float alpha = 1);
// A finger covers what it carries, so the thing stays above its place instead, larger and pulsing.
void RenderLifted(kvtgame::CStaticObject3D& model, const kvtmath::Vec3& home, float pulsePhase);

// On the way from one place to another, t from 0 to 1; in the middle it is higher by this part of the distance.
kvtmath::Vec3 GetHopPlace(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float t, float height);
