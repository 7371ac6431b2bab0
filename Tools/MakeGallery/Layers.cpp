#include "MakeGallery/Layers.h"

#include "Sources/Xml.h"
#include "Support/Numbers.h"

#include <algorithm>
#include <set>

#include <fnmatch.h>

namespace fs = std::filesystem;

namespace {
const std::vector<std::string> NotAtRest{"A_*", "F_*", "PO_*", "S_Morf*"};

bool Matches(const std::string& name, const std::vector<std::string>& patterns)
{
    return std::ranges::any_of(patterns, [&](const auto& one) { return fnmatch(one.c_str(), name.c_str(), 0) == 0; });
}

TiXmlDocument Load(const fs::path& file)
{
    TiXmlDocument document;
    if (!document.LoadFile(file.c_str(), TIXML_ENCODING_UTF8))
        throw std::runtime_error("cannot read " + file.string());
    return document;
}

// `missing` unless the attribute holds as many numbers.
std::vector<double> NumbersOf(Xml element, const char* attribute, std::vector<double> missing)
{
    const auto numbers = ReadNumbers(Attribute(element, attribute));
    return numbers && numbers->size() == missing.size() ? *numbers : missing;
}

std::vector<std::string> ListModels(Xml object)
{
    const std::vector<double> outer = NumbersOf(object, "Numbers", {1, 1}),
                              inner = NumbersOf(object, "Numbers2", {1, 1});
    std::vector<std::string> names;
    for (int first = outer[0]; first <= outer[1]; ++first)
        for (int second = inner[0]; second <= inner[1]; ++second)
            names.push_back(PutNumbers(Attribute(object, "NameModel"), std::vector{first, second}));
    return names;
}

SLayer ReadLayer(Xml model, const fs::path& folder)
{
    const auto number = [&](const char* attribute) { return NumbersOf(model, attribute, {0})[0]; };
    const double width = number("Width"), height = number("Height");
    const Point middle{number("X") + number("DX"), -number("Z") - number("DZ")};
    const std::vector<double> edges = NumbersOf(model, "Part", {0, 0, 1, 1});
    return {folder / Attribute(model, "Picture"),
            {middle.x - width / 2, middle.y - height / 2, width, height},
            {edges[0], edges[1], edges[2] - edges[0], edges[3] - edges[1]}};
}
}

std::vector<SLayer> ReadLayers(const fs::path& scene, const fs::path& container, const SChoice& choice)
{
    const TiXmlDocument sceneFile = Load(scene), containerFile = Load(container);
    const std::vector<Xml> models = Children(containerFile.RootElement());

    std::vector<SLayer> layers;
    std::set<std::string> laid;
    const auto lay = [&](const std::string& name) {
        const auto model = std::ranges::find(models, name, [](Xml one) { return Attribute(one, "Name"); });
        const bool flatPicture =
            model != models.end() && (*model)->Attribute("Picture") && (*model)->Attribute("Width");
        if (flatPicture && laid.insert(name).second)
            layers.push_back(ReadLayer(*model, container.parent_path()));
    };

    for (Xml object : Descendants(sceneFile.RootElement(), "Object"))
        for (const std::string& name : ListModels(object))
            if (Matches(name, choice.Show) ||
                (Attribute(object, "Visible") != "0" && !Matches(name, NotAtRest) && !Matches(name, choice.Hide)))
                lay(name);

    for (const std::string& pattern : choice.Show)
    {
        bool found = false;
        for (Xml model : models)
            if (const std::string name = Attribute(model, "Name"); Matches(name, {pattern}))
            {
                lay(name);
                found = true;
            }
        if (!found)
            throw std::runtime_error("the drawing has no model " + pattern);
    }
    return layers;
}
