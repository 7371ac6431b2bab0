#pragma once

#include "Tavo/Core/Result.h"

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

// An effect is described by the child Properties of an element. False, or null: there is none, or loading fails.
bool LoadProperties(kvtgame::CBaseGeometryObject& effect, const TiXmlElement* description,
                    const std::wstring& modelFile, unsigned flags = KVT_LM_GEOMETRY);
std::unique_ptr<kvtgame::CBaseGeometryObject>
LoadObjectOfType(const std::wstring& type, const TiXmlElement* description, const std::wstring& modelFile);

template <class T>
std::unique_ptr<T> LoadEffect(const TiXmlElement* description, const std::wstring& modelFile,
                              unsigned flags = KVT_LM_GEOMETRY)
{
    auto effect = std::make_unique<T>();
    return LoadProperties(*effect, description, modelFile, flags) ? std::move(effect) : nullptr;
}
