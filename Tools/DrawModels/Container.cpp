#include "DrawModels/Container.h"

#include "Support/Numbers.h"

TiXmlElement& CContainer::Add(const char* kind, const std::string& name, Point pivot, double depth)
{
    TiXmlElement* element = Root.LinkEndChild(new TiXmlElement(kind))->ToElement();
    element->SetAttribute("Name", name);
    const Point place = ToScene(pivot);
    SetNumber(*element, "X", place.x);
    SetNumber(*element, "Y", depth);
    SetNumber(*element, "Z", place.y);
    return *element;
}

void CContainer::SetRectangle(TiXmlElement& element, const Box& area, Point pivot) const
{
    const Point middle = ToScene(area.Middle() - pivot);
    SetNumber(element, "Width", area.width * Scale);
    SetNumber(element, "Height", area.height * Scale);
    SetNumber(element, "DX", middle.x);
    SetNumber(element, "DZ", middle.y);
}

bool CContainer::Save(const std::filesystem::path& file) const
{
    if (Root.NoChildren())
        return true;
    TiXmlDocument document;
    document.InsertEndChild(Root);
    return document.SaveFile(file.c_str());
}

void SetNumber(TiXmlElement& element, const char* attribute, double number)
{
    if (const std::string text = WriteNumber(number); text != "0")
        element.SetAttribute(attribute, text);
}
