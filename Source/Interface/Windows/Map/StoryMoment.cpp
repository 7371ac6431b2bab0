#include "Interface/Windows/Map/StoryMoment.h"

#include "Levels/BackObject.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Xml.h"

namespace {

struct SZone
{
    explicit SZone(const std::wstring& words)
        : Kind(words.substr(0, words.find(L' '))), Name(words.substr(words.find(L' ') + 1))
    {}

    int GetState() const { return CurrentLogic().GetLogicValue(Kind, Name); }

    std::wstring Kind, Name;
};

}

SStoryMoment::SStoryMoment(const TiXmlElement* element)
{
    kvt::Read(element, "While", While);
    kvt::Read(element, "Since", Since);
    kvt::Read(element, "Until", Until);
}

bool SStoryMoment::IsNow() const
{
    const SZone open(While);
    return (While.empty() || (open.GetState() == ZoneActive && !TempPlayer.HasPredmet(open.Name))) &&
           (Since.empty() || SZone(Since).GetState() == ZoneDone) &&
           (Until.empty() || SZone(Until).GetState() != ZoneDone);
}
