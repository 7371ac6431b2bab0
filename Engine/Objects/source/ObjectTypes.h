#pragma once

#include <string_view>

namespace kvtgame {
class CBaseObject;
template <class T> class CFabrikObject;
}

// Joins the classes of living scene objects to their type words in the objects files of scenes. Called once, at the
// start of the game; scenes then make their objects through the factory.
void RegisterObjectTypes(kvtgame::CFabrikObject<kvtgame::CBaseObject>& factory);

// The word names a type, whether or not it has a class yet. Any other word in a file is a mistake.
bool IsObjectType(std::wstring_view word);
