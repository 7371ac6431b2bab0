#include "DrawModels/Drawing.h"

#include "Support/Borrowing.h"
#include "Support/Numbers.h"
#include "Support/Problems.h"

#include <algorithm>
#include <array>
#include <cstring>

namespace {
struct SFound
{
    const TiXmlElement* Element = nullptr;
    Transform Outside; // of all groups round it
};

SFound FindGroup(const TiXmlElement* element, const char* id, const Transform& outside = {})
{
    for (; element; element = element->NextSiblingElement())
    {
        const char* own = element->Attribute("id");
        if (own && std::strcmp(own, id) == 0)
            return {element, outside};
        const char* transform = element->Attribute("transform");
        const auto inside = outside * ReadTransform(transform ? transform : "").value_or(Transform());
        if (const SFound found = FindGroup(element->FirstChildElement(), id, inside); found.Element)
            return found;
    }
    return {};
}

// Lights see the slope from pixel to pixel, while the heights of a relief do not grow with its size.
void DeepenReliefs(TiXmlElement* element, double fineness)
{
    for (; element; element = element->NextSiblingElement())
    {
        if (element->ValueStr() == "feDiffuseLighting" || element->ValueStr() == "feSpecularLighting")
        {
            double height = 1;
            element->QueryDoubleAttribute("surfaceScale", &height);
            element->SetDoubleAttribute("surfaceScale", height * fineness);
        }
        DeepenReliefs(element->FirstChildElement(), fineness);
    }
}

void AddLayers(const TiXmlElement& element, std::vector<std::string>& layers)
{
    const bool together = std::ranges::any_of(std::array{"filter", "opacity", "mask", "clip-path", "style"},
                                              [&](const char* name) { return element.Attribute(name); });
    if (together || element.ValueStr() != "g")
        layers.push_back(element.Attribute("id"));
    else
        for (const TiXmlElement* part = element.FirstChildElement(); part; part = part->NextSiblingElement())
            AddLayers(*part, layers);
}
}

CDrawing::CDrawing(const std::filesystem::path& file, CProblems& problems) : Problems(problems), Stem(file.stem())
{
    ReadWholeDrawing(file, Document, problems);
    if (!Document.RootElement())
        return;
    std::set<std::string> ids;
    PrepareIds(*Document.RootElement(), ids);
    ReadHead();
}

void CDrawing::PrepareIds(TiXmlElement& element, std::set<std::string>& ids)
{
    if (const char* pattern = element.Attribute("data-name"); pattern && !element.Attribute("id"))
        element.SetAttribute("id", std::string("series ") + pattern);

    const char* id = element.Attribute("id");
    if (id && !ids.insert(id).second)
        Problems.Add(element.Row(), id, "the name is used twice");
    if (element.ValueStr() == "image")
        Problems.Add(element.Row(), id ? id : "<image>", "drawings hold no bitmaps");
    const bool needsNames = id && std::set<std::string>{"models", "meshes", "points", "pictures"}.contains(id);
    for (TiXmlElement* child = element.FirstChildElement(); child; child = child->NextSiblingElement())
    {
        PrepareIds(*child, ids);
        if (!needsNames && !child->Attribute("id"))
            child->SetAttribute("id", *ids.insert("part " + std::to_string(ids.size())).first);
    }
}

void CDrawing::ReadHead()
{
    const TiXmlElement* root = Document.RootElement();
    const char* viewBox = root->Attribute("viewBox");
    const auto box = ReadNumbers(viewBox ? viewBox : "");
    if (box && box->size() == 4 && (*box)[2] >= 1 && (*box)[3] >= 1 && (*box)[2] <= 8192 && (*box)[3] <= 8192)
        ViewBox = {(*box)[0], (*box)[1], (*box)[2], (*box)[3]};
    else
        Problems.Add(root->Row(), "<svg>", "needs a viewBox, at most 8192 units wide and high");

    const auto flag = [](const TiXmlElement* group, const char* name) {
        const char* value = group ? group->Attribute(name) : nullptr;
        return value && std::strcmp(value, "1") == 0;
    };
    const TiXmlElement* models = FindGroup(root, "models").Element;
    const TiXmlElement* meshes = FindGroup(root, "meshes").Element;
    if (!models && !meshes && !FindGroup(root, "points").Element && !FindGroup(root, "pictures").Element)
        Problems.Add("has none of the groups models, meshes, points and pictures");
    Split = flag(models, "data-split");
    Stacked = flag(meshes, "data-stack");
    if (models && models->Attribute("data-scale"))
    {
        Scale = CElement(*models, {}, Problems).Number("data-scale", 0);
        if (Scale <= 0)
            Problems.Add(models->Row(), "models", "data-scale must be greater than 0");
    }
}

std::vector<CElement> CDrawing::GetChildren(const char* name) const
{
    const auto [group, outside] = FindGroup(Document.RootElement(), name);
    if (!group)
        return {};

    std::vector<CElement> children;
    const Transform inside = CElement(*group, outside, Problems).ToDrawing();
    for (const TiXmlElement* child = group->FirstChildElement(); child; child = child->NextSiblingElement())
    {
        const CElement& element = children.emplace_back(*child, inside, Problems);
        if (element.GetName().empty())
            element.Report("needs an id or a data-name");
        if (element.GetName().find_first_of("/\\") != std::string::npos)
            element.Report("names become file names and hold no slashes");
    }
    return children;
}

std::vector<std::string> CDrawing::GetLayers(const std::string& id) const
{
    std::vector<std::string> layers;
    AddLayers(*FindGroup(Document.RootElement(), id.c_str()).Element, layers);
    return layers;
}

// Things that stand smaller in the game than they are drawn are fine enough.
double CDrawing::GetFineness() const
{
    return std::max(ScreenFineness * Scale, 1.0);
}

std::string CDrawing::GetText() const
{
    TiXmlDocument document = Document;
    for (const char* size : {"viewBox", "width", "height"})
        document.RootElement()->RemoveAttribute(size);
    DeepenReliefs(document.RootElement(), GetFineness());
    return PrintDrawing(document);
}
