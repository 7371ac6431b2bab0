#pragma once

#include "Sources/Xml.h"

#include <deque>

// An element of a form as the game sees it: with what its style and the form's defaults give it.
struct SWidget
{
    TiXmlElement Element;
    Xml Origin; // in the form's file: itself, or the group that it is part of
    Xml Form;

    std::string Get(const char* attribute, const char* ofForm = "") const
    {
        return Attribute(&Element, attribute, Attribute(Form, ofForm));
    }
};

std::deque<SWidget> ReadWidgets(Xml form);
