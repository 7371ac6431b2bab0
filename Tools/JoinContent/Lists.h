#pragma once

#include "Sources/Sources.h"

class CGameFolder;

// The files of the game to which many places add: the lists of scenes, close-ups, items, words, films, sounds and
// of the map, and the episodes. Each begins as its head, the file of that name in Content.
class CLists
{
public:
    CLists(const CSources& sources, CMistakes& mistakes);

    bool Holds(const SSource& source) const; // it reaches the game through a list, and not as a copy
    void Write(CGameFolder& game) const;

private:
    struct SKind;
    static const SKind Levels, Regions, Films, Items, Words, Sounds, Map;

    TiXmlElement* Open(const std::filesystem::path& file, const char* root);
    void Begin(const SKind& kind, const std::string& data);
    void Add(const SKind& kind, const std::string& data, const TiXmlElement& entry, Xml origin);
    void Claim(const SKind& kind, Xml entry, Xml origin);
    void AddPlace(const SPlace& place);
    void AddFile(const SSource& source);
    void ClaimTexts(const SSource& source);

    void AddScript(const SPlace& place, const SScript& script);
    TiXmlElement* Include(const std::string& episode, const std::string& part, const char* kind, Xml origin);

    const CSources& Sources;
    CMistakes& Mistakes;
    std::map<std::filesystem::path, TiXmlElement> Files; // their roots
    std::map<std::string, Xml> Texts;
};
