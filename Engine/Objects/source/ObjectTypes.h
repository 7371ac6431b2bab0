#pragma once

#include <memory>
#include <string>

class TiXmlElement;

namespace kvtgame {
class CBaseGeometryObject;
class CBaseObject;
template <class T> class CFabrikObject;
}

// Joins the classes of living scene objects to their type words in the objects files of scenes. Called once, at the
// start of the game; scenes then make their objects through the factory.
void RegisterObjectTypes(kvtgame::CFabrikObject<kvtgame::CBaseObject>& factory);

// By the game's factory. Null: there is no such type.
std::unique_ptr<kvtgame::CBaseGeometryObject> MakeObjectOfType(const std::wstring& type);
// The same, loaded from the element's child Properties. Null also when there is none, or loading fails.
std::unique_ptr<kvtgame::CBaseGeometryObject>
LoadObjectOfType(const std::wstring& type, const TiXmlElement* description, const std::wstring& modelFile);
