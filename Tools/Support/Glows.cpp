#include "Support/Glows.h"

#include "Support/Numbers.h"

#include <array>
#include <map>
#include <string>

#include <tinyxml.h>

namespace {
class CGlows
{
public:
    explicit CGlows(const TiXmlElement& drawing) { Collect(drawing); }

    void Mend(TiXmlElement& element, std::string fill)
    {
        if (const char* own = element.Attribute("fill"))
            fill = own;
        const bool circle = element.ValueStr() == "circle";
        if (const TiXmlElement* glow = circle || element.ValueStr() == "ellipse" ? Find(fill) : nullptr)
        {
            const double width = 2 * Number(element, circle ? "r" : "rx"),
                         height = 2 * Number(element, circle ? "r" : "ry");
            const double left = Number(element, "cx") - width / 2, top = Number(element, "cy") - height / 2;
            element.SetAttribute("fill", "url(#" + Fit(*glow, {width, 0, 0, height, left, top}) + ')');
        }
        for (TiXmlElement* child = element.FirstChildElement(); child; child = child->NextSiblingElement())
            Mend(*child, fill);
    }

    TiXmlElement Fitted{"defs"};

private:
    void Collect(const TiXmlElement& element)
    {
        if (const char* id = element.Attribute("id"); id && element.ValueStr() == "radialGradient")
            Glows.emplace("url(#" + std::string(id) + ')', &element);
        for (const TiXmlElement* child = element.FirstChildElement(); child; child = child->NextSiblingElement())
            Collect(*child);
    }

    // The gradient, unless it has units of its own.
    const TiXmlElement* Find(const std::string& fill) const
    {
        const auto found = Glows.find(fill);
        if (found == Glows.end())
            return nullptr;
        const char* units = Inherited(*found->second, "gradientUnits");
        return units && units == std::string("userSpaceOnUse") ? nullptr : found->second;
    }

    const char* Inherited(const TiXmlElement& glow, const char* name) const
    {
        if (const char* own = glow.Attribute(name))
            return own;
        const char* href = glow.Attribute("href");
        const auto lender = Glows.find(href ? "url(" + std::string(href) + ')' : "");
        return lender == Glows.end() ? nullptr : Inherited(*lender->second, name);
    }

    static double Number(const TiXmlElement& element, const char* name)
    {
        double number = 0;
        element.QueryDoubleAttribute(name, &number);
        return number;
    }

    std::string Fit(const TiXmlElement& glow, const std::array<double, 6>& box)
    {
        const std::string place = "matrix(" + WriteNumbers(box) + ')';
        const auto [entry, isNew] = Names.try_emplace({&glow, place}, "glow." + std::to_string(Names.size()));
        if (!isNew)
            return entry->second;
        TiXmlElement fitted("radialGradient");
        fitted.SetAttribute("id", entry->second);
        fitted.SetAttribute("href", '#' + std::string(glow.Attribute("id")));
        fitted.SetAttribute("gradientUnits", "userSpaceOnUse");
        for (const char* name :
             {"cx", "cy", "r"}) // what is not said is half the box, but half the drawing in these units
        {
            const char* own = Inherited(glow, name);
            fitted.SetAttribute(name, own ? own : ".5");
        }
        const char* turned = Inherited(glow, "gradientTransform");
        fitted.SetAttribute("gradientTransform", turned ? place + ' ' + turned : place);
        Fitted.InsertEndChild(fitted);
        return entry->second;
    }

    std::map<std::string, const TiXmlElement*> Glows;
    std::map<std::pair<const TiXmlElement*, std::string>, std::string> Names;
};
}

void EndGlowsAtTheirEdge(TiXmlElement& drawing)
{
    CGlows glows(drawing);
    glows.Mend(drawing, "");
    if (!glows.Fitted.NoChildren())
        drawing.InsertEndChild(glows.Fitted);
}
