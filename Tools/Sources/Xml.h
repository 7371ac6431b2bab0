#pragma once

#include <string>
#include <string_view>
#include <vector>

#include <tinyxml.h>

// Look-ups in descriptions. As in the game, names of elements and attributes are read without regard to case.
// Null stands for an element without attributes and children.

using Xml = const TiXmlElement*;

std::string Lower(std::string_view text);
bool IsCalled(Xml element, std::string_view name);
std::string Attribute(Xml element, std::string_view name, std::string_view missing = "");
std::vector<Xml> Children(Xml parent, std::string_view name = ""); // no name: all
Xml Child(Xml parent, std::string_view name);
std::vector<Xml> Descendants(Xml parent, std::string_view name = "");

std::string FileOf(Xml element);
std::string Where(Xml element); // "file:line"
