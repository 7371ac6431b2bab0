#include "Sources/Xml.h"

#include <algorithm>

namespace {
char LowerLetter(char letter)
{
    return letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter;
}

bool IsSameName(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, LowerLetter, LowerLetter);
}
}

std::string Lower(std::string_view text)
{
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), LowerLetter);
    return lower;
}

bool IsCalled(Xml element, std::string_view name)
{
    return element && IsSameName(element->ValueStr(), name);
}

std::string Attribute(Xml element, std::string_view name, std::string_view missing)
{
    for (const TiXmlAttribute* one = element ? element->FirstAttribute() : nullptr; one; one = one->Next())
        if (IsSameName(one->NameTStr(), name))
            return one->ValueStr();
    return std::string(missing);
}

std::vector<Xml> Children(Xml parent, std::string_view name)
{
    std::vector<Xml> children;
    for (Xml child = parent ? parent->FirstChildElement() : nullptr; child; child = child->NextSiblingElement())
        if (name.empty() || IsCalled(child, name))
            children.push_back(child);
    return children;
}

Xml Child(Xml parent, std::string_view name)
{
    const std::vector<Xml> children = Children(parent, name);
    return children.empty() ? nullptr : children.front();
}

std::vector<Xml> Descendants(Xml parent, std::string_view name)
{
    std::vector<Xml> found;
    for (Xml child : Children(parent))
    {
        if (name.empty() || IsCalled(child, name))
            found.push_back(child);
        std::ranges::copy(Descendants(child, name), std::back_inserter(found));
    }
    return found;
}

std::string FileOf(Xml element)
{
    return element->GetDocument()->ValueStr();
}

std::string Where(Xml element)
{
    return FileOf(element) + ':' + std::to_string(element->Row());
}
