#include "Tavo/Core/Xml.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Text.h"

#include <algorithm>
#include <charconv>

#include <tinyxml.h>

namespace kvt {
namespace {

constexpr int MaxDepth = 200;

char Lower(char c)
{
    return c >= 'A' && c <= 'Z' ? char(c + 32) : c;
}

bool IsBlank(char c)
{
    return c == ' ' || c == '\t' || c == '\r' || c == '\n';
}

// How a name begins for the parser; everything else behind a "<" it skips in ways of its own.
bool IsNameStart(char c)
{
    return c == '_' || (Lower(c) >= 'a' && Lower(c) <= 'z') || uint8_t(c) >= 0x80;
}

// Walks over the tags of a file as the parser will, but without its recursion. Whatever the two could read differently
// (values without quotes, declarations inside of elements) counts as damaged.
class CDepthTest
{
public:
    explicit CDepthTest(std::string_view text) : Text(text) {}

    bool Passes()
    {
        int depth = 0;
        while ((At = Text.find('<', At)) != Text.npos)
        {
            if (Skip("<!--", "-->") || Skip("<![CDATA[", "]]>") || (depth == 0 && (Skip("<?", ">") || Skip("<!", ">"))))
            {
                continue;
            }
            const char next = At + 1 < Text.size() ? Text[At + 1] : '\0';
            bool closed = false;
            if ((next != '/' && !IsNameStart(next)) || !SkipTag(closed))
            {
                return false;
            }
            depth += next == '/' ? -1 : closed ? 0 : 1;
            if (depth < 0 || depth > MaxDepth)
            {
                return false;
            }
        }
        return true;
    }

private:
    bool Skip(std::string_view start, std::string_view end)
    {
        if (!Text.substr(At).starts_with(start))
        {
            return false;
        }
        const size_t found = Text.find(end, At + start.size());
        At = found == Text.npos ? Text.size() : found + end.size();
        return true;
    }

    bool SkipTag(bool& closed) // closed: it ends with "/>"
    {
        char before = '<'; // the last character that is no blank
        for (++At; At < Text.size(); ++At)
        {
            const char c = Text[At];
            if (IsBlank(c))
            {
                continue;
            }
            const bool quote = c == '"' || c == '\'';
            if (c == '<' || quote != (before == '='))
            {
                return false;
            }
            if (c == '>')
            {
                closed = before == '/';
                return true;
            }
            if (quote && (At = Text.find(c, At + 1)) == Text.npos)
            {
                return false;
            }
            before = c;
        }
        return false;
    }

    std::string_view Text;
    size_t At = 0;
};

}

bool LoadXml(TiXmlDocument& document, const std::wstring& path)
{
    kvtfile::CFileWinPC file;
    if (!file.OpenFS(path))
    {
        return false;
    }
    std::string text(file.GetSize(), '\0');
    return file.Read(text.data(), 1, text.size()) == text.size() && ParseXml(document, text);
}

bool ParseXml(TiXmlDocument& document, const std::string& text)
{
    if (!CDepthTest(text).Passes())
    {
        return false;
    }
    document.Clear();
    document.ClearError();
    document.Parse(text.c_str(), nullptr, TIXML_ENCODING_UTF8);
    return !document.Error() && document.RootElement();
}

const TiXmlElement* FirstChildElementUpper(const TiXmlNode* parent, std::string_view name)
{
    return IterateChildrenElementUpper(parent, name, nullptr);
}

const TiXmlElement* IterateChildrenElementUpper(const TiXmlNode* parent, std::string_view name,
                                                const TiXmlElement* previous)
{
    const TiXmlElement* element = previous ? previous->NextSiblingElement()
                                  : parent ? parent->FirstChildElement()
                                           : nullptr;
    while (element && !name.empty() && !EqualNoCase(element->ValueStr(), name))
    {
        element = element->NextSiblingElement();
    }
    return element;
}

const TiXmlAttribute* FindUpper(const TiXmlElement* element, std::string_view name)
{
    const TiXmlAttribute* attribute = element ? element->FirstAttribute() : nullptr;
    while (attribute && !EqualNoCase(attribute->Name(), name))
    {
        attribute = attribute->Next();
    }
    return attribute;
}

std::wstring ValueUnicode(const TiXmlAttribute* attribute)
{
    return attribute ? FromUtf8(attribute->ValueStr()) : std::wstring();
}

int IntValue(const TiXmlAttribute* attribute)
{
    return ToInt(ValueUnicode(attribute));
}

float FloatValue(const TiXmlAttribute* attribute)
{
    return ToFloat(ValueUnicode(attribute));
}

bool BoolValue(const TiXmlAttribute* attribute)
{
    const std::string_view value = attribute ? attribute->Value() : "";
    return value == "1" || EqualNoCase(value, "true") || EqualNoCase(value, "yes");
}

bool EqualNoCase(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, Lower, Lower);
}

bool Read(const TiXmlElement* element, std::string_view name, std::wstring& value)
{
    const TiXmlAttribute* attribute = FindUpper(element, name);
    if (attribute)
    {
        value = ValueUnicode(attribute);
    }
    return attribute;
}

bool Read(const TiXmlElement* element, std::string_view name, int& value)
{
    const TiXmlAttribute* attribute = FindUpper(element, name);
    if (attribute)
    {
        value = IntValue(attribute);
    }
    return attribute;
}

bool Read(const TiXmlElement* element, std::string_view name, float& value)
{
    const TiXmlAttribute* attribute = FindUpper(element, name);
    if (attribute)
    {
        value = FloatValue(attribute);
    }
    return attribute;
}

bool Read(const TiXmlElement* element, std::string_view name, bool& value)
{
    const TiXmlAttribute* attribute = FindUpper(element, name);
    if (attribute)
    {
        value = BoolValue(attribute);
    }
    return attribute;
}

bool ReadColor(const TiXmlElement* element, std::string_view name, uint32_t& argb)
{
    const TiXmlAttribute* attribute = FindUpper(element, name);
    std::string_view text = attribute ? attribute->Value() : "";
    int base = 10;
    if (text.starts_with('#'))
    {
        text.remove_prefix(1);
        base = 16;
    }
    else if (text.starts_with("0x") || text.starts_with("0X"))
    {
        text.remove_prefix(2);
        base = 16;
    }
    uint32_t color = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), color, base);
    if (text.empty() || error != std::errc() || end != text.data() + text.size())
    {
        return false;
    }
    argb = color;
    return true;
}

ElementsUpper::Iterator& ElementsUpper::Iterator::operator++()
{
    Element = IterateChildrenElementUpper(Range->Parent, Range->Name, Element);
    return *this;
}

}
