#pragma once

namespace kvtgame {
class CBaseObject;
template <class T> class CFabrikObject;
}

// Joins the classes of living scene objects to their type words in the objects files of scenes. Called once, at the
// start of the game; scenes then make their objects through the factory.
void RegisterObjectTypes(kvtgame::CFabrikObject<kvtgame::CBaseObject>& factory);
