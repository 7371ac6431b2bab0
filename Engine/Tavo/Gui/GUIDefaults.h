#pragma once

#include <string>

class TiXmlElement;

namespace kvtgame {

// What the widgets of one form share when their own elements say nothing else.
struct SGUIDefaults
{
    std::wstring FileModel, TriggerModel; // containers of models and of hit meshes
    std::wstring KeyText;                 // text section
    std::wstring Font = L"text";

    // Attributes DefaultFileModel, DefaultTriggerModel, DefaultKeyText, DefaultFont; what is missing stays.
    void Read(const TiXmlElement* element);
    // Of an element that a window reads itself: those of all elements around it, then its own.
    void ReadAround(const TiXmlElement* element);
};

}
