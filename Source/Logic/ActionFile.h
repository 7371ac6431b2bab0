#pragma once

#include "Logic/LogicDefine.h"

class CBinaryReader;
class TiXmlElement;

// Reads one action list: the same records from an "Action" element and from a binary file. Both ways end in one place
// that sees every record once and notes which items the places of the episode take.
//
// False: there is nothing to keep. A mistake in XML is logged and costs its own record; whether a binary file is
// damaged is asked of the reader. `file` is for the messages.
bool ReadActionList(const TiXmlElement* element, Str file, SBackActionList& list, SLogicPushInfo& push);
bool ReadActionList(CBinaryReader& file, SBackActionList& list, SLogicPushInfo& push);
