#include "CheckContent/Check.h"

#include <algorithm>

namespace {

constexpr const char* ExtrasEpisode = "2";        // it has no map
constexpr const char* OnlyLookedAt = "free_Look"; // the one zone that every scene may have

// What a scene asks of its own drawing, unless its description names another.
struct SDrawing
{
    std::string Models, Meshes, Points;

    SDrawing(const SPlace& place, Xml scene)
        : Models(Attribute(scene, "FileRender", place.Name + ".KVTM")),
          Meshes(Attribute(scene, "FileTriangle", place.Name + ".KVTT")), Points(place.Name + ".KVTP")
    {}
};

void CheckObjects(CCheck& check, const SScene& scene, const SDrawing& drawing)
{
    Names effects; // their objects need no models
    for (Xml effect : Children(scene.Effects))
        effects.insert(Attribute(effect, "NameObj"));

    for (Xml object : Children(Child(scene.Root, "Objects")))
    {
        for (const std::string& model : ReadSeries(object, "NameModel"))
            check.Need(check.Stock.GetContainer(drawing.Models).contains(model) || effects.contains(model), object,
                       "there is no model " + model + " in " + drawing.Models);
        for (const std::string& mesh : ReadSeries(object, "TriangleModel"))
            check.Need(check.Stock.GetContainer(drawing.Meshes).contains(mesh), object,
                       "there is no mesh " + mesh + " in " + drawing.Meshes);
    }
    for (Xml zone : Descendants(Child(scene.Root, "Logic")))
        for (const std::string& mesh : ReadSeries(zone, "Triangle"))
            check.Need(check.Stock.GetContainer(drawing.Meshes).contains(mesh), zone,
                       "there is no mesh " + mesh + " in " + drawing.Meshes);
}

// A zone that is opened is open wherever it stands: one name in two scenes sends hints and map to the wrong one.
void CheckZones(CCheck& check, Xml scene, Names& others)
{
    Names zones;
    for (Xml zone : Children(Child(scene, "Logic")))
        for (const std::string& name : ReadSeries(zone, "Name"))
        {
            const std::string whole = Lower(Attribute(zone, "Kind")) + '_' + name;
            check.Need(whole == OnlyLookedAt || !others.contains(whole), zone, "another scene has a zone " + whole);
            zones.insert(whole);
        }
    others.merge(zones);
}

// All that an effect may name: the objects of its scene, and what is in the containers that it can reach.
Names GatherNames(const CStock& stock, const SScene& scene, const SDrawing& drawing, Xml effect)
{
    std::vector<std::string> files{drawing.Models, drawing.Meshes, drawing.Points};
    for (Xml part : Descendants(effect))
        for (const TiXmlAttribute* attribute = part->FirstAttribute(); attribute; attribute = attribute->Next())
            if (Lower(attribute->ValueStr()).find(".kvt") != std::string::npos)
                files.push_back(attribute->ValueStr());

    Names names = scene.Models;
    for (const std::string& file : files)
        names.insert(stock.GetContainer(file).begin(), stock.GetContainer(file).end());
    return names;
}

// An effect that shows a series names only what comes before the numbers.
bool HasNameOrSeries(const Names& names, const std::string& name)
{
    const std::string stem = name.substr(0, name.find('%'));
    return std::ranges::any_of(names, [&](const std::string& one) {
        return one.starts_with(stem) && one.find_first_not_of("_0123456789", stem.size()) == one.npos;
    });
}

void CheckKeyframes(CCheck& check, Xml part)
{
    const std::string file = Attribute(part, "FileAnim"), name = Attribute(part, "NameAnim");
    const SSource* keyframes = check.Stock.FindSource(file);
    if (keyframes && keyframes->Is("MaxAnimation") && !name.empty())
        check.Need(std::ranges::any_of(Descendants(keyframes->GetRoot(), "Node"),
                                       [&](Xml node) { return Attribute(node, "name") == name; }),
                   part, "there is no node " + name + " in " + file);
}

void CheckEffect(CCheck& check, const SScene& scene, const SDrawing& drawing, Xml effect)
{
    const std::string object = Attribute(effect, "NameObj"), type = Attribute(effect, "Type");
    check.Need(scene.Models.contains(object), effect, "the scene has no object " + object);
    check.Need(check.Stock.IsInCode(type), effect, "there is no type of effect " + type);

    const Names names = GatherNames(check.Stock, scene, drawing, effect);
    for (Xml part : Descendants(effect))
    {
        for (const char* attribute : {"NameModel", "NameModel2", "NameTriangle", "NameSpline", "NameModelPoint"})
            if (const std::string name = Attribute(part, attribute); !name.empty())
                check.Need(HasNameOrSeries(names, name), part, "the drawing has no " + name);
        if (const std::string path = Attribute(part, "Path"); !path.empty() && type.starts_with("PARTICLE"))
            check.NeedFile(part, path + ".xml");
        CheckKeyframes(check, part);
    }
}

void CheckMapRow(CCheck& check, const SScene& scene, Xml row)
{
    if (Attribute(Child(row, "InMap"), "Value") != "0")
        check.NeedText(row, "k_map", Attribute(row, "Name"));
    for (Xml closed : Children(row, "CloseLocationCondition"))
        check.NeedText(closed, "k_map", Attribute(closed, "Text"));
    for (Xml part : Children(row))
        if (IsCalled(part, "Sosed") || IsCalled(part, "ParentBack") || IsCalled(part, "InMapParentBack"))
            check.NeedPlace(part, Attribute(part, "Name"));
    for (Xml way : Children(row, "Sosed"))
        check.Need(scene.Meshes.contains(Attribute(way, "Portal")), way,
                   "no object has the mesh " + Attribute(way, "Portal"));
}

}

void CheckScenes(CCheck& check)
{
    Names zones;
    for (const SPlace& place : check.Stock.Sources.GetPlaces())
    {
        const SScene& scene = check.Stock.Scenes.at(&place);
        const SDrawing drawing(place, scene.Root);
        CheckObjects(check, scene, drawing);
        CheckZones(check, scene.Root, zones);
        for (Xml effect : Children(scene.Effects))
            CheckEffect(check, scene, drawing, effect);

        const Xml row = Child(Child(place.Root, "Map"), "Level");
        if (row)
            CheckMapRow(check, scene, row);
        const bool isOfStory = !place.IsCloseUp && place.Chapter->Episode != ExtrasEpisode;
        check.Need(row || !isOfStory, place.Root, "a scene needs a row of the map, or no hint leads through it");
        const auto isAir = [&](const SList& list) {
            return list.Place == &place && Lower(list.Name) == "a_global_ambient";
        };
        check.Need(!isOfStory || std::ranges::any_of(check.Stock.Lists, isAir), place.Root,
                   "a scene needs the list a_global_ambient, or there is nothing to hear but music");
        if (!place.Owner.empty())
            check.NeedPlace(place.Root, place.Owner);
    }
}
