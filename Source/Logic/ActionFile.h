#pragma once

#include "Logic/LogicDefine.h"

class CBinaryReader;
class TiXmlElement;

// Reads action lists: the same records from XML and from binary files. Both ways end in one place that sees every
// record once and notes which items the places of the episode take.
bool ReadActionList(const TiXmlElement* element, Str file, SBackActionList& list,
                    SLogicPushInfo& push); // file: for the messages
bool ReadActionList(CBinaryReader& file, SBackActionList& list, SLogicPushInfo& push);
