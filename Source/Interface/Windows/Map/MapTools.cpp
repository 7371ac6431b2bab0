#include "Interface/Windows/Map/MapTools.h"

MapModel LoadMapModel(Str file, Str name, bool onPixels)
{
    auto model = std::make_unique<kvtgame::CStaticObject3D>();
    if (name.empty() || !model->LoadModel(file, name, KVT_LM_GEOMETRY))
    {
        return nullptr;
    }
    model->SetRender2D(onPixels);
    return model;
}

MapMesh LoadMapMesh(Str file, Str name)
{
    auto mesh = std::make_unique<kvtgame::CTriangleObject3D>();
    return !name.empty() && mesh->LoadModel(file, name, KVT_LM_GEOMETRY) ? std::move(mesh) : nullptr;
}

std::vector<const TiXmlElement*> FindChildrenAfter(const TiXmlElement* parent, std::string_view name,
                                                   std::string_view after)
{
    std::vector<const TiXmlElement*> children;
    const TiXmlElement* child = kvt::FirstChildElementUpper(parent, after);
    while ((child = kvt::IterateChildrenElementUpper(parent, name, child)))
    {
        children.push_back(child);
    }
    return children;
}
