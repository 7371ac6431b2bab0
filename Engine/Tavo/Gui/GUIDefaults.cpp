#include "Tavo/Gui/GUIDefaults.h"

#include "Tavo/Core/Xml.h"

#include <tinyxml.h>

namespace kvtgame {

void SGUIDefaults::Read(const TiXmlElement* element)
{
    const bool otherModels = kvt::Read(element, "DefaultFileModel", FileModel);
    if (!kvt::Read(element, "DefaultTriggerModel", TriggerModel) && otherModels && !FileModel.empty())
    {
        TriggerModel = FileModel; // "Exit_window.KVTM" has its hit meshes in "Exit_window.KVTT"
        TriggerModel.back() = L'T';
    }
    kvt::Read(element, "DefaultKeyText", KeyText);
    kvt::Read(element, "DefaultFont", Font);
}

void SGUIDefaults::ReadAround(const TiXmlElement* element)
{
    if (element)
    {
        ReadAround(element->Parent() ? element->Parent()->ToElement() : nullptr);
        Read(element);
    }
}

}
