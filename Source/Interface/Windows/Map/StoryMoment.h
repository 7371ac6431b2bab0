#pragma once

#include <string>

class TiXmlElement;

// The part of the story in which a picture of the map is to be seen, told by zones: "push B28Tune". What it leaves out
// does not matter; without any it is always.
struct SStoryMoment
{
    explicit SStoryMoment(const TiXmlElement* element); // its attributes of the same names

    bool IsNow() const;

    std::wstring While; // it is open, and the item of its name not yet hers
    std::wstring Since; // it has ended
    std::wstring Until; // it has not
};
