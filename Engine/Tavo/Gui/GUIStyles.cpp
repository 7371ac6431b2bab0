#include "Tavo/Gui/GUIStyles.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

namespace kvtgame {

CGUIStyles::CGUIStyles(const TiXmlElement* form)
{
    std::wstring file;
    if (kvt::Read(form, "Styles", file) && !kvt::LoadXml(Document, file))
    {
        kvtcore::LogError(L"Load styles %s", file);
    }
}

TiXmlElement CGUIStyles::Apply(const TiXmlElement* parent) const
{
    TiXmlElement result("Window");
    WriteOut(parent, result, 0);
    return result;
}

void CGUIStyles::WriteOut(const TiXmlElement* parent, TiXmlElement& to, int depth) const
{
    constexpr int MaxDepth = 4; // of groups in groups; a group that names itself ends here
    for (const TiXmlElement* element : kvt::ElementsUpper(parent, "Element"))
    {
        if (!kvt::FindUpper(element, "Group"))
        {
            to.InsertEndChild(WithStyle(*element));
        }
        else if (depth < MaxDepth)
        {
            WriteOut(Find(*element, "Group"), to, depth + 1);
        }
    }
}

const TiXmlElement* CGUIStyles::Find(const TiXmlElement& element, const char* kind) const
{
    std::wstring name;
    if (!kvt::Read(&element, kind, name))
    {
        return nullptr;
    }
    for (const TiXmlElement* entry : kvt::ElementsUpper(Document.RootElement(), kind))
    {
        if (kvt::ValueUnicode(kvt::FindUpper(entry, "Name")) == name)
        {
            return entry;
        }
    }
    kvtcore::LogWarning(L"Unknown style or group %s of a widget", name);
    return nullptr;
}

TiXmlElement CGUIStyles::WithStyle(TiXmlElement element) const
{
    const TiXmlElement* style = Find(element, "Style");
    for (const TiXmlAttribute* given = style ? style->FirstAttribute() : nullptr; given; given = given->Next())
    {
        if (!kvt::EqualNoCase(given->Name(), "Name") && !kvt::FindUpper(&element, given->Name()))
        {
            element.SetAttribute(given->Name(), given->Value());
        }
    }
    return element;
}

}
