#pragma once

#include <memory>
#include <string>

class TiXmlElement;

namespace kvtgame {
class CBaseGeometryObject;
class CGUIBaseObject;
class CMislya;
class CMouseCursor;
}

// Small steps that many windows take.

// Polls one button: true in the frame of the click. Null: false.
bool Clicked(kvtgame::CGUIBaseObject* button, float dt, kvtgame::CMouseCursor* cursor);

// Keeps its distance from an edge or corner of the view, however large that is: the saved place plus what the view has
// beyond the design area on this side (1 right or up, -1 left or down, 0 neither). Call it after each layout.
void PinToEdge(kvtgame::CBaseGeometryObject* object, int signX, int signZ);

// The bubble of the element Mislya below a window's Component; null: it has none.
std::unique_ptr<kvtgame::CMislya> LoadThought(const TiXmlElement* component, unsigned flags);
// A subtitle, at the lower edge of the design area.
void ShowThought(kvtgame::CMislya& bubble, const std::wstring& text);
