#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <memory>
#include <string_view>
#include <tinyxml.h>
#include <vector>

// What the classes of the map share. Nearly all of its pictures are optional, so they are handled in groups whose
// missing members are skipped.

using MapModel = std::unique_ptr<kvtgame::CStaticObject3D>;
using MapMesh = std::unique_ptr<kvtgame::CTriangleObject3D>;

inline constexpr float ClosedWayAlpha = 0.65f; // of the way to a closed place, and of its pin

// Null: the name is empty, or the container lacks it, which is logged. Pictures are read when they are first drawn.
MapModel LoadMapModel(Str file, Str name, bool onPixels = true);
MapMesh LoadMapMesh(Str file, Str name);

template <class Call, class... Pointers> void ForEachOf(Call call, const Pointers&... objects)
{
    ((objects ? void(call(*objects)) : void()), ...);
}
template <class... Pointers> void RenderEach(const Pointers&... objects)
{
    ForEachOf([](auto& object) { object.Render(); }, objects...);
}
template <class... Pointers> void FadeEach(float alpha, const Pointers&... objects)
{
    ForEachOf([=](auto& object) { object.SetAlpha(alpha); }, objects...);
}
template <class... Pointers> void MoveEach(const kvtmath::Mat4& world, const Pointers&... objects)
{
    ForEachOf([&](auto& object) { object.SetWorldMatrix3D(world); }, objects...);
}
template <class... Pointers> void UnLoadEach(unsigned flags, const Pointers&... objects)
{
    ForEachOf([=](auto& object) { object.UnLoad(flags); }, objects...);
}

// An attribute of the first child of this name.
template <class T>
void ReadChild(const TiXmlElement* parent, std::string_view child, std::string_view attribute, T& value)
{
    kvt::Read(kvt::FirstChildElementUpper(parent, child), attribute, value);
}
// The children of this name that follow the first one named `after`; all of them when there is no such one.
std::vector<const TiXmlElement*> FindChildrenAfter(const TiXmlElement* parent, std::string_view name,
                                                   std::string_view after);
