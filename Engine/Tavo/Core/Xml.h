#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class TiXmlAttribute;
class TiXmlDocument;
class TiXmlElement;
class TiXmlNode;

// Look-ups in XML without regard to letter case. Null elements and attributes are accepted everywhere and mean
// "missing". Nothing is logged here: the caller knows what it was loading.
namespace kvt {

// Through the file system; UTF-8. Refuses files nested deeper than 200 elements, which the parser would read
// recursively.
bool LoadXml(TiXmlDocument& document, const std::wstring& path);
bool ParseXml(TiXmlDocument& document, const std::string& text); // of any other source

const TiXmlElement* FirstChildElementUpper(const TiXmlNode* parent, std::string_view name);
const TiXmlElement* IterateChildrenElementUpper(const TiXmlNode* parent, std::string_view name,
                                                const TiXmlElement* previous);
const TiXmlAttribute* FindUpper(const TiXmlElement* element, std::string_view name);

std::wstring ValueUnicode(const TiXmlAttribute* attribute);
int IntValue(const TiXmlAttribute* attribute);
float FloatValue(const TiXmlAttribute* attribute);
bool BoolValue(const TiXmlAttribute* attribute); // "1", "true", "yes"
bool EqualNoCase(std::string_view a, std::string_view b);

// The usual way to read an attribute: the value stays as it is when the attribute is missing; true when it was there.
bool Read(const TiXmlElement* element, std::string_view name, std::wstring& value);
bool Read(const TiXmlElement* element, std::string_view name, int& value);
bool Read(const TiXmlElement* element, std::string_view name, float& value);
bool Read(const TiXmlElement* element, std::string_view name, bool& value);
bool ReadColor(const TiXmlElement* element, std::string_view name, uint32_t& argb); // "#AARRGGBB", 0x..., decimal

// for (const TiXmlElement* text : kvt::ElementsUpper(parent, "Text")): the children of that name in document order;
// an empty name takes all elements.
class ElementsUpper
{
public:
    class Iterator
    {
    public:
        Iterator(const ElementsUpper* range, const TiXmlElement* element) : Range(range), Element(element) {}
        const TiXmlElement* operator*() const { return Element; }
        Iterator& operator++();
        bool operator!=(const Iterator& other) const { return Element != other.Element; }

    private:
        const ElementsUpper* Range;
        const TiXmlElement* Element;
    };

    ElementsUpper(const TiXmlNode* parent, std::string_view name) : Parent(parent), Name(name) {}
    Iterator begin() const { return {this, IterateChildrenElementUpper(Parent, Name, nullptr)}; }
    Iterator end() const { return {this, nullptr}; }

private:
    const TiXmlNode* Parent;
    std::string_view Name;
};

}
