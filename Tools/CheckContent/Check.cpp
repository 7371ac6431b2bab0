/*
 * Turns each question about the content into a mistake at the element that raised it. Every
 * question ends in Need, which notes the mistake and returns, so checking goes on. An empty sound
 * name passes, and NeedPlace returns null for an unknown place.
 */
#include "CheckContent/Check.h"

void CCheck::Need(bool right, Xml element, const std::string& otherwise)
{
    if (!right)
        Mistakes.Add(element, otherwise);
}

void CCheck::NeedText(Xml element, const std::string& section, const std::string& key)
{
    Need(Stock.HasText(section, key), element, "there is no text " + key + " in " + section);
}

void CCheck::NeedSound(Xml element, const std::string& name)
{
    Need(name.empty() || Stock.Sounds.contains(name), element, "there is no sound " + name);
}

void CCheck::NeedFile(Xml element, const std::string& name)
{
    Need(Stock.HasFile(name), element, "there is no file " + name);
}

const SPlace* CCheck::NeedPlace(Xml element, const std::string& name)
{
    const SPlace* place = Stock.Sources.FindPlace(name);
    Need(place, element, "there is no place " + name);
    return place;
}
